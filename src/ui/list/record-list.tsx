import { FlashList } from "@shopify/flash-list";
import { type QueryKey, type UseQueryResult, useQueryClient } from "@tanstack/react-query";
import Search from "lucide-react-native/icons/search";
import type { ReactElement } from "react";
import { RefreshControl, View } from "react-native";
import type { IconComponent } from "../icon";
import { ListFailure, ListLoading, ListNotice, useListRefresh } from "./list-states";

type RecordListProps<Row> = {
  /** Loads all records of this kind; `rows` are those that match the search and the filters. */
  query: UseQueryResult<readonly unknown[]>;
  /** Key of the queries that a refresh reloads. */
  listsKey: QueryKey;
  loadingText: string;
  failedTitle: string;
  empty: { icon: IconComponent; title: string; message: string };
  nothingFound: { title: string; message: string };
  rows: Row[];
  keyOf: (row: Row) => string;
  renderRow: (row: Row) => ReactElement;
};

/** A list that the server sends without pagination, with its loading, error and empty states. */
export function RecordList<Row>({
  query,
  listsKey,
  loadingText,
  failedTitle,
  empty,
  nothingFound,
  rows,
  keyOf,
  renderRow,
}: RecordListProps<Row>) {
  const client = useQueryClient();
  const refresh = useListRefresh(() => {
    void client.invalidateQueries({ queryKey: listsKey });
    return query.refetch({ cancelRefetch: false });
  });

  if (query.isPending) return <ListLoading text={loadingText} />;
  if (query.isError && !query.data?.length) {
    return <ListFailure title={failedTitle} error={query.error} refreshLabel="تلاش مجدد" refresh={refresh} />;
  }
  if (query.data.length === 0) {
    return <ListNotice {...empty} refreshLabel="بارگذاری مجدد" refresh={refresh} />;
  }
  if (rows.length === 0) return <ListNotice {...nothingFound} icon={Search} refresh={refresh} />;
  return (
    <FlashList
      data={rows}
      keyExtractor={keyOf}
      renderItem={({ item }) => renderRow(item)}
      ItemSeparatorComponent={RowGap}
      // Otherwise the visible rows keep their place, and a record just added above them stays out of sight.
      maintainVisibleContentPosition={{ disabled: true }}
      contentContainerStyle={LIST_PADDING}
      keyboardShouldPersistTaps="handled"
      keyboardDismissMode="on-drag"
      refreshControl={<RefreshControl refreshing={refresh.isRefreshing} onRefresh={refresh.refresh} />}
    />
  );
}

export const LIST_PADDING = { paddingHorizontal: 16, paddingVertical: 12 };

export const RowGap = () => <View className="h-2.5" />;
