import { asRecord } from "@/core/errors";
import { uploadFileTo } from "@/core/http/upload-file";
import type { ImageSelection } from "@/media/pictures/pick-image";

const LIMIT_MS = 120_000;

/** Gives the id of the stored picture. */
export async function uploadProductPhoto({ uri, fileName, mimeType }: ImageSelection): Promise<string> {
  const { status, body } = await uploadFileTo(
    "/v0/assets/upload",
    { uri, name: fileName, type: mimeType },
    { purpose: "product" },
    { timeoutMs: LIMIT_MS },
  );
  const reply = asRecord(body);
  const id = asRecord(asRecord(reply?.payload)?.asset)?.id;
  if (status >= 300 || reply?.success === false || typeof id !== "string")
    throw new Error("خطا در آپلود تصویر");
  return id;
}
