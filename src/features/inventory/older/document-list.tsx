/*
 * Shows the inventory documents page by page, with a type filter, a status filter and a search
 * text. The parent owns all three: a filter choice goes out through `onFiltersChange` and takes
 * effect when it comes back as props. `Results` waits for the search text to settle, queries with
 * it, joins the loaded pages into one list of rows, and then shows the loading state, a failure,
 * the rows or a notice. Pressing a row opens the route of that document.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useRouter } from "expo-router";
import Archive from "lucide-react-native/icons/archive";
import Banknote from "lucide-react-native/icons/banknote";
import BriefcaseBusiness from "lucide-react-native/icons/briefcase-business";
import Building2 from "lucide-react-native/icons/building-2";
import CircleCheck from "lucide-react-native/icons/circle-check";
import Package from "lucide-react-native/icons/package";
import Search from "lucide-react-native/icons/search";
import { View } from "react-native";
import { withoutRepeats } from "@/core/without-repeats";
import {
  INVENTORY_DOCUMENT_STATUS_LABELS,
  INVENTORY_DOCUMENT_TYPE_LABELS,
  type InventoryDocumentStatus,
  type InventoryDocumentType,
  isInventoryDocumentStatus,
  isInventoryDocumentType,
} from "@/domain/inventory/document-labels";
import { faNumber } from "@/domain/text/fa-number";
import { isolateLtr } from "@/domain/text/persian";
import { usePriceFormatter } from "@/money/price-formatter";
import { FilterBar, FilterSelect, getSelectedOption } from "@/ui/list/filter-bar";
import { ListFailure, ListLoading, ListNotice, useListRefresh } from "@/ui/list/list-states";
import { CardNote } from "@/ui/list/record-card";
import { Text } from "@/ui/text";
import { useDebouncedValue } from "@/ui/use-debounced-value";
import { DocumentList, DocumentRow, RowNotes } from "../document-list";
import { dayText, NONE } from "../numbers";
import { inventoryDocumentKeys } from "../query-keys";
import { useInventoryDocumentPages } from "./api";
import type { InventoryDocumentSummary } from "./records";

/**
 * The query gets the search text after it has stayed unchanged for this long, so fast typing
 * doesn't query for each letter.
 */
const SEARCH_DELAY_MS = 300;

/**
 * Puts an "all" choice before the labelled values. The type guards in the change handlers turn it
 * into `undefined`, which clears the filter, so "all" must not become a real type or status.
 */
const optionsOf = (all: string, labels: Record<string, string>) => [
  { value: "all", label: all },
  ...Object.entries(labels).map(([value, label]) => ({ value, label })),
];
/**
 * Built once when the module loads, so renders share the same array.
 */
const STATUS_OPTIONS = optionsOf("همه وضعیت‌ها", INVENTORY_DOCUMENT_STATUS_LABELS);
const TYPE_OPTIONS = optionsOf("همه نوع‌های سند", INVENTORY_DOCUMENT_TYPE_LABELS);

/**
 * An undefined field means that the list isn't limited by it.
 */
type Filters = { type?: InventoryDocumentType; status?: InventoryDocumentStatus };

type LegacyInventoryDocumentListProps = Filters & {
  searchQuery?: string;
  showFilters?: boolean;
  /**
   * Receives both fields on each change, so the parent can replace its filters as a whole. With
   * type GOODS_RECEIPT set, choosing "all" for the status sends that type and an undefined status.
   */
  onFiltersChange: (filters: Filters) => void;
};

export function LegacyInventoryDocumentList(props: LegacyInventoryDocumentListProps) {
  const { searchQuery = "", showFilters = false, type, status, onFiltersChange } = props;
  return (
    <View className="flex-1">
      <FilterBar
        visible={showFilters}
        active={Boolean(type || status)}
        onReset={() => onFiltersChange({ type: undefined, status: undefined })}
      >
        <FilterSelect
          icon={CircleCheck}
          placeholder="وضعیت سند"
          options={STATUS_OPTIONS}
          value={getSelectedOption(STATUS_OPTIONS, status ?? "all")}
          isActive={Boolean(status)}
          onValueChange={(value) =>
            onFiltersChange({ type, status: isInventoryDocumentStatus(value) ? value : undefined })
          }
        />
        <FilterSelect
          icon={Archive}
          placeholder="نوع سند"
          width={240}
          options={TYPE_OPTIONS}
          value={getSelectedOption(TYPE_OPTIONS, type ?? "all")}
          isActive={Boolean(type)}
          onValueChange={(value) =>
            onFiltersChange({ type: isInventoryDocumentType(value) ? value : undefined, status })
          }
        />
      </FilterBar>
      <Results search={searchQuery} type={type} status={status} />
    </View>
  );
}

/**
 * The order of the returns matters: loading must be ruled out before an empty list can be reported
 * as a result, and a failure before the list is called empty.
 */
function Results({ search, type, status }: Filters & { search: string }) {
  const router = useRouter();
  const client = useQueryClient();
  // Trimmed before the delay, so a space added at the end doesn't count as a new search.
  const typed = search.trim();
  const settled = useDebouncedValue(typed, SEARCH_DELAY_MS);
  const query = useInventoryDocumentPages({ type, status, search: settled });
  // Invalidating by the shared key prefix marks the cached lists under it as stale, including
  // those for other filters. The promise resolves after the visible query has been fetched again.
  const refresh = useListRefresh(async () => {
    await client.invalidateQueries({ queryKey: inventoryDocumentKeys.lists() });
    await query.refetch();
  });
  // If documents are added between two page requests, one can move to the next page and arrive
  // twice. The id is also the row key, so repeats must go before the rows are drawn. Before the
  // first answer this is an empty list.
  const rows = withoutRepeats(query.data?.pages.flatMap(({ items }) => items) ?? [], ({ id }) => id);
  // With no rows, a running request or unsettled text counts as loading. If the user has typed
  // "12" while the query still has "1" and found nothing, this avoids a "no results" notice for a
  // search that hasn't run. A refresh by the user is excepted, so the notice stays in place
  // meanwhile.
  const isPending = rows.length === 0 && !refresh.isRefreshing && (query.isFetching || typed !== settled);

  if (query.isLoading || isPending) return <ListLoading text="در حال بارگذاری اسناد انبار..." />;
  // A failure takes over the screen just when there is no data. If a refresh or a later page
  // fails, the rows already loaded stay visible.
  if (query.isError && !query.data) {
    return (
      <ListFailure
        title="خطا در بارگذاری اسناد انبار"
        error={query.error}
        refreshLabel="تلاش مجدد"
        refresh={refresh}
      />
    );
  }
  if (rows.length > 0) {
    // The query itself is passed as `more`, so the list can load further pages. After a failed
    // page the label offers another try.
    return (
      <DocumentList
        rows={rows}
        keyOf={({ id }) => String(id)}
        renderRow={(document) => (
          <InventoryDocumentCard
            document={document}
            onPress={() => router.push(`/inventory-document/${document.id}`)}
          />
        )}
        refresh={refresh}
        more={query}
        moreLabel={query.isFetchNextPageError ? "تلاش دوباره برای دریافت اسناد بیشتر" : undefined}
      />
    );
  }
  // Comes before the filter notice, so with both a search and a filter the message is about the
  // search. Text of spaces alone counts as no search.
  if (typed) {
    return (
      <ListNotice
        icon={Search}
        title={`نتیجه‌ای برای “${search}” یافت نشد`}
        message="جستجوی دیگری امتحان کنید"
        refresh={refresh}
      />
    );
  }
  const isFiltered = Boolean(type || status);
  return (
    <ListNotice
      icon={Archive}
      title={isFiltered ? "سندی با این فیلتر باقی نمانده است" : "سندی ثبت نشده است"}
      message={
        isFiltered
          ? "برای دیدن همه اسناد، فیلترها را از منوی فیلتر پاک کنید."
          : "یک سند جدید اضافه کنید یا برای بارگذاری مجدد به پایین بکشید."
      }
      refreshLabel="بارگذاری مجدد"
      refresh={refresh}
    />
  );
}

type InventoryDocumentCardProps = { document: InventoryDocumentSummary; onPress: () => void };

export function InventoryDocumentCard({ document, onPress }: InventoryDocumentCardProps) {
  const { formatPrice } = usePriceFormatter();
  const { id, type, status, branch, supplier, lineCount, hasPrice, incomingTotal, description } = document;
  // The fallback is for a type that the service sends but the label table lacks.
  const typeLabel = INVENTORY_DOCUMENT_TYPE_LABELS[type] ?? "سند";
  // The same two types for which `documentTotals` gives a purchase sum, so keep both conditions in
  // step.
  const isIncoming = type === "GOODS_RECEIPT" || type === "INVENTORY_INCREASE";
  const lines = `${faNumber(lineCount)} قلم`;
  // The null check is needed because `Number(null)` is 0, which would appear as a real total. Text
  // such as "150000" becomes the number 150000.
  const worth =
    isIncoming && hasPrice && incomingTotal !== null
      ? formatPrice(Number(incomingTotal), null, { fallback: NONE })
      : null;
  // Any status other than CONFIRMED gets the draft look, while the accessibility label reads the
  // status's own label, or its raw value if it has none.
  return (
    <DocumentRow
      status={status === "CONFIRMED" ? "confirmed" : "draft"}
      title={`${typeLabel} ${isolateLtr(`#${id}`)}`}
      date={dayText(document.documentDate || document.createdAt || new Date().toISOString())}
      accessibilityLabel={`${typeLabel} ${id}، ${INVENTORY_DOCUMENT_STATUS_LABELS[status] ?? status}، مشاهده جزئیات`}
      notes={[branch?.name, supplier?.name, lines, worth, description]}
      onPress={onPress}
    >
      {branch?.name || supplier?.name ? (
        <RowNotes>
          {branch?.name ? <CardNote icon={Building2} text={branch.name} /> : null}
          {supplier?.name ? <CardNote icon={BriefcaseBusiness} text={supplier.name} /> : null}
        </RowNotes>
      ) : null}
      <RowNotes>
        <CardNote icon={Package} text={lines} />
        {worth === null ? null : <CardNote icon={Banknote} text={worth} />}
      </RowNotes>
      {description ? (
        <Text numberOfLines={1} className="text-[12px] text-muted-foreground">
          {description}
        </Text>
      ) : null}
    </DocumentRow>
  );
}
