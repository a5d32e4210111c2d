import { toPersianNumber } from "@/domain/dates/finance-labels";
import type { DateRange, DayBounds } from "@/domain/dates/ranges";

/** Returns no days for "fiscalYear" and "all", so the service chooses the period and returns it in `meta`. */
export function reportRangeQuery({ preset, from, to }: DateRange): DayBounds {
  return preset === "fiscalYear" || preset === "all" ? {} : { from, to };
}

export function persianJalaliText(text: string | null | undefined): string {
  return toPersianNumber(text || "");
}
