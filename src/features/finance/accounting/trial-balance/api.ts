/*
 * Fetches the trial balance report and wraps it in a cached query. The key and the request take
 * the same filters, so a new filter has to reach both, or different reports could share one cache
 * entry.
 */
import { keepPreviousData, useQuery } from "@tanstack/react-query";
import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { label, list, orNone, record } from "@/core/http/shape";
import type {
  TrialBalanceAmounts,
  TrialBalanceFilters,
  TrialBalanceReport,
  TrialBalanceRow,
} from "@/domain/accounting/ledger-records";
import { financeQuery } from "../../core/query";
import { accountingKeys } from "../keys";

export async function getTrialBalance({ from, to, level }: TrialBalanceFilters = {}) {
  const query = financeQuery({ from, to, level });
  const result = await api.v0.accounting.reports["trial-balance"].get({ query });
  return readReply(
    result,
    "خطا در دریافت تراز آزمایشی",
    record<TrialBalanceReport>({
      rows: list(record<TrialBalanceRow>({ name: label })),
      totals: record<TrialBalanceAmounts>(),
      meta: orNone(record()),
    }),
  ).payload;
}

export function useTrialBalance(filters: TrialBalanceFilters = {}) {
  // The previous report stays in `data` while another period or level loads, so the screen keeps
  // its rows instead of returning to the loading state.
  return useQuery({
    queryKey: accountingKeys.trialBalance(filters),
    queryFn: () => getTrialBalance(filters),
    placeholderData: keepPreviousData,
  });
}
