/*
 * Runs the hook inside a small form that owns the number, and checks the shown text, the form's
 * number and the reports of invalid text together. `openForm` connects `onChangeValue` to the
 * form's state, so an accepted number comes back in as `value`. The option sets stand for a strict
 * whole-number field, a strict field with two decimals and a lenient one with three. Callbacks
 * write into the shared `told`, which is emptied before each test.
 */
import { act, renderHook } from "@testing-library/react";
import { useState } from "react";
import { type NumericDraftOptions, useNumericDraft } from "./use-numeric-draft";

let told: unknown[] = [];
beforeEach(() => {
  told = [];
});

type Options = Partial<NumericDraftOptions>;
const TOMAN: Options = { strictDecimals: true };
const DOLLAR: Options = { strictDecimals: true, mode: "decimal", maxDecimals: 2 };
const KILO: Options = { mode: "decimal", maxDecimals: 3 };
/** Options of a form that is notified of invalid text, to keep its save button disabled. */
const telling = (options: Options): Options => ({
  ...options,
  // Records each call and not just the latest state, so a repeated or absent report fails a test
  // too.
  onInvalidChange: (isInvalid) => void told.push(isInvalid),
});

function openForm(options: Options, start = 7) {
  const form = renderHook(() => {
    const [value, setValue] = useState(start);
    return { value, setValue, ...useNumericDraft({ value, onChangeValue: setValue, ...options }) };
  });
  const { result } = form;
  return {
    ...form,
    // Looks up `result.current` at each call, because a `changeText` kept from an earlier render
    // still sees that render's text and value.
    type: (text: string) => act(() => result.current.changeText(text)),
    leave: () => act(() => result.current.leave()),
    set: (value: number) => act(() => result.current.setValue(value)),
    seen: () => [result.current.shown, result.current.value],
  };
}

// The last column is built from the number alone, since leaving drops the typed text: "12.00"
// stands for 12 and comes back as "۱۲". An empty field holds 0, which shows as "۰" only with
// `allowZero`.
test.each([
  ["۱۲٬۵۰۰", TOMAN, "۱۲٬۵۰۰", 12_500, "۱۲٬۵۰۰"],
  ["12.00", TOMAN, "۱۲٫۰۰", 12, "۱۲"],
  ["007", TOMAN, "۰۰۷", 7, "۷"],
  ["", TOMAN, "", 0, ""],
  ["", { ...TOMAN, allowZero: true }, "", 0, "۰"],
  ["12.", DOLLAR, "۱۲٫", 12, "۱۲"],
  ["12,5", DOLLAR, "۱۲٫۵", 12.5, "۱۲٫۵"],
  ["12.340", DOLLAR, "۱۲٫۳۴۰", 12.34, "۱۲٫۳۴"],
  ["1x2.5", {}, "۱۲۵", 125, "۱۲۵"],
  ["2,5", KILO, "۲٫۵", 2.5, "۲٫۵"],
  ["۲/۵", KILO, "۲٫۵", 2.5, "۲٫۵"],
  ["0,500", KILO, "۰٫۵۰۰", 0.5, "۰٫۵"],
  ["2,500", KILO, "۲٬۵۰۰", 2500, "۲٬۵۰۰"],
  ["2,5000", KILO, "۲۵٬۰۰۰", 25_000, "۲۵٬۰۰۰"],
  ["75", { max: 7 }, "۷", 7, "۷"],
])("%j stays as typed until the field is left", (text, options, typed, value, left) => {
  const form = openForm(options);
  form.type(text);
  expect(form.seen()).toEqual([typed, value]);
  form.leave();
  expect(form.seen()).toEqual([left, value]);
});

test("a digit too many for an exact number is not taken", () => {
  const form = openForm(TOMAN);
  form.type("1234567890123456");
  // This is above `Number.MAX_SAFE_INTEGER`, which has 16 digits, so `accept` returns early and
  // the text and number of the line before remain.
  form.type("12345678901234567");
  expect(form.seen()).toEqual(["۱٬۲۳۴٬۵۶۷٬۸۹۰٬۱۲۳٬۴۵۶", 1_234_567_890_123_456]);
});

test.each([
  ["CK-20", TOMAN, "۷", 7, "7CK-20"],
  // A hyphen typed by mistake.
  ["50-00", TOMAN, "۷۵٬۰۰۰", 75_000, "750-00"],
  ["5,9", DOLLAR, "۷۵٫۹", 75.9, "75,9"],
])(
  "%s behind a 7, where codes are scanned: what counts of it does, and all of it stays",
  (keys, options, shown, value, text) => {
    const form = openForm({ ...options, keepsText: true });
    // Adds to `text`, not to `shown`, because only `text` has the whole code. Hyphens are taken
    // out before parsing: "750-0" counts as 7,500 and "750-00" as 75,000, while the input keeps
    // the hyphen.
    for (const key of keys) form.type(form.result.current.text + key);
    expect([...form.seen(), form.result.current.text]).toEqual([shown, value, text]);
  },
);

test.each([
  ["12500.", TOMAN, "۱۲٬۵۰۰٫"],
  ["1,25", TOMAN, "۱٫۲۵"],
  ["12a", TOMAN, "۱۲a"],
  ["1,2345", TOMAN, "۱,۲۳۴۵"],
  ["12.345", DOLLAR, "۱۲٫۳۴۵"],
])("%j is refused: it stays to be corrected, and the amount as it was", (text, options, shown) => {
  const form = openForm(telling(options));
  form.type(text);
  // Leaving keeps a draft that has a problem, so `told` must not get a second entry here.
  form.leave();
  expect([form.seen(), told]).toEqual([[shown, 7], [true]]);
  form.type("8");
  expect([form.seen(), told]).toEqual([
    ["۸", 8],
    [true, false],
  ]);
});

test("where nobody asks for refused text it never stays, and its message goes with the field", () => {
  // There is no `onInvalidChange`, so `changeText` reports the problem itself and stores no draft.
  // "whole" comes from typing, `undefined` from leaving.
  const form = openForm({ ...TOMAN, onRefuse: (problem) => void told.push(problem) });
  form.type("7.");
  expect(form.seen()).toEqual(["۷", 7]);
  form.leave();
  expect(told).toEqual(["whole", undefined]);
});

test("a new value of the screen replaces refused text, and a field that is gone blocks no form", () => {
  const form = openForm(telling(TOMAN));
  form.type("1x");
  // The refused draft still carries the number 7. As 300 differs from it, the hook drops the
  // draft, and the effect's cleanup reports false.
  form.set(300);
  expect([form.seen(), told]).toEqual([
    ["۳۰۰", 300],
    [true, false],
  ]);
  form.type("1x");
  form.unmount();
  expect(told).toEqual([true, false, true, false]);
});

test("a busy phone hands over two keys at once: what the second made of the text is refused, not lost", () => {
  const form = openForm(telling(TOMAN));
  // Both calls below use this one function, so the second does not know that the first text had
  // thousands separators, and reads "1,250,0007" as it stands.
  const { changeText } = form.result.current;
  act(() => {
    changeText("1,250,000");
    changeText("1,250,0007");
  });
  // The number is taken from the latest draft inside the state updater. The `value` that the
  // second call sees is still 7.
  expect(form.seen()).toEqual(["۱,۲۵۰,۰۰۰۷", 1_250_000]);
  expect(told).toEqual([true]);
});

test.each<[string, (form: ReturnType<typeof openForm>) => void]>([
  ["the screen has emptied", (form) => form.set(0)],
  ["the user types over", (form) => form.type("2")],
  ["the user pastes over", () => {}],
])("a decimal comma is one again in a field with thousands that %s", (_, begin) => {
  const form = openForm(DOLLAR);
  form.type("1,250");
  begin(form);
  // "1,250" leaves "1250" in the input. The digits of "2,5" do not begin with "125", so this is a
  // new number, even when nothing happens between the two.
  form.type("2,5");
  expect(form.seen()).toEqual(["۲٫۵", 2.5]);
});

test.each([
  ["1,250", "۱٬۲۵۰", 1250],
  ["1,250,000", "۱٬۲۵۰٬۰۰۰", 1_250_000],
  ["1,250.75", "۱٬۲۵۰٫۷۵", 1250.75],
  ["12,5", "۱۲٫۵", 12.5],
  ["1,250<", "۱۲۵", 125],
  ["1,251<0,000", "۱٬۲۵۰٬۰۰۰", 1_250_000],
  ["12,000<,500", "۱٬۲۰۰٬۵۰۰", 1_200_500],
  ["1,250<,5", "۱۲۵٫۵", 125.5],
])("%s typed key by key is what it is when pasted", (keys, shown, value) => {
  const form = openForm(telling(DOLLAR), 0);
  for (const key of keys) {
    const { text } = form.result.current;
    // "<" is the backspace key. In "1,250<,5" the text shrinks to "125", which is short enough for
    // the next comma to be a decimal one, giving 125.5. In "12,000<,500" four digits remain, so
    // the comma still separates thousands.
    form.type(key === "<" ? text.slice(0, -1) : text + key);
  }
  expect(form.seen()).toEqual([shown, value]);
});
