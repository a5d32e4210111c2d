import { refreshQuietly } from "@/core/query-client";
import { chatKeys } from "./chat-keys";

/**
 * Refetches everything except the chats: the assistant may have changed any data of the shop. The chats are updated by
 * WebSocket events.
 */
export const refreshShop = () =>
  refreshQuietly({ predicate: ({ queryKey }) => queryKey[0] !== chatKeys.all[0] });
