import { Portal } from "heroui-native/portal";
import { useId, useState } from "react";
import { type GestureResponderEvent, type PointerEvent, View } from "react-native";
import { useDoubleTapGuard } from "./use-double-tap-guard";
import { useWasEver } from "./use-was-ever";

const SECOND_TAP_MS = 350;
/** The greatest distance between the two taps of a double tap, in points. */
const REACH = 24;
const SPOT = {
  position: "absolute",
  width: 2 * REACH,
  height: 2 * REACH,
  // Not fully transparent, because phones leave out views without any colour, and Android's gestures would pass through
  // them.
  backgroundColor: "#00000001",
} as const;

let lastPress = { x: 0, y: 0 };

/**
 * Remembers where the user pressed. The app's root view calls this before the press is handled. Returns false, so that
 * the press reaches its target.
 */
export function notePress({ nativeEvent }: GestureResponderEvent | PointerEvent) {
  lastPress = { x: nativeEvent.pageX, y: nativeEvent.pageY };
  return false;
}

/**
 * Catches the second tap of a double tap, which would press something that the first tap has just opened or uncovered.
 * Covers only the spot of the last press, so that a quick user can already tap elsewhere. A new `key` starts it
 * again at the spot of the latest press.
 */
export function SecondTapCover() {
  const [{ x, y }] = useState(lastPress);
  if (useDoubleTapGuard(SECOND_TAP_MS) === "auto") return null;
  return <View style={[SPOT, { left: x - REACH, top: y - REACH }]} />;
}

const COVER = <SecondTapCover />;

/** Shows a `SecondTapCover` over whatever a select list, dialog or modal uncovers when it closes. */
export function CoverAfterClose({ isOpen }: { isOpen: boolean }) {
  const name = useId();
  return useWasEver(isOpen) && !isOpen ? <Portal name={name}>{COVER}</Portal> : null;
}
