/*
 * Checks the day headings against a fixed current time, and the grouping of notifications by day.
 */
import { groupByDay, sectionTitle } from "./day-sections";

/**
 * Built from local date parts, like the times below, so the expected headings do not depend on the
 * time zone of the machine. Months count from 0, so 2 is March.
 */
const now = new Date(2026, 2, 10, 9, 30);
const at = (day: number, hour: number, minute = 0) => new Date(2026, 2, day, hour, minute).toISOString();

test.each([
  [at(10, 0), "امروز"],
  [at(9, 23, 59), "دیروز"],
  [at(9, 0), "دیروز"],
  [at(8, 23, 59), "۱۷ اسفند"],
  ["soon", ""],
])("what happened at %s stands under %j", (time, label) => {
  expect(sectionTitle(time, now)).toBe(label);
});

test("a day has one section, also when its notifications come apart", () => {
  // The ids are 0, 1 and 2. The third falls on the day of the first and must join its section, not
  // open another after the second.
  const [first, second, third] = ["2020-01-01", "2020-01-02", "2020-01-01"].map((day, id) => ({
    id,
    title: "",
    body: "",
    createdAt: `${day}T12:00:00.000Z`,
  }));
  expect(groupByDay([first, second, third]).map(({ data }) => data)).toEqual([[first, third], [second]]);
});
