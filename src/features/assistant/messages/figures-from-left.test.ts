/*
 * Checks which figures get wrapped in direction marks. The invisible marks are replaced by
 * brackets, so the expected texts show where each isolated part begins and ends.
 */
import { figuresFromLeft } from "./figures-from-left";

test.each([
  ["کارت 6037 9912 3456 7890 به نام او", "کارت [6037 9912 3456 7890] به نام او"],
  ["تلفن 021 8888 1234", "تلفن [021 8888 1234]"],
  ["مانده -5", "مانده [-5]"],
  ["سال‌های 1385 1390 1395 1400", "سال‌های 1385 1390 1395 1400"],
  ["iPhone 13 Pro 256GB", "iPhone 13 Pro 256GB"],
])("%s is read as it is written", (text, shown) => {
  expect(figuresFromLeft(text).replaceAll("\u2066", "[").replaceAll("\u2069", "]")).toBe(shown);
});
