import { type Href, useNavigation } from "expo-router";
import { type NavigationAction, usePreventRemove } from "expo-router/react-navigation";
import { useCallback, useEffect, useEffectEvent, useRef, useState } from "react";
import { leavesTheBusiness } from "@/core/navigation/landing";
import { useSafeBack } from "../use-safe-back";

type FormExitOptions = {
  isUnsaved: boolean;
  /** Nobody leaves in the middle of this. */
  isBusy?: boolean;
  /** Asks the user, whose consent calls `leave`. */
  ask: () => void;
  /** Where to when nothing lies below the form; home when left out. */
  fallback?: Href;
};

/** The ways out of a form. The phone's own way back asks about unsaved work as the close button does. */
export function useFormExit({ isUnsaved, isBusy = false, ask, fallback }: FormExitOptions) {
  const navigation = useNavigation();
  const goBack = useSafeBack(fallback);
  const stopped = useRef<NavigationAction>(undefined);
  const [isLeaving, setIsLeaving] = useState(false);

  // A step without a source would be taken for this screen's own.
  const carryOut = (step: NavigationAction) => navigation.dispatch({ source: undefined, ...step });
  usePreventRemove((isUnsaved || isBusy) && !isLeaving, ({ data: { action } }) => {
    // A user who was signed out must not stay before a form that nobody can save.
    if (leavesTheBusiness(action)) return carryOut(action);
    if (isBusy) return;
    stopped.current = action;
    ask();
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
    close: () => {
      if (isBusy) return;
      stopped.current = undefined;
      if (isUnsaved) ask();
      else goBack();
    },
    /** Carries out the step that was asked about. */
    leave: () => setIsLeaving(true),
    /** Goes back from a saved form, whatever was asked about earlier. */
    finish: useCallback(() => {
      stopped.current = undefined;
      setIsLeaving(true);
    }, []),
  };
}
