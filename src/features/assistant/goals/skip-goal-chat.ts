import type { QueryClient } from "@tanstack/react-query";
import { refreshSetupMode } from "@/core/access/setup-mode-store";
import { haptic } from "@/ui/haptic";
import { showFailure } from "@/ui/toast";
import { goalChatApi } from "./api";
import { applyGoalChatUpdate } from "./apply-goal-chat-update";

/** Skips the remaining steps of a guided chat, or shows the error if that fails. */
export async function skipGoalChat(queryClient: QueryClient, chatId: number): Promise<void> {
  try {
    const { messages, updated, snapshot } = await goalChatApi.skip(chatId);
    applyGoalChatUpdate(queryClient, { chatId, messages, updated, snapshot });
    await refreshSetupMode();
    haptic.success();
  } catch (error) {
    haptic.error();
    showFailure(error);
  }
}
