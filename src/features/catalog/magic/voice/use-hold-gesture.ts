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

/** Detects a press that is held. If the finger slides far enough to the right, lifting it cancels the action. */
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
  /** Resets the gesture. Returns true if it was a tap, too short to count as holding. */
  const letGo = () => {
    const { timer } = touch.current;
    clearTimeout(timer);
    touch.current = { isDown: false, x: 0, timer: undefined };
    setCancelArmed(false);
    return timer !== undefined;
  };

  const handlers: ViewProps = {
    onStartShouldSetResponder: () => isEnabled,
    // A list behind the button must not take over the touch and scroll.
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
