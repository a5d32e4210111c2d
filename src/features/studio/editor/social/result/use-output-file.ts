/*
 * Wraps saving and sharing in one runner that blocks a second action and reports failures as a
 * toast.
 */
import { useRef, useState } from "react";
import { getUserFacingErrorMessage } from "@/core/errors";
import { Toast } from "@/ui/toast";
import { saveImageToGallery, shareImage } from "../../../save-image";

/** Returns functions that save or share a finished picture. Only one of them runs at a time, even across pages. */
export function useOutputFile() {
  const [isBusy, setIsBusy] = useState(false);
  // The ref changes at once, whereas `isBusy` changes only with the next render. Two quick taps
  // could both read false from the state, but the second one finds the ref already true.
  const isRunning = useRef(false);

  const run = async (action: () => Promise<void>, title: string, failure: string) => {
    if (isRunning.current) return;
    isRunning.current = true;
    setIsBusy(true);
    try {
      await action();
    } catch (error) {
      Toast.show({ type: "error", text1: title, text2: getUserFacingErrorMessage(error, failure) });
    } finally {
      isRunning.current = false;
      setIsBusy(false);
    }
  };
  // The success toast comes after the await, so a failed save skips it and ends in the catch block
  // of `run`.
  const save = async (url: string) => {
    await saveImageToGallery(url);
    Toast.show({ type: "success", text1: "خروجی", text2: "تصویر در گالری ذخیره شد." });
  };

  return {
    isBusy,
    handleSave: (url: string) => void run(() => save(url), "ذخیره خروجی", "ذخیره تصویر ناموفق بود."),
    handleShare: (url: string) => void run(() => shareImage(url), "اشتراک‌گذاری", "اشتراک‌گذاری ناموفق بود."),
  };
}

export type OutputFile = ReturnType<typeof useOutputFile>;
