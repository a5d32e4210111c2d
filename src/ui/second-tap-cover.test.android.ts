import type { GestureResponderEvent } from "react-native";
import { countNextTap, notePress, noteTap } from "./second-tap-cover";

type Touch = { at: number; x?: number; slipsTo?: number; isRepeatable?: boolean };

/** Returns whether the touch could press something. */
function touch({ at, x = 100, slipsTo = x, isRepeatable }: Touch) {
  const stopPropagation = jest.fn();
  const send = (pageX: number) =>
    ({
      timeStamp: at,
      nativeEvent: { pageX, pageY: 300 },
      stopPropagation,
    }) as unknown as GestureResponderEvent;
  notePress(send(x));
  if (isRepeatable) countNextTap();
  noteTap(send(slipsTo));
  return stopPropagation.mock.calls.length === 0;
}

let start = 0;
test.each<[string, Touch[], boolean[]]>([
  ["a double tap", [{ at: 0 }, { at: 200, x: 110 }], [true, false]],
  ["two taps", [{ at: 0 }, { at: 350 }], [true, true]],
  ["two buttons", [{ at: 0 }, { at: 200, x: 124 }], [true, true]],
  ["three quick taps", [{ at: 0 }, { at: 200 }, { at: 400 }], [true, false, false]],
  ["a plus button", [{ at: 0, isRepeatable: true }, { at: 200 }, { at: 400 }], [true, true, false]],
  [
    "a plus button that replaces the pressed one",
    [{ at: 0 }, { at: 200, isRepeatable: true }, { at: 400, isRepeatable: true }],
    [true, false, false],
  ],
  ["a double tap that slips", [{ at: 0, slipsTo: 115 }, { at: 200 }], [true, false]],
  ["a tap after a scroll", [{ at: 0, slipsTo: 124 }, { at: 200 }], [true, true]],
])("%s", (_name, touches, counted) => {
  start += 10_000;
  expect(touches.map((one) => touch({ ...one, at: start + one.at }))).toEqual(counted);
});
