import { FlashList } from "@shopify/flash-list";
import { type ReactElement, useMemo } from "react";
import { RefreshControl } from "react-native";
import { loadMore, type Pages } from "@/core/load-more";
import { withoutRepeats } from "@/core/without-repeats";
import type { ListRefresh } from "@/ui/list/list-states";
import { MoreRows } from "@/ui/list/more-rows";
import { LIST_PADDING, RowGap } from "@/ui/list/record-list";
import { useBackToTop } from "@/ui/list/use-back-to-top";

type PartyRowsProps<Row> = {
  rows: Row[];
  keyOf: (row: Row) => string;
  renderRow: (row: Row) => ReactElement;
  header?: ReactElement | null;
  pages: Pages & { isPlaceholderData: boolean };
  /** Identifies the current search and filters. When it changes, the list scrolls to the top. */
  listed: string;
  refresh: ListRefresh;
};

/** A list of customers or suppliers that loads further pages as the user scrolls. */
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
  const once = useMemo(() => withoutRepeats(rows, keyOf), [rows, keyOf]);
  return (
    <FlashList
      ref={list}
      data={once}
      keyExtractor={keyOf}
      renderItem={({ item }) => renderRow(item)}
      ItemSeparatorComponent={RowGap}
      ListHeaderComponent={header}
      ListFooterComponent={<MoreRows pages={pages} />}
      // By default, the list keeps the visible rows in place, so a record just added above them would be out of sight.
      maintainVisibleContentPosition={{ disabled: true }}
      onEndReachedThreshold={0.5}
      onEndReached={() => loadMore(pages)}
      contentContainerStyle={LIST_PADDING_STYLE}
      showsVerticalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      keyboardDismissMode="on-drag"
      refreshControl={<RefreshControl refreshing={isRefreshing} onRefresh={refresh} />}
    />
  );
}

const LIST_PADDING_STYLE = { ...LIST_PADDING, paddingBottom: 100 };
