/*
 * Shows a card that opens the conversation list and sums up what is unread. The count and the
 * newest conversation come from `useUnreadConversations`; the badge and the note below the title
 * both format the same result, so they cannot disagree about the number. Until access is known and
 * granted, nothing is drawn and nothing is fetched.
 */
import { useRouter } from "expo-router";
import ChevronLeft from "lucide-react-native/icons/chevron-left";
import MessagesSquare from "lucide-react-native/icons/messages-square";
import { View } from "react-native";
import { faCount } from "@/domain/text/fa-count";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { withImpact } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useUnreadConversations } from "./inbox-queries";
import { INBOX_ROUTES, shownName } from "./texts";
import { formatListTime } from "./times";
import { useInboxAccess } from "./use-inbox-access";

/** The inbox's card on the home tab, with the number of unread conversations. */
export function InboxHomeCard() {
  const router = useRouter();
  const { ready, canView } = useInboxAccess();
  const isAllowed = ready && canView;
  // Called before the early return, because React needs the same hooks in each render. The
  // argument keeps the queries idle for a user without access.
  const unread = useUnreadConversations(isAllowed);
  if (!isAllowed) return null;
  const { count } = unread;
  const countText = countTextOf(unread);
  return (
    <AnimatedPressable
      accessibilityRole="button"
      accessibilityLabel={count > 0 ? `گفتگوها، ${countText} گفتگوی خوانده‌نشده` : "گفتگوها"}
      onPress={withImpact(() => router.push(INBOX_ROUTES.list))}
      className="h-[76px] flex-row-reverse items-center gap-3 rounded-2xl border border-border bg-surface px-4"
    >
      <View className="size-11 items-center justify-center rounded-xl bg-accent-soft">
        <Icon as={MessagesSquare} color="accentSoftForeground" />
      </View>
      <View className="min-w-0 flex-1">
        <Text className="font-bold">گفتگوها</Text>
        <Note unread={unread} />
      </View>
      {count > 0 ? (
        <View className="h-6 min-w-6 items-center justify-center rounded-full bg-accent px-2">
          <Text className="font-num-bold text-[12px] leading-[18px] text-accent-foreground">{countText}</Text>
        </View>
      ) : null}
      <Icon as={ChevronLeft} size={ICON_SIZE.sm} color="mutedForeground" />
    </AnimatedPressable>
  );
}

/**
 * Taken from the hook's return type, so that a change there shows up here as a type error.
 */
type Unread = ReturnType<typeof useUnreadConversations>;

/** Adds a "+" if there are more than were counted. Above 99, `faCount` has already added it. */
const countTextOf = ({ count, hasMore }: Unread) => `${faCount(count)}${hasMore && count <= 99 ? "+" : ""}`;

/**
 * Shared by the note and the time, which are two elements but have to look like one line.
 */
const NOTE = "font-num text-[12px] text-muted-foreground";

function Note({ unread }: { unread: Unread }) {
  const [note, time] = noteOf(unread);
  return (
    <View className="flex-row-reverse">
      <Text numberOfLines={1} className={`shrink ${NOTE}`}>
        {note}
      </Text>
      {/* A separate text, so that a long name is truncated instead of the time. */}
      {time ? <Text className={NOTE}>{`، ${time}`}</Text> : null}
    </View>
  );
}

/**
 * The order of the checks matters. While the list loads or after its first load fails, `count` may
 * be 0 merely because nothing is known, so both cases come before the claim that everything is
 * read.
 */
function noteOf(unread: Unread): [note: string, time?: string] {
  const { count, newest, isPending, isLoadingError } = unread;
  if (isPending) return ["در حال بارگذاری…"];
  // True only if the first load failed. When a later refetch fails, the data from before is still
  // there and is shown.
  if (isLoadingError) return ["پیام‌ها بارگذاری نشد؛ برای دیدن گفتگوها بزنید"];
  if (count === 0) return ["همهٔ پیام‌های مشتریان خوانده شده است"];
  const counted = `${countTextOf(unread)} گفتگوی خوانده‌نشده`;
  // `newest` comes from the list but `count` may come from a separate request, so a positive count
  // can occur without a newest conversation. Then only the number is shown.
  return newest ? [`${counted} · ${shownName(newest)}`, formatListTime(newest.lastMessageAt)] : [counted];
}
