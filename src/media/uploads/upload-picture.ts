/*
 * Sends a picture straight to the upload service and reads the id from the reply, without touching
 * the draft store. Failures are thrown to the caller, which must show them.
 */
import { readReply } from "@/core/http/reply";
import { type UploadOptions, uploadFileTo } from "@/core/http/upload-file";
import { readAsset } from "./asset-info";

/**
 * Two minutes for the upload, whereas `uploadFile` passes 0 by default.
 */
const LIMIT_MS = 120_000;

type Picture = { uri: string; fileName: string; mimeType: string };

/** Uploads a picture that has no draft in `useAssetStore`, and returns its id. */
export async function uploadPicture(
  { uri, fileName, mimeType }: Picture,
  purpose: "product" | "other",
  options: Pick<UploadOptions, "signal" | "onProgress"> = {},
): Promise<string> {
  const file = { uri, name: fileName, type: mimeType };
  const result = await uploadFileTo(
    "/v0/assets/upload",
    file,
    { purpose },
    { timeoutMs: LIMIT_MS, ...options },
  );
  return readReply(result, "عکس فرستاده نشد.", readAsset(fileName)).payload.id;
}
