import { type QueryClient, useQueryClient } from "@tanstack/react-query";
import { useEffect, useLayoutEffect, useRef } from "react";
import { ApiError } from "@/core/http/reply";
import { chatWebSocket } from "@/core/live/chat-web-socket";
import { onForeground } from "@/core/on-foreground";
import { conversationsApi } from "./conversations-api";
import { applySummaries } from "./inbox-cache";
import { applyEvents, refreshUnreadCount } from "./live-events";
import { conversationKeys } from "./query-keys";
import { rememberOwner } from "./same-business";
import { readSyncCursor, rememberSyncCursor } from "./sync-cursor";

/** Limit for one resync. The next one continues from the saved cursor. */
const MOST_PAGES = 20;

/** Brings the inbox up to date with what happened while this phone was not connected. */
export async function resync(cache: QueryClient, myAdminId: number | null): Promise<void> {
  const isSameBusiness = rememberOwner();
  const readAll = () => cache.invalidateQueries({ queryKey: conversationKeys.all });
  let cursor = await readSyncCursor();
  if (!isSameBusiness()) return;
  if (!cursor) return readAll();
  try {
    for (let page = 0; page < MOST_PAGES; page += 1) {
      const { items, nextCursor, hasMore } = await conversationsApi.changes(cursor);
      if (!isSameBusiness()) return;
      applySummaries(cache, items, myAdminId);
      if (items.length > 0) refreshUnreadCount(cache);
      cursor = nextCursor;
      await rememberSyncCursor(cursor);
      if (!isSameBusiness()) return;
      if (!hasMore) break;
    }
  } catch (error) {
    // Status 400: the cursor is too old for the service's list of changes, so refetch everything.
    const isTooOld = error instanceof ApiError && error.status === 400;
    return isTooOld && isSameBusiness() ? readAll() : undefined;
  }
  void cache.invalidateQueries({ queryKey: conversationKeys.timelines });
}

/** Keeps the cached inbox up to date. Returns a function that stops this. */
export function startConversationSync(cache: QueryClient, adminId: () => number | null): () => void {
  let running: Promise<void> | null = null;
  const run = () => {
    if (running) return;
    running = resync(cache, adminId())
      .catch(() => {})
      .finally(() => {
        running = null;
      });
  };
  const stopEvents = chatWebSocket.on("CONVERSATION_EVENTS", ({ events }) =>
    applyEvents(cache, events, adminId()),
  );
  const stopConnections = chatWebSocket.onConnect(run);
  const stopForeground = onForeground(run);
  if (chatWebSocket.isConnected) run();
  return () => {
    stopEvents();
    stopConnections();
    stopForeground();
  };
}

export function useConversationSync(enabled: boolean, myAdminId: number | null) {
  const cache = useQueryClient();
  const adminId = useRef(myAdminId);
  useLayoutEffect(() => {
    adminId.current = myAdminId;
  });
  useEffect(
    () => (enabled ? startConversationSync(cache, () => adminId.current) : undefined),
    [cache, enabled],
  );
}
