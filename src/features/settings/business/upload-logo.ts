/*
 * Uploads a picked logo through the shared attachment upload, under a key of its own.
 */
import type { ImageSelection } from "@/media/pictures/pick-image";
import { useAssetStore } from "@/media/uploads/asset-store";
import { startAttachmentUpload } from "@/media/uploads/attachment-uploads";

const LOGO_KEY = "business-logo";

/** Uploads the picture and returns its URL. */
export async function uploadLogo({ uri, fileName, mimeType }: ImageSelection): Promise<string> {
  const { addAsset, clearChat } = useAssetStore.getState();
  const file = { uri, name: fileName, mimeType };
  const id = addAsset(LOGO_KEY, { ...file, size: 0, status: "idle", progress: 0 });
  try {
    const { url = "" } = await startAttachmentUpload(LOGO_KEY, id, file, "logo");
    // A missing URL has become an empty string and fails here too, so callers get an http(s)
    // address or an error.
    if (!/^https?:\/\//i.test(url)) throw new Error("آدرس لوگوی بارگذاری‌شده معتبر نیست");
    return url;
  } finally {
    // Runs after success and failure alike, so no entry stays behind under this key.
    clearChat(LOGO_KEY);
  }
}
