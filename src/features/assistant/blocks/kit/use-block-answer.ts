import { useQueryClient } from "@tanstack/react-query";
import { type BlockDraft, useGoalChatStore } from "../../goals/goal-chat-store";
import { answerBlock } from "../answers/answer-block";

/** Functions to submit or skip a block. The block's card and its sheet share `isSubmitting` and `error`. */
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
    /** Asks for confirmation first if the user has entered something, which would be lost. */
    skip: () => {
      const { drafts, setSkipping } = useGoalChatStore.getState();
      if (hasContent(drafts[blockId])) setSkipping(target);
      else void answerBlock(queryClient, target, { action: "skip" });
    },
  };
}

const hasContent = (draft: BlockDraft = {}) =>
  Object.values(draft).some((entry) => (Array.isArray(entry) ? entry.length > 0 : Boolean(entry)));
