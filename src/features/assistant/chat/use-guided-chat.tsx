import type { FlashListRef } from "@shopify/flash-list";
import { useRef, useState } from "react";
import type { ChatBlock } from "@/domain/assistant/chat-block";
import type { ChatMessage } from "@/domain/assistant/chat-records";
import type { GoalSnapshot } from "@/domain/assistant/goal-records";
import { useDebouncedValue } from "@/ui/use-debounced-value";
import { opensInSheet } from "../blocks/block-registry";
import { ChatBlockList } from "../blocks/chat-block-list";
import { PendingBlockChip } from "../blocks/progress/pending-block-chip";
import { useGoalChatStore } from "../goals/goal-chat-store";
import { useGoalSnapshot } from "../goals/use-goal-snapshot";

/**
 * How long the pending step must be out of view before the chip appears. Without this delay, the chip would flash when
 * the chat opens, because the list shows no messages at first.
 */
const AWAY_MS = 400;

/** The progress of a guided chat, and a chip that leads back to the pending step while that step is out of view. */
export function useGuidedChat(chatId: number | null, messages: ChatMessage[]) {
  // Guided chats refetch their progress, because steps can also be completed elsewhere, such as in the web panel.
  const isGuided = messages.some(({ blocks }) => blocks?.length);
  const snapshot = useGoalSnapshot(chatId, isGuided);
  const list = useRef<FlashListRef<ChatMessage>>(null);
  const [isInSight, setIsInSight] = useState(true);
  const isAway = useDebouncedValue(!isInSight, AWAY_MS);
  const waiting = snapshot && waitingStep(messages, snapshot);

  const goBack = () => {
    if (!waiting || !chatId) return;
    const { message, block } = waiting;
    if (opensInSheet(block)) {
      useGoalChatStore.getState().openSheet({ chatId, messageId: message.id, blockId: block.id });
    } else {
      list.current?.scrollToIndex({ index: messages.indexOf(message), animated: true });
    }
  };

  return {
    snapshot,
    listProps: {
      listHandleRef: list,
      blockList: ChatBlockList,
      watchedMessageId: waiting?.message.id,
      onWatchedVisibilityChange: setIsInSight,
    },
    wayBack: waiting && isAway ? <PendingBlockChip snapshot={snapshot} onPress={goBack} /> : null,
  };
}

function waitingStep(messages: ChatMessage[], { currentStep }: GoalSnapshot) {
  const waits = ({ step, input }: ChatBlock) => step === currentStep && input?.status === "pending";
  const message = messages.findLast(({ blocks }) => blocks?.some(waits));
  const block = message?.blocks?.find(waits);
  return message && block && { message, block };
}
