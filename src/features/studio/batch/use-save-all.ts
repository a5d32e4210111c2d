/*
 * Saves a batch's pictures in sequence and reports the outcome in a toast. A ref keeps a second
 * run from starting, while the state mirrors it for the button's loading look.
 */
import { useRef, useState } from "react";
import { getUserFacingErrorMessage } from "@/core/errors";
import { faNumber } from "@/domain/text/fa-number";
import { Toast } from "@/ui/toast";
import { saveImageToGallery } from "../save-image";
import type { StudioBatch } from "./api";

/**
 * Returns `saveAll`, which saves the finished pictures to the phone's gallery, one after the other, and stops at the
 * first failure.
 */
export function useSaveAll(batch: StudioBatch | undefined) {
  const [isSaving, setIsSaving] = useState(false);
  const isRunning = useRef(false);

  const saveAll = async () => {
    if (!batch || isRunning.current) return;
    isRunning.current = true;
    setIsSaving(true);
    // Items without an output address are left out, so this list can be shorter than the batch
    // while it is still being made.
    const pictures = batch.items.flatMap(({ outputUrl }) => outputUrl || []);
    let saved = 0;
    try {
      for (const picture of pictures) {
        await saveImageToGallery(picture);
        saved += 1;
      }
      Toast.show({
        type: "success",
        text1: "ذخیره شد",
        text2: `${faNumber(saved)} تصویر در گالری ذخیره شد.`,
      });
    } catch (error) {
      // If the fourth of 5 pictures fails, this says 3 of 5 were saved. Those 3 stay in the
      // gallery, and a new run begins again from the first.
      const soFar = `${faNumber(saved)} از ${faNumber(pictures.length)} تصویر ذخیره شد.`;
      Toast.show({ type: "error", text1: "ذخیره تصویر", text2: getUserFacingErrorMessage(error, soFar) });
    }
    isRunning.current = false;
    setIsSaving(false);
  };
  return { isSaving, saveAll };
}
