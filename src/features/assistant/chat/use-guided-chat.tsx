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

/** The step must be out of sight for a moment: a list that opens has not shown anything yet. */
const AWAY_MS = 400;

/** How far a guided chat is, and the way back to the step that waits once it has been scrolled away. */
export function useGuidedChat(chatId: number | null, messages: ChatMessage[]) {
  // The steps go on elsewhere too, such as in the web panel.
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
