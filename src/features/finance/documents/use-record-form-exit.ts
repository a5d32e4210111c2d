import { useState } from "react";
import { Keyboard } from "react-native";
import { useFormExit } from "@/ui/form/use-form-exit";
import { FINANCE_ROUTES } from "../core/routes";

/** Keeps what was typed into a record form from being lost, and finds the way back when it is done. */
export function useRecordFormExit({ dirty, busy }: { dirty: boolean; busy: boolean }) {
  const [confirmOpen, setConfirmOpen] = useState(false);
  const exit = useFormExit({
    isUnsaved: dirty,
    isBusy: busy,
    ask: () => setConfirmOpen(true),
    fallback: FINANCE_ROUTES.home,
  });
  return {
    confirmOpen,
    setConfirmOpen,
    /** For the form's own close button. */
    requestClose: () => {
      Keyboard.dismiss();
      exit.close();
    },
    /** Leaves without asking. */
    leave: () => {
      Keyboard.dismiss();
      exit.leave();
    },
  };
}
