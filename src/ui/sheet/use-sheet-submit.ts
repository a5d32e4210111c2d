import { useState } from "react";
import { sanitizeUserFacingMessage } from "@/core/errors";
import { useSubmitOnce } from "../form/use-submit-once";
import { haptic } from "../haptic";
import { useStillOpen } from "./use-still-open";

/** The sheet that sent the request. `close` does nothing if that sheet has closed since, even if it is open again. */
type SentSheet = { isStillOpen: () => boolean; close: () => void };

type SheetSubmit<Input extends unknown[], Reply> = {
  isOpen: boolean;
  onOpenChange: (isOpen: boolean) => void;
  send: (...input: Input) => Promise<Reply>;
  /** Shown if the error has no message that is fit for the user. */
  failedText?: string;
  onFailed?: (failure: unknown, sheet: SentSheet) => void;
  /** By default closes the sheet, with a haptic success signal. */
  onDone?: (reply: Reply, sheet: SentSheet) => void;
};

/**
 * Returns `submit`, which sends the request of a sheet and ignores further presses until the request has ended. If the
 * user has closed the sheet by then and opened it again, the result neither closes the reopened sheet nor shows an
 * error in it.
 */
export function useSheetSubmit<Input extends unknown[], Reply>(options: SheetSubmit<Input, Reply>) {
  const { isOpen, onOpenChange, send, failedText = "", onFailed, onDone = closeWithSuccess } = options;
  const [error, setError] = useState<string | null>(null);
  const isStillOpen = useStillOpen(isOpen);
  const sheet: SentSheet = {
    isStillOpen,
    close: () => {
      if (isStillOpen()) onOpenChange(false);
    },
  };

  const { submit, isSubmitting } = useSubmitOnce(async (...input: Input) => {
    setError(null);
    let reply: Reply;
    try {
      reply = await send(...input);
    } catch (failure) {
      const message = failure instanceof Error ? sanitizeUserFacingMessage(failure.message) : undefined;
      if (isStillOpen()) setError(message ?? failedText);
      onFailed?.(failure, sheet);
      return haptic.error();
    }
    onDone(reply, sheet);
  });
  return {
    submit: (...input: Input) => void submit(...input),
    isSaving: isSubmitting,
    error,
    clearError: () => setError(null),
  };
}

function closeWithSuccess(_: unknown, sheet: SentSheet) {
  haptic.success();
  sheet.close();
}
