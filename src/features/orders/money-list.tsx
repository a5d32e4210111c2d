import { FlashList } from "@shopify/flash-list";
import type { ReactElement } from "react";
import { RefreshControl, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import type { IconComponent } from "@/ui/icon";
import { ListFailure, ListLoading, ListNotice, useListRefresh } from "@/ui/list/list-states";
import { LIST_PADDING, RowGap } from "@/ui/list/record-list";

type MoneyListProps<Row> = {
  query: { isLoading: boolean; error: Error | null; refetch: () => Promise<unknown> };
  rows: Row[];
  keyOf: (row: Row) => string;
  renderRow: (row: Row) => ReactElement;
  empty: { icon: IconComponent; title: string; message?: string };
  /** The rows are still those of the previous filters, while the new ones are loading. */
  isOutdated?: boolean;
  footer?: ReactElement | null;
  onEndReached?: () => void;
};

/** A list of online orders, open balances, deposits or installment requests, with loading, error and empty states. */
export function MoneyList<Row>(props: MoneyListProps<Row>) {
  const { query, rows, keyOf, renderRow, empty, isOutdated = false, footer, onEndReached } = props;
  const refresh = useListRefresh(query.refetch);
  const bottomInset = useSafeAreaInsets().bottom;
  if (query.isLoading) return <ListLoading text="در حال بارگذاری..." />;
  if (query.error && rows.length === 0) {
    return <ListFailure error={query.error} refresh={refresh} />;
  }
  if (rows.length === 0) return <ListNotice {...empty} refresh={refresh} />;
  return (
    <View className="flex-1" style={isOutdated && { opacity: 0.6 }}>
      <FlashList
        data={rows}
        keyExtractor={keyOf}
        renderItem={({ item }) => renderRow(item)}
        ItemSeparatorComponent={RowGap}
        ListFooterComponent={footer}
        // By default, the list keeps the visible rows in place, so a new record would appear above them, out of view.
        maintainVisibleContentPosition={{ disabled: true }}
        onEndReachedThreshold={0.4}
        onEndReached={onEndReached}
        contentContainerStyle={{ ...LIST_PADDING, paddingBottom: bottomInset + 16 }}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode="on-drag"
        refreshControl={<RefreshControl refreshing={refresh.isRefreshing} onRefresh={refresh.refresh} />}
      />
    </View>
  );
}
