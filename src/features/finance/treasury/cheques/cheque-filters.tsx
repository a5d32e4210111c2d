/*
 * Shows the cheque search box, the chips of the active filters and the sheet that edits them. The
 * filter values belong to the caller, and this component keeps only the sheet's open state. Typing
 * in the search box and clearing a chip change the filters directly, while the sheet's fields edit
 * a draft that reaches `setFilters` through `onApply`.
 */
import { useState } from "react";
import { type DateRange, type DateRangePreset, dateRangeChipLabel } from "@/domain/dates/ranges";
import type { useFinanceFilters } from "../../core/use-finance-filters";
import { DateRangeFilter } from "../../kit/filters/date-range-filter";
import { FinanceFilterBar } from "../../kit/filters/filter-bar";
import { FinanceFilterSheet } from "../../kit/filters/filter-sheet";
import { PartyFilter } from "../../kit/filters/party-filter";

/**
 * Serves as the initial values, as the source of the value type and as the defaults of the sheet.
 */
export const CHEQUE_FILTER_DEFAULTS = { segment: "due", q: "", period: "all", partyId: "", partyName: "" };
export type ChequeFilterValues = typeof CHEQUE_FILTER_DEFAULTS;

/** Not counted as active filters: the selected tab, the search text, and the name that belongs to `partyId`. */
export const UNCOUNTED_CHEQUE_FILTERS = ["segment", "q", "partyName"];
/**
 * The sheet does not show the tab or the search text, so resetting it must leave both alone.
 */
const KEPT_ON_RESET = ["segment", "q"];

const DUE_PRESETS: readonly DateRangePreset[] = ["today", "thisWeek", "thisMonth", "lastMonth", "all"];
/**
 * The id and the name are always cleared together; a name left behind would belong to no selected
 * party.
 */
const NO_PARTY = { partyId: "", partyName: "" };

type ChequeFiltersProps = Pick<
  ReturnType<typeof useFinanceFilters<ChequeFilterValues>>,
  "filters" | "setFilter" | "setFilters" | "activeCount"
> & { range: DateRange };

export function ChequeFilters({ filters, setFilter, setFilters, activeCount, range }: ChequeFiltersProps) {
  const [isOpen, setIsOpen] = useState(false);
  const { period, partyId, partyName } = filters;
  // Both an empty period and "all" mean no date limit, so neither gets a chip, while "thisMonth"
  // does.
  const isDated = period !== "" && period !== CHEQUE_FILTER_DEFAULTS.period;
  const dueChip = {
    key: "period",
    label: `سررسید ${dateRangeChipLabel(range)}`,
    // Returns to the default "all" rather than to an empty string, so the sheet shows a preset as
    // selected.
    onClear: () => setFilter("period", CHEQUE_FILTER_DEFAULTS.period),
  };
  // The chip appears whenever `partyId` is set. The name is only for display, so a generic label
  // stands in when it is empty.
  const partyChip = {
    key: "party",
    label: partyName || "طرف حساب",
    onClear: () => setFilters(NO_PARTY),
  };
  return (
    <>
      <FinanceFilterBar
        activeCount={activeCount}
        onOpenFilters={() => setIsOpen(true)}
        chips={[...(isDated ? [dueChip] : []), ...(partyId ? [partyChip] : [])]}
        search={{
          value: filters.q,
          // Changes only `q`, so the tab, the period and the party stay as they are during a
          // search.
          onChange: (q) => setFilter("q", q),
          placeholder: "شماره، صیاد، بانک یا نام",
        }}
      />
      <FinanceFilterSheet
        isOpen={isOpen}
        onClose={() => setIsOpen(false)}
        title="فیلتر چک‌ها"
        value={filters}
        defaults={CHEQUE_FILTER_DEFAULTS}
        preserve={KEPT_ON_RESET}
        onApply={setFilters}
      >
        {(draft, update) => (
          <>
            <DateRangeFilter
              title="سررسید"
              presets={DUE_PRESETS}
              value={draft.period}
              onChange={(value) => update({ period: value })}
            />
            <PartyFilter
              partyId={draft.partyId}
              partyName={draft.partyName}
              onChange={(party) =>
                update(party ? { partyId: party.id, partyName: party.displayName } : NO_PARTY)
              }
            />
          </>
        )}
      </FinanceFilterSheet>
    </>
  );
}
