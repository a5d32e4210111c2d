import { useInfiniteQuery } from "@tanstack/react-query";
import type { PartyStatementPage } from "@/domain/accounting/ledger-records";
import type { DayBounds } from "@/domain/dates/ranges";
import { financeV0, unwrapEnvelope } from "../../core/envelope";
import { FINANCE_PAGE_SIZE, nextOffset } from "../../core/paging";
import { financeQuery } from "../../core/query";
import type { PageWindow } from "../../core/requests/money-accounts";
import { financeRetry } from "../../core/retry";
import { treasuryKeys } from "../keys";

export async function getPartyStatementInRange(
  partyId: string,
  { from, to }: DayBounds,
  { limit, offset }: PageWindow = {},
): Promise<PartyStatementPage> {
  const query = financeQuery({ from, to, limit, offset });
  const result = await financeV0.parties({ partyId }).statement.get({ query });
  return unwrapEnvelope<PartyStatementPage>(result, "خطا در دریافت صورتحساب شخص").payload;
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
    retry: financeRetry,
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
