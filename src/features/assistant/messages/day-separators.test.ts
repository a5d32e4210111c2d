/*
 * Checks the day labels against a fixed `now`, so that "today" and "yesterday" do not depend on
 * when the tests run.
 */
import { getDaySeparators } from "./day-separators";

const now = new Date(2026, 11, 23, 9);
/**
 * `at` is the day and hour in December 2026, in local time.
 */
const message = (id: number, ...at: [number, number]) => ({
  id,
  createdAt: new Date(2026, 11, ...at).toISOString(),
});

test("days are named where they begin, when there are several", () => {
  const labels = getDaySeparators(
    [message(1, 15, 12), message(2, 22, 23), message(3, 23, 0), message(4, 23, 8)],
    now,
  );
  expect([...labels]).toEqual([
    ["1", "۲۴ آذر"],
    ["2", "دیروز"],
    ["3", "امروز"],
  ]);
  expect(getDaySeparators([message(3, 23, 0), message(4, 23, 8)], now).size).toBe(0);
});
