import { useQueryClient } from "@tanstack/react-query";
import { useRef, useState } from "react";
import { getUserFacingErrorMessage } from "@/core/errors";
import { haptic } from "@/ui/haptic";
import { Toast } from "@/ui/toast";
import { shopStartKeys } from "../api";
import { shopStartApi } from "../shop-start-api";
import type { CaptureQueue } from "./capture-queue";

/**
 * The "تمام" (done) button: waits for the photos, then has the server read those that were sent. If some have failed,
 * the user must confirm first.
 */
export function useCaptureFinish(queue: CaptureQueue, onFinished: (intakeId: string) => void) {
  const client = useQueryClient();
  const [isFinishing, setFinishing] = useState(false);
  const [isAsking, setAsking] = useState(false);
  /** True once the intake is being closed: a photo added after that would be too late. */
  const isClosing = useRef(false);

  const refuse = (text1: string, text2: string) => {
    haptic.error();
    Toast.show({ type: "error", text1, text2 });
  };

  const closeIntake = async () => {
    const intakeId = queue.getIntakeId();
    if (!intakeId || isClosing.current) return;
    isClosing.current = true;
    setFinishing(true);
    try {
      await shopStartApi.finish(intakeId);
      void client.invalidateQueries({ queryKey: shopStartKeys.all });
      onFinished(intakeId);
    } catch (error) {
      isClosing.current = false;
      refuse("کار تمام نشد", getUserFacingErrorMessage(error, "یک بار دیگر «تمام» را بزن."));
    }
    setFinishing(false);
  };

  const finish = async () => {
    haptic.impact();
    setFinishing(true);
    const { sent, failed } = await queue.whenComplete();
    setFinishing(false);
    if (sent === 0 && queue.state.getState().heldBefore === 0) {
      refuse("هیچ عکسی نرسید", "روی عکس‌ها بزن تا دوباره فرستاده شوند.");
    } else if (failed > 0) {
      setAsking(true);
    } else {
      await closeIntake();
    }
  };

  return {
    finish,
    isFinishing,
    takesPhotos: () => !isClosing.current,
    question: { open: isAsking, onOpenChange: setAsking, onConfirm: closeIntake },
  };
}
