/*
 * Shows the invoices with their filters, page by page. `InvoiceList` holds the chosen filters and
 * delays the search text; `Body` turns both into a request and picks one of five views: loading,
 * error, rows, no match, or no invoices yet. `Rows` draws the loaded pages and asks for more near
 * the end. The notices and the rows share one `refresh`, so pulling down works the same in all of
 * them.
 */
import { FlashList } from "@shopify/flash-list";
import { useRouter } from "expo-router";
import CircleAlert from "lucide-react-native/icons/circle-alert";
import Receipt from "lucide-react-native/icons/receipt";
import { useState } from "react";
import { RefreshControl, View } from "react-native";
import { useRouteAccess } from "@/core/access/permission-checks";
import { getUserFacingErrorMessage } from "@/core/errors";
import { loadMore } from "@/core/load-more";
import type { InvoiceRecord } from "@/domain/invoices/records";
import { CardSlice } from "@/features/finance/kit/card-slice";
import { usePriceFormatter } from "@/money/price-formatter";
import { AppButton } from "@/ui/app-button";
import { withImpact } from "@/ui/haptic";
import { FilterBar, FilterSelect, getSelectedOption } from "@/ui/list/filter-bar";
import { ListNotice, type ListRefresh, useListRefresh } from "@/ui/list/list-states";
import { MoreRows } from "@/ui/list/more-rows";
import { useBackToTop } from "@/ui/list/use-back-to-top";
import { useTheme } from "@/ui/theme/use-theme";
import { useDebouncedValue } from "@/ui/use-debounced-value";
import { useInvoiceList } from "../api";
import {
  INVOICE_FILTERS,
  type InvoiceFilterChoices,
  invoiceListRequest,
  NO_FILTERS,
} from "./invoice-filters";
import { InvoiceListSkeleton } from "./invoice-list-skeleton";
import { InvoiceRow, RowLine } from "./invoice-row";

/**
 * How long typing has to pause before the search is sent. Filters apply at once.
 */
const SEARCH_PAUSE_MS = 300;

/**
 * `searchQuery` comes from the parent, which owns the search field; without it, the list is not
 * searched.
 */
type InvoiceListProps = { searchQuery?: string; showFilters?: boolean };

/** The filter bar and the invoices that match the search and the filters, newest first. */
export function InvoiceList({ searchQuery = "", showFilters = true }: InvoiceListProps) {
  const [choices, setChoices] = useState(NO_FILTERS);
  // Trimmed before the delay, so a space typed at the end does not start another search.
  const search = useDebouncedValue(searchQuery.trim(), SEARCH_PAUSE_MS);
  // Covers the filters alone; the search is added below for `isNarrowed`, since resetting the
  // filter bar does not clear the search text.
  const isFiltered = Object.values(choices).some((value) => value !== "all");
  return (
    <View className="flex-1">
      <FilterBar visible={showFilters} active={isFiltered} onReset={() => setChoices(NO_FILTERS)}>
        {INVOICE_FILTERS.map(({ name, options, ...filter }) => (
          <FilterSelect
            key={name}
            {...filter}
            options={options}
            value={getSelectedOption(options, choices[name])}
            isActive={choices[name] !== "all"}
            onValueChange={(value) => setChoices({ ...choices, [name]: value })}
          />
        ))}
      </FilterBar>
      <Body choices={choices} search={search} isNarrowed={isFiltered || search !== ""} />
    </View>
  );
}

type BodyProps = { choices: InvoiceFilterChoices; search: string; isNarrowed: boolean };

/**
 * The order of the checks matters: loading first, then an error without rows, then the rows, and
 * last the two kinds of empty list. Moving the empty checks up would report "no invoices" after a
 * failed request.
 */
function Body({ choices, search, isNarrowed }: BodyProps) {
  const request = invoiceListRequest(choices, search);
  const invoices = useInvoiceList(request);
  const pull = useListRefresh(invoices.refetch);
  // While the invoices for a new search or filter load, the previous ones stay visible, so show the refresh spinner.
  const refresh = { ...pull, isRefreshing: pull.isRefreshing || invoices.isPlaceholderData };
  if (invoices.isPending) return <InvoiceListSkeleton />;
  // If rows are already there, a failed refresh or a failed next page falls through and keeps them
  // on screen. Past this check, `data` is always set.
  if (invoices.isError && !invoices.data?.length) {
    return (
      <ListNotice
        icon={CircleAlert}
        tone="danger"
        title="خطا در بارگذاری فاکتورها"
        message={getUserFacingErrorMessage(invoices.error)}
        refresh={refresh}
      >
        <AppButton
          className="mt-3 px-6"
          label="تلاش مجدد"
          accessibilityLabel="تلاش دوباره"
          loading={invoices.isFetching}
          onPress={refresh.refresh}
        />
      </ListNotice>
    );
  }
  if (invoices.data.length > 0) {
    // The request is a new object on every render, but its JSON text stays equal while the search
    // and filters do, so the list does not jump to the top for nothing.
    const listed = JSON.stringify(request);
    return <Rows invoices={invoices.data} pages={invoices} listed={listed} refresh={refresh} />;
  }
  // Tells a search without matches from a shop without invoices, where the advice to change the
  // filter would make no sense.
  if (isNarrowed) {
    return (
      <ListNotice
        icon={Receipt}
        tone="accent"
        title="فاکتوری با این فیلتر نیست"
        message="فیلتر یا جستجو را تغییر دهید."
        refresh={refresh}
      />
    );
  }
  return <NoInvoices refresh={refresh} />;
}

/**
 * The empty list of a shop without invoices. The button to create one appears only if the user may
 * open that screen; the text and the refresh stay either way.
 */
function NoInvoices({ refresh }: { refresh: ListRefresh }) {
  const router = useRouter();
  const { canOpen } = useRouteAccess();
  return (
    <ListNotice
      icon={Receipt}
      tone="accent"
      title="هنوز فاکتوری صادر نشده"
      message="یک فاکتور بسازید و همان‌جا برای مشتری بفرستید — کمتر از یک دقیقه."
      refresh={refresh}
    >
      {canOpen("invoice/index") ? (
        <AppButton
          className="mt-3 px-6"
          label="فاکتور جدید"
          accessibilityLabel="ساخت فاکتور جدید"
          onPress={withImpact(() => router.push("/invoice"))}
        />
      ) : null}
    </ListNotice>
  );
}

type RowsProps = {
  invoices: InvoiceRecord[];
  /**
   * The query behind `invoices`, needed to load the next page and to draw the footer.
   */
  pages: ReturnType<typeof useInvoiceList>;
  /** Identifies the search and filters. When it changes, the list scrolls to the top. */
  listed: string;
  /**
   * Its spinner also turns while the rows of an earlier search are still shown.
   */
  refresh: ListRefresh;
};

/**
 * All rows look like one card although the list draws them separately: the first and last slice
 * are marked as its ends, and each row but the first has a line above it. After a page is added,
 * the old last row is no longer the end.
 */
function Rows({ invoices, pages, listed, refresh }: RowsProps) {
  const router = useRouter();
  const { colors, isDark } = useTheme();
  const { formatPrice } = usePriceFormatter();
  const tint = isDark ? colors.link : colors.accent;
  // Also told whether the rows still belong to the previous search, since `listed` changes before
  // the new rows arrive.
  const list = useBackToTop<InvoiceRecord>(listed, pages.isPlaceholderData);
  return (
    <FlashList
      ref={list}
      data={invoices}
      keyExtractor={({ id }) => String(id)}
      renderItem={({ item, index }) => (
        <CardSlice isFirst={index === 0} isLast={index === invoices.length - 1}>
          {index > 0 ? <RowLine /> : null}
          <InvoiceRow
            invoice={item}
            formatPrice={formatPrice}
            onPress={() => router.push(`/invoice/${item.id}`)}
          />
        </CardSlice>
      )}
      ListFooterComponent={<MoreRows pages={pages} />}
      // If the visible rows stayed in place, an invoice that was just saved would appear out of sight above them.
      maintainVisibleContentPosition={{ disabled: true }}
      onEndReachedThreshold={0.5}
      onEndReached={() => loadMore(pages)}
      contentContainerStyle={ROOM}
      keyboardShouldPersistTaps="handled"
      keyboardDismissMode="on-drag"
      refreshControl={
        <RefreshControl
          refreshing={refresh.isRefreshing}
          onRefresh={refresh.refresh}
          tintColor={tint}
          colors={[tint]}
        />
      }
    />
  );
}

/**
 * Kept outside the component so that the list gets the same style object on every render.
 */
const ROOM = { paddingTop: 12, paddingBottom: 32 };
