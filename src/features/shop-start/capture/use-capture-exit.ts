import { useNavigation, useRouter } from "expo-router";
import { type NavigationAction, usePreventRemove } from "expo-router/react-navigation";
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { isAuthenticatedNow } from "@/core/session/auth-store";
import { useBusinessStore } from "@/core/session/business-store";
import { haptic } from "@/ui/haptic";
import { HOME_ROUTE } from "../landing-decision";

type Exit = { to: "home" } | { to: "result"; intakeId: string } | { to: "elsewhere"; step: NavigationAction };

/** Whether to ask before this navigation. False for redirects and for users who are signed out or have no business. */
const mayAsk = ({ type }: NavigationAction) =>
  type !== "REPLACE" &&
  type !== "RESET" &&
  isAuthenticatedNow() &&
  useBusinessStore.getState().currentBusinessId !== null;

/** Handles leaving the camera screen. If photos are still being sent or have failed, the user must confirm first. */
export function useCaptureExit(unsettled: number) {
  const navigation = useNavigation();
  const router = useRouter();
  const [exit, setExit] = useState<Exit | null>(null);
  const [isAsking, setAsking] = useState(false);
  const stopped = useRef<NavigationAction | null>(null);

  usePreventRemove(unsettled > 0 && !exit, ({ data: { action } }) => {
    if (!mayAsk(action)) return setExit({ to: "elsewhere", step: action });
    stopped.current = action;
    setAsking(true);
  });

  const carryOut = useEffectEvent((chosen: Exit) => {
    if (chosen.to === "home") router.dismissTo(HOME_ROUTE);
    else if (chosen.to === "result")
      router.replace({ pathname: "/capture/result", params: { intakeId: chosen.intakeId } });
    // If the action has no `source`, `dispatch` would add this screen as its source, and the router might then go back
    // from here instead of from the top screen.
    else navigation.dispatch({ source: undefined, ...chosen.step });
  });
  useEffect(() => {
    // Navigate only after a render, because until then `usePreventRemove` would block it.
    if (exit) carryOut(exit);
  }, [exit]);

  return {
    isLeaving: exit !== null,
    showResult: (intakeId: string) => setExit({ to: "result", intakeId }),
    close: () => {
      if (unsettled > 0) {
        stopped.current = null;
        setAsking(true);
      } else {
        haptic.impact();
        setExit({ to: "home" });
      }
    },
    question: {
      open: isAsking,
      onOpenChange: setAsking,
      onConfirm: () => setExit(stopped.current ? { to: "elsewhere", step: stopped.current } : { to: "home" }),
    },
  };
}
