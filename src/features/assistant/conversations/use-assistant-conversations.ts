/*
 * Combines the fetched chats with their sections, a clock for relative times and a pull-to-refresh
 * state. While the screen is watched and a user is known, a timer and WebSocket events both
 * trigger the same update, which moves the clock and refetches.
 */
import { useCallback, useEffect, useMemo, useState } from "react";
import { chatWebSocket } from "@/core/live/chat-web-socket";
import type { ServerFrameType } from "@/domain/assistant/frames";
import { useIsWatched } from "@/ui/use-is-watched";
import { useChats } from "../chats/api";
import { getConversationSections } from "./conversation-list";

/**
 * The polling pause while at least one conversation is active; the longer one below applies
 * otherwise.
 */
const LIVE_PAUSE_MS = 5000;
const QUIET_PAUSE_MS = 30_000;

const REFRESH_ON: ServerFrameType[] = [
  "STREAM_START",
  "STREAM_END",
  "STREAM_ERROR",
  "STATUS_UPDATE",
  "INTERACTION_REQUEST",
  "CHAT_TITLE_UPDATE",
];

/** The user's conversations, kept up to date while the user can see the screen. */
export function useAssistantConversations(userId: string | null) {
  const { chats, fetchChats, ...rest } = useChats(userId);
  const isLookedAt = useIsWatched();
  const [refreshing, setRefreshing] = useState(false);
  const [now, setNow] = useState(Date.now);
  const sections = useMemo(() => getConversationSections(chats), [chats]);
  const isLive = sections.active.length > 0;

  useEffect(() => {
    if (!userId || !isLookedAt) return;
    const update = () => {
      setNow(Date.now());
      // Events often arrive in bursts: do not restart a fetch that is in progress.
      void fetchChats({ cancelRefetch: false });
    };
    // Runs at once, since the interval first fires after a full pause. The effect also restarts
    // when `isLive` flips, to switch the pause.
    update();
    const timer = setInterval(update, isLive ? LIVE_PAUSE_MS : QUIET_PAUSE_MS);
    const subscriptions = [
      ...REFRESH_ON.map((type) => chatWebSocket.on(type, update)),
      chatWebSocket.onConnect(update),
    ];
    return () => {
      clearInterval(timer);
      for (const unsubscribe of subscriptions) unsubscribe();
    };
  }, [userId, isLookedAt, isLive, fetchChats]);

  const refresh = useCallback(async () => {
    if (!userId) return;
    setRefreshing(true);
    // A failed fetch is swallowed here so that `refreshing` is still reset.
    await fetchChats().catch(() => {});
    setNow(Date.now());
    setRefreshing(false);
  }, [userId, fetchChats]);

  return { ...rest, ...sections, chats, fetchChats, refreshing, refresh, now };
}
