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
  /** The action as a noun, for the message to users who lack the permission. */
  what: string;
  destructive?: boolean;
  onDone: (result: Result, variables: Variables) => void;
};

/**
 * An action on a document that the user confirms in a sheet. If the action fails, the sheet stays open and shows why.
 * If the user lacks the permission, the sheet closes instead and a toast says so.
 */
export function useActionSheet<Variables, Result>({
  mutation,
  what,
  destructive = false,
  onDone,
}: SheetAction<Variables, Result>) {
  const [isOpen, setIsOpen] = useState(false);
  const invalidateFinance = useInvalidateFinance();
  // The button still works while the sheet is closing, but a second tap must not repeat the action.
  const isClosed = useRef(true);

  const close = () => {
    isClosed.current = true;
    setIsOpen(false);
  };
  const giveUp = () => {
    // Perhaps only the response was lost, so refetch to show the user whether the action succeeded.
    if (mutation.error) void invalidateFinance();
    close();
  };
  const { submit, isSubmitting } = useSubmitOnce(async (variables: Variables) => {
    if (isClosed.current) return;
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
      isClosed.current = false;
      setIsOpen(true);
    },
    submit,
    error: mutation.error,
    /** Props of the sheet. It cannot be closed while the action runs. */
    sheet: { isOpen, onClose: giveUp, loading: isSubmitting },
  };
}
