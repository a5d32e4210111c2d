import { useNavigation } from "expo-router";
import { type NavigationAction, usePreventRemove } from "expo-router/react-navigation";
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { useSafeBack } from "@/ui/use-safe-back";

type Options = { isGuarded: boolean; isSaving: boolean; ask: () => void };

/** Keeps the screen while something on it is unsaved, whichever way the user tries to leave. */
export function useLeaveGuard({ isGuarded, isSaving, ask }: Options) {
  const navigation = useNavigation();
  const goBack = useSafeBack();
  const stopped = useRef<NavigationAction | null>(null);
  const [isLeaving, setIsLeaving] = useState(false);

  usePreventRemove((isGuarded || isSaving) && !isLeaving, ({ data }) => {
    if (isSaving) return;
    stopped.current = data.action;
    ask();
  });

  const goOn = useEffectEvent(() => {
    if (stopped.current) navigation.dispatch(stopped.current);
    else goBack();
  });
  useEffect(() => {
    // Only now is the guard off: before the drawing it would stop the same step again.
    if (isLeaving) goOn();
  }, [isLeaving]);

  return {
    /** Carries out the step that was stopped, or goes back. */
    leave: () => setIsLeaving(true),
    forgetStopped: () => {
      stopped.current = null;
    },
  };
}
