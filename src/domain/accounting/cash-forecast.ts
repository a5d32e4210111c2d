/*
 * Projects a cash balance week by week from an opening amount, dated items and average flows.
 * `computeCashForecast` checks the input, creates empty weeks and passes the same week objects
 * through three steps that change them in place: `placeItems`, `addAverages` and `runBalance`. The
 * order matters, because averages overwrite what items put under the same source, and balances
 * need the finished flows. A scenario of percentages scales the amounts, and the results are
 * rounded to whole units.
 */
import { type CashForecastWeek, cashForecastWeekOf, cashForecastWeeks } from "./cash-forecast-weeks";
import { requireInteger, toInteger } from "./whole-numbers";

/**
 * The two source lists decide the direction of an amount. The records keyed by source, here and in
 * `noFlows`, must name every source, so a new one does not compile until they have it.
 */
export const CASH_FORECAST_INFLOW_SOURCES = [
  "cheque_received",
  "installment",
  "receivable",
  "average_sales",
] as const;
export const CASH_FORECAST_OUTFLOW_SOURCES = ["cheque_issued", "payable", "average_expenses"] as const;

export type CashForecastInflow = (typeof CASH_FORECAST_INFLOW_SOURCES)[number];
export type CashForecastOutflow = (typeof CASH_FORECAST_OUTFLOW_SOURCES)[number];
export type CashForecastSource = CashForecastInflow | CashForecastOutflow;

export const CASH_FORECAST_SOURCE_LABELS: Readonly<Record<CashForecastSource, string>> = {
  cheque_received: "چک‌های دریافتی",
  installment: "اقساط",
  receivable: "مطالبات سررسیددار",
  average_sales: "میانگین وصول فروش",
  cheque_issued: "چک‌های پرداختی",
  payable: "بدهی‌های سررسیددار",
  average_expenses: "میانگین هزینه‌ها",
};

/** The percentage of each source's amounts that is expected to be received or paid. */
export const DEFAULT_CASH_FORECAST_SCENARIO = {
  chequeCollectionRate: 90,
  installmentCollectionRate: 80,
  receivableCollectionRate: 70,
  salesRate: 100,
  issuedChequeRate: 100,
  payablePaymentRate: 100,
  expenseRate: 100,
};

/**
 * The defaults are not declared `as const`, so each rate is typed as a plain number and can be
 * replaced.
 */
export type CashForecastScenario = typeof DEFAULT_CASH_FORECAST_SCENARIO;
export type CashForecastScenarioKey = keyof CashForecastScenario;
export const CASH_FORECAST_SCENARIO_KEYS = Object.keys(
  DEFAULT_CASH_FORECAST_SCENARIO,
) as readonly CashForecastScenarioKey[];

export const CASH_FORECAST_SOURCE_RATE: Readonly<Record<CashForecastSource, CashForecastScenarioKey>> = {
  cheque_received: "chequeCollectionRate",
  installment: "installmentCollectionRate",
  receivable: "receivableCollectionRate",
  average_sales: "salesRate",
  cheque_issued: "issuedChequeRate",
  payable: "payablePaymentRate",
  average_expenses: "expenseRate",
};

export const CASH_FORECAST_MAX_WEEKS = 52;
export const CASH_FORECAST_DEFAULT_WEEKS = 12;

export interface CashForecastItem {
  /**
   * Names the item in error messages and orders items that are due on the same day.
   */
  key: string;
  source: CashForecastSource;
  /**
   * The full amount as a whole number, never negative; the source says whether it comes in or goes
   * out.
   */
  amount: number;
  /**
   * A YYYY-MM-DD day, so comparing the texts also sorts by date.
   */
  dueDate: string;
}

/**
 * Amounts here are after the scenario's rate. `overdueIn` and `overdueOut` are parts of `totalIn`
 * and `totalOut`, not additions to them.
 */
type Flows = {
  inflows: Record<CashForecastInflow, number>;
  outflows: Record<CashForecastOutflow, number>;
  totalIn: number;
  totalOut: number;
  overdueIn: number;
  overdueOut: number;
};

export interface CashForecastWeekResult extends CashForecastWeek, Flows {
  opening: number;
  net: number;
  closing: number;
  /**
   * Looks at the closing balance only; a balance that drops below zero and recovers within the
   * week is not seen.
   */
  negative: boolean;
  /**
   * Counts placed items only; averages and zero amounts do not add to it.
   */
  itemCount: number;
}

export interface CashForecastTotals extends Flows {
  opening: number;
  closing: number;
  minClosing: number;
  /** 0 if the balance never drops below the opening balance. */
  minClosingWeek: number;
  /**
   * Null if no week closes below zero, even if the opening balance is negative.
   */
  firstNegativeWeek: number | null;
  negativeWeeks: number;
}

/**
 * Generic so that extra fields on the caller's items survive in the returned `items`.
 */
export interface CashForecastInput<Item extends CashForecastItem> {
  today: string;
  opening: number;
  items: readonly Item[];
  weeks?: number;
  /**
   * A null rate means the same as a missing one: the default applies. To expect nothing from a
   * source, pass 0.
   */
  scenario?: Partial<Record<CashForecastScenarioKey, number | null>>;
  /** Average amounts per 7 days. */
  averages?: { sales?: number | null; expenses?: number | null };
}

export function isCashForecastInflow(source: string): source is CashForecastInflow {
  return CASH_FORECAST_INFLOW_SOURCES.some((inflow) => inflow === source);
}

export function resolveCashForecastScenario(
  changes: Partial<Record<CashForecastScenarioKey, number | null>> = {},
): CashForecastScenario {
  // Copied because the loop writes to it, and the defaults are shared by all calls.
  const scenario = { ...DEFAULT_CASH_FORECAST_SCENARIO };
  for (const key of CASH_FORECAST_SCENARIO_KEYS) {
    const percent = changes[key];
    if (percent === null || percent === undefined) continue;
    // Written as a negated range so that NaN, for which every comparison is false, is rejected
    // too.
    if (!(percent >= 0 && percent <= 100))
      throw new RangeError(`${key} must be a percent between 0 and 100, received ${percent}`);
    scenario[key] = percent;
  }
  return scenario;
}

/**
 * At 100 the amount is returned untouched, without a multiplication that could lose precision.
 * Otherwise 333 at 80% gives 266.4 and becomes 266.
 */
const expected = (amount: number, percent: number) =>
  percent === 100 ? amount : toInteger((amount * percent) / 100);

/**
 * A function rather than a constant, because each week and the totals add to their own records; a
 * shared object would mix them.
 */
const noFlows = (): Flows => ({
  inflows: { cheque_received: 0, installment: 0, receivable: 0, average_sales: 0 },
  outflows: { cheque_issued: 0, payable: 0, average_expenses: 0 },
  totalIn: 0,
  totalOut: 0,
  overdueIn: 0,
  overdueOut: 0,
});

const sumOf = (amounts: Readonly<Record<string, number>>) =>
  Object.values(amounts).reduce((sum, amount) => sum + amount, 0);

export function computeCashForecast<Item extends CashForecastItem>(input: CashForecastInput<Item>) {
  const { today, opening, averages = {}, weeks: count = CASH_FORECAST_DEFAULT_WEEKS } = input;
  if (!(Number.isInteger(count) && count >= 1 && count <= CASH_FORECAST_MAX_WEEKS))
    throw new RangeError(
      `weeks must be an integer between 1 and ${CASH_FORECAST_MAX_WEEKS}, received ${count}`,
    );
  requireInteger("opening", opening);
  const scenario = resolveCashForecastScenario(input.scenario);

  const weeks = cashForecastWeeks(today, count).map(
    (week): CashForecastWeekResult => ({
      ...week,
      ...noFlows(),
      opening: 0,
      net: 0,
      closing: 0,
      negative: false,
      itemCount: 0,
    }),
  );
  const { placed, beyond } = placeItems(input, weeks, scenario);
  addAverages(weeks, averages, scenario);
  // `weeks` is listed before `runBalance` runs, but it is the same array, so the caller sees the
  // balances filled in.
  return { scenario, weeks, items: placed, beyond, totals: runBalance(weeks, opening) };
}

/** Adds each item to its week. Items due after the last week are only counted in `beyond`, with their full amount. */
function placeItems<Item extends CashForecastItem>(
  { today, items }: CashForecastInput<Item>,
  weeks: CashForecastWeekResult[],
  scenario: CashForecastScenario,
) {
  const placed: (Item & { week: number; overdue: boolean; rate: number; expected: number })[] = [];
  const beyond = { inflow: 0, outflow: 0, count: 0 };
  for (const item of items) {
    const { key, source, amount, dueDate } = item;
    if (!(Number.isSafeInteger(amount) && amount >= 0))
      throw new RangeError(`amount of ${key} must be a whole number >= 0, received ${amount}`);
    // A zero amount is skipped before its due date is read, so it appears neither in `placed` nor
    // in `beyond`.
    if (amount === 0) continue;
    const isInflow = isCashForecastInflow(source);
    const place = cashForecastWeekOf(today, dueDate, weeks.length);
    if (!place) {
      beyond[isInflow ? "inflow" : "outflow"] += amount;
      beyond.count += 1;
      continue;
    }
    const rate = scenario[CASH_FORECAST_SOURCE_RATE[source]];
    const moved = expected(amount, rate);
    // Week numbers start at 1. The index is in range because `cashForecastWeekOf` gives null past
    // the last week and there is at least one week.
    const week = weeks[place.week - 1];
    if (isInflow) week.inflows[source] += moved;
    else week.outflows[source] += moved;
    // Overdue items fall in week 1 and are already part of its flows; this only records their
    // share.
    if (place.overdue) week[isInflow ? "overdueIn" : "overdueOut"] += moved;
    week.itemCount += 1;
    placed.push({ ...item, ...place, rate, expected: moved });
  }
  placed.sort((a, b) => compareText(a.dueDate, b.dueDate) || compareText(a.key, b.key));
  return { placed, beyond };
}

/**
 * Compares by character code and not by locale, so the order is the same everywhere.
 */
const compareText = (a: string, b: string) => Number(a > b) - Number(a < b);

/** An average overwrites the amounts of items with the same source (`average_sales` or `average_expenses`). */
function addAverages(
  weeks: CashForecastWeekResult[],
  { sales, expenses }: NonNullable<CashForecastInput<CashForecastItem>["averages"]>,
  { salesRate, expenseRate }: CashForecastScenario,
) {
  requireAverage("averages.sales", sales);
  requireAverage("averages.expenses", expenses);
  // Scales a 7-day average to the days of the week, which matters for a short first week. The
  // result is rounded before the rate applies: an average of 100 over 3 days gives 43, and 50% of
  // that gives 22.
  const inDays = (average: number, days: number) => toInteger((average * days) / 7);
  for (const { days, inflows, outflows } of weeks) {
    // `!= null` lets an average of 0 through, which then replaces the items' amounts with 0.
    if (sales != null) inflows.average_sales = expected(inDays(sales, days), salesRate);
    if (expenses != null) outflows.average_expenses = expected(inDays(expenses, days), expenseRate);
  }
}

function requireAverage(name: string, value: number | null | undefined) {
  if (value != null && !(Number.isFinite(value) && value >= 0))
    throw new RangeError(`${name} must be a number >= 0, received ${value}`);
}

/** Fills in the balances and totals of each week, and returns the totals of all weeks. */
function runBalance(weeks: CashForecastWeekResult[], opening: number): CashForecastTotals {
  const totals: CashForecastTotals = {
    ...noFlows(),
    opening,
    closing: opening,
    minClosing: opening,
    minClosingWeek: 0,
    firstNegativeWeek: null,
    negativeWeeks: 0,
  };
  for (const week of weeks) {
    // `totals.closing` still holds the previous week's closing balance here, or the opening amount
    // in week 1, so it must be read before it is updated below.
    week.opening = totals.closing;
    week.totalIn = sumOf(week.inflows);
    week.totalOut = sumOf(week.outflows);
    week.net = week.totalIn - week.totalOut;
    week.closing = week.opening + week.net;
    week.negative = week.closing < 0;

    for (const source of CASH_FORECAST_INFLOW_SOURCES) totals.inflows[source] += week.inflows[source];
    for (const source of CASH_FORECAST_OUTFLOW_SOURCES) totals.outflows[source] += week.outflows[source];
    totals.totalIn += week.totalIn;
    totals.totalOut += week.totalOut;
    totals.overdueIn += week.overdueIn;
    totals.overdueOut += week.overdueOut;
    totals.closing = week.closing;
    // The strict comparison keeps the earliest week when several reach the same low.
    if (week.closing < totals.minClosing) {
      totals.minClosing = week.closing;
      totals.minClosingWeek = week.week;
    }
    if (week.negative) {
      totals.negativeWeeks += 1;
      // `??=` assigns only while the value is null, so later negative weeks do not replace the
      // first.
      totals.firstNegativeWeek ??= week.week;
    }
  }
  return totals;
}
