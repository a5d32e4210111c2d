/*
 * Checks that sums of numbers and text come out exact, that an empty list adds up to 0, and that
 * one unreadable value makes the whole result null.
 */
import { difference, sumOf } from "./reckon";

test("amounts add up to an amount that the currency can have", () => {
  expect(difference(100.3, "50.1")).toBe(50.2);
  expect(sumOf([0.1, 0.2, "1,000", -0.3])).toBe(1000);
  expect(sumOf(["۱۲۳٬۴۵۶٬۷۸۹٬۰۱۲", 1])).toBe(123_456_789_013);
  expect(sumOf([])).toBe(0);
});

test.each([[null], [undefined], [""], ["نامعلوم"], [Number.NaN]])(
  "with %j among them there is no sum",
  (unreadable) => {
    expect([sumOf([1000, unreadable]), difference(1000, unreadable), difference(unreadable, 1)]).toEqual([
      null,
      null,
      null,
    ]);
  },
);
