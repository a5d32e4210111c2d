import { useQueryClient } from "@tanstack/react-query";
import { useEffect } from "react";
import { chatWebSocket } from "@/core/live/chat-web-socket";
import { refetchNotificationQueries } from "./api";

/** Keeps the bell and the lists up with the server for as long as its holder is there. */
export function useNotificationStream() {
  const queryClient = useQueryClient();
  useEffect(
    () => chatWebSocket.on("NOTIFICATION_NEW", () => void refetchNotificationQueries(queryClient)),
    [queryClient],
  );
}
