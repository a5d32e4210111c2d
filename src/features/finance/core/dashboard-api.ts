import { keepPreviousData, useQuery } from "@tanstack/react-query";
import { useMemo } from "react";
import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { record, rows } from "@/core/http/shape";
import type { MoneyValue } from "@/domain/accounting/records";
import { useTehranDay } from "@/ui/calendar/use-tehran-day";
import { financeKeys } from "./keys";
import { financeQuery } from "./query";
import { useLastingError } from "./reads";

export type FinancePeriod = "today" | "week" | "month";

/** A key figure. `definition` is the service's explanation of the figure. */
export type FinanceCard = {
  key: string;
  title: string;
  value: MoneyValue | null;
  count?: number | null;
  definition: string;
};

export async function getFinanceDashboard(period: FinancePeriod) {
  const result = await api.v0.reports.finance.dashboard.get({ query: financeQuery({ period }) });
  return readReply(result, "خطا در دریافت نمای کلی مالی", record<{ cards: FinanceCard[] }>({ cards: rows() }))
    .payload;
}

const NO_CARDS: FinanceCard[] = [];

/** The key figures of a period. When the period changes, the previous figures stay until the new ones have loaded. */
export function useFinanceDashboard(period: FinancePeriod, { enabled = true }: { enabled?: boolean } = {}) {
  // Periods are relative to today. With the day in the key, figures cached yesterday do not count as today's.
  const today = useTehranDay();
  const queryKey = [...financeKeys.dashboard(period), today];
  const query = useQuery({
    queryKey,
    queryFn: () => getFinanceDashboard(period),
    enabled,
    staleTime: 60_000,
    placeholderData: keepPreviousData,
  });
  const cards = query.data?.cards ?? NO_CARDS;
  const cardsByKey = useMemo(() => new Map(cards.map((card) => [card.key, card])), [cards]);
  return { ...query, error: useLastingError(queryKey, query), cardsByKey };
}
