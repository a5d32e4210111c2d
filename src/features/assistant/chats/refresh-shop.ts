import { refreshQuietly } from "@/core/query-client";
import { chatKeys } from "./chat-keys";

/** The assistant can change anything in the shop. The chats are told of their own changes. */
export const refreshShop = () =>
  refreshQuietly({ predicate: ({ queryKey }) => queryKey[0] !== chatKeys.all[0] });
