import { isStudioOperationUsable, type StudioOperation } from "@/domain/studio/operations";
import { isStudioUploadReady, type StudioInputImage } from "../uploads/upload-queue";

type Photo = Pick<StudioInputImage, "status" | "error">;

/** Returns why these pictures cannot be used yet, or null. `noun` is what the message calls them. */
export function photosBlocker(photos: readonly Photo[], noun: string): string | null {
  const failed = photos.find(({ status }) => status === "error");
  if (failed) return failed.error ?? `بارگذاری ${noun} ناموفق بود؛ دوباره تلاش کنید یا آن را حذف کنید.`;
  return photos.every(isStudioUploadReady) ? null : `صبر کنید تا بارگذاری ${noun} تمام شود.`;
}

export const productPhotosBlocker = (photos: readonly Photo[]): string | null =>
  photos.length === 0 ? "یک عکس از محصول انتخاب کنید." : photosBlocker(photos, "عکس محصول");

export const operationBlocker = (
  operation: StudioOperation | null | undefined,
  label: string,
): string | null => (operation && isStudioOperationUsable(operation) ? null : `${label} فعلاً در دسترس نیست.`);

/** Returns `id` if the list contains it, else the first id of the list, or "" if the list is empty. */
export const keepOrFirst = (id: string, list: readonly { id: string }[]): string =>
  (list.find((one) => one.id === id) ?? list[0])?.id ?? "";
