import { useMemo } from "react";
import { type DateRange, type DateRangePreset, decodeDateRange } from "@/domain/dates/ranges";
import { useTehranDay } from "@/ui/calendar/use-tehran-day";
import { useCurrentFiscalYear } from "../accounting/fiscal-years";

const FISCAL_YEAR: DateRangePreset = "fiscalYear";

type Options = {
  /** What an empty or unknown text stands for. */
  fallback?: DateRangePreset;
  /** Asks for the fiscal year also while another range is chosen. */
  needsFiscalYear?: boolean;
};

/** The days behind a period as routes keep it. They move on with the day in Tehran, also overnight. */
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
