import { type ComponentProps, useState } from "react";
import { type DateRange, dateRangeChipLabel } from "@/domain/dates/ranges";
import { DateRangeFilter } from "./date-range-filter";
import { FinanceFilterBar } from "./filter-bar";
import { FinanceFilterSheet } from "./filter-sheet";

type PeriodFilterProps = Pick<ComponentProps<typeof DateRangeFilter>, "value" | "onChange" | "presets"> & {
  defaultValue: string;
  range: DateRange;
  /** `title` is the heading of the sheet, `label` the heading above the periods. */
  title?: string;
  label?: string;
  style?: ComponentProps<typeof FinanceFilterBar>["style"];
};

/** The filter bar of a screen that can only be filtered by period. */
export function PeriodFilter(props: PeriodFilterProps) {
  const { value, onChange, defaultValue, range, title, label, presets, style } = props;
  const [isOpen, setIsOpen] = useState(false);
  const isActive = value !== "" && value !== defaultValue;
  const chip = { key: "period", label: dateRangeChipLabel(range), onClear: () => onChange(defaultValue) };
  return (
    <>
      <FinanceFilterBar
        activeCount={isActive ? 1 : 0}
        onOpenFilters={() => setIsOpen(true)}
        chips={isActive ? [chip] : []}
        style={style}
      />
      <FinanceFilterSheet
        isOpen={isOpen}
        onClose={() => setIsOpen(false)}
        title={title}
        value={{ period: value }}
        defaults={{ period: defaultValue }}
        onApply={({ period }) => onChange(period)}
      >
        {({ period }, update) => (
          <DateRangeFilter
            title={label}
            presets={presets}
            value={period}
            onChange={(chosen) => update({ period: chosen })}
          />
        )}
      </FinanceFilterSheet>
    </>
  );
}
