import { useQuery } from "@tanstack/react-query";
import type { ChartAccountReply } from "@/domain/accounting/ledger-records";
import type { ChartNode } from "@/domain/accounting/records";
import { financeV0, unwrapEnvelope } from "../../core/envelope";
import { financeRetry } from "../../core/retry";
import { accountingKeys } from "../keys";

const chart = financeV0.accounting.chart;

export async function getChartTree() {
  const result = await chart.tree.get({ query: { withBalances: "true" } });
  return unwrapEnvelope<{ roots: ChartNode[] }>(result, "خطا در دریافت سرفصل حساب‌ها").payload;
}

export async function getChartAccount(accountId: string) {
  const result = await chart.accounts({ accountId }).get();
  return unwrapEnvelope<ChartAccountReply>(result, "خطا در دریافت حساب").payload;
}

export function useChartTree() {
  return useQuery({
    queryKey: accountingKeys.chartTree(),
    queryFn: getChartTree,
    staleTime: 60_000,
    retry: financeRetry,
  });
}

export function useChartAccount(accountId: string | null | undefined) {
  const id = accountId ?? "";
  return useQuery({
    queryKey: accountingKeys.chartAccount(id),
    queryFn: () => getChartAccount(id),
    enabled: id !== "",
    staleTime: 300_000,
    retry: financeRetry,
  });
}
