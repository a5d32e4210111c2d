/*
 * Fetches the finance reports from the service. Each request follows the same path: the parameters
 * go through `financeQuery`, and `readReply` takes the response with a Persian error text and the
 * expected shape, from which the payload is returned. The sales reports take one more step, in
 * which the reply is converted to the form that the screens use.
 */
import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { label, list, listOrEmpty, orNone, record, rows, text } from "@/core/http/shape";
import type {
  AgingReport,
  AgingRow,
  AgingSide,
  BalanceSheetReport,
  CashForecastReport,
  ProfitLossReport,
  SalesDimension,
  SalesDimensionsReply,
  SalesPerformanceReply,
  VatReport,
} from "@/domain/accounting/report-records";
import type { DayBounds } from "@/domain/dates/ranges";
import { financeQuery } from "../core/query";
import { toSalesBreakdown, toSalesProfit, toSalesReturns } from "./sales/sales-shapes";

/**
 * Two branches of the API: the accounting statements come from this one, and the cash forecast,
 * aging, sales and VAT reports from the next.
 */
const books = api.v0.accounting.reports;
const reports = api.v0.reports.finance;

/**
 * Only `from` and `to` are picked from the range, so extra properties of the object passed in
 * never reach the query.
 */
export async function getProfitLoss({ from, to }: DayBounds) {
  const result = await books["profit-loss"].get({ query: financeQuery({ from, to }) });
  return readReply(
    result,
    "خطا در تهیهٔ صورت سود و زیان",
    record<ProfitLossReport>({ rows: rows(), totals: record<ProfitLossReport["totals"]>() }),
  ).payload;
}

/**
 * Takes a single date instead of a range, since a balance sheet describes one moment.
 */
export async function getBalanceSheet(asOf: string) {
  const result = await books["balance-sheet"].get({ query: financeQuery({ asOf }) });
  return readReply(
    result,
    "خطا در تهیهٔ ترازنامه",
    record<BalanceSheetReport>({
      rows: rows(),
      totals: record<BalanceSheetReport["totals"]>(),
      meta: orNone(record()),
    }),
  ).payload;
}

/**
 * `weeks` is sent as given; no limits are applied here.
 */
export async function getCashForecast(weeks: number) {
  const result = await reports.treasury["cash-forecast"].get({ query: financeQuery({ weeks }) });
  return readReply(
    result,
    "خطا در تهیهٔ پیش‌بینی نقدینگی",
    record<CashForecastReport>({
      rows: rows(),
      sources: listOrEmpty(record()),
      totals: record<CashForecastReport["totals"]>(),
      warnings: listOrEmpty(text),
      beyond: orNone(record()),
    }),
  ).payload;
}

/**
 * `side` chooses which party balances are aged. The type arguments vanish at run time, so only the
 * shape, such as `displayName` here, can act on the reply.
 */
export async function getPartyAging(side: AgingSide, asOf: string) {
  const result = await reports.parties.aging.get({ query: financeQuery({ side, asOf }) });
  return readReply(
    result,
    "خطا در تهیهٔ گزارش سن مطالبات",
    record<AgingReport>({
      columns: listOrEmpty(record()),
      rows: list(record<AgingRow>({ displayName: label })),
      totals: record<AgingReport["totals"]>(),
    }),
  ).payload;
}

/**
 * Shared by the two getters below, which read different figures from the same reply. Each call
 * sends its own request.
 */
async function getSalesSummary({ from, to }: DayBounds) {
  const result = await reports.sales.performance.get({ query: financeQuery({ from, to }) });
  return readReply(
    result,
    "خطا در تهیهٔ خلاصهٔ فروش",
    record<SalesPerformanceReply>({ totals: record<SalesPerformanceReply["totals"]>() }),
  ).payload;
}

export const getSalesProfit = async (range: DayBounds) => toSalesProfit(await getSalesSummary(range));
export const getSalesReturns = async (range: DayBounds) => toSalesReturns(await getSalesSummary(range));

/**
 * `by` sets what the rows stand for, for example channels or categories.
 */
export async function getSalesBreakdown({ from, to }: DayBounds, by: SalesDimension) {
  const result = await reports.sales.dimensions.get({ query: financeQuery({ from, to, by }) });
  return toSalesBreakdown(
    readReply(
      result,
      "خطا در تهیهٔ تفکیک فروش",
      record<SalesDimensionsReply>({ rows: rows(), totals: record<SalesDimensionsReply["totals"]>() }),
    ).payload,
  );
}

/**
 * Covers a range of days, like the profit and loss report.
 */
export async function getVatReport({ from, to }: DayBounds) {
  const result = await reports.tax.vat.get({ query: financeQuery({ from, to }) });
  return readReply(
    result,
    "خطا در تهیهٔ گزارش ارزش افزوده",
    record<VatReport>({ rows: rows(), totals: record<VatReport["totals"]>() }),
  ).payload;
}
