import { formatElapsedSince, formatReleaseDateTime } from "./jalali-date";

const NOW = new Date("2026-03-21T12:00:00Z");
const MINUTE = 60_000;
const DAY = 24 * 60 * MINUTE;

test.each([
  [-5 * MINUTE, "لحظاتی پیش"],
  [59_000, "لحظاتی پیش"],
  [59 * MINUTE, "۵۹ دقیقه پیش"],
  [61 * MINUTE, "۱ ساعت پیش"],
  [29 * DAY, "۲۹ روز پیش"],
  [30 * DAY, "۱ ماه پیش"],
  [364 * DAY, "۱ سال پیش"],
  [800 * DAY, "۲ سال پیش"],
  [Number.NaN, ""],
])("%p ms ago reads %p", (elapsed, text) => {
  expect(formatElapsedSince(new Date(NOW.getTime() - elapsed), NOW)).toBe(text);
});

test("a release time is a Persian date and hour", () => {
  expect(formatReleaseDateTime(new Date(2026, 2, 21, 9, 5))).toMatch(/فروردین.*۱۴۰۵|۱۴۰۵.*فروردین/);
  expect(formatReleaseDateTime(new Date(2026, 2, 21, 9, 5))).toMatch(/، ساعت ۰?۹:۰۵$/);
  expect(formatReleaseDateTime(new Date(Number.NaN))).toBe("");
});
