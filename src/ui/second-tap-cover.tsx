import { Portal } from "heroui-native/portal";
import { useId, useState } from "react";
import { type GestureResponderEvent, type PointerEvent, View } from "react-native";
import { useDoubleTapGuard } from "./use-double-tap-guard";
import { useWasEver } from "./use-was-ever";

const SECOND_TAP_MS = 350;
/** How far a finger strays between the taps of a double one. */
const REACH = 24;
const SPOT = {
  position: "absolute",
  width: 2 * REACH,
  height: 2 * REACH,
  // Phones leave out a view without any colour, and Android's gestures would reach through it.
  backgroundColor: "#00000001",
} as const;

let lastPress = { x: 0, y: 0 };

/** The root of the app hears of each press first, and lets it go on. */
export function notePress({ nativeEvent }: GestureResponderEvent | PointerEvent) {
  lastPress = { x: nativeEvent.pageX, y: nativeEvent.pageY };
  return false;
}

/**
 * Takes the second of a double tap, over what the first has just brought or sent away; whoever knows what comes presses
 * on beside it. A new `key` has it do so again.
 */
export function SecondTapCover() {
  const [{ x, y }] = useState(lastPress);
  if (useDoubleTapGuard(SECOND_TAP_MS) === "auto") return null;
  return <View style={[SPOT, { left: x - REACH, top: y - REACH }]} />;
}

const COVER = <SecondTapCover />;

/** Covers what comes to light when a list or a window has gone. */
export function CoverAfterClose({ isOpen }: { isOpen: boolean }) {
  const name = useId();
  return useWasEver(isOpen) && !isOpen ? <Portal name={name}>{COVER}</Portal> : null;
}
