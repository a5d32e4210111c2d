import { useFocusEffect } from "expo-router";
import { useCallback, useLayoutEffect, useRef } from "react";
import { AppState } from "react-native";
import { chatWebSocket } from "@/core/live/chat-web-socket";

const REPEAT_MS = 60_000;

/**
 * Tells colleagues that the user is viewing this conversation, and calls `onResume` each time the app returns to the
 * foreground. Returns a function that ends both.
 */
export function announceViewing(conversationId: number, onResume: () => void): () => void {
  let isActive = AppState.currentState === "active";
  // Without a connection, the frame is dropped, because it would be outdated by the time it could be sent.
  const say = (viewed: number | null) => {
    if (chatWebSocket.isConnected) {
      chatWebSocket.send({ type: "CONVERSATION_VIEWING", conversationId: viewed });
    }
  };
  const repeat = () => {
    if (isActive) say(conversationId);
  };
  repeat();
  const timer = setInterval(repeat, REPEAT_MS);
  const stopConnections = chatWebSocket.onConnect(repeat);
  const appState = AppState.addEventListener("change", (state) => {
    if ((state === "active") === isActive) return;
    isActive = !isActive;
    say(isActive ? conversationId : null);
    if (isActive) onResume();
  });
  return () => {
    clearInterval(timer);
    stopConnections();
    appState.remove();
    say(null);
  };
}

export function useViewingPresence(conversationId: number, onResume: () => void) {
  const latest = useRef(onResume);
  useLayoutEffect(() => {
    latest.current = onResume;
  });
  useFocusEffect(
    useCallback(() => announceViewing(conversationId, () => latest.current()), [conversationId]),
  );
}
