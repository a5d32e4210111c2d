/*
 * Uploads one picture and gives its asset id, or throws an error with a message for the user. A
 * reply without a usable id counts as a failure even if its status reports success.
 */
import { getUserFacingErrorMessage, sanitizeUserFacingMessage } from "@/core/errors";
import { type UploadOptions, uploadFileTo } from "@/core/http/upload-file";
import { asRecord, readId } from "./records";
import { ShopStartRequestError } from "./request";

const LIMIT_MS = 120_000;
const FAILED = "عکس فرستاده نشد.";

export type ShelfPhoto = { uri: string; fileName: string; mimeType: string };

/** Gives the id of the uploaded picture. */
export async function uploadShopStartPhoto(
  { uri, fileName, mimeType }: ShelfPhoto,
  options: Pick<UploadOptions, "signal" | "onProgress"> = {},
): Promise<string> {
  const file = { uri, name: fileName, type: mimeType };
  const { status, body } = await uploadFileTo(
    "/v0/assets/upload",
    file,
    { purpose: "other" },
    { timeoutMs: LIMIT_MS, ...options },
  ).catch((cause) => {
    // A cancelled upload rejects with its original cause, so no message about a failed upload is
    // made for it.
    if (options.signal?.aborted) throw cause;
    throw new ShopStartRequestError(getUserFacingErrorMessage(cause, FAILED), null, false, { cause });
  });
  const reply = asRecord(body);
  const payload = asRecord(reply?.payload);
  // A 2xx status is not enough: `success: false` in the body still means refusal. A body without
  // `success` is accepted.
  const accepted = status >= 200 && status < 300 && reply?.success !== false;
  // The id may stand directly in the payload or inside its `asset`; the direct one wins.
  const id = accepted ? (readId(payload?.assetId) ?? readId(asRecord(payload?.asset)?.id)) : null;
  if (id) return id;
  const message = typeof reply?.message === "string" ? sanitizeUserFacingMessage(reply.message) : undefined;
  // The last argument is true for a refusal below 500: 413 gives true, while 503, or 200 without
  // an id, gives false.
  throw new ShopStartRequestError(message ?? FAILED, status, !accepted && status < 500);
}
