import { keepPreviousData, useInfiniteQuery } from "@tanstack/react-query";
import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import type { GlLedgerPage } from "@/domain/accounting/ledger-records";
import { FINANCE_PAGE_SIZE, nextOffset } from "../../core/paging";
import { financeQuery } from "../../core/query";
import { readLedgerPage } from "../../core/readers";
import type { PageWindow } from "../../core/requests/money-accounts";
import { accountingKeys } from "../keys";

export interface GlLedgerFilters {
  accountId: string;
  from?: string;
  to?: string;
}

export async function getLedger({ accountId, from, to, limit, offset }: GlLedgerFilters & PageWindow) {
  const query = financeQuery({ accountId, from, to, limit, offset });
  const result = await api.v0.accounting.reports.ledger.get({ query });
  return readReply(result, "خطا در دریافت گردش حساب", readLedgerPage).payload;
}

/** The ledger of an account in the chart of accounts: a row with its opening balance, then its movements. */
export function useGlLedger(filters: GlLedgerFilters, pageSize = FINANCE_PAGE_SIZE) {
  const query = useInfiniteQuery({
    queryKey: accountingKeys.ledger(filters, pageSize),
    queryFn: ({ pageParam: offset }) => getLedger({ ...filters, limit: pageSize, offset }),
    initialPageParam: 0,
    getNextPageParam: (last, all) => nextOffset(countOf(last), all.map(countOf), ({ lines }) => lines),
    enabled: filters.accountId !== "",
    placeholderData: keepPreviousData,
    staleTime: 0,
  });
  const pages = query.data?.pages ?? [];
  const [first] = pages;
  return {
    ...query,
    rows: pages.flatMap((page) => page.rows),
    account: first?.account ?? null,
    totals: first?.totals,
    meta: first?.meta,
    total: first?.pagination.total ?? 0,
  };
}

/** Counts only movements, as `offset` does. If the opening row counted too, the next page would skip a movement. */
const countOf = ({ rows, pagination }: GlLedgerPage) => ({
  lines: rows.filter(({ kind }) => kind === "line").length,
  total: pagination.total,
});
