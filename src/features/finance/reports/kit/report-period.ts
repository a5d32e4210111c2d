import { useMemo } from "react";
import { type DateRange, type DateRangePreset, type DayBounds, decodeDateRange } from "@/domain/dates/ranges";
import { useTehranDay } from "@/ui/calendar/use-tehran-day";
import { useCurrentFiscalYear } from "../../accounting/fiscal-years";

export const DEFAULT_REPORT_PERIOD = "thisMonth";

/** The presets in a report's filter, which also offers a custom range. Links may contain other presets. */
export const REPORT_DATE_PRESETS: readonly DateRangePreset[] = [
  "today",
  "thisWeek",
  "thisMonth",
  "lastMonth",
  "last3Months",
  "fiscalYear",
];

type KnownDays = NonNullable<Parameters<typeof decodeDateRange>[1]>;

export function decodeReportPeriod(
  text: string | null | undefined,
  fiscalYear?: KnownDays["fiscalYear"],
  today?: KnownDays["today"],
): DateRange {
  return decodeDateRange(text, { fiscalYear, today }, DEFAULT_REPORT_PERIOD);
}

/** Returns the period of a report from its route parameter. */
export function useReportPeriod(text: string) {
  const today = useTehranDay();
  const isFiscalYear = text === "fiscalYear";
  const { bounds, isPending } = useCurrentFiscalYear({ enabled: isFiscalYear });
  const range = useMemo(() => decodeReportPeriod(text, bounds, today), [text, bounds, today]);
  return {
    range,
    /** Only the dates, for requests and query keys, so that periods with the same dates share one cached report. */
    days: daysOf(range),
    /** True while the fiscal year's dates load; meanwhile, `range` is the Persian calendar year. */
    isProvisional: isFiscalYear && isPending,
  };
}

export const daysOf = ({ from, to }: DayBounds): DayBounds => ({ from, to });
