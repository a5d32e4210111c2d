import { useQuery, useQueryClient } from "@tanstack/react-query";
import { useCallback } from "react";
import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { anything, list, listOrEmpty, orNull, record, spare, text } from "@/core/http/shape";
import type { MessageAsset } from "@/domain/assistant/asset";
import type { ToolResultEntry } from "@/domain/assistant/card-data";
import type { ChatBlock } from "@/domain/assistant/chat-block";
import type { ChatDetail, ChatMessage, ChatSummary } from "@/domain/assistant/chat-records";
import type { ChatTask } from "@/domain/assistant/chat-task";
import { chatKeys } from "./chat-keys";
import { writeOverFetch } from "./write-over-fetch";

const MAX_MESSAGES = 200;

type MessageTarget = { chatId: number | string; messageId: number | string };
type NewChat = { userId: number; title: string };

const readText = orNull(text);
/** Returns a reader for lists that leaves out invalid items, and returns null if the value is not a list. */
const rows = <Row extends object>() => {
  const readRows = orNull(list(orNull(record<Row>())));
  return spare((value) => readRows(value)?.filter((row) => row !== null) ?? null);
};
const readSummary = record<ChatSummary>({ title: readText });
const readChat = record<ChatDetail>({
  title: readText,
  // Invalid parts of a message are left out, so that the conversation still opens.
  messages: listOrEmpty(
    record<ChatMessage>({
      content: (value) => readText(value) ?? "",
      assets: (value) => rows<MessageAsset>()(value) ?? [],
      tasks: rows<ChatTask>(),
      cardUtils: rows<ToolResultEntry>(),
      blocks: rows<ChatBlock>(),
    }),
  ),
});

export const chatApi = {
  async getChats(userId: string): Promise<ChatSummary[]> {
    const reply = await api.v0.chats.get({ query: { userId: Number(userId) } });
    return readReply(reply, "گفتگوها دریافت نشد", listOrEmpty(readSummary)).payload;
  },

  async getChat(chatId: string): Promise<ChatDetail> {
    const reply = await api.v0.chats({ chatId }).get({ query: { limit: MAX_MESSAGES } });
    return readReply(reply, "گفتگو دریافت نشد. دوباره تلاش کنید.", readChat).payload;
  },

  async createChat({ userId, title }: NewChat): Promise<ChatSummary> {
    const reply = await api.v0.chats.post({ userId, title });
    return readReply(reply, "ساخت گفتگو ناموفق بود", readSummary).payload;
  },

  /** Fetches the full output of one of the assistant's tasks. */
  async getTaskResponse(chatId: string, taskId: number, signal?: AbortSignal): Promise<unknown> {
    const reply = await api.v0
      .chats({ chatId })
      .tasks({ taskId: String(taskId) })
      .response.get({ fetch: { signal } });
    return readReply(reply, "دریافت خروجی ناموفق بود", record<{ response: unknown }>()).payload.response;
  },

  async submitMessageFeedback({ chatId, messageId, feedback }: MessageTarget & { feedback: string }) {
    const reply = await api.v0.chats({ chatId }).messages({ messageId }).feedback.post({ feedback });
    readReply(reply, "نظر شما ثبت نشد. دوباره تلاش کنید.", anything);
  },

  /** Returns a link to the message as a PDF. */
  async createMessagePdfShare({
    chatId,
    messageId,
    forceRegenerate = false,
  }: MessageTarget & { forceRegenerate?: boolean }): Promise<MessagePdfShare> {
    const reply = await api.v0.chats({ chatId }).messages({ messageId }).pdf.post({ forceRegenerate });
    const readShare = record<MessagePdfShare>({ url: text });
    return readReply(reply, "ساخت PDF انجام نشد. دوباره تلاش کنید.", readShare).payload;
  },
};

export type MessagePdfShare = { url: string; expiresAt?: string | null };

export function useChats(userId: string | null | undefined) {
  const queryClient = useQueryClient();
  const { data, isLoading, error, refetch } = useQuery({
    queryKey: chatKeys.list(userId ?? ""),
    queryFn: () => chatApi.getChats(userId as string),
    enabled: Boolean(userId),
  });

  const createChat = useCallback(
    async (title: string): Promise<ChatSummary> => {
      if (!userId) throw new Error("User ID is required");
      const chat = await chatApi.createChat({ userId: Number(userId), title });
      writeOverFetch<ChatSummary[]>(queryClient, chatKeys.list(userId), (chats = []) => [
        chat,
        ...chats.filter(({ id }) => id !== chat.id),
      ]);
      queryClient.setQueryData<ChatDetail>(chatKeys.detail(String(chat.id)), { ...chat, messages: [] });
      return chat;
    },
    [queryClient, userId],
  );

  return { chats: data ?? NO_CHATS, loading: isLoading, error, fetchChats: refetch, createChat };
}

const NO_CHATS: ChatSummary[] = [];

export function useChat(chatId: string | null | undefined) {
  const { data, isLoading, error, refetch } = useQuery({
    queryKey: chatKeys.detail(chatId ?? ""),
    queryFn: () => chatApi.getChat(chatId as string),
    enabled: Boolean(chatId),
  });
  return { chat: data ?? null, loading: isLoading, error, fetchChat: refetch };
}
