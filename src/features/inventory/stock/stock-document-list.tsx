import { useRouter } from "expo-router";
import Archive from "lucide-react-native/icons/archive";
import Banknote from "lucide-react-native/icons/banknote";
import Building2 from "lucide-react-native/icons/building-2";
import CircleCheck from "lucide-react-native/icons/circle-check";
import Package from "lucide-react-native/icons/package";
import Search from "lucide-react-native/icons/search";
import { useState } from "react";
import { View } from "react-native";
import { withoutRepeats } from "@/core/without-repeats";
import { canonicalDecimal } from "@/domain/inventory/canonical-decimal";
import {
  STOCK_DOCUMENT_STATUS_LABELS,
  STOCK_DOCUMENT_TYPE_LABELS,
  type StockDocumentStatus,
  type StockDocumentType,
} from "@/domain/inventory/stock-labels";
import { faNumber } from "@/domain/text/fa-number";
import { usePriceFormatter } from "@/money/price-formatter";
import { EmptyState } from "@/ui/list/empty-state";
import { FilterBar, FilterSelect, getSelectedOption } from "@/ui/list/filter-bar";
import { ListFailure, ListLoading, ListNotice, useListRefresh } from "@/ui/list/list-states";
import { CardNote } from "@/ui/list/record-card";
import { Text } from "@/ui/text";
import { useDebouncedValue } from "@/ui/use-debounced-value";
import { DocumentList, DocumentRow, RowNotes } from "../document-list";
import { businessDayText, dayText, isBusinessDay, NONE } from "../numbers";
import { useStockDocumentPages } from "./api";
import type { StockDocumentSummary } from "./records";
import { titleOfStockDocument } from "./title";

const SEARCH_DELAY_MS = 300;

const optionsOf = <Value extends string>(all: string, labels: Record<Value, string>, order: Value[]) => [
  { value: "all", label: all },
  ...order.map((value) => ({ value, label: labels[value] })),
];
const STATUS_OPTIONS = optionsOf("همه وضعیت‌ها", STOCK_DOCUMENT_STATUS_LABELS, [
  "ISSUED",
  "CANCELLED",
  "COUNTING",
  "DRAFT",
]);
const TYPE_OPTIONS = optionsOf("همه نوع‌های سند", STOCK_DOCUMENT_TYPE_LABELS, [
  "OPENING",
  "ADJUSTMENT",
  "WASTE",
  "ISSUE",
  "TRANSFER",
  "RECLASS",
  "COUNT",
  "PURCHASE_RECEIPT",
]);

/** Parses a typed document number, which may have Persian digits and thousands separators. Undefined if invalid. */
export function documentNumberOf(search: string): number | undefined {
  const number = Number(canonicalDecimal(search, 0));
  return number > 0 ? number : undefined;
}

type StockDocumentListProps = { searchQuery?: string; showFilters?: boolean };

export function StockDocumentList({ searchQuery = "", showFilters = false }: StockDocumentListProps) {
  const [type, setType] = useState<StockDocumentType>();
  const [status, setStatus] = useState<StockDocumentStatus>();
  return (
    <View className="flex-1">
      <FilterBar
        visible={showFilters}
        active={Boolean(type || status)}
        onReset={() => {
          setType(undefined);
          setStatus(undefined);
        }}
      >
        <FilterSelect
          icon={CircleCheck}
          placeholder="وضعیت سند"
          options={STATUS_OPTIONS}
          value={getSelectedOption(STATUS_OPTIONS, status ?? "all")}
          isActive={Boolean(status)}
          onValueChange={(value) => setStatus(value === "all" ? undefined : (value as StockDocumentStatus))}
        />
        <FilterSelect
          icon={Archive}
          placeholder="نوع سند"
          width={240}
          options={TYPE_OPTIONS}
          value={getSelectedOption(TYPE_OPTIONS, type ?? "all")}
          isActive={Boolean(type)}
          onValueChange={(value) => setType(value === "all" ? undefined : (value as StockDocumentType))}
        />
      </FilterBar>
      <Results search={searchQuery} type={type} status={status} />
    </View>
  );
}

type ResultsProps = { search: string; type?: StockDocumentType; status?: StockDocumentStatus };

function Results({ search, type, status }: ResultsProps) {
  const router = useRouter();
  const settled = useDebouncedValue(search.trim(), SEARCH_DELAY_MS);
  const number = documentNumberOf(settled);
  const query = useStockDocumentPages({
    types: type && [type],
    statuses: status && [status],
    number,
  });
  const refresh = useListRefresh(query.refetch);
  const rows = withoutRepeats(query.data?.pages.flatMap((page) => page.rows) ?? [], ({ id }) => id);

  if (query.isLoading || (rows.length === 0 && query.isFetching && !refresh.isRefreshing))
    return <ListLoading text="در حال بارگذاری اسناد انبار..." />;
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
  if (settled && number === undefined) {
    return (
      <View className="flex-1 justify-center">
        <EmptyState icon={Search} title="برای پیدا کردن سند انبار، شمارهٔ سند را بنویسید." />
      </View>
    );
  }
  if (rows.length === 0) {
    const title = number
      ? `سند انبار ${faNumber(number)} پیدا نشد`
      : type || status
        ? "سندی با این فیلتر نیست"
        : "سند انباری ثبت نشده است";
    return (
      <ListNotice
        icon={Archive}
        title={title}
        message="سند تازه را با دکمهٔ افزودن ثبت کنید."
        refresh={refresh}
      />
    );
  }
  return (
    <DocumentList
      rows={rows}
      keyOf={({ id }) => id}
      renderRow={(document) => (
        <StockDocumentCard
          document={document}
          onPress={() => router.push(`/inventory-document/stock/${document.id}`)}
        />
      )}
      refresh={refresh}
      more={query}
    />
  );
}

const TILES = { ISSUED: "confirmed", CANCELLED: "cancelled", COUNTING: "draft", DRAFT: "draft" } as const;

type StockDocumentCardProps = { document: StockDocumentSummary; onPress: () => void };

export function StockDocumentCard({ document, onPress }: StockDocumentCardProps) {
  const { formatPrice } = usePriceFormatter();
  const { status, docDate, createdAt, branchName, targetBranchName, lineCount, value } = document;
  const title = titleOfStockDocument(document);
  const statusLabel = STOCK_DOCUMENT_STATUS_LABELS[status] ?? status;
  const reason = document.reason?.trim();
  const hasValue = value !== null && status !== "DRAFT" && status !== "COUNTING";
  const lines = `${faNumber(lineCount)} قلم`;
  const worth = hasValue ? formatPrice(Number(value), null, { fallback: NONE }) : null;
  return (
    <DocumentRow
      status={TILES[status] ?? "draft"}
      title={title}
      date={isBusinessDay(docDate) ? businessDayText(docDate) : dayText(createdAt)}
      accessibilityLabel={`${title}، ${statusLabel}، مشاهده جزئیات`}
      notes={[branchName, targetBranchName, lines, worth, reason]}
      onPress={onPress}
    >
      <RowNotes>
        <CardNote
          icon={Building2}
          text={targetBranchName ? `${branchName} ← ${targetBranchName}` : branchName}
        />
        <CardNote icon={Package} text={lines} />
        {worth === null ? null : <CardNote icon={Banknote} text={worth} />}
      </RowNotes>
      <Text numberOfLines={1} className="text-[12px] text-muted-foreground">
        {reason ? `${statusLabel} · ${reason}` : statusLabel}
      </Text>
    </DocumentRow>
  );
}
