import { FlashList } from "@shopify/flash-list";
import type { ReactElement, ReactNode } from "react";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { loadMore, type Pages } from "@/core/load-more";
import type { FinanceMoneyValue } from "@/domain/accounting/money-values";
import { MoreRows } from "@/ui/list/more-rows";
import { CardSlice } from "../../kit/card-slice";
import { FinanceRefreshControl } from "../../kit/refresh-control";
import { LargestAmount } from "./accounting-table";

type AccountingTableListProps<Row extends { key: string }> = {
  rows: readonly Row[];
  renderRow: (row: Row) => ReactElement;
  largestAmount?: FinanceMoneyValue;
  /** Shown above the table, even if it has no rows. */
  intro: ReactNode;
  tableHeader: ReactElement;
  /** Null until all rows that the totals include have loaded. */
  totals: ReactElement | null;
  empty: ReactElement;
  refresh: { isRefreshing: boolean; refresh: () => void };
  paging?: Pages;
};

/** A virtualized table that looks like one card: the heading, each row and the totals each draw a part of the card. */
export function AccountingTableList<Row extends { key: string }>({
  rows,
  renderRow,
  largestAmount,
  intro,
  tableHeader,
  totals,
  empty,
  refresh,
  paging,
}: AccountingTableListProps<Row>) {
  const { bottom } = useSafeAreaInsets();
  const hasRows = rows.length > 0;
  return (
    <FlashList
      data={rows}
      keyExtractor={({ key }) => key}
      renderItem={({ item }) => (
        <LargestAmount value={largestAmount}>
          <CardSlice>{renderRow(item)}</CardSlice>
        </LargestAmount>
      )}
      ListHeaderComponent={
        <>
          {intro}
          {hasRows ? <CardSlice isFirst>{tableHeader}</CardSlice> : null}
        </>
      }
      ListEmptyComponent={empty}
      ListFooterComponent={
        paging?.hasNextPage ? (
          <MoreRows pages={paging} />
        ) : hasRows && totals ? (
          <CardSlice isLast>{totals}</CardSlice>
        ) : null
      }
      // By default the list keeps the visible rows in place, so a new row above them would stay out of sight.
      maintainVisibleContentPosition={{ disabled: true }}
      onEndReachedThreshold={0.5}
      onEndReached={() => paging && loadMore(paging)}
      showsVerticalScrollIndicator={false}
      contentContainerStyle={{ paddingBottom: bottom + 24 }}
      refreshControl={<FinanceRefreshControl refreshing={refresh.isRefreshing} onRefresh={refresh.refresh} />}
    />
  );
}
