/*
 * Turns the loosely shaped reply to an upload into an `AssetInfo`. `readAsset` first finds the
 * object that holds the record, then requires an id, and `describeAsset` fills the remaining
 * fields. The small readers return undefined for unusable values, so chains of `??` can move on to
 * the next source or a default. Only a missing id makes reading fail; an incomplete voice record
 * becomes null.
 */
import { asRecord } from "@/core/errors";
import type { Read } from "@/core/http/shape";
import { type AssetInfo, type VoiceRecord, VoiceStatus } from "@/domain/assistant/asset";

export const UPLOAD_FAILED = "خطا در آپلود فایل";

type Rest = Record<string, unknown> | undefined;

/**
 * Blank text counts as missing, so " a " gives "a" but "  " gives undefined.
 */
const textOf = (value: unknown) => (typeof value === "string" && value.trim() ? value.trim() : undefined);

function numberOf(value: unknown): number | undefined {
  // Blank text is left as a string and then rejected, because `Number("")` would turn a missing
  // value into 0.
  const number = typeof value === "string" && value.trim() ? Number(value) : value;
  return typeof number === "number" && Number.isFinite(number) ? number : undefined;
}

function textsOf(value: unknown): string[] | undefined {
  // Entries that are not text are dropped, so ["a", 3, ""] gives ["a"], and a list with nothing
  // left gives undefined.
  const texts = (Array.isArray(value) ? value : []).map(textOf).filter((text) => text !== undefined);
  return texts.length > 0 ? texts : undefined;
}

/**
 * Any one of these fields marks the object as the record, even if it holds no usable id.
 */
const namesAsset = (record: Rest) =>
  Boolean(record && (record.asset || record.assetId || record.objectAddress || record.url));

/**
 * Returns a function that reads the service's record of an uploaded file. The record may be nested in `data` or
 * `data.payload`. If it has no file name, `localName` is used.
 */
export const readAsset =
  (localName: string): Read<AssetInfo> =>
  (sent) => {
    const data = asRecord(asRecord(sent)?.data);
    // The first match wins: the reply itself, then `data.payload`, then `data`. The wrapper must
    // not match before the record inside it.
    const payload = [asRecord(sent), asRecord(data?.payload), data].find(namesAsset);
    const asset = asRecord(payload?.asset);
    const id = idOf(payload?.assetId) ?? idOf(asset?.id);
    if (!payload || !id) throw new TypeError("The uploaded file has no id");
    return describeAsset(id, payload, asset, localName);
  };

/** Returns the id of a file as a string, even if the service sent a number. */
const idOf = (value: unknown) => textOf(typeof value === "number" ? String(value) : value);

function describeAsset(id: string, payload: NonNullable<Rest>, asset: Rest, localName: string): AssetInfo {
  const photo = asRecord(payload.photo);
  return {
    id,
    assetId: id,
    name: textOf(asset?.name) ?? localName,
    filename: textOf(asset?.filename) ?? localName,
    objectAddress: textOf(payload.objectAddress) ?? textOf(asset?.objectAddress) ?? "",
    url: textOf(asset?.url) ?? textOf(payload.url),
    size: numberOf(asset?.size) ?? 0,
    type: textOf(asset?.type) ?? "photo",
    thumbnails: textsOf(asset?.thumbnails),
    thumbnailUrls: textsOf(asset?.thumbnailUrls),
    width: numberOf(photo?.w) ?? numberOf(asset?.width) ?? null,
    height: numberOf(photo?.h) ?? numberOf(asset?.height) ?? null,
    userId: numberOf(asset?.userId) ?? 0,
    voice: readVoice(asRecord(payload.voice)),
  };
}

/** Returns null if a required field is missing. */
function readVoice(voice: Rest): VoiceRecord | null {
  const id = numberOf(voice?.id);
  const assetId = textOf(voice?.assetId);
  const adminId = numberOf(voice?.adminId);
  // A record without a `userId` takes the admin's id, so it is still accepted if only `adminId`
  // was sent.
  const userId = numberOf(voice?.userId) ?? adminId;
  const status = textOf(voice?.status);
  const createdAt = textOf(voice?.createdAt);
  const updatedAt = textOf(voice?.updatedAt);
  // An `id` or `userId` of 0 also counts as missing.
  if (!id || !assetId || !userId || !status || !createdAt || !updatedAt) return null;
  return {
    id,
    assetId,
    userId,
    adminId,
    businessId: textOf(voice?.businessId),
    transcribedText: textOf(voice?.transcribedText) ?? null,
    languageCode: textOf(voice?.languageCode) ?? null,
    duration: numberOf(voice?.duration) ?? null,
    status: Object.values(VoiceStatus).find((known) => known === status) ?? "FAILED",
    createdAt,
    updatedAt,
  };
}
