import { toPersianNumber } from "@/domain/dates/finance-labels";
import type { DateRange, DayBounds } from "@/domain/dates/ranges";

/** Without days the service takes its own period, and names it in the reply. */
export function reportRangeQuery({ preset, from, to }: DateRange): DayBounds {
  return preset === "fiscalYear" || preset === "all" ? {} : { from, to };
}

export function persianJalaliText(text: string | null | undefined): string {
  return toPersianNumber(text || "");
}
