import { useRef, useState } from "react";
import type { GestureResponderEvent, ViewProps } from "react-native";
import { haptic } from "@/ui/haptic";

const HOLD_MS = 180;
const CANCEL_DISTANCE = 72;

type HoldGesture = {
  isEnabled: boolean;
  onHold: () => void;
  onLift: (lift: { isTap: boolean; isCancelled: boolean }) => void;
  onLost: () => void;
};

/** A finger that stays on the button; slid far enough to the right it takes back what it began. */
export function useHoldGesture({ isEnabled, onHold, onLift, onLost }: HoldGesture) {
  const [isCancelArmed, setCancelArmed] = useState(false);
  const touch = useRef({
    isDown: false,
    x: 0,
    timer: undefined as ReturnType<typeof setTimeout> | undefined,
  });

  const arm = (next: boolean) => {
    if (next === isCancelArmed) return;
    setCancelArmed(next);
    haptic.selection();
  };
  /** Forgets the finger. True when it had not been there long enough to count as holding. */
  const letGo = () => {
    const { timer } = touch.current;
    clearTimeout(timer);
    touch.current = { isDown: false, x: 0, timer: undefined };
    setCancelArmed(false);
    return timer !== undefined;
  };

  const handlers: ViewProps = {
    onStartShouldSetResponder: () => isEnabled,
    // A list behind the button must not take the finger away from it.
    onResponderTerminationRequest: () => false,
    onResponderGrant: ({ nativeEvent }: GestureResponderEvent) => {
      const timer = setTimeout(() => {
        touch.current.timer = undefined;
        onHold();
      }, HOLD_MS);
      touch.current = { isDown: true, x: nativeEvent.pageX, timer };
    },
    onResponderMove: ({ nativeEvent }) => arm(nativeEvent.pageX - touch.current.x >= CANCEL_DISTANCE),
    onResponderRelease: () => onLift({ isCancelled: isCancelArmed, isTap: letGo() }),
    onResponderTerminate: onLost,
  };
  return { handlers, isCancelArmed, letGo, isDown: () => touch.current.isDown };
}
