import { useState } from "react";
import { sanitizeUserFacingMessage } from "@/core/errors";
import { useSubmitOnce } from "../form/use-submit-once";
import { haptic } from "../haptic";
import { useStillOpen } from "./use-still-open";

/** The opening of a sheet that has sent a request. */
type SentSheet = { isStillOpen: () => boolean; close: () => void };

type SheetSubmit<Input extends unknown[], Reply> = {
  isOpen: boolean;
  onOpenChange: (isOpen: boolean) => void;
  send: (...input: Input) => Promise<Reply>;
  /** For a failure that has no text for the user. */
  failedText?: string;
  onFailed?: (failure: unknown, sheet: SentSheet) => void;
  /** Closes the sheet unless told otherwise. */
  onDone?: (reply: Reply, sheet: SentSheet) => void;
};

/**
 * Sends what a sheet asks for, once at a time. The user may close the sheet meanwhile, and open it again: the outcome
 * then neither closes nor changes what he sees.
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
