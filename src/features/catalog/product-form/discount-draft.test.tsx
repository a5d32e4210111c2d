import { act, renderHook } from "@testing-library/react";
import { useDiscountDraft } from "./discount-draft";

/** Renders the hook with a parent that passes the new `value` one render late, as a sheet does. */
function openField(value: number, basePrice: number, precision = 0) {
  let passed = value;
  const onValueChange = (percent: number) => {
    passed = percent;
  };
  let props = { value, basePrice, percentOnly: false, precision, onValueChange };
  const { result, rerender } = renderHook((given) => useDiscountDraft(given), { initialProps: props });
  const change = (fields: Partial<typeof props>) => {
    props = { ...props, ...fields };
    rerender(props);
  };
  return {
    type: (text: string) => {
      act(() => result.current.changeText(text));
      change({ value: passed });
      return passed;
    },
    choose: (unit: "percent" | "amount") => act(() => result.current.changeUnit(unit)),
    change,
    get passed() {
      return passed;
    },
    get shown() {
      return result.current;
    },
  };
}

test("a percent stays as it was typed, also beyond the limit", () => {
  const field = openField(0, 30000);
  for (const typed of ["12,5", "۱۲/۵", "۱۲٫۵"]) expect(field.type(typed)).toBe(12.5);
  expect(field.shown.text).toBe("۱۲٫۵");
  expect(field.type("150")).toBe(100);
  expect(field.shown).toMatchObject({ text: "150", isCapped: true });
});

test("an amount is kept as a percent, and follows the price", () => {
  const field = openField(0, 30000);
  field.choose("amount");
  expect(field.type("10000")).toBeCloseTo(33.3333);
  field.choose("percent");
  expect(field.shown.text).toBe("33.33");
  field.choose("amount");
  expect(field.shown.text).toBe("۱۰٬۰۰۰");
  field.change({ value: 10, basePrice: 20000 });
  expect(field.shown.text).toBe("۲٬۰۰۰");
  field.type("۲٬۵۰۰");
  expect(field.shown.text).toBe("۲٬۵۰۰");
});

test("an amount that was typed before the price stays the same while the price is typed", () => {
  const field = openField(0, 0);
  field.choose("amount");
  field.type("50000");
  for (const basePrice of [4, 0, 48, 480, 480_000]) {
    field.change({ basePrice });
    field.change({ value: field.passed });
  }
  expect(field.passed).toBeCloseTo(10.4167);
  expect(field.shown).toMatchObject({ text: "۵۰۰۰۰", isCapped: false });
});

test("an amount becomes a percent when there is no longer a price to convert it", () => {
  const field = openField(20, 30000);
  field.choose("amount");
  field.change({ basePrice: 0, percentOnly: true });
  expect(field.shown).toMatchObject({ unit: "percent", text: "20" });
});

test("an amount that the currency cannot hold is refused and not passed on", () => {
  const field = openField(10, 200);
  field.choose("amount");
  expect(field.type("12.5")).toBe(10);
  expect(field.shown.problem).toBe("whole");
  expect(field.type("12.0")).toBe(6);
  expect(field.shown.problem).toBeUndefined();
});
