/** Ids must be strings: a number would create a second cache entry for the same chat. */
export const chatKeys = {
  all: ["chats"] as const,
  lists: () => ["chats", "list"] as const,
  list: (userId: string) => ["chats", "list", userId] as const,
  details: () => ["chats", "detail"] as const,
  detail: (chatId: string) => ["chats", "detail", chatId] as const,
};
