import { asRecord } from "@/core/errors";
import { type AssetInfo, type VoiceRecord, VoiceStatus } from "@/domain/assistant/asset";

export const UPLOAD_FAILED = "خطا در آپلود فایل";

type Rest = Record<string, unknown> | undefined;

const textOf = (value: unknown) => (typeof value === "string" && value.trim() ? value.trim() : undefined);

function numberOf(value: unknown): number | undefined {
  const number = typeof value === "string" && value.trim() ? Number(value) : value;
  return typeof number === "number" && Number.isFinite(number) ? number : undefined;
}

function textsOf(value: unknown): string[] | undefined {
  const texts = (Array.isArray(value) ? value : []).map(textOf).filter((text) => text !== undefined);
  return texts.length > 0 ? texts : undefined;
}

const namesAsset = (record: Rest) =>
  Boolean(record && (record.asset || record.assetId || record.objectAddress || record.url));

/** Reads the reply of an upload, which servers wrap in more than one way; throws what it refused with. */
export function readUploadReply(reply: unknown, localName: string): AssetInfo {
  const body = Array.isArray(reply) ? undefined : asRecord(reply);
  const data = asRecord(body?.data);
  const payload = [asRecord(body?.payload), asRecord(data?.payload), data, body].find(namesAsset);
  const successes = [body?.success, data?.success];
  const hasSucceeded = successes.includes(true) || !successes.includes(false);
  if (!payload || !hasSucceeded) {
    throw new Error(textOf(body?.message) ?? textOf(data?.message) ?? UPLOAD_FAILED);
  }
  const asset = asRecord(payload.asset);
  const photo = asRecord(payload.photo);
  const id = textOf(payload.assetId) ?? textOf(asset?.id);
  if (!id) throw new Error("پاسخ آپلود معتبر نیست (شناسه فایل یافت نشد)");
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

/** A record that lacks a part counts as none at all. */
function readVoice(voice: Rest): VoiceRecord | null {
  const id = numberOf(voice?.id);
  const assetId = textOf(voice?.assetId);
  const adminId = numberOf(voice?.adminId);
  const userId = numberOf(voice?.userId) ?? adminId;
  const status = textOf(voice?.status);
  const createdAt = textOf(voice?.createdAt);
  const updatedAt = textOf(voice?.updatedAt);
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
