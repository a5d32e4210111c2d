import { useState } from "react";
import { getUserFacingErrorMessage } from "@/core/errors";
import type { ImagePickerResult } from "@/media/pictures/image-picker-bottom-sheet";
import { Toast } from "@/ui/toast";
import { uploadStudioInputImage } from "../upload-input";
import type { StudioBrandKitChange } from "./api";

/** Returns `pickLogo`, which uploads a picture, unless it is from the business's gallery, and makes it the logo. */
export function useLogoPick(onChange: (change: StudioBrandKitChange) => Promise<unknown>) {
  const [isUploading, setIsUploading] = useState(false);

  const pickLogo = async (result: ImagePickerResult) => {
    if (result.kind === "business-photo") {
      // Ignore the error, because `onChange` has already shown it.
      await onChange({ logoAssetId: result.photo.id }).catch(() => {});
      return;
    }
    if (result.kind !== "image") return;
    setIsUploading(true);
    try {
      const { assetId } = await uploadStudioInputImage(result.selection);
      await onChange({ logoAssetId: assetId });
    } catch (error) {
      const text2 = getUserFacingErrorMessage(error, "بارگذاری لوگو ناموفق بود.");
      Toast.show({ type: "error", text1: "لوگو", text2 });
    }
    setIsUploading(false);
  };
  return { isUploading, pickLogo };
}
