/*
 * Provides one query hook per finance report. Each hook pairs a cache key with its request and
 * passes both to `useReport`, which sets the shared caching behaviour. A hook's parameters must
 * appear in its key as well as in its request, otherwise two different reports would share a cache
 * entry.
 */
import { keepPreviousData, useQuery } from "@tanstack/react-query";
import type { AgingSide, SalesDimension } from "@/domain/accounting/report-records";
import type { DayBounds } from "@/domain/dates/ranges";
import { reportKeys } from "./keys";
import {
  getBalanceSheet,
  getCashForecast,
  getPartyAging,
  getProfitLoss,
  getSalesBreakdown,
  getSalesProfit,
  getSalesReturns,
  getVatReport,
} from "./requests";

/**
 * Lets a caller hold back the request. If `enabled` is left out, it arrives as undefined and the
 * default of `useReport` turns it into true.
 */
type Options = { enabled?: boolean };

/** While a report with other parameters loads, the last one stays in `data` as a placeholder. */
function useReport<Report>(queryKey: readonly unknown[], queryFn: () => Promise<Report>, enabled = true) {
  // Data counts as fresh for 60,000 ms, so mounting a screen again within a minute uses the cache
  // without a new request. A manual refetch ignores this limit.
  return useQuery<Report>({
    queryKey,
    queryFn,
    enabled,
    staleTime: 60_000,
    placeholderData: keepPreviousData,
  });
}

export const useProfitLoss = (range: DayBounds, { enabled }: Options = {}) =>
  useReport(reportKeys.profitLoss(range), () => getProfitLoss(range), enabled);

export const useBalanceSheet = (asOf: string) =>
  useReport(reportKeys.balanceSheet(asOf), () => getBalanceSheet(asOf));

export const useCashForecast = (weeks: number) =>
  useReport(reportKeys.cashForecast(weeks), () => getCashForecast(weeks));

/** Adds `side` to the report, so that the old report keeps the labels of its own side while the other side loads. */
export const usePartyAging = (side: AgingSide, asOf: string) =>
  useReport(reportKeys.aging(side, asOf), async () => ({ ...(await getPartyAging(side, asOf)), side }));

export const useSalesProfit = (range: DayBounds, { enabled }: Options = {}) =>
  useReport(reportKeys.salesProfit(range), () => getSalesProfit(range), enabled);

export const useSalesBreakdown = (range: DayBounds, by: SalesDimension, { enabled }: Options = {}) =>
  useReport(reportKeys.salesBreakdown(range, by), () => getSalesBreakdown(range, by), enabled);

export const useSalesReturns = (range: DayBounds, { enabled }: Options = {}) =>
  useReport(reportKeys.salesReturns(range), () => getSalesReturns(range), enabled);

export const useVatReport = (range: DayBounds) => useReport(reportKeys.vat(range), () => getVatReport(range));
