import { useInfiniteQuery } from "@tanstack/react-query";
import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import type { PartyStatementPage } from "@/domain/accounting/ledger-records";
import type { DayBounds } from "@/domain/dates/ranges";
import { FINANCE_PAGE_SIZE, nextOffset } from "../../core/paging";
import { financeQuery } from "../../core/query";
import { readStatement } from "../../core/readers";
import type { PageWindow } from "../../core/requests/money-accounts";
import { treasuryKeys } from "../keys";

export async function getPartyStatementInRange(
  partyId: string,
  { from, to }: DayBounds,
  { limit, offset }: PageWindow = {},
): Promise<PartyStatementPage> {
  const query = financeQuery({ from, to, limit, offset });
  const result = await api.v0.parties({ partyId }).statement.get({ query });
  return readReply(result, "خطا در دریافت صورتحساب شخص", readStatement).payload;
}

export function usePartyStatementInRange(
  partyId: string | null | undefined,
  range: DayBounds,
  pageSize = FINANCE_PAGE_SIZE,
) {
  const id = partyId ?? "";
  const statement = useInfiniteQuery({
    queryKey: treasuryKeys.statement(id, range, pageSize),
    queryFn: ({ pageParam: offset }) => getPartyStatementInRange(id, range, { limit: pageSize, offset }),
    initialPageParam: 0,
    getNextPageParam: (last, all) => nextOffset(last, all, (page) => page.lines.length),
    enabled: id !== "",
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
