import { useInfiniteQuery } from "@tanstack/react-query";
import type { DayBounds } from "@/domain/dates/ranges";
import { FINANCE_PAGE_SIZE, nextOffset } from "../../core/paging";
import { getPartyStatement } from "../../core/requests/parties";
import { treasuryKeys } from "../keys";

export function usePartyStatementInRange(
  partyId: string | null | undefined,
  range: DayBounds,
  pageSize = FINANCE_PAGE_SIZE,
) {
  const id = partyId ?? "";
  const statement = useInfiniteQuery({
    queryKey: treasuryKeys.statement(id, range, pageSize),
    queryFn: ({ pageParam: offset }) => getPartyStatement(id, range, { limit: pageSize, offset }),
    initialPageParam: 0,
    getNextPageParam: (last, all) => nextOffset(last, all, (page) => page.lines.length),
    enabled: id !== "",
    staleTime: 0,
  });
  const pages = statement.data?.pages ?? [];
  const [first] = pages;
  return {
    ...statement,
    lines: pages.flatMap((page) => page.lines),
    openingBalance: first?.openingBalance,
    closingBalance: first?.closingBalance,
    closingSide: first?.closingSide ?? null,
    total: first?.total ?? 0,
  };
}
