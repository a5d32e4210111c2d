/*
 * Reads a party's statement in pages from the end backwards and joins them into one list for
 * display. The hook stays idle without a party id.
 */
import { useInfiniteQuery } from "@tanstack/react-query";
import type { DayBounds } from "@/domain/dates/ranges";
import { FINANCE_PAGE_SIZE } from "../../core/paging";
import { getPartyStatement } from "../../core/requests/parties";
import { type LedgerWindow, previousWindow, readNewest } from "../accounts/ledger-rows";
import { treasuryKeys } from "../keys";

/** Loads a party's statement, newest line first. The service sorts oldest first, so pages are read from the end. */
export function usePartyStatementInRange(
  partyId: string | null | undefined,
  range: DayBounds,
  pageSize = FINANCE_PAGE_SIZE,
) {
  const id = partyId ?? "";
  const read = async (window: LedgerWindow) => {
    const page = await getPartyStatement(id, range, window);
    // The offset is kept with the page because `getNextPageParam` works out the earlier window
    // from it.
    return { ...page, offset: window.offset };
  };
  const statement = useInfiniteQuery({
    queryKey: treasuryKeys.statement(id, range, pageSize),
    // The first page has no window yet, so `readNewest` finds the end.
    queryFn: ({ pageParam: window }) => (window ? read(window) : readNewest(read, pageSize)),
    initialPageParam: null as LedgerWindow | null,
    getNextPageParam: (last) => previousWindow(last.offset, pageSize),
    enabled: id !== "",
    staleTime: 0,
  });
  // Reversing within pages suffices: pages [c, d] and [a, b] become d, c, b, a. The copy leaves
  // cached lines untouched.
  const pages = statement.data?.pages ?? [];
  const [first] = pages;
  return {
    ...statement,
    lines: pages.flatMap((page) => [...page.lines].reverse()),
    openingBalance: first?.openingBalance,
    closingBalance: first?.closingBalance,
    closingSide: first?.closingSide ?? null,
    total: first?.total ?? 0,
  };
}
