import type { QueryClient } from "@tanstack/react-query";
import type { ChatDetail, ChatMessage } from "@/domain/assistant/chat-records";
import type { GoalChatUpdate } from "@/domain/assistant/goal-records";
import { chatKeys } from "../chats/chat-keys";
import { upsertMessages } from "../chats/upsert-messages";
import { writeOverFetch } from "../chats/write-over-fetch";
import { useGoalChatStore } from "./goal-chat-store";

/** Applies the changes to a guided chat that the server reports in a response or an event. */
export function applyGoalChatUpdate(queryClient: QueryClient, update: GoalChatUpdate) {
  const queryKey = chatKeys.detail(String(update.chatId));
  let isComplete = true;
  writeOverFetch<ChatDetail>(queryClient, queryKey, (chat) => {
    if (!chat) return undefined;
    const messages = upsertMessages(chat.messages ?? [], update.messages);
    isComplete = update.updated.every(({ messageId }) =>
      messages.some(({ id }) => String(id) === String(messageId)),
    );
    return { ...chat, messages: messages.map((message) => withNewBlocks(message, update.updated)) };
  });
  // Refetch the chat if a changed block belongs to a message that is not in the cache.
  if (!isComplete) void queryClient.invalidateQueries({ queryKey, exact: true });
  useGoalChatStore.getState().applyUpdate(update);
}

function withNewBlocks(message: ChatMessage, updated: GoalChatUpdate["updated"]): ChatMessage {
  const news = updated.filter(({ messageId }) => String(messageId) === String(message.id));
  if (news.length === 0) return message;
  const blocks = (message.blocks ?? []).map(
    (block) => news.find((entry) => entry.block.id === block.id)?.block ?? block,
  );
  return { ...message, blocks };
}
