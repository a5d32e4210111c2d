import type { DateRange } from "@/domain/dates/ranges";
import { PeriodFilter } from "../../kit/filters/period-filter";
import { DEFAULT_REPORT_PERIOD, REPORT_DATE_PRESETS } from "./report-period";

/** `value` is the route's parameter, `range` the period that it stands for. */
type ReportPeriodFilterProps = { value: string; onChange: (period: string) => void; range: DateRange };

export function ReportPeriodFilter(props: ReportPeriodFilterProps) {
  return (
    <PeriodFilter
      {...props}
      defaultValue={DEFAULT_REPORT_PERIOD}
      title="دوره گزارش"
      label="دوره"
      presets={REPORT_DATE_PRESETS}
    />
  );
}
