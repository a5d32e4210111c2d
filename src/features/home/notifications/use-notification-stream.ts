import { useQueryClient } from "@tanstack/react-query";
import { useEffect } from "react";
import { chatWebSocket } from "@/core/live/chat-web-socket";
import { refetchNotificationQueries } from "./api";

/** While mounted, refetches the unread count and the notification lists whenever a new notification arrives. */
export function useNotificationStream() {
  const queryClient = useQueryClient();
  useEffect(
    () => chatWebSocket.on("NOTIFICATION_NEW", () => void refetchNotificationQueries(queryClient)),
    [queryClient],
  );
}
