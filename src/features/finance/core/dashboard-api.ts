import { keepPreviousData, useQuery } from "@tanstack/react-query";
import { useMemo } from "react";
import type { MoneyValue } from "@/domain/accounting/records";
import { useTehranDay } from "@/ui/calendar/use-tehran-day";
import { financeV0, unwrapEnvelope } from "./envelope";
import { financeKeys } from "./keys";
import { financeQuery } from "./query";
import { financeRetry } from "./retry";

export type FinancePeriod = "today" | "week" | "month";

/** A key figure, with the service's own wording of what it counts. */
export type FinanceCard = {
  key: string;
  title: string;
  value: MoneyValue | null;
  count?: number | null;
  definition: string;
};

export async function getFinanceDashboard(period: FinancePeriod) {
  const result = await financeV0.reports.finance.dashboard.get({ query: financeQuery({ period }) });
  return unwrapEnvelope<{ cards: FinanceCard[] }>(result, "خطا در دریافت نمای کلی مالی").payload;
}

const NO_CARDS: FinanceCard[] = [];

/** The key figures of a period. Those of the last one stay in sight while a new one loads. */
export function useFinanceDashboard(period: FinancePeriod, { enabled = true }: { enabled?: boolean } = {}) {
  // The service counts from today: the figures of yesterday's "today" are another period's.
  const today = useTehranDay();
  const query = useQuery({
    queryKey: [...financeKeys.dashboard(period), today],
    queryFn: () => getFinanceDashboard(period),
    enabled,
    staleTime: 60_000,
    retry: financeRetry,
    placeholderData: keepPreviousData,
  });
  const cards = query.data?.cards ?? NO_CARDS;
  const cardsByKey = useMemo(() => new Map(cards.map((card) => [card.key, card])), [cards]);
  return { ...query, cardsByKey };
}
