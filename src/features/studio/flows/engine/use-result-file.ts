/*
 * Runs saving and sharing through one `run` function, so that both use the same lock, busy state
 * and error toast. It takes the lock, awaits the action and releases the lock in `finally`, also
 * after a failure. An error ends in a toast instead of reaching the caller.
 */
import { useRef, useState } from "react";
import { getUserFacingErrorMessage } from "@/core/errors";
import { haptic } from "@/ui/haptic";
import { Toast } from "@/ui/toast";
import { saveImageToGallery, shareImage } from "../../save-image";

type FileAction = "save" | "share";

const FAILURES = {
  save: ["ذخیره تصویر", "ذخیره تصویر ناموفق بود."],
  share: ["اشتراک‌گذاری", "اشتراک‌گذاری ناموفق بود."],
} as const;

/** Returns functions that save a finished picture to the gallery or share it. While one is running, both do nothing. */
export function useResultFile(outputUrl: string | null) {
  const [busyAction, setBusyAction] = useState<FileAction | null>(null);
  // A ref changes at once, so a second tap before the next render is stopped too; `busyAction`
  // would still be null there.
  const isBusy = useRef(false);

  const run = async (action: FileAction, url: string | null) => {
    if (!url || isBusy.current) return;
    isBusy.current = true;
    setBusyAction(action);
    try {
      if (action === "share") {
        await shareImage(url);
      } else {
        await saveImageToGallery(url);
        haptic.success();
        Toast.show({ type: "success", text1: "استودیو", text2: "تصویر در گالری ذخیره شد." });
      }
    } catch (error) {
      const [text1, fallback] = FAILURES[action];
      Toast.show({ type: "error", text1, text2: getUserFacingErrorMessage(error, fallback) });
    } finally {
      isBusy.current = false;
      setBusyAction(null);
    }
  };

  return {
    busyAction,
    // Only an omitted `url` falls back to `outputUrl`; an explicit null does nothing.
    save: (url = outputUrl) => void run("save", url),
    share: (url = outputUrl) => void run("share", url),
  };
}
