import CalendarRange from "lucide-react-native/icons/calendar-range";
import { useState } from "react";
import type { IsoDay } from "@/domain/dates/jalali";
import {
  customDateRange,
  DATE_RANGE_PRESET_LABELS,
  type DateRangePreset,
  describeDateRange,
  encodeDateRange,
} from "@/domain/dates/ranges";
import { JalaliCalendarSheet } from "@/ui/calendar/jalali-calendar-sheet";
import { useDateRange } from "../../core/use-date-range";
import { FilterChip, FilterChipGroup, FinanceFilterSection } from "./filter-section";

export const DEFAULT_DATE_PRESETS: readonly DateRangePreset[] = [
  "today",
  "yesterday",
  "thisWeek",
  "lastWeek",
  "thisMonth",
  "lastMonth",
  "last3Months",
  "fiscalYear",
  "all",
];

type DateRangeFilterProps = {
  /** The range as encoded in the route's parameters: a preset, or two days. */
  value: string;
  onChange: (value: string) => void;
  title?: string;
  presets?: readonly DateRangePreset[];
  allowCustom?: boolean;
  minDate?: IsoDay;
  maxDate?: IsoDay;
};

export function DateRangeFilter({
  value,
  onChange,
  title = "تاریخ",
  presets = DEFAULT_DATE_PRESETS,
  allowCustom = true,
  minDate,
  maxDate,
}: DateRangeFilterProps) {
  const [isCalendarOpen, setIsCalendarOpen] = useState(false);
  const range = useDateRange(value, { needsFiscalYear: presets.includes("fiscalYear") });
  const isCustom = range.preset === "custom";
  return (
    <FinanceFilterSection title={title} hint={describeDateRange(range)}>
      <FilterChipGroup title={title} isRadio>
        {presets.map((preset) => (
          <FilterChip
            key={preset}
            role="radio"
            label={DATE_RANGE_PRESET_LABELS[preset]}
            selected={range.preset === preset}
            onPress={() => onChange(preset)}
          />
        ))}
        {allowCustom ? (
          <FilterChip
            role="radio"
            icon={CalendarRange}
            label={isCustom ? describeDateRange(range) : DATE_RANGE_PRESET_LABELS.custom}
            selected={isCustom}
            onPress={() => setIsCalendarOpen(true)}
          />
        ) : null}
      </FilterChipGroup>
      <JalaliCalendarSheet
        isOpen={isCalendarOpen}
        onClose={() => setIsCalendarOpen(false)}
        mode="range"
        title={DATE_RANGE_PRESET_LABELS.custom}
        minDate={minDate}
        maxDate={maxDate}
        value={isCustom || range.from ? range : null}
        onConfirm={({ from, to }) => onChange(encodeDateRange(customDateRange(from, to)))}
      />
    </FinanceFilterSection>
  );
}
