import { FlashList } from "@shopify/flash-list";
import { type ReactElement, useMemo } from "react";
import { RefreshControl } from "react-native";
import { loadMore, type Pages } from "@/core/load-more";
import type { ListRefresh } from "@/ui/list/list-states";
import { MoreRows } from "@/ui/list/more-rows";
import { LIST_PADDING, RowGap } from "@/ui/list/record-list";
import { useBackToTop } from "@/ui/list/use-back-to-top";

type PartyRowsProps<Row> = {
  rows: Row[];
  keyOf: (row: Row) => string;
  renderRow: (row: Row) => ReactElement;
  /** Above the first card. */
  header?: ReactElement | null;
  pages: Pages & { isPlaceholderData: boolean };
  /** Names what is listed: something else begins at the top. */
  listed: string;
  refresh: ListRefresh;
};

/** Customers or suppliers, page by page. */
export function PartyRows<Row>({
  rows,
  keyOf,
  renderRow,
  header,
  pages,
  listed,
  refresh: { isRefreshing, refresh },
}: PartyRowsProps<Row>) {
  const list = useBackToTop<Row>(listed, pages.isPlaceholderData);
  // A record added meanwhile moves the last one of a page to the next page too.
  const once = useMemo(() => [...new Map(rows.map((row) => [keyOf(row), row])).values()], [rows, keyOf]);
  return (
    <FlashList
      ref={list}
      data={once}
      keyExtractor={keyOf}
      renderItem={({ item }) => renderRow(item)}
      ItemSeparatorComponent={RowGap}
      ListHeaderComponent={header}
      ListFooterComponent={<MoreRows pages={pages} />}
      // What was just added stands above the rows that it would keep in place.
      maintainVisibleContentPosition={{ disabled: true }}
      onEndReachedThreshold={0.5}
      onEndReached={() => loadMore(pages)}
      contentContainerStyle={ROOM}
      showsVerticalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      keyboardDismissMode="on-drag"
      refreshControl={<RefreshControl refreshing={isRefreshing} onRefresh={refresh} />}
    />
  );
}

const ROOM = { ...LIST_PADDING, paddingBottom: 100 };
