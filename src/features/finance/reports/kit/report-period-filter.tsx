import { useState } from "react";
import { type DateRange, dateRangeChipLabel } from "@/domain/dates/ranges";
import { DateRangeFilter } from "../../kit/filters/date-range-filter";
import { type FilterBarChip, FinanceFilterBar } from "../../kit/filters/filter-bar";
import { FinanceFilterSheet } from "../../kit/filters/filter-sheet";
import { DEFAULT_REPORT_PERIOD, REPORT_DATE_PRESETS } from "./report-period";

type ReportPeriodFilterProps = {
  /** As the route holds it. */
  value: string;
  defaultValue?: string;
  onChange: (period: string) => void;
  range: DateRange;
  /** Of the report's other filters. */
  chips?: readonly FilterBarChip[];
};

export function ReportPeriodFilter({
  value,
  defaultValue = DEFAULT_REPORT_PERIOD,
  onChange,
  range,
  chips = [],
}: ReportPeriodFilterProps) {
  const [isOpen, setIsOpen] = useState(false);
  const isActive = value !== defaultValue;
  const periodChip = {
    key: "period",
    label: dateRangeChipLabel(range),
    onClear: () => onChange(defaultValue),
  };
  return (
    <>
      <FinanceFilterBar
        activeCount={isActive ? 1 : 0}
        onOpenFilters={() => setIsOpen(true)}
        chips={isActive ? [periodChip, ...chips] : chips}
      />
      <FinanceFilterSheet
        isOpen={isOpen}
        onClose={() => setIsOpen(false)}
        title="دوره گزارش"
        value={{ period: value }}
        defaults={{ period: defaultValue }}
        onApply={({ period }) => onChange(period)}
      >
        {({ period }, update) => (
          <DateRangeFilter
            title="دوره"
            presets={REPORT_DATE_PRESETS}
            value={period}
            onChange={(chosen) => update({ period: chosen })}
          />
        )}
      </FinanceFilterSheet>
    </>
  );
}
