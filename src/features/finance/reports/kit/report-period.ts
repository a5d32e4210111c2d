import { useMemo } from "react";
import { type DateRange, type DateRangePreset, type DayBounds, decodeDateRange } from "@/domain/dates/ranges";
import { useTehranDay } from "@/ui/calendar/use-tehran-day";
import { useCurrentFiscalYear } from "../../accounting/fiscal-years";

export const DEFAULT_REPORT_PERIOD = "thisMonth";

/** The periods that a report offers; a link may carry any other. */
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

/** The period of a report, from the text in its route. */
export function useReportPeriod(text: string) {
  const today = useTehranDay();
  const isFiscalYear = text === "fiscalYear";
  const { bounds, isPending } = useCurrentFiscalYear({ enabled: isFiscalYear });
  const range = useMemo(() => decodeReportPeriod(text, bounds, today), [text, bounds, today]);
  return {
    range,
    /** What a request asks for: the same days are the same report, however they were chosen. */
    days: daysOf(range),
    /** The fiscal year's own days are still on their way; until then it is the calendar year. */
    isProvisional: isFiscalYear && isPending,
  };
}

export const daysOf = ({ from, to }: DayBounds): DayBounds => ({ from, to });
