import { act, renderHook } from "@testing-library/react";
import { useState } from "react";
import { Keyboard, type TextInputChangeEvent, type TextInputSubmitEditingEvent } from "react-native";
import { toLatinDigits } from "@/domain/text/digits";
import { closeKeyboard, handScanner, searches, useCodeBehindNumber } from "./hand-scanner";

const BY_HAND_MS = 120;
const BY_SCANNER_MS = 5;

function openField(start: string) {
  const codes: string[] = [];
  const { result } = renderHook(() => {
    const [text, setText] = useState(start);
    // Price fields convert Persian digits in the same way.
    const changeText = (typed: string) => setText(toLatinDigits(typed));
    return { text, ...useCodeBehindNumber({ text, changeText, onCode: (code) => codes.push(code) }) };
  });
  const write = (text: string) => {
    const event = { timeStamp: Date.now(), nativeEvent: { text } };
    result.current.onChange(event as TextInputChangeEvent);
    result.current.onChangeText(text);
  };
  const enter = (text: string) => {
    const event = { timeStamp: Date.now(), nativeEvent: { text } };
    result.current.onSubmitEditing(event as TextInputSubmitEditingEvent);
  };
  const type = (keys: string, keyMs: number, { isSelected = false, enterMs = 0 } = {}) => {
    jest.advanceTimersByTime(1000);
    for (const [index, key] of [...keys].entries()) {
      const stood = isSelected && index === 0 ? "" : result.current.text;
      act(() => write(stood + key));
      jest.advanceTimersByTime(keyMs);
    }
    jest.advanceTimersByTime(enterMs);
    act(() => enter(result.current.text));
  };
  /** Enters the whole code in a single change event, as happens on a busy phone. */
  const handOver = (code: string) =>
    act(() => {
      const text = result.current.text + code;
      write(text);
      enter(text);
    });
  return { type, handOver, seen: () => [result.current.text, ...codes] };
}

beforeEach(() => void jest.useFakeTimers());
afterEach(() => void jest.useRealTimers());

test.each([
  ["a weight", "1.35", "6264120000102"],
  ["a ten", "10", "036000291452"],
  ["a number, with a nought of its own", "5", "0036000291452"],
  ["a number, though it is the shop's own", "3", "CK-20"],
  ["a price, though its digits are Persian", "150000", "۶۲۶۴۱۲۰۰۰۰۱۰۲"],
])("a code that is scanned behind %s is parted from it", (_, number, code) => {
  const field = openField(number);
  field.type(code, BY_SCANNER_MS);
  expect(field.seen()).toEqual([number, toLatinDigits(code)]);
});

test("a code that takes the place of a selected number gives it back", () => {
  const field = openField("6");
  field.type("6264120000201", BY_SCANNER_MS, { isSelected: true });
  expect(field.seen()).toEqual(["6", "6264120000201"]);
});

test.each([
  ["1", ".250", BY_HAND_MS],
  ["1", "2000", BY_HAND_MS],
  // 17000000 is a valid barcode, and 155000000 ends in one.
  ["", "17000000", BY_HAND_MS],
  ["", "155000000", BY_HAND_MS],
  // All digits arrive at the same time, because they were dictated, or typed while the phone was busy.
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

test.each<[string, (field: ReturnType<typeof openField>, code: string) => void]>([
  ["in one piece", (field, code) => field.handOver(code)],
  ["with a late Enter", (field, code) => field.type(code, BY_SCANNER_MS, { enterMs: 200 })],
])("codes that come %s leave the number alone, and tell of a scanner", (_, scan) => {
  handScanner.isUsed = false;
  const field = openField("3");
  scan(field, "6264120000102");
  scan(field, "62212342");
  expect(field.seen()).toEqual(["3", "6264120000102", "62212342"]);
  expect(handScanner.isUsed).toBe(true);
});

test.each([
  ["keeps the focus after a scanner's short code", 0, 0],
  ["loses it after one from the on-screen keyboard", 300, 1],
])("when a sheet opens, a product search %s", (_, height, blurs) => {
  Object.assign(Keyboard, { metrics: () => ({ height }) });
  openField("").type("4012", BY_SCANNER_MS);
  handScanner.isUsed = false;
  const search = () => {};
  searches.add(search);
  const dismiss = jest.spyOn(Keyboard, "dismiss").mockClear();
  closeKeyboard();
  searches.delete(search);
  expect(dismiss).toHaveBeenCalledTimes(blurs);
});
