import { type DaySelection, markOf, selectDay } from "./day-selection";

const NONE: DaySelection = { from: null, to: null };
const tap = (start: DaySelection, ...days: string[]) =>
  days.reduce((selection, day) => selectDay("range", selection, `2026-12-${day}`), start);
const range = (from: string, to: string | null) => ({
  from: `2026-12-${from}`,
  to: to && `2026-12-${to}`,
});

test.each([
  ["the first tap begins a range", NONE, ["10"], range("10", null)],
  ["an earlier second day becomes the start", NONE, ["10", "05"], range("05", "10")],
  ["the same day twice is a range of one day", NONE, ["10", "10"], range("10", "10")],
  ["a complete range gives way to a new one", NONE, ["10", "15", "12"], range("12", null)],
  ["so does one that opened with a single day", range("10", "10"), ["12"], range("12", null)],
])("%s", (_, start, days, expected) => {
  expect(tap(start, ...days)).toEqual(expected);
});

test("the days of a range know their places", () => {
  const marks = (selection: DaySelection) =>
    ["09", "10", "11", "12", "13"].map((day) => markOf(selection, `2026-12-${day}`));
  expect(marks(range("10", "12"))).toEqual([null, "first", "inside", "last", null]);
  expect(marks(range("10", null))).toEqual([null, "only", null, null, null]);
});
