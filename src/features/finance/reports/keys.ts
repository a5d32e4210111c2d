/*
 * Builds the cache keys of the finance reports, all under the "reports" area. Each report's key
 * carries the inputs that change its result, so another date, side or dimension gets its own
 * entry.
 */
import type { AgingSide, SalesDimension } from "@/domain/accounting/report-records";
import type { DayBounds } from "@/domain/dates/ranges";
import { financeKeys } from "../core/keys";

export const reportKeys = {
  all: () => financeKeys.area("reports"),
  // Pass just the two dates, as daysOf returns them; a whole DateRange also fits this type.
  profitLoss: (range: DayBounds) => financeKeys.area("reports", "profit-loss", range),
  balanceSheet: (asOf: string) => financeKeys.area("reports", "balance-sheet", asOf),
  cashForecast: (weeks: number) => financeKeys.area("reports", "cash-forecast", weeks),
  aging: (side: AgingSide, asOf: string) => financeKeys.area("reports", "aging", side, asOf),
  salesProfit: (range: DayBounds) => financeKeys.area("reports", "sales-profit", range),
  salesBreakdown: (range: DayBounds, by: SalesDimension) =>
    financeKeys.area("reports", "sales-breakdown", by, range),
  salesReturns: (range: DayBounds) => financeKeys.area("reports", "sales-returns", range),
  vat: (range: DayBounds) => financeKeys.area("reports", "vat", range),
};
