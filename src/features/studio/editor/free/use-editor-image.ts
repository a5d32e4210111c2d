import { useState } from "react";
import { resolveBusinessGalleryPhotoUrl } from "@/media/gallery/gallery-photos";
import type { ImagePickerResult } from "@/media/pictures/image-picker-bottom-sheet";
import { useIsMounted } from "@/ui/use-is-mounted";
import { useUploadStudioInput } from "../../upload-input";
import type { EditorImage } from "./editor-work";

/**
 * Lets the user pick the photo to edit. A picked photo is uploaded, unless it is from the business's gallery and so
 * already on the server.
 */
export function useEditorImage(onChange: (image: EditorImage) => void) {
  const [isPicking, setIsPicking] = useState(false);
  const upload = useUploadStudioInput();
  const isMounted = useIsMounted();

  async function take(picked: ImagePickerResult) {
    if (picked.kind === "business-photo") {
      const url = resolveBusinessGalleryPhotoUrl(picked.photo, "full");
      if (!url) throw new Error("نمایش تصویر انتخابی ممکن نیست");
      const { id, width, height } = picked.photo;
      return onChange({ id, url, width, height });
    }
    if (picked.kind !== "image") return;
    const { uri, fileName, mimeType, width, height } = picked.selection;
    try {
      const { assetId, asset } = await upload.mutateAsync({ uri, fileName, mimeType });
      if (isMounted()) onChange({ id: assetId, url: asset?.url || uri, width, height });
    } catch {
      // `useUploadStudioInput` has already shown the error.
    }
  }

  return {
    isPicking,
    isUploading: upload.isPending,
    pick: () => setIsPicking(true),
    setIsPicking,
    take,
  };
}
