/*
 * Reads an account's ledger backwards, page by page, from a service that counts from the oldest
 * line. The first page finds the end of the ledger, and each further page takes the window just
 * before the last one.
 */
import { useInfiniteQuery } from "@tanstack/react-query";
import type { AccountLedgerPage } from "@/domain/accounting/ledger-records";
import type { DayBounds } from "@/domain/dates/ranges";
import { financeKeys } from "../../core/keys";
import { FINANCE_PAGE_SIZE } from "../../core/paging";
import { getAccountLedger } from "../../core/requests/account-ledger";
import { type LedgerWindow, previousWindow, readNewest } from "./ledger-rows";

/** Loads an account's ledger, newest line first. The service sorts oldest first, so pages are read from the end. */
export function useAccountLedgerNewestFirst(
  accountId: string | null | undefined,
  range: DayBounds = {},
  pageSize = FINANCE_PAGE_SIZE,
) {
  const id = accountId ?? "";
  const { from = "", to = "" } = range;
  const read = (window: LedgerWindow) => getAccountLedger(id, range, window);
  const ledger = useInfiniteQuery({
    queryKey: [...financeKeys.accountLedger(id), "newest-first", from, to, pageSize],
    queryFn: ({ pageParam: window }) => (window ? read(window) : readNewest(read, pageSize)),
    initialPageParam: null as LedgerWindow | null,
    // With 45 lines and pages of 20, the windows start at 25, 5 and 0; the last has a limit of 5,
    // so no line is read twice.
    getNextPageParam: (last) => previousWindow(last.offset, pageSize),
    enabled: id !== "",
    staleTime: 0,
  });
  const pages = ledger.data?.pages ?? [];
  // Each page is copied before it is reversed, because `reverse` would change the cached page
  // itself.
  return { ...ledger, ...headOf(pages), lines: pages.flatMap((page) => [...page.items].reverse()) };
}

function headOf([first]: readonly AccountLedgerPage[]) {
  return {
    account: first?.account,
    openingBalance: first?.openingBalance,
    closingBalance: first?.closingBalance,
    total: first?.total ?? 0,
  };
}
