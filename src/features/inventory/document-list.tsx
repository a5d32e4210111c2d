import { FlashList } from "@shopify/flash-list";
import type { ReactElement, ReactNode } from "react";
import { RefreshControl, View } from "react-native";
import { loadMore, type Pages } from "@/core/load-more";
import type { ListRefresh } from "@/ui/list/list-states";
import { RecordCard } from "@/ui/list/record-card";
import { LIST_PADDING, RowGap } from "@/ui/list/record-list";
import { type RecordStatus, StatusIconTile } from "@/ui/list/status-icon-tile";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/text";
import { TextLink } from "@/ui/text-link";

type DocumentListProps<Row> = {
  rows: Row[];
  keyOf: (row: Row) => string;
  renderRow: (row: Row) => ReactElement;
  refresh: ListRefresh;
  more: Pages;
  /** Replaces the default label of the button that loads the next page. */
  moreLabel?: string;
};

/**
 * A list of documents. Further pages load only when the user taps the link at the end, because users mostly look for
 * the latest documents.
 */
export function DocumentList<Row>(props: DocumentListProps<Row>) {
  const { rows, keyOf, renderRow, refresh, more, moreLabel = "دریافت اسناد بیشتر" } = props;
  return (
    <FlashList
      data={rows}
      keyExtractor={keyOf}
      renderItem={({ item }) => renderRow(item)}
      ItemSeparatorComponent={RowGap}
      // If the visible rows stayed in place, a document that was just saved would appear out of sight above them.
      maintainVisibleContentPosition={{ disabled: true }}
      contentContainerStyle={LIST_PADDING}
      keyboardShouldPersistTaps="handled"
      keyboardDismissMode="on-drag"
      refreshControl={<RefreshControl refreshing={refresh.isRefreshing} onRefresh={refresh.refresh} />}
      ListFooterComponent={
        more.hasNextPage ? (
          <TextLink
            label={more.isFetchingNextPage ? "در حال دریافت…" : moreLabel}
            disabled={more.isFetchingNextPage}
            onPress={() => loadMore(more)}
            className="mt-2"
          />
        ) : null
      }
    />
  );
}

type DocumentRowProps = {
  status: RecordStatus;
  title: string;
  date: string;
  accessibilityLabel: string;
  /** What the card shows besides its title and date, for screen readers. */
  notes: (string | null | undefined)[];
  onPress: () => void;
  children: ReactNode;
};

/** One document in a list; the whole card opens it. */
export function DocumentRow(props: DocumentRowProps) {
  const { status, title, date, accessibilityLabel, notes, onPress, children } = props;
  return (
    <RecordCard
      tile={<StatusIconTile status={status} />}
      title={title}
      badges={<Text className="mr-auto text-[12px] text-muted-foreground">{date}</Text>}
      accessibilityLabel={accessibilityLabel}
      accessibilityValue={spokenValue(accessibilityLabel, date, ...notes)}
      onPress={onPress}
    >
      {children}
    </RecordCard>
  );
}

export const RowNotes = ({ children }: { children: ReactNode }) => (
  <View className="flex-row-reverse flex-wrap items-center gap-x-3 gap-y-1">{children}</View>
);
