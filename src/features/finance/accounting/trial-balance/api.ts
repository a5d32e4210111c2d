import { keepPreviousData, useQuery } from "@tanstack/react-query";
import type { TrialBalanceFilters, TrialBalanceReport } from "@/domain/accounting/ledger-records";
import { financeV0, unwrapEnvelope } from "../../core/envelope";
import { financeQuery } from "../../core/query";
import { financeRetry } from "../../core/retry";
import { accountingKeys } from "../keys";

export async function getTrialBalance({ from, to, level }: TrialBalanceFilters = {}) {
  const query = financeQuery({ from, to, level });
  const result = await financeV0.accounting.reports["trial-balance"].get({ query });
  return unwrapEnvelope<TrialBalanceReport>(result, "خطا در دریافت تراز آزمایشی").payload;
}

export function useTrialBalance(filters: TrialBalanceFilters = {}) {
  return useQuery({
    queryKey: accountingKeys.trialBalance(filters),
    queryFn: () => getTrialBalance(filters),
    placeholderData: keepPreviousData,
    retry: financeRetry,
  });
}
