/*
 * Checks the weekly cash forecast with dates and amounts small enough to follow by hand. The first
 * test fixes how days map to weeks; the others run the whole computation on items made by `item`.
 * All forecasts start on the same Wednesday, so the first week has only three days.
 */
import { type CashForecastItem, computeCashForecast, resolveCashForecastScenario } from "./cash-forecast";
import { cashForecastFirstWeekDays, cashForecastWeekOf, cashForecastWeeks } from "./cash-forecast-weeks";

const WEDNESDAY = "2024-06-05";
const item = (source: CashForecastItem["source"], amount: number, dueDate: string): CashForecastItem => ({
  key: `${source}-${dueDate}`,
  source,
  amount,
  dueDate,
});

test("weeks end on Friday", () => {
  expect(cashForecastWeeks(WEDNESDAY, 3).map(({ start, end, days }) => [start, end, days])).toEqual([
    ["2024-06-05", "2024-06-07", 3],
    ["2024-06-08", "2024-06-14", 7],
    ["2024-06-15", "2024-06-21", 7],
  ]);
  expect(["2024-06-07", "2024-06-08", "2024-06-09"].map(cashForecastFirstWeekDays)).toEqual([1, 7, 6]);
  // With two weeks, 15 June would fall in a third one, so the result is null.
  const weekOf = (due: string) => cashForecastWeekOf(WEDNESDAY, due, 2);
  expect(["2024-06-04", "2024-06-07", "2024-06-08", "2024-06-15"].map(weekOf)).toEqual([
    { week: 1, overdue: true },
    { week: 1, overdue: false },
    { week: 2, overdue: false },
    null,
  ]);
});

// Week 1 receives 90% of 1000, 80% of 333 rounded to 266, and 3/7 of the average 700, which is
// 300: together 1466. In week 2, 70% of 5 is 3.5 and rounds to 4. The cheque of 70 lies beyond the
// last week and keeps its full amount, and the zero payable disappears. Items come back by due
// date, not in input order.
test("each source comes in as far as it usually does", () => {
  const { weeks, items, beyond, totals } = computeCashForecast({
    today: WEDNESDAY,
    opening: 100,
    weeks: 2,
    averages: { sales: 700 },
    items: [
      item("receivable", 5, "2024-06-10"),
      item("cheque_received", 1000, "2024-06-01"),
      item("installment", 333, "2024-06-06"),
      item("payable", 2000, "2024-06-09"),
      item("cheque_issued", 70, "2024-07-30"),
      item("payable", 0, "2024-06-06"),
    ],
  });
  expect(items.map(({ expected, week, overdue }) => [expected, week, overdue])).toEqual([
    [900, 1, true],
    [266, 1, false],
    [2000, 2, false],
    [4, 2, false],
  ]);
  expect(
    weeks.map(({ opening, totalIn, totalOut, closing }) => [opening, totalIn, totalOut, closing]),
  ).toEqual([
    [100, 1466, 0, 1566],
    [1566, 704, 2000, 270],
  ]);
  expect(beyond).toEqual({ inflow: 0, outflow: 70, count: 1 });
  expect(totals).toMatchObject({
    closing: 270,
    minClosing: 100,
    minClosingWeek: 0,
    overdueIn: 900,
    firstNegativeWeek: null,
  });
});

// The balance runs 100, -50, -80, 20, so the first negative week and the lowest week differ. The
// null `salesRate` keeps its default.
test("the lowest point, and the weeks below zero", () => {
  const { totals } = computeCashForecast({
    today: WEDNESDAY,
    opening: 100,
    weeks: 3,
    scenario: { receivableCollectionRate: 100, salesRate: null },
    items: [
      item("payable", 150, "2024-06-06"),
      item("payable", 30, "2024-06-10"),
      item("receivable", 100, "2024-06-17"),
    ],
  });
  expect(totals).toMatchObject({
    minClosing: -80,
    minClosingWeek: 2,
    firstNegativeWeek: 1,
    negativeWeeks: 2,
    closing: 20,
  });
});

test("what is no forecast", () => {
  const input = { today: WEDNESDAY, opening: 0, items: [] };
  for (const weeks of [0, 53, 2.5])
    expect(() => computeCashForecast({ ...input, weeks })).toThrow(`between 1 and 52, received ${weeks}`);
  expect(() => resolveCashForecastScenario({ salesRate: 101 })).toThrow("salesRate must be a percent");
  // This error comes from reading the day, after the week count has passed its own check.
  expect(() => computeCashForecast({ ...input, today: "today" })).toThrow("today must be a YYYY-MM-DD day");
  expect(computeCashForecast(input).weeks).toHaveLength(12);
});
