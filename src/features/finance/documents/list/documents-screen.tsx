/*
 * Shows the financial documents of one type at a time, with tabs for the types the user may see.
 * The filters are the shared state: the tabs, the filter controls and the empty list write to
 * them, and the shown type, the date range and the list query are derived from them.
 */
import FileText from "lucide-react-native/icons/file-text";
import { useMemo } from "react";
import { View } from "react-native";
import { usePermissions } from "@/core/access/permission-checks";
import { useDateRange } from "../../core/use-date-range";
import { useFinanceFilters } from "../../core/use-finance-filters";
import { FinanceBackHeader } from "../../kit/back-header";
import { SegmentedTabs } from "../../kit/segmented-tabs";
import { documentListQuery } from "../document-list-query";
import { DOCUMENT_TYPE_OPTIONS, parseDocumentType } from "../document-types";
import {
  DOCUMENT_FILTER_DEFAULTS,
  DocumentFilters,
  filtersForType,
  UNCOUNTED_DOCUMENT_FILTERS,
} from "./document-filters";
import { DocumentList } from "./document-list";

/** The shop's receipts, payments, expenses and transfers, one type at a time. */
export function DocumentsScreen() {
  const filtering = useFinanceFilters(DOCUMENT_FILTER_DEFAULTS, { uncounted: UNCOUNTED_DOCUMENT_FILTERS });
  const { filters, setFilters, activeCount } = filtering;
  const range = useDateRange(filters.period);
  const tabs = useDocumentTabs();
  const named = parseDocumentType(filters.type);
  // A type the user may not see gives way to the first tab: with only `expenses.view`, "TRANSFER"
  // becomes "EXPENSE". Without tabs the named type stays, as there is nothing to fall back to.
  const type = tabs.some(({ value }) => value === named) ? named : (tabs[0]?.value ?? named);
  // `type` is left out here, because the stored value may be one that the check above has
  // replaced.
  const { status, accountId, partyId, q } = filters;
  const { from, to } = range;
  // Depends on the single values and not on `filters` or `range`, so a new object with equal
  // contents does not produce a new query. If `documentListQuery` returns nothing, the type is
  // listed without filters.
  const query = useMemo(
    () => documentListQuery({ type, status, accountId, partyId, q, from, to }) ?? { type, filters: {} },
    [type, status, accountId, partyId, q, from, to],
  );
  return (
    <View className="flex-1 bg-background">
      <FinanceBackHeader title="اسناد مالی" icon={FileText} />
      {tabs.length > 0 ? (
        <View className="px-4 pt-3">
          <SegmentedTabs
            options={tabs}
            value={type}
            onChange={(chosen) => setFilters(filtersForType(chosen, filters))}
            accessibilityLabel="نوع سند"
          />
        </View>
      ) : null}
      <DocumentFilters {...filtering} type={type} range={range} />
      <DocumentList
        key={type}
        query={query}
        q={q}
        isFiltered={activeCount > 0 || q.trim() !== ""}
        onClearFilters={() => setFilters({ ...DOCUMENT_FILTER_DEFAULTS, type })}
      />
    </View>
  );
}

/** Returns the document types that the user may see, or all types while the permissions are unknown. */
function useDocumentTabs() {
  // Receipts, payments and transfers depend on one permission, so their tabs appear or vanish
  // together.
  const { can, unknown } = usePermissions();
  return DOCUMENT_TYPE_OPTIONS.filter(
    ({ value }) => unknown || can(value === "EXPENSE" ? "expenses.view" : "treasury.view"),
  );
}
