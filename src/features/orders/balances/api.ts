/*
 * Requests open balances from the server and serves them to screens as a cached query.
 * `useOpenBalances` joins the kinds into one string, and `fetchBalances` sends it along with the
 * filters. `readList` then reads the reply and passes each row through `withApiDays`. While the
 * list for changed filters loads, the previous one stays as placeholder data, so the rows may
 * briefly not match the filters.
 */
import { keepPreviousData, useQuery } from "@tanstack/react-query";
import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { amount, list, record } from "@/core/http/shape";
import {
  type OpenBalanceKind,
  type OpenBalanceRow,
  openBalanceKeys,
  withApiDays,
} from "@/domain/orders/open-balance";
import { searchTextOf } from "@/domain/orders/order-number";

/** Maximum number of rows; there are no further pages. `totals.count` tells whether some are missing. */
export const OPEN_BALANCE_LIST_LIMIT = 500;

export type OpenBalanceFilters = {
  overdueOnly?: boolean;
  search?: string;
  customerId?: number;
  branchId?: number;
};

type OpenBalanceListOptions = { kinds?: readonly OpenBalanceKind[]; enabled?: boolean; staleTime?: number };

type Totals = { count: number; remaining: number; overdueCount: number };

export type OpenBalanceList = {
  items: OpenBalanceRow[];
  totals: Totals & { byKind: Record<OpenBalanceKind, Totals> };
};

export const openBalanceRequests = api.v0["open-balances"];

const readRow = record<OpenBalanceRow>({ remaining: amount });
const readList = record<OpenBalanceList>({
  items: list((row) => withApiDays(readRow(row))),
  totals: record<OpenBalanceList["totals"]>({
    byKind: record({ DEPOSIT_ORDER: record(), CREDIT_INVOICE: record(), INSTALLMENT: record() }),
  }),
});
export async function fetchBalances(
  { overdueOnly, search, customerId, branchId }: OpenBalanceFilters,
  kind: string,
): Promise<OpenBalanceList> {
  // Falsy filters become `undefined`, so `overdueOnly: false`, an empty search and an id of 0 all
  // mean no filter.
  const query = {
    limit: OPEN_BALANCE_LIST_LIMIT,
    kind: kind || undefined,
    overdueOnly: overdueOnly || undefined,
    search: searchTextOf(search ?? "") || undefined,
    customerId: customerId || undefined,
    branchId: branchId || undefined,
  };
  return readReply(await openBalanceRequests.get({ query }), "دریافت مانده‌های فروش ناموفق بود", readList)
    .payload;
}

export function useOpenBalances(
  filters: OpenBalanceFilters = {},
  { kinds = [], enabled = true, staleTime }: OpenBalanceListOptions = {},
) {
  // The order counts: the same two kinds in reverse give another string, and so a second cache
  // entry. No kinds give an empty string, which is sent as `undefined` and cached under "all".
  const kind = kinds.join(",");
  return useQuery({
    queryKey: [...openBalanceKeys.list(filters), kind || "all"],
    queryFn: () => fetchBalances(filters, kind),
    enabled,
    // Without a `staleTime`, this `undefined` overrides the app's default, so that every visit refetches the list.
    staleTime,
    placeholderData: keepPreviousData,
  });
}
