import type {
  AgingReport,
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
import { financeV0, unwrapEnvelope } from "../core/envelope";
import { financeQuery } from "../core/query";
import { toSalesBreakdown, toSalesProfit, toSalesReturns } from "./sales/sales-shapes";

const books = financeV0.accounting.reports;
const reports = financeV0.reports.finance;

export async function getProfitLoss({ from, to }: DayBounds) {
  const result = await books["profit-loss"].get({ query: financeQuery({ from, to }) });
  return unwrapEnvelope<ProfitLossReport>(result, "خطا در تهیهٔ صورت سود و زیان").payload;
}

export async function getBalanceSheet(asOf: string) {
  const result = await books["balance-sheet"].get({ query: financeQuery({ asOf }) });
  return unwrapEnvelope<BalanceSheetReport>(result, "خطا در تهیهٔ ترازنامه").payload;
}

export async function getCashForecast(weeks: number) {
  const result = await reports.treasury["cash-forecast"].get({ query: financeQuery({ weeks }) });
  return unwrapEnvelope<CashForecastReport>(result, "خطا در تهیهٔ پیش‌بینی نقدینگی").payload;
}

export async function getPartyAging(side: AgingSide, asOf: string) {
  const result = await reports.parties.aging.get({ query: financeQuery({ side, asOf }) });
  return unwrapEnvelope<AgingReport>(result, "خطا در تهیهٔ گزارش سن مطالبات").payload;
}

async function getSalesSummary({ from, to }: DayBounds) {
  const result = await reports.sales.performance.get({ query: financeQuery({ from, to }) });
  return unwrapEnvelope<SalesPerformanceReply>(result, "خطا در تهیهٔ خلاصهٔ فروش").payload;
}

export const getSalesProfit = async (range: DayBounds) => toSalesProfit(await getSalesSummary(range));
export const getSalesReturns = async (range: DayBounds) => toSalesReturns(await getSalesSummary(range));

export async function getSalesBreakdown({ from, to }: DayBounds, by: SalesDimension) {
  const result = await reports.sales.dimensions.get({ query: financeQuery({ from, to, by }) });
  return toSalesBreakdown(unwrapEnvelope<SalesDimensionsReply>(result, "خطا در تهیهٔ تفکیک فروش").payload);
}

export async function getVatReport({ from, to }: DayBounds) {
  const result = await reports.tax.vat.get({ query: financeQuery({ from, to }) });
  return unwrapEnvelope<VatReport>(result, "خطا در تهیهٔ گزارش ارزش افزوده").payload;
}
