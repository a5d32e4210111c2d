import { useQueryClient } from "@tanstack/react-query";
import { useEffect } from "react";
import { startVoiceSender } from "../chat/voice-sender";
import { chatWebSocket } from "./chat-web-socket";
import { followSession } from "./follow-session";
import { startChatRunSync } from "./run-sync";
import { useChatStreamStore } from "./stream-store";

/** Its flags are read when asked for: whoever holds the connection holds all screens, and is not drawn anew for them. */
const connection = {
  get isConnected() {
    return useChatStreamStore.getState().isConnected;
  },
  get reconnecting() {
    return useChatStreamStore.getState().reconnecting;
  },
  connect: () => chatWebSocket.connect(),
  disconnect: () => chatWebSocket.disconnect(),
};

/** Mounted once, for the life of the app. */
export function useChatWebSocketConnection() {
  const queryClient = useQueryClient();
  useEffect(() => startChatRunSync(queryClient), [queryClient]);
  useEffect(() => followSession(), []);
  useEffect(() => startVoiceSender(), []);
  return connection;
}
