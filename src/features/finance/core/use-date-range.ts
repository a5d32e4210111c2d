import { useMemo } from "react";
import { type DateRange, type DateRangePreset, decodeDateRange } from "@/domain/dates/ranges";
import { useTehranDay } from "@/ui/calendar/use-tehran-day";
import { useCurrentFiscalYear } from "../accounting/fiscal-years";

const FISCAL_YEAR: DateRangePreset = "fiscalYear";

type Options = {
  /** The period to use if `period` is empty or unknown. */
  fallback?: DateRangePreset;
  /** Whether to load the fiscal year. By default, it is loaded only if the date range is the fiscal year. */
  needsFiscalYear?: boolean;
};

/** Converts the period chosen in a filter to a date range, which is updated at midnight in Tehran. */
export function useDateRange(
  period: string | null | undefined,
  {
    fallback = "all",
    needsFiscalYear = period === FISCAL_YEAR || (!period && fallback === FISCAL_YEAR),
  }: Options = {},
): DateRange {
  const today = useTehranDay();
  const { bounds: fiscalYear } = useCurrentFiscalYear({ enabled: needsFiscalYear });
  return useMemo(
    () => decodeDateRange(period, { today, fiscalYear }, fallback),
    [period, today, fiscalYear, fallback],
  );
}
