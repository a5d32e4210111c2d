import { useNavigation } from "expo-router";
import { type NavigationAction, usePreventRemove } from "expo-router/react-navigation";
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { Keyboard } from "react-native";
import { leavesTheBusiness } from "@/core/navigation/landing";
import { useSafeBack } from "@/ui/use-safe-back";
import { FINANCE_ROUTES } from "../core/routes";

/** Keeps what was typed into a record form from being lost, and finds the way back when it is done. */
export function useRecordFormExit({ dirty, busy }: { dirty: boolean; busy: boolean }) {
  const navigation = useNavigation();
  const goBack = useSafeBack(FINANCE_ROUTES.home);
  const stopped = useRef<NavigationAction | null>(null);
  const [confirmOpen, setConfirmOpen] = useState(false);
  const [isLeaving, setIsLeaving] = useState(false);

  // A step without a source would be taken for this screen's own, and a "replace" from here finds nothing to replace.
  const carryOut = (step: NavigationAction) => navigation.dispatch({ source: undefined, ...step });

  usePreventRemove((dirty || busy) && !isLeaving, ({ data: { action } }) => {
    // A user who was signed out must not stay before a form that nobody can save.
    if (leavesTheBusiness(action)) return carryOut(action);
    if (busy) return;
    stopped.current = action;
    setConfirmOpen(true);
  });

  const goOn = useEffectEvent(() => {
    if (stopped.current) carryOut(stopped.current);
    else goBack();
  });
  useEffect(() => {
    // Only now is the guard off: before the drawing it would stop the same step again.
    if (isLeaving) goOn();
  }, [isLeaving]);

  return {
    confirmOpen,
    setConfirmOpen,
    /** For the form's own close button. */
    requestClose: () => {
      Keyboard.dismiss();
      if (busy) return;
      stopped.current = null;
      if (dirty) setConfirmOpen(true);
      else goBack();
    },
    /** Leaves without asking. */
    leave: () => {
      Keyboard.dismiss();
      setIsLeaving(true);
    },
  };
}
