/*
 * Loads the whole chart of accounts or a single account, and wraps each request in a cached query
 * for the screens. A reply passes through `readReply` with a Persian error text and a reader for
 * its shape, and callers get just the payload.
 */
import { useQuery } from "@tanstack/react-query";
import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { list, listOrEmpty, record } from "@/core/http/shape";
import type { ChartAccountReply } from "@/domain/accounting/ledger-records";
import type { ChartNode } from "@/domain/accounting/records";
import { readNode } from "../../core/readers";
import { useRecord } from "../../core/reads";
import { accountingKeys } from "../keys";

const chart = api.v0.accounting.chart;

export async function getChartTree() {
  // The balances must be asked for here, because the chart rows show them from `node.balance`.
  const result = await chart.tree.get({ query: { withBalances: "true" } });
  return readReply(
    result,
    "خطا در دریافت سرفصل حساب‌ها",
    record<{ roots: ChartNode[] }>({ roots: list(readNode) }),
  ).payload;
}

export async function getChartAccount(accountId: string) {
  const result = await chart.accounts({ accountId }).get();
  return readReply(
    result,
    "خطا در دریافت حساب",
    record<ChartAccountReply>({
      account: record<ChartAccountReply["account"]>(),
      parents: listOrEmpty(record()),
    }),
  ).payload;
}

/**
 * The tree counts as fresh for one minute. After that, the cached tree still shows while a new one
 * loads.
 */
export function useChartTree() {
  return useQuery({
    queryKey: accountingKeys.chartTree(),
    queryFn: getChartTree,
    staleTime: 60_000,
  });
}

/**
 * A single account stays fresh for five minutes, longer than the tree with its balances.
 */
export const useChartAccount = (id: string | null | undefined) =>
  useRecord(id, accountingKeys.chartAccount, getChartAccount, { staleTime: 300_000 });
