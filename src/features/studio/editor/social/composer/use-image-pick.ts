import { useRef, useState } from "react";
import { resolveBusinessGalleryPhotoUrl } from "@/media/gallery/gallery-photos";
import type { ImagePickerResult } from "@/media/pictures/image-picker-bottom-sheet";
import { MAX_SOURCE_IMAGES, type StudioImageEntry } from "../../../uploads/upload-queue";
import type { StudioUploads } from "../../../uploads/use-studio-uploads";

type PickTarget = "SOURCE" | "LOGO";

/** Adds a photo that is already on the server, unless it was added before or there is no room for it. */
export function addSourceImage(uploads: StudioUploads, photo: StudioImageEntry): void {
  uploads.setSourceImages((current) =>
    current.length >= MAX_SOURCE_IMAGES || current.some(({ id }) => id === photo.id)
      ? current
      : [...current, photo],
  );
}

/** State of the image picker, which adds product photos or sets the logo. */
export function useImagePick(uploads: StudioUploads) {
  const [target, setTarget] = useState<PickTarget | null>(null);
  // `take` cannot use `target`, because the picker closes, which resets `target`, before it calls `take`.
  const openedFor = useRef<PickTarget>("SOURCE");
  return {
    isOpen: target !== null,
    title: target === "LOGO" ? "انتخاب لوگو" : "افزودن تصویر",
    selectionLimit: target === "LOGO" ? 1 : Math.max(1, MAX_SOURCE_IMAGES - uploads.sourceImages.length),
    open(next: PickTarget) {
      openedFor.current = next;
      setTarget(next);
    },
    close: () => setTarget(null),
    take(picked: ImagePickerResult) {
      if (picked.kind === "image") uploads.add([picked.selection], openedFor.current);
      if (picked.kind !== "business-photo") return;
      const url = resolveBusinessGalleryPhotoUrl(picked.photo, "full");
      if (!url) throw new Error("نمایش تصویر انتخابی ممکن نیست");
      const photo = { id: picked.photo.id, url };
      if (openedFor.current === "LOGO") uploads.setLogo(photo);
      else addSourceImage(uploads, photo);
    },
  };
}

export type ImagePick = ReturnType<typeof useImagePick>;
