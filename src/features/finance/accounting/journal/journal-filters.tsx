/*
 * Covers the journal's filters from their stored values to the request. The values are plain
 * strings: `journalQuery` checks them and turns them into request parameters, while
 * `JournalFilters` shows them as chips and offers them for editing in a sheet. Search text and
 * chip removal change a filter at once, whereas the choices in the sheet go through its draft and
 * reach `setFilters` by way of `onApply`.
 */
import { useState } from "react";
import { type DateRange, dateRangeChipLabel } from "@/domain/dates/ranges";
import type { useFinanceFilters } from "../../core/use-finance-filters";
import { ChoiceFilter } from "../../kit/filters/choice-filter";
import { DateRangeFilter } from "../../kit/filters/date-range-filter";
import { type FilterBarChip, FinanceFilterBar } from "../../kit/filters/filter-bar";
import { FinanceFilterSheet } from "../../kit/filters/filter-sheet";
import type { JournalFilters as JournalQuery } from "./api";
import {
  isJournalSourceKey,
  isJournalStatus,
  JOURNAL_SOURCE_KEYS,
  JOURNAL_SOURCES,
  JOURNAL_STATUS_OPTIONS,
  journalSourceQuery,
} from "./journal-labels";

/**
 * An empty string means "no choice" for source, status and search; for the period that is "all".
 * Clearing a chip restores these values, and the period chip appears only when its value differs
 * from the one here.
 */
export const JOURNAL_FILTER_DEFAULTS = { period: "all", source: "", status: "", q: "" };
type JournalFilterValues = typeof JOURNAL_FILTER_DEFAULTS;

/** The search text is not counted as a filter, and clearing the filters in the filter sheet keeps it. */
export const SEARCH_ONLY = ["q"];

const SOURCE_OPTIONS = JOURNAL_SOURCE_KEYS.map((value) => ({ value, label: JOURNAL_SOURCES[value].label }));

/** Converts the filters in the route to the parameters of the request. */
export function journalQuery(
  { source, status, q }: JournalFilterValues,
  { from, to }: DateRange,
): JournalQuery {
  // Values that are not recognised fall away instead of reaching the server: an unknown source
  // adds no parameters and an unknown status becomes undefined. Source "cheque", status "x" and an
  // empty search give `sourceType` "ChequeEvent" and leave `status` and `q` undefined. The period
  // itself is not sent, only the dates of its range.
  return {
    ...journalSourceQuery(source),
    from,
    to,
    status: isJournalStatus(status) ? status : undefined,
    q: q || undefined,
  };
}

/**
 * The range comes from the parent, which also uses it for the request, so the period chip names
 * the dates that the list was loaded with.
 */
type JournalFiltersProps = Pick<
  ReturnType<typeof useFinanceFilters<JournalFilterValues>>,
  "filters" | "setFilter" | "setFilters" | "activeCount"
> & { range: DateRange };

export function JournalFilters({ filters, setFilter, setFilters, activeCount, range }: JournalFiltersProps) {
  const [isOpen, setIsOpen] = useState(false);
  const { period, source, status, q } = filters;
  const chipOf = (key: "period" | "source" | "status", label: string): FilterBarChip => ({
    key,
    label,
    // Goes back to the default and not to undefined, since the comparisons here and in
    // `journalQuery` expect strings.
    onClear: () => setFilter(key, JOURNAL_FILTER_DEFAULTS[key]),
  });
  // Undefined for an empty or unknown status, which then gets no chip. The source chip is guarded
  // in the same way, so its label lookup cannot miss.
  const chosenStatus = JOURNAL_STATUS_OPTIONS.find(({ value }) => value === status);
  return (
    <>
      <FinanceFilterBar
        activeCount={activeCount}
        onOpenFilters={() => setIsOpen(true)}
        chips={[
          ...(period === JOURNAL_FILTER_DEFAULTS.period ? [] : [chipOf("period", dateRangeChipLabel(range))]),
          ...(isJournalSourceKey(source) ? [chipOf("source", JOURNAL_SOURCES[source].label)] : []),
          ...(chosenStatus ? [chipOf("status", chosenStatus.label)] : []),
        ]}
        search={{ value: q, onChange: (text) => setFilter("q", text), placeholder: "شماره یا شرح سند" }}
      />
      <FinanceFilterSheet
        isOpen={isOpen}
        onClose={() => setIsOpen(false)}
        value={filters}
        defaults={JOURNAL_FILTER_DEFAULTS}
        preserve={SEARCH_ONLY}
        onApply={setFilters}
      >
        {(draft, update) => (
          <>
            <DateRangeFilter value={draft.period} onChange={(value) => update({ period: value })} />
            <ChoiceFilter
              mode="single"
              title="نوع سند"
              options={SOURCE_OPTIONS}
              value={draft.source}
              onChange={(value) => update({ source: value })}
            />
            <ChoiceFilter
              mode="single"
              title="وضعیت"
              options={JOURNAL_STATUS_OPTIONS}
              value={draft.status}
              onChange={(value) => update({ status: value })}
            />
          </>
        )}
      </FinanceFilterSheet>
    </>
  );
}
