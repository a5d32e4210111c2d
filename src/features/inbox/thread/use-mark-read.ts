import { useQueryClient } from "@tanstack/react-query";
import { useFocusEffect } from "expo-router";
import { useCallback, useRef, useState } from "react";
import { AppState } from "react-native";
import { markConversationRead } from "../conversation-actions";
import type { useInboxAccess } from "../use-inbox-access";
import type { useThread } from "../use-thread";
import { useViewingPresence } from "../viewing-presence";

/**
 * Marks the conversation as read when a user who may reply has seen the customer's newest message. Call the returned
 * function on every scroll, and pass whether the end of the conversation, and so its newest message, is in view.
 */
export function useMarkRead(
  conversationId: number,
  { items, data }: ReturnType<typeof useThread>,
  { myAdminId, canReply }: ReturnType<typeof useInboxAccess>,
) {
  const cache = useQueryClient();
  const inbound = items.find((item) => item.kind === "message" && item.message.direction === "INBOUND");
  const newest = inbound?.kind === "message" ? inbound.message.id : "none";
  const [isEndInSight, setIsEndInSight] = useState(true);
  // `markRead` also checks this ref, because `seen` covers only loaded messages. When the app returns to the
  // foreground, the service may have newer ones, and a user who has scrolled up would mark those as read without seeing
  // them.
  const isAtEnd = useRef(true);
  const [seen, setSeen] = useState<typeof newest | null>(null);
  if (data && isEndInSight && seen !== newest) setSeen(newest);

  const markRead = useCallback(() => {
    if (!isAtEnd.current || seen !== newest || !canReply || AppState.currentState !== "active") return;
    void markConversationRead(cache, conversationId, myAdminId);
  }, [cache, conversationId, myAdminId, canReply, seen, newest]);
  useFocusEffect(markRead);
  useViewingPresence(conversationId, markRead);
  return useCallback((isInSight: boolean) => {
    isAtEnd.current = isInSight;
    setIsEndInSight(isInSight);
  }, []);
}
