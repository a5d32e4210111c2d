/*
 * Shows the search box, filter chips and filter sheet for a list of documents, and defines the
 * default filter values. The values themselves live with the caller: search text and cleared chips
 * are written to them directly, while the fields in the sheet edit a draft that goes back through
 * `setFilters`. What a document type supports decides whether the account and party filters
 * appear, in the sheet and among the chips alike.
 */
import { useState } from "react";
import { type DateRange, dateRangeChipLabel } from "@/domain/dates/ranges";
import type { useFinanceFilters } from "../../core/use-finance-filters";
import { AccountFilter, useAccountFilterLabel } from "../../kit/filters/account-filter";
import { ChoiceFilter } from "../../kit/filters/choice-filter";
import { DateRangeFilter } from "../../kit/filters/date-range-filter";
import { type FilterBarChip, FinanceFilterBar } from "../../kit/filters/filter-bar";
import { FinanceFilterSheet } from "../../kit/filters/filter-sheet";
import { PartyFilter } from "../../kit/filters/party-filter";
import {
  type DocumentType,
  documentStatusFilterLabel,
  documentStatusOptions,
  documentTypeSupports,
  normalizeStatusFilter,
} from "../document-types";
import { DOCUMENT_SEARCH_PLACEHOLDERS } from "./document-looks";

/**
 * An unset period is "all", while an unset status, account or party is an empty string. The
 * sheet's reset and the period chip both take their values from here.
 */
export const DOCUMENT_FILTER_DEFAULTS = {
  type: "RECEIPT",
  period: "all",
  status: "",
  accountId: "",
  partyId: "",
  partyName: "",
  q: "",
};
export type DocumentFilterValues = typeof DOCUMENT_FILTER_DEFAULTS;

/** Not counted as filters, since type and search text have their own controls and `partyName` belongs to `partyId`. */
export const UNCOUNTED_DOCUMENT_FILTERS = ["type", "q", "partyName"];
/**
 * The sheet gets these as `preserve`, because it has no field for either of them.
 */
const KEPT_ON_RESET = ["type", "q"];
/**
 * The id and the name are cleared as a pair, so that no name stays behind for a party that is no
 * longer selected.
 */
const NO_PARTY = { partyId: "", partyName: "" };

/** Returns the changes for a switch to another document type. They clear the filters that this type lacks. */
export function filtersForType(type: DocumentType, { status }: Pick<DocumentFilterValues, "status">) {
  // If a party stayed set after a switch to a type without parties, neither the sheet nor the
  // chips would offer a way to remove it. The same goes for accounts. Period and search text are
  // not in the result, so they carry over to the new type.
  const supports = documentTypeSupports(type);
  return {
    type,
    status: normalizeStatusFilter(type, status),
    ...(!supports.party && NO_PARTY),
    ...(!supports.account && { accountId: "" }),
  };
}

type DocumentFiltersProps = Pick<
  ReturnType<typeof useFinanceFilters<DocumentFilterValues>>,
  "filters" | "setFilter" | "setFilters" | "activeCount"
> & { type: DocumentType; range: DateRange };

export function DocumentFilters(props: DocumentFiltersProps) {
  const { type, filters, setFilter, setFilters, activeCount } = props;
  const [isOpen, setIsOpen] = useState(false);
  // Read from the `type` prop and not from `filters.type`, since the caller may show another type
  // than the one stored in the filters.
  const supports = documentTypeSupports(type);
  return (
    <>
      <FinanceFilterBar
        activeCount={activeCount}
        onOpenFilters={() => setIsOpen(true)}
        chips={useFilterChips(props)}
        search={{
          value: filters.q,
          // Search text skips the sheet's draft and changes the filters as the user types.
          onChange: (q) => setFilter("q", q),
          placeholder: DOCUMENT_SEARCH_PLACEHOLDERS[type],
        }}
      />
      <FinanceFilterSheet
        isOpen={isOpen}
        onClose={() => setIsOpen(false)}
        value={filters}
        defaults={DOCUMENT_FILTER_DEFAULTS}
        preserve={KEPT_ON_RESET}
        onApply={setFilters}
      >
        {(draft, update) => (
          <>
            <DateRangeFilter value={draft.period} onChange={(period) => update({ period })} />
            <ChoiceFilter
              mode="single"
              title="وضعیت"
              options={documentStatusOptions(type)}
              value={normalizeStatusFilter(type, draft.status)}
              onChange={(status) => update({ status })}
            />
            {supports.account ? (
              <AccountFilter
                title={type === "TRANSFER" ? "حساب مبدأ یا مقصد" : "صندوق یا بانک"}
                value={draft.accountId}
                onChange={(accountId) => update({ accountId })}
              />
            ) : null}
            {supports.party ? (
              <PartyFilter
                partyId={draft.partyId}
                partyName={draft.partyName}
                onChange={(party) =>
                  update(party ? { partyId: party.id, partyName: party.displayName } : NO_PARTY)
                }
              />
            ) : null}
          </>
        )}
      </FinanceFilterSheet>
    </>
  );
}

/**
 * Builds the chips in the order period, status, account, party. It calls a hook itself, so
 * `DocumentFilters` has to call it on every render.
 */
function useFilterChips({ type, filters, setFilter, setFilters, range }: DocumentFiltersProps) {
  const { period, status, accountId, partyId, partyName } = filters;
  const supports = documentTypeSupports(type);
  const statusLabel = documentStatusFilterLabel(type, status);
  // The hook has to run on every render, so for a type without accounts it gets an empty id
  // instead of being skipped.
  const accountLabel = useAccountFilterLabel(supports.account ? accountId : "");
  const chips: (FilterBarChip | false)[] = [
    period !== "" &&
      period !== DOCUMENT_FILTER_DEFAULTS.period && {
        key: "period",
        label: dateRangeChipLabel(range),
        // Goes back to "all", not to an empty string as the status and account chips do.
        onClear: () => setFilter("period", DOCUMENT_FILTER_DEFAULTS.period),
      },
    statusLabel !== "" && { key: "status", label: statusLabel, onClear: () => setFilter("status", "") },
    accountLabel !== undefined && {
      key: "account",
      label: accountLabel,
      onClear: () => setFilter("accountId", ""),
    },
    supports.party &&
      partyId !== "" && {
        key: "party",
        label: partyName || "شخص انتخاب‌شده",
        // `setFilters` changes id and name in one step, which two `setFilter` calls would not.
        onClear: () => setFilters(NO_PARTY),
      },
  ];
  // A condition that fails leaves `false` in the array, so those entries are dropped before the
  // bar gets the chips.
  return chips.filter((chip) => chip !== false);
}
