import { useQueryClient } from "@tanstack/react-query";
import { useEffect } from "react";
import { refreshSetupMode } from "@/core/access/setup-mode-store";
import { chatWebSocket } from "@/core/live/chat-web-socket";
import { onForeground } from "@/core/on-foreground";
import type { GoalSnapshot } from "@/domain/assistant/goal-records";
import { useGoalChatStore } from "./goal-chat-store";
import { refreshGoal } from "./refresh-goal";

/** The progress of a guided chat, kept up to date while its screen is open. */
export function useGoalSnapshot(
  chatId: number | null | undefined,
  enabled: boolean,
): GoalSnapshot | undefined {
  const queryClient = useQueryClient();
  const snapshot = useGoalChatStore(({ snapshots }) => (chatId ? snapshots[chatId] : undefined));

  useEffect(() => {
    if (!chatId || !enabled) return;
    let isRefreshing = false;
    const refresh = async () => {
      if (isRefreshing) return;
      isRefreshing = true;
      // After a failure, the previous snapshot is shown until a later refresh succeeds.
      await refreshGoal(queryClient, chatId)
        .then(refreshSetupMode)
        .catch(() => {});
      isRefreshing = false;
    };
    void refresh();
    const stopForeground = onForeground(refresh);
    const stopListening = chatWebSocket.onConnect(refresh);
    return () => {
      stopForeground();
      stopListening();
    };
  }, [chatId, enabled, queryClient]);

  return snapshot;
}
