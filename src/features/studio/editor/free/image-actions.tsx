/*
 * Shows a row of links that act on the photo and, once there is an output, on that output. Saving
 * is handled here, with its own busy state and toasts, while replacing and giving to a product are
 * left to the caller's callbacks.
 */
import Download from "lucide-react-native/icons/download";
import ImagePlus from "lucide-react-native/icons/image-plus";
import Replace from "lucide-react-native/icons/replace";
import { useRef, useState } from "react";
import { View } from "react-native";
import { getUserFacingErrorMessage } from "@/core/errors";
import type { StudioAsset } from "@/domain/studio/run";
import { TextLink } from "@/ui/text-link";
import { Toast } from "@/ui/toast";
import { saveImageToGallery } from "../../save-image";

type ImageActionsProps = {
  /** The finished picture, if there is one. */
  output: StudioAsset | null;
  /**
   * Disables all the links. A save in progress disables only the save link, so the photo can still
   * be replaced meanwhile.
   */
  disabled: boolean;
  onReplace: () => void;
  /** Left out when the editor was not opened for a product. */
  onGiveToProduct?: (output: StudioAsset) => void;
};

/** Buttons to replace the photo, and to save the finished picture or add it to the product. */
export function ImageActions({ output, disabled, onReplace, onGiveToProduct }: ImageActionsProps) {
  const [isSaving, setIsSaving] = useState(false);
  // A ref changes at once, but `isSaving` is seen only after the next render. Two quick taps could
  // both find `isSaving` false; the ref stops the second one.
  const isRunning = useRef(false);
  // A failed save ends in a toast and is not thrown on, which is why the press handler can discard
  // the promise with `void`.
  const save = async (url: string) => {
    if (isRunning.current) return;
    isRunning.current = true;
    setIsSaving(true);
    try {
      await saveImageToGallery(url);
      Toast.show({ type: "success", text1: "استودیو", text2: "تصویر در گالری ذخیره شد." });
    } catch (error) {
      const text2 = getUserFacingErrorMessage(error, "ذخیره تصویر ناموفق بود.");
      Toast.show({ type: "error", text1: "ذخیره تصویر", text2 });
    }
    // Reached after success and failure alike, because the catch block does not rethrow. Without
    // these two resets, the link would stay disabled and `save` would return early from then on.
    isRunning.current = false;
    setIsSaving(false);
  };
  return (
    <View className="flex-row-reverse justify-center">
      <TextLink icon={Replace} label="تغییر تصویر" disabled={disabled} onPress={onReplace} className="px-3" />
      {output ? (
        <TextLink
          icon={Download}
          label="ذخیره"
          disabled={disabled || isSaving}
          onPress={() => void save(output.url)}
          className="px-3"
        />
      ) : null}
      {output && onGiveToProduct ? (
        <TextLink
          icon={ImagePlus}
          label="افزودن به محصول"
          disabled={disabled}
          onPress={() => onGiveToProduct(output)}
          className="px-3"
        />
      ) : null}
    </View>
  );
}
