/*
 * Writes what arrives over the socket into the cached chat details and chat lists, so that screens
 * reading those queries show it. Small changes patch the cached data in place, while the refetch
 * functions mark it as outdated and leave the loading to the query client. A chat that is not
 * cached is not created by a title or by prompts.
 */
import type { QueryClient } from "@tanstack/react-query";
import { asRecord } from "@/core/errors";
import type { ChatDetail, ChatMessage, ChatSummary, MessageMetadata } from "@/domain/assistant/chat-records";
import type { ServerFrame } from "@/domain/assistant/frames";
import { chatKeys } from "../chats/chat-keys";
import { upsertMessages } from "../chats/upsert-messages";
import { writeOverFetch } from "../chats/write-over-fetch";

/** Functions that update the cached chats in response to WebSocket events. */
export const chatCache = (queryClient: QueryClient) => {
  // Returning undefined from the updater leaves the cache as it is, so a chat that was never
  // loaded does not appear half filled.
  const changeChat = (chatId: number, change: (chat: ChatDetail) => ChatDetail) =>
    queryClient.setQueryData<ChatDetail>(chatKeys.detail(String(chatId)), (chat) => chat && change(chat));

  return {
    mergeMessages(chatId: number, news: (ChatMessage | null | undefined)[]) {
      if (!news.some(Boolean)) return;
      writeOverFetch<ChatDetail>(
        queryClient,
        chatKeys.detail(String(chatId)),
        (chat) => chat && { ...chat, messages: upsertMessages(chat.messages ?? [], news) },
      );
    },

    refetchChat(chatId: number) {
      void queryClient.invalidateQueries({ queryKey: chatKeys.detail(String(chatId)) });
    },

    /**
     * Refetches the chat on screen, which may have changed while this phone was disconnected, for instance on another
     * device.
     */
    refetchShownChat() {
      // A fetch that is already running is kept instead of being cancelled and started again.
      void queryClient.invalidateQueries({ queryKey: chatKeys.details() }, { cancelRefetch: false });
    },

    setTitle({ chatId, title }: ServerFrame<"CHAT_TITLE_UPDATE">) {
      changeChat(chatId, (chat) => ({ ...chat, title }));
      // The title is also in the lists, and the key prefix matches each cached list. Data that is
      // not an array is passed through unchanged.
      queryClient.setQueriesData<ChatSummary[]>({ queryKey: chatKeys.lists() }, (chats) =>
        Array.isArray(chats) ? chats.map((chat) => (chat.id === chatId ? { ...chat, title } : chat)) : chats,
      );
    },

    setSuggestedPrompts({ chatId, messageId, suggestedPrompts }: ServerFrame<"SUGGESTED_PROMPTS">) {
      changeChat(chatId, (chat) => ({
        ...chat,
        messages: (chat.messages ?? []).map((message) =>
          String(message.id) === String(messageId)
            ? { ...message, metadata: withPrompts(readMetadata(message.metadata), suggestedPrompts) }
            : message,
        ),
      }));
    },
  };
};

const withPrompts = (metadata: MessageMetadata, suggestedPrompts: unknown[]): MessageMetadata => ({
  ...metadata,
  skills: { ...metadata.skills, outputs: { ...metadata.skills?.outputs, suggestedPrompts } },
});

/** Returns the metadata, which may be sent as JSON text, or {} if it is missing or invalid. */
export function readMetadata(metadata: ChatMessage["metadata"]): MessageMetadata {
  // Only text needs parsing. An object is returned as it is, without a copy.
  if (typeof metadata !== "string") return metadata ?? {};
  try {
    return (asRecord(JSON.parse(metadata)) as MessageMetadata | undefined) ?? {};
  } catch {
    return {};
  }
}
