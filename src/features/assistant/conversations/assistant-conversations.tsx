import CircleAlert from "lucide-react-native/icons/circle-alert";
import MessageCircle from "lucide-react-native/icons/message-circle";
import MessagesSquare from "lucide-react-native/icons/messages-square";
import type { ReactNode } from "react";
import { Pressable, RefreshControl, SectionList, View } from "react-native";
import type { ChatSummary } from "@/domain/assistant/chat-records";
import { faCount } from "@/domain/text/fa-count";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { ConversationRow } from "./conversation-row";

type AssistantConversationsProps = {
  active: ChatSummary[];
  recent: ChatSummary[];
  loading: boolean;
  error: unknown;
  refreshing: boolean;
  onRefresh: () => void;
  /** Padding below the list, which the composer overlays. */
  bottomInset: number;
  now: number;
  header?: ReactNode;
};

type Section = { title: string; count?: number; data: ChatSummary[] };

export function AssistantConversations({
  active,
  recent,
  loading,
  error,
  refreshing,
  onRefresh,
  bottomInset,
  now,
  header,
}: AssistantConversationsProps) {
  const isEmpty = active.length + recent.length === 0;
  const sections: Section[] = isEmpty
    ? []
    : [
        ...(active.length > 0 ? [{ title: "در جریان", count: active.length, data: active }] : []),
        { title: "گفتگوهای اخیر", data: recent },
      ];
  const retry = <RetryButton refreshing={refreshing} onRefresh={onRefresh} />;
  return (
    <SectionList
      className="flex-1"
      sections={sections}
      keyExtractor={({ id }) => String(id)}
      renderItem={({ item }) => <ConversationRow chat={item} now={now} />}
      renderSectionHeader={({ section }) => <SectionHeader {...section} />}
      renderSectionFooter={({ section }) => (section.data.length === 0 ? <NothingFinished /> : null)}
      ItemSeparatorComponent={Gap}
      stickySectionHeadersEnabled={false}
      keyboardShouldPersistTaps="handled"
      keyboardDismissMode="interactive"
      refreshControl={<RefreshControl refreshing={refreshing} onRefresh={onRefresh} />}
      ListHeaderComponent={
        <View className="gap-5">
          {header}
          {error && !isEmpty ? <StaleNote retry={retry} /> : null}
        </View>
      }
      ListEmptyComponent={
        loading ? <Placeholders /> : <EmptyCard hasFailed={Boolean(error)} retry={error ? retry : null} />
      }
      contentContainerStyle={{ paddingHorizontal: 16, paddingTop: 16, paddingBottom: bottomInset }}
    />
  );
}

const Gap = () => <View className="h-2.5" />;

const SectionHeader = ({ title, count }: Section) => (
  <View className="flex-row-reverse items-center gap-2 px-1 pt-5 pb-2.5">
    <Text accessibilityRole="header" className="font-bold text-[15px]">
      {title}
    </Text>
    {count ? (
      <View className="min-w-6 items-center rounded-full bg-accent-soft px-2">
        <Text className="font-medium text-[12px] text-accent-soft-foreground">{faCount(count)}</Text>
      </View>
    ) : null}
  </View>
);

const NothingFinished = () => (
  <View className="flex-row-reverse items-center gap-2 px-1">
    <Icon as={MessageCircle} size={ICON_SIZE.sm} color="mutedForeground" />
    <Text className="text-[13px] text-muted-foreground">گفتگوهای پایان‌یافته اینجا قرار می‌گیرند</Text>
  </View>
);

const StaleNote = ({ retry }: { retry: ReactNode }) => (
  <View className="flex-row-reverse items-center gap-3 rounded-2xl border border-border bg-surface px-4 py-2">
    <Text className="flex-1 text-[13px]">به‌روزرسانی نشد؛ آخرین وضعیت دریافت‌شده را می‌بینید</Text>
    {retry}
  </View>
);

const RetryButton = ({ refreshing, onRefresh }: { refreshing: boolean; onRefresh: () => void }) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel="تلاش دوباره برای دریافت گفتگوها"
    aria-disabled={refreshing}
    disabled={refreshing}
    onPress={onRefresh}
    className="min-h-10 justify-center rounded-xl px-3 active:opacity-60"
    style={refreshing && { opacity: 0.5 }}
  >
    <Text className="font-medium text-[13px] text-link">تلاش دوباره</Text>
  </Pressable>
);

const Placeholders = () => (
  <View accessible aria-busy accessibilityLabel="در حال دریافت گفتگوها" className="gap-2.5 pt-5">
    {["one", "two", "three"].map((key) => (
      <View
        key={key}
        className="flex-row-reverse items-center gap-3 rounded-2xl border border-border bg-surface p-4"
      >
        <View className="size-10 rounded-xl bg-surface-secondary" />
        <View className="flex-1 items-end gap-2">
          <View className="h-3 w-2/3 rounded-full bg-surface-secondary" />
          <View className="h-2.5 w-1/2 rounded-full bg-surface-secondary" />
        </View>
      </View>
    ))}
  </View>
);

const EmptyCard = ({ hasFailed, retry }: { hasFailed: boolean; retry: ReactNode }) => (
  <View className="mt-5 items-center gap-2 rounded-2xl border border-border bg-surface px-6 py-10">
    <Icon as={hasFailed ? CircleAlert : MessagesSquare} size={ICON_SIZE.xxl} color="mutedForeground" />
    <Text className="mt-2 text-center font-bold text-[15px]">
      {hasFailed ? "گفتگوها دریافت نشد" : "هر کار، از یک گفتگو"}
    </Text>
    <Text className="text-center text-[13px] text-muted-foreground">
      {hasFailed
        ? "اتصال را بررسی کنید و دوباره تلاش کنید."
        : "پیامتان را بنویسید یا بگویید. گفتگوهای اخیر و کارهای در جریان، همین‌جا در دسترس‌اند."}
    </Text>
    {retry}
  </View>
);
