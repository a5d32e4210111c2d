import Bot from "lucide-react-native/icons/bot";
import Hand from "lucide-react-native/icons/hand";
import User from "lucide-react-native/icons/user";
import { Pressable, View } from "react-native";
import type { ConversationSummary } from "@/domain/inbox/records";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/icon";
import { CoverAfterClose } from "@/ui/second-tap-cover";
import { Text } from "@/ui/text";
import { useDoubleTapGuard } from "@/ui/use-double-tap-guard";
import { useKeyboardHeight } from "@/ui/use-keyboard-height";
import type { NameOf } from "../use-team";

type ResponderBarProps = {
  summary: ConversationSummary;
  myAdminId: number | null;
  canReply: boolean;
  busy: boolean;
  nameOf: NameOf;
  onTakeOver: () => void;
  onRelease: () => void;
};

/**
 * Shows who is answering the customer now. Users who may reply also get a button to take over or to return to automatic
 * replies. While the responder types, the bar is hidden, so that the customer's messages stay visible.
 */
export function ResponderBar(props: ResponderBarProps) {
  const { responder, responderAdminId = null } = props.summary;
  const isMine = responder === "HUMAN" && responderAdminId !== null && responderAdminId === props.myAdminId;
  const isTyping = useKeyboardHeight() > 0;
  return (
    <>
      {isMine && isTyping ? null : <Bar key={`${isMine} ${isTyping}`} {...props} isMine={isMine} />}
      {/* When a user who is typing takes over, the bar disappears under the finger. */}
      <CoverAfterClose isOpen={!isMine} />
    </>
  );
}

function Bar(props: ResponderBarProps & { isMine: boolean }) {
  const { summary, isMine, canReply, busy, nameOf, onTakeOver, onRelease } = props;
  const { status, responder, responderAdminId = null } = summary;
  // The button appears under the finger when a tap closes the keyboard, and in place of the one just pressed.
  const pointerEvents = useDoubleTapGuard();
  const isWaiting = responder === "HUMAN" && responderAdminId === null && status !== "RESOLVED";
  return (
    <View
      pointerEvents={pointerEvents}
      className="flex-row-reverse items-center gap-2.5 border-b border-border bg-surface-secondary px-4 py-0.5"
    >
      <Icon
        as={isWaiting ? Hand : responder === "HUMAN" ? User : Bot}
        color={isWaiting ? "warningText" : "mutedForeground"}
      />
      <Text
        maxFontSizeMultiplier={1.5}
        className={cn("flex-1 text-[12px] leading-[20px]", isWaiting && "text-warning-text")}
      >
        {responderText(summary, isMine, nameOf)}
      </Text>
      {canReply ? (
        <Pressable
          accessibilityRole="button"
          aria-disabled={busy}
          disabled={busy}
          onPress={isMine ? onRelease : onTakeOver}
          className={cn(
            "min-h-10 justify-center rounded-xl border px-3 active:opacity-70",
            isMine ? "border-border bg-surface" : "border-accent bg-accent",
          )}
          style={busy && { opacity: 0.6 }}
        >
          <Text
            maxFontSizeMultiplier={1.5}
            className={cn("font-medium text-[12px]", isMine ? "text-link" : "text-accent-foreground")}
          >
            {isMine ? "واگذاری به پاسخ خودکار" : "پاسخگویی را به عهده می‌گیرم"}
          </Text>
        </Pressable>
      ) : null}
    </View>
  );
}

function responderText(
  { status, responder, responderAdminId = null }: ConversationSummary,
  isMine: boolean,
  nameOf: NameOf,
): string {
  if (isMine) return "پاسخگویی با شماست؛ پاسخ خودکار متوقف است.";
  if (responder === "AI") return "هوش مصنوعی پاسخ می‌دهد.";
  if (responder !== "HUMAN") return "پاسخ خودکار فعال است.";
  if (responderAdminId !== null) return `${nameOf(responderAdminId)} پاسخ می‌دهد.`;
  return status === "RESOLVED" ? "این گفتگو بسته است." : "مشتری منتظر یک نفر است.";
}
