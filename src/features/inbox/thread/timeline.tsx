import { useCallback, useMemo } from "react";
import { ActivityIndicator, FlatList, View } from "react-native";
import { loadMore } from "@/core/load-more";
import type { ConversationMessage } from "@/domain/inbox/records";
import { Text } from "@/ui/text";
import { TextLink } from "@/ui/text-link";
import { useTheme } from "@/ui/theme/use-theme";
import type { NameOf } from "../use-team";
import type { useThread } from "../use-thread";
import { MessageBubble } from "./message-bubble";
import { DaySeparator, TimelineEventRow } from "./timeline-event-row";
import { type TimelineRow, timelineRows } from "./timeline-rows";

type TimelineProps = {
  thread: ReturnType<typeof useThread>;
  nameOf: NameOf;
  onRetry: (message: ConversationMessage) => void;
  /** Only for those who may answer. */
  onResendAsNew?: (message: ConversationMessage) => void;
  onOpenImage: (address: string) => void;
};

/** The conversation from the bottom up: the newest stands next to the composer. */
export function Timeline({ thread, nameOf, onRetry, onResendAsNew, onOpenImage }: TimelineProps) {
  const { items, hasNextPage, isFetchingNextPage, isFetchNextPageError } = thread;
  const rows = useMemo(() => timelineRows(items), [items]);
  const renderItem = useCallback(
    ({ item: { item, day } }: { item: TimelineRow }) => (
      <View className="gap-2 pb-2.5">
        {day ? <DaySeparator day={day} /> : null}
        {item.kind === "event" ? (
          <TimelineEventRow event={item.event} nameOf={nameOf} />
        ) : (
          <MessageBubble
            message={item.message}
            authorName={authorOf(item.message, nameOf)}
            onRetry={onRetry}
            onResendAsNew={onResendAsNew}
            onOpenImage={onOpenImage}
          />
        )}
      </View>
    ),
    [nameOf, onRetry, onResendAsNew, onOpenImage],
  );
  return (
    <FlatList
      inverted
      data={rows}
      keyExtractor={keyOf}
      renderItem={renderItem}
      onEndReachedThreshold={0.5}
      onEndReached={() => loadMore(thread)}
      keyboardShouldPersistTaps="handled"
      keyboardDismissMode="interactive"
      contentContainerStyle={ROOM}
      ListFooterComponent={
        isFetchNextPageError && !isFetchingNextPage ? (
          <TextLink label="پیام‌های قدیمی‌تر نیامد؛ تلاش مجدد" onPress={() => loadMore(thread)} />
        ) : (
          <TopEnd isLoading={hasNextPage} />
        )
      }
      className="flex-1"
    />
  );
}

const keyOf = ({ key }: TimelineRow) => key;
const ROOM = { paddingHorizontal: 12, paddingVertical: 12 };

const AUTHORS = new Map([
  ["AI", "هوش مصنوعی"],
  ["RULE", "پاسخ خودکار"],
  ["SYSTEM", "سیستم"],
]);

const authorOf = ({ authorKind, authorAdminId }: ConversationMessage, nameOf: NameOf) =>
  authorKind === "ADMIN" ? nameOf(authorAdminId) : (AUTHORS.get(authorKind) ?? "مشتری");

function TopEnd({ isLoading }: { isLoading: boolean }) {
  const { colors } = useTheme();
  return (
    <View className="items-center py-3">
      {isLoading ? (
        <ActivityIndicator color={colors.link} />
      ) : (
        <Text className="text-center text-[11px] text-muted-foreground">ابتدای گفتگو</Text>
      )}
    </View>
  );
}
