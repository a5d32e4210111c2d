import { useRef, useState } from "react";
import { useSubmitOnce } from "@/ui/form/use-submit-once";
import { haptic } from "@/ui/haptic";
import { useInvalidateFinance } from "../../core/use-invalidate-finance";
import { showActionError } from "../../kit/action-outcome";

type SheetAction<Variables, Result> = {
  mutation: {
    mutateAsync: (variables: Variables) => Promise<Result>;
    reset: () => void;
    error: unknown;
  };
  /** The action as a noun, for a user who lacks the right to it. */
  what: string;
  destructive?: boolean;
  onDone: (result: Result, variables: Variables) => void;
};

/** An action on a document that a sheet asks about first. The sheet stays with the reason when the action fails. */
export function useActionSheet<Variables, Result>({
  mutation,
  what,
  destructive = false,
  onDone,
}: SheetAction<Variables, Result>) {
  const [isOpen, setIsOpen] = useState(false);
  const invalidateFinance = useInvalidateFinance();
  // The button can still be pressed while the sheet slides away, and would do everything a second time.
  const isAnswered = useRef(true);

  const close = () => {
    isAnswered.current = true;
    setIsOpen(false);
  };
  const giveUp = () => {
    // Only the reply may have been lost: the user must see what has become of the document.
    if (mutation.error) void invalidateFinance();
    close();
  };
  const { submit, isSubmitting } = useSubmitOnce(async (variables: Variables) => {
    if (isAnswered.current) return;
    try {
      const result = await mutation.mutateAsync(variables);
      close();
      onDone(result, variables);
    } catch (error) {
      if (showActionError(error, { what, inline: true })) close();
    }
  });

  return {
    open: () => {
      if (destructive) haptic.destructiveArm();
      else haptic.impact();
      mutation.reset();
      isAnswered.current = false;
      setIsOpen(true);
    },
    submit,
    error: mutation.error,
    /** For the sheet, which nothing closes while the action runs. */
    sheet: { isOpen, onClose: giveUp, loading: isSubmitting },
  };
}
