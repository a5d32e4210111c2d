import { useRef, useState } from "react";
import { resolveBusinessGalleryPhotoUrl } from "@/media/gallery/gallery-photos";
import type { ImagePickerResult } from "@/media/pictures/image-picker-bottom-sheet";
import type { StudioImageEntry } from "../../uploads/upload-queue";
import type { StudioUploads } from "../../uploads/use-studio-uploads";

export type StudioPickerTarget = "SOURCE" | "MODEL";

type PhotoPickerOptions = {
  uploads: StudioUploads;
  maxProducts: number;
  onModelPicked?: () => void;
};

/** State and actions of the photo picker, which adds a product photo or sets the photo of the user's own model. */
export function usePhotoPicker({ uploads, maxProducts, onModelPicked }: PhotoPickerOptions) {
  const [pickerTarget, setPickerTarget] = useState<StudioPickerTarget | null>(null);
  // Remember the target here: the picker closes before it returns the photo, so `pickerTarget` is already null by then.
  const openedFor = useRef<StudioPickerTarget>("SOURCE");

  return {
    pickerTarget,
    openPicker(target: StudioPickerTarget) {
      openedFor.current = target;
      setPickerTarget(target);
    },
    closePicker: () => setPickerTarget(null),
    handlePickerSelect(picked: ImagePickerResult) {
      const isModel = openedFor.current === "MODEL";
      if (picked.kind === "business-photo") {
        const url = resolveBusinessGalleryPhotoUrl(picked.photo, "full");
        if (!url) throw new Error("نمایش تصویر انتخابی ممکن نیست");
        const photo = { id: picked.photo.id, url };
        if (isModel) uploads.setModel(photo);
        else uploads.setSourceImages((current) => withPhoto(current, photo, maxProducts));
      } else if (picked.kind === "image") {
        if (isModel) uploads.add([picked.selection], "MODEL");
        else if (uploads.sourceImages.length < maxProducts) uploads.add([picked.selection], "SOURCE");
      }
      if (isModel) onModelPicked?.();
      setPickerTarget(null);
    },
    removeProduct(photo: StudioImageEntry) {
      uploads.setSourceImages((current) => current.filter((one) => photoKey(one) !== photoKey(photo)));
    },
  };
}

/** Identifies a photo. Unlike its `id`, the key does not change when the upload has finished. */
export const photoKey = ({ localId, id }: Pick<StudioImageEntry, "localId" | "id">) => localId ?? id;

const withPhoto = (current: StudioImageEntry[], photo: StudioImageEntry, max: number) =>
  current.length >= max || current.some(({ id }) => id === photo.id) ? current : [...current, photo];
