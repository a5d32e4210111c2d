import { FlashList } from "@shopify/flash-list";
import type { ReactElement, ReactNode } from "react";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { loadMore, type Pages } from "@/core/load-more";
import { MoreRows } from "@/ui/list/more-rows";
import { CardSlice } from "./card-slice";
import { FinanceQueryState } from "./query-state";
import { FinanceRefreshControl } from "./refresh-control";

type PagedQuery = Pages & { isPending: boolean; error: unknown };

type Refresh = { isRefreshing: boolean; refresh: () => void };

type FinancePagedListProps<Row> = {
  query: PagedQuery;
  rows: readonly Row[];
  keyOf: (row: Row) => string;
  renderRow: (row: Row, separator: boolean) => ReactElement;
  refresh: Refresh;
  /** For the retry button of a list that failed to load; by default the same as `refresh`. */
  retry?: Refresh;
  /** Scrolls with the rows; also shown if there are none. */
  header?: ReactElement | null;
  loading?: ReactNode;
  empty: ReactNode;
};

/** A list that loads page by page, with its rows in one card. */
export function FinancePagedList<Row>({
  query,
  rows,
  keyOf,
  renderRow,
  refresh,
  retry = refresh,
  header,
  loading,
  empty,
}: FinancePagedListProps<Row>) {
  const { bottom } = useSafeAreaInsets();
  return (
    <FlashList
      data={rows}
      keyExtractor={keyOf}
      renderItem={({ item, index }) => (
        <CardSlice isFirst={index === 0} isLast={index === rows.length - 1}>
          {renderRow(item, index < rows.length - 1)}
        </CardSlice>
      )}
      ListHeaderComponent={header}
      ListEmptyComponent={
        <FinanceQueryState
          query={{ ...query, refetch: retry.refresh, isRefetching: retry.isRefreshing }}
          hasData={false}
          loading={loading}
          empty={empty}
        />
      }
      ListFooterComponent={<MoreRows pages={query} />}
      // By default the list keeps the visible rows in place, so a new record above them would stay out of sight.
      maintainVisibleContentPosition={{ disabled: true }}
      onEndReachedThreshold={0.5}
      onEndReached={() => loadMore(query)}
      keyboardShouldPersistTaps="handled"
      keyboardDismissMode="on-drag"
      showsVerticalScrollIndicator={false}
      contentContainerStyle={{ paddingBottom: bottom + 24 }}
      refreshControl={<FinanceRefreshControl refreshing={refresh.isRefreshing} onRefresh={refresh.refresh} />}
    />
  );
}
