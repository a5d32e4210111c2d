import { useRef, useState } from "react";
import { getUserFacingErrorMessage } from "@/core/errors";
import { type ImageSelection, takePhotoWithCamera } from "@/media/pictures/pick-image";
import { uploadPicture } from "@/media/uploads/upload-picture";
import { Toast } from "@/ui/toast";

export type ProductPhoto = {
  selection: ImageSelection;
  status: "uploading" | "uploaded" | "error";
  assetId?: string;
};

/** Lets the user take a photo of the product, which is uploaded while the user fills in the rest of the form. */
export function useProductPhoto() {
  const [photo, setPhoto] = useState<ProductPhoto | null>(null);
  const [isTaking, setIsTaking] = useState(false);
  const upload = useRef<Promise<string | undefined> | null>(null);

  const send = (selection: ImageSelection) => {
    setPhoto({ selection, status: "uploading" });
    const current = uploadPicture(selection, "product").then(
      (assetId) => {
        if (upload.current === current) setPhoto({ selection, status: "uploaded", assetId });
        return assetId;
      },
      () => {
        if (upload.current === current) setPhoto({ selection, status: "error" });
        return undefined;
      },
    );
    upload.current = current;
  };

  return {
    photo,
    isTaking,
    async take() {
      if (isTaking) return;
      setIsTaking(true);
      try {
        const selection = await takePhotoWithCamera();
        if (selection) send(selection);
      } catch (error) {
        Toast.show({
          type: "error",
          text1: "عکس گرفته نشد",
          text2: getUserFacingErrorMessage(error, "دسترسی دوربین را بررسی کنید."),
        });
      } finally {
        setIsTaking(false);
      }
    },
    retry: () => photo && send(photo.selection),
    remove() {
      upload.current = null;
      setPhoto(null);
    },
    /** Waits for the upload and returns the photo's asset id. Undefined if the upload failed or there is no photo. */
    uploaded: async () => upload.current ?? undefined,
  };
}
