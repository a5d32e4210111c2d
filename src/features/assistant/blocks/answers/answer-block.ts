import type { QueryClient } from "@tanstack/react-query";
import { refreshSetupMode } from "@/core/access/setup-mode-store";
import { getUserFacingErrorMessage } from "@/core/errors";
import { codeOf, isInDoubt } from "@/core/http/reply";
import { refreshQuietly } from "@/core/query-client";
import type { BlockAnswerBody, BlockTarget } from "@/domain/assistant/chat-block";
import { haptic } from "@/ui/haptic";
import { chatKeys } from "../../chats/chat-keys";
import { refreshShop } from "../../chats/refresh-shop";
import { goalChatApi } from "../../goals/api";
import { applyGoalChatUpdate } from "../../goals/apply-goal-chat-update";
import { useGoalChatStore } from "../../goals/goal-chat-store";

/**
 * Sends an answer to a block. Returns false if another answer to the same block is still being sent, or if sending
 * failed, in which case the block shows the error.
 */
export async function answerBlock(
  queryClient: QueryClient,
  { chatId, blockId }: Pick<BlockTarget, "chatId" | "blockId">,
  answer: BlockAnswerBody,
): Promise<boolean> {
  const { submitting, setSubmitting, setError, clearDraft } = useGoalChatStore.getState();
  if (submitting[blockId]) return false;
  setSubmitting(blockId, true);
  setError(blockId);
  try {
    const { published, ...update } = await goalChatApi.answerBlock(chatId, blockId, answer);
    applyGoalChatUpdate(queryClient, { chatId, ...update });
    clearDraft(blockId);
    if (published) {
      await refreshSetupMode();
      refreshQuietly();
    } else if (answer.action === "submit") {
      refreshShop();
    }
    haptic.success();
    return true;
  } catch (error) {
    haptic.error();
    setError(blockId, getUserFacingErrorMessage(error, "ثبت نشد. دوباره تلاش کنید."));
    const isClosed = codeOf(error) === "GOAL_BLOCK_CLOSED";
    // Despite the error, this answer or one given elsewhere may have opened the shop, which ends its setup mode.
    if (isClosed || isInDoubt(error)) void refreshSetupMode();
    // The block was already answered or skipped, perhaps elsewhere: refetch the chat to show its current state.
    if (isClosed) {
      void queryClient.invalidateQueries({ queryKey: chatKeys.detail(String(chatId)) });
      refreshShop();
    }
    return false;
  } finally {
    setSubmitting(blockId, false);
  }
}
