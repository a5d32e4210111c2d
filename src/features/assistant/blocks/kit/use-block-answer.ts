import { useQueryClient } from "@tanstack/react-query";
import { useGoalChatStore } from "../../goals/goal-chat-store";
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
    skip: () => answerBlock(queryClient, target, { action: "skip" }),
  };
}
