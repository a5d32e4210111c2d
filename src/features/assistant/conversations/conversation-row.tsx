import { Link } from "expo-router";
import ChevronLeft from "lucide-react-native/icons/chevron-left";
import CircleAlert from "lucide-react-native/icons/circle-alert";
import MessageCircle from "lucide-react-native/icons/message-circle";
import { ActivityIndicator, View } from "react-native";
import type { ChatSummary } from "@/domain/assistant/chat-records";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useReducedMotion } from "@/ui/theme/use-reduced-motion";
import { useTheme } from "@/ui/theme/use-theme";
import {
  activityTimeOf,
  getConversationPreview,
  getConversationStatus,
  isConversationActive,
  titleOf,
} from "./conversation-list";
import { getConversationTime } from "./conversation-times";

type ConversationRowProps = { chat: ChatSummary; now: number };

/** A conversation in the list. An active one is highlighted and shows its status. */
export function ConversationRow({ chat, now }: ConversationRowProps) {
  const isLive = isConversationActive(chat);
  const hasFailed = chat.activity?.status === "FAILED";
  const isWaiting = chat.activity?.status === "AWAITING_INPUT";
  const title = titleOf(chat);
  const age = getConversationTime(activityTimeOf(chat), now);
  const ink = isLive && "text-accent-soft-foreground";
  return (
    <Link href={`/chat/${chat.id}`} asChild>
      <AnimatedPressable
        accessibilityRole="link"
        accessibilityLabel={`${title}، ${isLive || hasFailed ? getConversationStatus(chat) : age}`}
        accessibilityHint={isWaiting ? "گفتگو را باز کنید و پاسخ دهید" : "باز کردن گفتگو"}
        pressedScale={0.99}
        className={cn(
          "flex-row-reverse items-center gap-3 rounded-2xl border px-4 py-3",
          isLive ? "border-transparent bg-accent-soft" : "border-border bg-surface",
        )}
      >
        {isLive ? null : (
          <View className="size-10 items-center justify-center rounded-xl bg-surface-secondary">
            <Icon as={MessageCircle} color="mutedForeground" />
          </View>
        )}
        <View className="flex-1">
          {isLive ? <LiveLine status={getConversationStatus(chat)} isWaiting={isWaiting} /> : null}
          <Text numberOfLines={1} className={cn("font-medium text-[14px]", ink)}>
            {title}
          </Text>
          <Text numberOfLines={1} className={cn("text-[12px] text-muted-foreground", ink)}>
            {getConversationPreview(chat)}
          </Text>
          {isLive ? null : <AgeLine age={age} hasFailed={hasFailed} />}
        </View>
        <Icon
          as={ChevronLeft}
          size={ICON_SIZE.sm}
          color={isLive ? "accentSoftForeground" : "mutedForeground"}
        />
      </AnimatedPressable>
    </Link>
  );
}

const LiveLine = ({ status, isWaiting }: { status: string; isWaiting: boolean }) => (
  <View className="mb-1 flex-row-reverse items-center gap-1.5">
    {isWaiting ? <Icon as={CircleAlert} size={ICON_SIZE.xs} color="accentSoftForeground" /> : <AtWork />}
    <Text className="font-medium text-[12px] text-accent-soft-foreground">{status}</Text>
    {isWaiting ? (
      <View className="rounded-full bg-accent px-2">
        <Text className="font-medium text-[11px] text-accent-foreground">نوبت شماست</Text>
      </View>
    ) : null}
  </View>
);

function AtWork() {
  const { colors } = useTheme();
  const reducedMotion = useReducedMotion();
  if (!reducedMotion) return <ActivityIndicator size={12} color={colors.accentSoftForeground} />;
  return <View className="size-2 rounded-full bg-accent" />;
}

const AgeLine = ({ age, hasFailed }: { age: string; hasFailed: boolean }) => (
  <View className="mt-0.5 flex-row-reverse items-center gap-1.5">
    <Text className="font-num text-[11px] text-muted-foreground">{age}</Text>
    {hasFailed ? (
      <>
        <Icon as={CircleAlert} size={12} color="warningText" />
        <Text className="text-[11px] text-warning-text">نیاز به بررسی</Text>
      </>
    ) : null}
  </View>
);
