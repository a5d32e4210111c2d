import { useQueryClient } from "@tanstack/react-query";
import { useFocusEffect } from "expo-router";
import { useCallback } from "react";
import { AppState } from "react-native";
import { markConversationRead } from "../conversation-actions";
import type { useInboxAccess } from "../use-inbox-access";
import type { useThread } from "../use-thread";
import { useViewingPresence } from "../viewing-presence";

/** What the customer writes counts as read while somebody who may answer has the conversation before them. */
export function useMarkRead(
  conversationId: number,
  { items, data }: ReturnType<typeof useThread>,
  { myAdminId, canReply }: ReturnType<typeof useInboxAccess>,
) {
  const cache = useQueryClient();
  const inbound = items.find((item) => item.kind === "message" && item.message.direction === "INBOUND");
  const newest = inbound?.kind === "message" ? inbound.message.id : "none";
  const seen = data ? newest : null;

  const markRead = useCallback(() => {
    if (!canReply || AppState.currentState !== "active") return;
    void markConversationRead(cache, conversationId, myAdminId);
  }, [cache, conversationId, myAdminId, canReply]);
  useFocusEffect(
    useCallback(() => {
      if (seen !== null) markRead();
    }, [seen, markRead]),
  );
  useViewingPresence(conversationId, markRead);
}
