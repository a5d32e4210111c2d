import { useQueryClient } from "@tanstack/react-query";
import { type BlockDraft, useGoalChatStore } from "../../goals/goal-chat-store";
import { answerBlock } from "../answers/answer-block";

/** Sends a block's answer. A block's card and its sheet share what is on its way and what went wrong. */
export function useBlockAnswer(blockId: string, chatId: number) {
  const queryClient = useQueryClient();
  const isSubmitting = useGoalChatStore(({ submitting }) => submitting[blockId] === true);
  const error = useGoalChatStore(({ errors }) => errors[blockId]);
  const target = { chatId, blockId };
  return {
    isSubmitting,
    error,
    submit: (values: Record<string, unknown>) =>
      answerBlock(queryClient, target, { action: "submit", values }),
    /** Asks first where that would throw something away. */
    skip: () => {
      const { drafts, setSkipping } = useGoalChatStore.getState();
      if (hasContent(drafts[blockId])) setSkipping(target);
      else void answerBlock(queryClient, target, { action: "skip" });
    },
  };
}

const hasContent = (draft: BlockDraft = {}) =>
  Object.values(draft).some((entry) => (Array.isArray(entry) ? entry.length > 0 : Boolean(entry)));
