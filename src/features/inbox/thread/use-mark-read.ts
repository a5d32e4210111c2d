import { useQueryClient } from "@tanstack/react-query";
import { useFocusEffect } from "expo-router";
import { useCallback } from "react";
import { AppState } from "react-native";
import { markConversationRead } from "../conversation-actions";
import type { useThread } from "../use-thread";
import { useViewingPresence } from "../viewing-presence";

/** What the customer writes counts as read while somebody has the conversation before them. */
export function useMarkRead(
  conversationId: number,
  { items, data }: ReturnType<typeof useThread>,
  myAdminId: number | null,
) {
  const cache = useQueryClient();
  const inbound = items.find((item) => item.kind === "message" && item.message.direction === "INBOUND");
  const newest = inbound?.kind === "message" ? inbound.message.id : "none";
  const seen = data ? newest : null;

  const markRead = useCallback(() => {
    if (AppState.currentState === "active") void markConversationRead(cache, conversationId, myAdminId);
  }, [cache, conversationId, myAdminId]);
  useFocusEffect(
    useCallback(() => {
      if (seen !== null) markRead();
    }, [seen, markRead]),
  );
  useViewingPresence(conversationId, markRead);
}
