import { FlashList } from "@shopify/flash-list";
import type { ReactElement, ReactNode } from "react";
import { ActivityIndicator, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { loadMore, type Pages } from "@/core/load-more";
import { cn } from "@/ui/cn";
import { useTheme } from "@/ui/theme/use-theme";
import { FinanceRefreshControl } from "../../kit/refresh-control";

type AccountingTableListProps<Row extends { key: string }> = {
  rows: readonly Row[];
  renderRow: (row: Row) => ReactElement;
  /** Above the table, also while it has no rows. */
  intro: ReactNode;
  tableHeader: ReactElement;
  /** Null until everything they count has been loaded. */
  totals: ReactElement | null;
  empty: ReactElement;
  refresh: { isRefreshing: boolean; refresh: () => void };
  paging?: Pages;
};

/** A table of any length. Its headings, rows and totals draw one card together. */
export function AccountingTableList<Row extends { key: string }>({
  rows,
  renderRow,
  intro,
  tableHeader,
  totals,
  empty,
  refresh,
  paging,
}: AccountingTableListProps<Row>) {
  const { colors, isDark } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const hasRows = rows.length > 0;
  return (
    <FlashList
      data={rows}
      keyExtractor={({ key }) => key}
      renderItem={({ item }) => <TableSlice>{renderRow(item)}</TableSlice>}
      ListHeaderComponent={
        <>
          {intro}
          {hasRows ? <TableSlice isFirst>{tableHeader}</TableSlice> : null}
        </>
      }
      ListEmptyComponent={empty}
      ListFooterComponent={
        paging?.isFetchingNextPage ? (
          <ActivityIndicator color={isDark ? colors.link : colors.accent} style={LOADING_MORE} />
        ) : hasRows && totals ? (
          <TableSlice isLast>{totals}</TableSlice>
        ) : null
      }
      onEndReachedThreshold={0.5}
      onEndReached={() => paging && loadMore(paging)}
      showsVerticalScrollIndicator={false}
      contentContainerStyle={{ paddingBottom: bottom + 24 }}
      refreshControl={<FinanceRefreshControl refreshing={refresh.isRefreshing} onRefresh={refresh.refresh} />}
    />
  );
}

type TableSliceProps = { isFirst?: boolean; isLast?: boolean; children: ReactNode };

function TableSlice({ isFirst = false, isLast = false, children }: TableSliceProps) {
  return (
    <View
      className={cn(
        "mx-4 overflow-hidden border-border border-x bg-surface",
        isFirst && "rounded-t-2xl border-t",
        isLast && "rounded-b-2xl border-b",
      )}
    >
      {children}
    </View>
  );
}

const LOADING_MORE = { paddingVertical: 16 };
