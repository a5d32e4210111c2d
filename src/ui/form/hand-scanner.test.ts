import { act, renderHook } from "@testing-library/react";
import { useState } from "react";
import type { TextInputSubmitEditingEvent } from "react-native";
import { handScanner, useCodeBehindNumber } from "./hand-scanner";

const BY_HAND_MS = 120;
const BY_SCANNER_MS = 5;

function openField(start: string) {
  const codes: string[] = [];
  const { result } = renderHook(() => {
    const [text, changeText] = useState(start);
    return { text, ...useCodeBehindNumber({ text, changeText, onCode: (code) => codes.push(code) }) };
  });
  const enter = () => {
    const event = { nativeEvent: { text: result.current.text } } as TextInputSubmitEditingEvent;
    act(() => result.current.onSubmitEditing(event));
  };
  const type = (keys: string, keyMs: number, isSelected = false) => {
    jest.advanceTimersByTime(1000);
    for (const [index, key] of [...keys].entries()) {
      const stood = isSelected && index === 0 ? "" : result.current.text;
      act(() => result.current.onChangeText(stood + key));
      jest.advanceTimersByTime(keyMs);
    }
    enter();
  };
  return { type, seen: () => [result.current.text, ...codes] };
}

beforeEach(() => void jest.useFakeTimers());
afterEach(() => void jest.useRealTimers());

test.each([
  ["a weight", "1.35", "6264120000102"],
  ["a ten", "10", "036000291452"],
  ["a number, with a nought of its own", "5", "0036000291452"],
  ["a number, though it is the shop's own", "3", "CK-20"],
])("a code that is scanned behind %s is parted from it", (_, number, code) => {
  const field = openField(number);
  field.type(code, BY_SCANNER_MS);
  expect(field.seen()).toEqual([number, code]);
});

test("a code that takes the place of a selected number gives it back", () => {
  const field = openField("6");
  field.type("6264120000201", BY_SCANNER_MS, true);
  expect(field.seen()).toEqual(["6", "6264120000201"]);
});

test.each([
  ["1", ".250", BY_HAND_MS],
  ["1", "2000", BY_HAND_MS],
  // Spoken, or typed while the phone was busy.
  ["", "1250", 0],
])("%j stays a number when %j is added", (start, keys, keyMs) => {
  const field = openField(start);
  field.type("", 0);
  field.type(keys, keyMs);
  expect(field.seen()).toEqual([start + keys]);
});

test.each([
  ["nothing", "", []],
  ["a code of the shop's own", "4254", ["4254"]],
  ["a barcode on a busy phone", "06264120000102", ["06264120000102"]],
])("once a number is entered, %s behind it leaves it alone", (_, keys, codes) => {
  handScanner.isUsed = true;
  const field = openField("");
  field.type("2.5", BY_HAND_MS);
  field.type(keys, BY_HAND_MS);
  expect(field.seen()).toEqual(["2.5", ...codes]);
});
