/*
 * Offers a statement's period filter as a bar with a chip and a sheet for choosing the range. The
 * caller owns the filter values; only whether the sheet is open is kept here. A choice in the
 * sheet goes through `update` and reaches the caller when applied.
 */
import { useState } from "react";
import { type DateRange, dateRangeChipLabel } from "@/domain/dates/ranges";
import type { useFinanceFilters } from "../../core/use-finance-filters";
import { DateRangeFilter } from "../../kit/filters/date-range-filter";
import { FinanceFilterBar } from "../../kit/filters/filter-bar";
import { FinanceFilterSheet } from "../../kit/filters/filter-sheet";

/**
 * Serves as the type of the filters, the sheet's defaults and the values restored by the chip, so
 * the three stay in step.
 */
export const STATEMENT_FILTER_DEFAULTS = { period: "all" };

type StatementFilterProps = Pick<
  ReturnType<typeof useFinanceFilters<typeof STATEMENT_FILTER_DEFAULTS>>,
  "filters" | "setFilters" | "activeCount"
> & { range: DateRange };

export function StatementFilter({ filters, setFilters, activeCount, range }: StatementFilterProps) {
  const [isOpen, setIsOpen] = useState(false);
  // Built on every render but shown only while a filter is active.
  const chip = {
    key: "period",
    label: dateRangeChipLabel(range),
    onClear: () => setFilters(STATEMENT_FILTER_DEFAULTS),
  };
  return (
    <>
      <FinanceFilterBar
        activeCount={activeCount}
        onOpenFilters={() => setIsOpen(true)}
        chips={activeCount > 0 ? [chip] : []}
        style={NO_LINE}
      />
      <FinanceFilterSheet
        isOpen={isOpen}
        onClose={() => setIsOpen(false)}
        title="فیلتر صورتحساب"
        value={filters}
        defaults={STATEMENT_FILTER_DEFAULTS}
        onApply={setFilters}
      >
        {({ period }, update) => (
          <DateRangeFilter value={period} onChange={(value) => update({ period: value })} />
        )}
      </FinanceFilterSheet>
    </>
  );
}

const NO_LINE = { borderBottomWidth: 0 };
