import { useCallback, useEffect, useMemo, useRef } from "react";
import { ActivityIndicator, FlatList, View } from "react-native";
import { loadMore } from "@/core/load-more";
import type { ConversationMessage, TimelineItem } from "@/domain/inbox/records";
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
  myAdminId: number | null;
  nameOf: NameOf;
  /** Called on every scroll, with whether the end of the conversation is in view. */
  onEndInSight: (isInSight: boolean) => void;
  onRetry: (message: ConversationMessage) => void;
  /** Undefined if the user may not reply. */
  onResendAsNew?: (message: ConversationMessage) => void;
  onOpenImage: (address: string) => void;
};

/** The conversation, with the newest message at the bottom, next to the composer. */
export function Timeline(props: TimelineProps) {
  const { thread, myAdminId, nameOf, onEndInSight, onRetry, onResendAsNew, onOpenImage } = props;
  const { items, hasNextPage, isFetchingNextPage, isFetchNextPageError } = thread;
  const rows = useMemo(() => timelineRows(items), [items]);
  const list = useRef<FlatList<TimelineRow>>(null);
  const ownAtEnd = ownNewest(items, myAdminId);
  const lastOwn = useRef(ownAtEnd);
  // Scroll to the end when the user has replied, and again if the reply fails, as they may have scrolled up.
  useEffect(() => {
    if (!ownAtEnd || ownAtEnd === lastOwn.current) return;
    lastOwn.current = ownAtEnd;
    list.current?.scrollToOffset({ offset: 0, animated: false });
  }, [ownAtEnd]);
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
      ref={list}
      inverted
      data={rows}
      keyExtractor={keyOf}
      renderItem={renderItem}
      onEndReachedThreshold={0.5}
      onEndReached={() => loadMore(thread)}
      onScroll={({ nativeEvent }) => onEndInSight(nativeEvent.contentOffset.y < ONE_LINE)}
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
const ONE_LINE = 36;

/** Returns a key of the newest message if the user wrote it, else null. The key changes if sending fails. */
function ownNewest(items: readonly TimelineItem[], myAdminId: number | null): string | null {
  const newest = items.find((item) => item.kind === "message");
  if (newest?.kind !== "message") return null;
  const { id, clientMessageId, authorKind, authorAdminId, local } = newest.message;
  if (authorKind !== "ADMIN" || authorAdminId !== myAdminId) return null;
  return `${local?.clientMessageId ?? clientMessageId ?? id} ${local?.state === "failed"}`;
}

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
