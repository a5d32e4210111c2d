/*
 * Loads the tax categories, cached separately with and without inactive ones, and picks a
 * category's current rate.
 */
import { useQuery } from "@tanstack/react-query";
import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { listOrEmpty, record } from "@/core/http/shape";

export type TaxCategory = {
  id: number;
  title: string;
  code: string;
  isExempt: boolean;
  requiresNationalId: boolean;
  rates?: { status: string; ratePercent: number | string }[];
};

export const taxCategoryKeys = {
  all: ["tax-categories"] as const,
  list: (includeInactive: boolean) => ["tax-categories", { includeInactive }] as const,
};

export function useTaxCategories(includeInactive = false, { enabled = true } = {}) {
  return useQuery({
    queryKey: taxCategoryKeys.list(includeInactive),
    queryFn: async ({ signal }) => {
      const result = await api.v0.taxes.categories.get({ query: { includeInactive }, fetch: { signal } });
      return readReply(result, "خطا در دریافت دسته‌های مالیاتی", listOrEmpty(record<TaxCategory>())).payload;
    },
    enabled,
  });
}

/**
 * Takes the first rate marked `ACTIVE` and accepts text, so "9" gives 9. With no active rate,
 * `Number(undefined)` is NaN and the result is undefined, which callers must tell apart from a
 * real rate of 0.
 */
export function getActiveTaxRatePercent({ rates }: TaxCategory): number | undefined {
  const rate = Number(rates?.find(({ status }) => status === "ACTIVE")?.ratePercent);
  return Number.isFinite(rate) ? rate : undefined;
}
