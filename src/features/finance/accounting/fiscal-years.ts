import { useQuery } from "@tanstack/react-query";
import { useMemo } from "react";
import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { record, rows } from "@/core/http/shape";
import { fiscalYearBounds, pickCurrentFiscalYear } from "@/domain/accounting/fiscal-years";
import type { FiscalYear } from "@/domain/accounting/records";
import { financeKeys } from "../core/keys";

const NO_YEARS: readonly FiscalYear[] = [];

export async function listFiscalYears(): Promise<FiscalYear[]> {
  const result = await api.v0.accounting["fiscal-years"].get();
  return readReply(result, "خطا در دریافت سال‌های مالی", record<{ items: FiscalYear[] }>({ items: rows() }))
    .payload.items;
}

/**
 * Loads the shop's fiscal years. `fiscalYear` is the current year, and `bounds` has its first and last day. Both are
 * null until the years have loaded, and if there is no current fiscal year.
 */
export function useCurrentFiscalYear({ enabled = true }: { enabled?: boolean } = {}) {
  const query = useQuery({
    queryKey: financeKeys.fiscalYears(),
    queryFn: listFiscalYears,
    enabled,
    staleTime: 3_600_000,
    retry: false,
  });
  const years = query.data ?? NO_YEARS;
  const current = useMemo(() => {
    const fiscalYear = pickCurrentFiscalYear(years);
    return { fiscalYear, bounds: fiscalYear && fiscalYearBounds(fiscalYear) };
  }, [years]);
  return { ...query, years, ...current };
}
