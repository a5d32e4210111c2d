import MessageSquareText from "lucide-react-native/icons/message-square-text";
import Package from "lucide-react-native/icons/package";
import ShoppingCart from "lucide-react-native/icons/shopping-cart";
import type { Ref } from "react";
import type { TimelineItem } from "@/domain/inbox/records";
import type { useSendMessage } from "../use-send-message";
import type { useThread } from "../use-thread";
import { Composer, type ComposerHandle, ComposerTool } from "./composer";
import type { ThreadSheet } from "./use-open-sheet";

type ThreadComposerProps = {
  ref: Ref<ComposerHandle>;
  conversationId: number;
  thread: ReturnType<typeof useThread>;
  onSend: ReturnType<typeof useSendMessage>["sendNew"];
  onOpenSheet: (sheet: ThreadSheet) => void;
};

/**
 * The composer of a thread. It is disabled until the timeline has loaded, because only the timeline shows replies that
 * are being sent or have failed.
 */
export function ThreadComposer(props: ThreadComposerProps) {
  const { ref, conversationId, thread, onSend, onOpenSheet } = props;
  const isOff = !thread.data;
  return (
    <Composer
      ref={ref}
      conversationId={conversationId}
      onSend={onSend}
      disabled={isOff}
      replyModeAvailable={isUnderPost(thread.items)}
      onSlash={() => onOpenSheet("slash")}
      tools={
        <>
          <ComposerTool
            label="کارت محصول"
            icon={Package}
            disabled={isOff}
            onPress={() => onOpenSheet("cards")}
          />
          <ComposerTool
            label="لینک خرید"
            icon={ShoppingCart}
            disabled={isOff}
            onPress={() => onOpenSheet("cart")}
          />
          <ComposerTool
            label="پاسخ آماده"
            icon={MessageSquareText}
            disabled={isOff}
            onPress={() => onOpenSheet("replies")}
          />
        </>
      }
    />
  );
}

/** Whether the customer's latest message is a comment on a post, not a direct message. */
function isUnderPost(items: readonly TimelineItem[]): boolean {
  const last = items.find((item) => item.kind === "message" && item.message.direction === "INBOUND");
  return last?.kind === "message" && Boolean(last.message.surface) && last.message.surface !== "DIRECT";
}
