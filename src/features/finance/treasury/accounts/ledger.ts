import { useInfiniteQuery } from "@tanstack/react-query";
import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import type { AccountLedgerPage } from "@/domain/accounting/ledger-records";
import type { DayBounds } from "@/domain/dates/ranges";
import { financeKeys } from "../../core/keys";
import { FINANCE_PAGE_SIZE, nextOffset } from "../../core/paging";
import { financeQuery } from "../../core/query";
import { readAccountLedger } from "../../core/readers";
import { getAccountLedger, type PageWindow } from "../../core/requests/money-accounts";
import { type LedgerWindow, previousWindow, tailWindow } from "./ledger-rows";

export async function getAccountLedgerInRange(
  accountId: string,
  { from, to }: DayBounds,
  { limit, offset }: PageWindow = {},
): Promise<AccountLedgerPage> {
  const query = financeQuery({ from, to, limit, offset });
  const result = await api.v0.treasury.accounts({ accountId }).ledger.get({ query });
  return readReply(result, "خطا در دریافت گردش حساب", readAccountLedger).payload;
}

/** Oldest line first. */
export function useAccountLedger(accountId: string | null | undefined, pageSize = FINANCE_PAGE_SIZE) {
  const id = accountId ?? "";
  const ledger = useInfiniteQuery({
    queryKey: financeKeys.accountLedger(id),
    queryFn: ({ pageParam: offset }) => getAccountLedger(id, { limit: pageSize, offset }),
    initialPageParam: 0,
    getNextPageParam: (last, all) => nextOffset(last, all, (page) => page.items.length),
    enabled: id !== "",
  });
  const pages = ledger.data?.pages ?? [];
  return { ...ledger, ...headOf(pages), lines: pages.flatMap((page) => page.items) };
}

/** Newest line first, though the service counts from the oldest: it is read backwards from its end. */
export function useAccountLedgerNewestFirst(
  accountId: string | null | undefined,
  range: DayBounds = {},
  pageSize = FINANCE_PAGE_SIZE,
) {
  const id = accountId ?? "";
  const { from = "", to = "" } = range;
  const ledger = useInfiniteQuery({
    queryKey: [...financeKeys.accountLedger(id), "newest-first", from, to, pageSize],
    queryFn: ({ pageParam: window }) =>
      window ? getAccountLedgerInRange(id, range, window) : newestPage(id, range, pageSize),
    initialPageParam: null as LedgerWindow | null,
    getNextPageParam: (last) => previousWindow(last.offset, pageSize),
    enabled: id !== "",
  });
  const pages = ledger.data?.pages ?? [];
  return { ...ledger, ...headOf(pages), lines: pages.flatMap((page) => [...page.items].reverse()) };
}

/** Only the first reply tells how long the ledger is. */
async function newestPage(id: string, range: DayBounds, pageSize: number): Promise<AccountLedgerPage> {
  const oldest = await getAccountLedgerInRange(id, range, { limit: pageSize, offset: 0 });
  if (oldest.total <= pageSize) return oldest;
  return getAccountLedgerInRange(id, range, tailWindow(oldest.total, pageSize));
}

function headOf([first]: readonly AccountLedgerPage[]) {
  return {
    account: first?.account,
    openingBalance: first?.openingBalance,
    closingBalance: first?.closingBalance,
    total: first?.total ?? 0,
  };
}
