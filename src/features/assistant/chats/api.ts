import { useQuery, useQueryClient } from "@tanstack/react-query";
import { useCallback } from "react";
import { asRecord } from "@/core/errors";
import { api } from "@/core/http/api";
import { failIfRefused, readPayload } from "@/core/http/read-payload";
import type { ChatDetail, ChatSummary } from "@/domain/assistant/chat-records";
import { chatKeys } from "./chat-keys";
import { writeOverFetch } from "./write-over-fetch";

const MAX_MESSAGES = 200;

type MessageTarget = { chatId: number | string; messageId: number | string };
type NewChat = { userId: number; title: string };

/** Failures have a text for the user where the server gave one, and else an English one for developers. */
export const chatApi = {
  async getChats(userId: string): Promise<ChatSummary[]> {
    const reply = await api.v0.chats.get({ query: { userId: Number(userId) } });
    const chats = failIfRefused(reply, "Failed to fetch chats")?.payload;
    return Array.isArray(chats) ? chats : [];
  },

  async getChat(chatId: string): Promise<ChatDetail> {
    const reply = await api.v0.chats({ chatId }).get({ query: { limit: MAX_MESSAGES } });
    const chat = readPayload(reply, "Failed to fetch chat") as ChatDetail;
    return { ...chat, messages: chat.messages ?? [] };
  },

  async createChat({ userId, title }: NewChat): Promise<ChatSummary> {
    const reply = await api.v0.chats.post({ userId, title });
    return readPayload(reply, "Failed to create chat") as ChatSummary;
  },

  /** The whole output of one step of the assistant's work. */
  async getTaskResponse(chatId: string, taskId: number, signal?: AbortSignal): Promise<unknown> {
    const reply = await api.v0
      .chats({ chatId })
      .tasks({ taskId: String(taskId) })
      .response.get({ fetch: { signal } });
    return asRecord(readPayload(reply, "Failed to fetch task response"))?.response;
  },

  async submitMessageFeedback({ chatId, messageId, feedback }: MessageTarget & { feedback: string }) {
    const reply = await api.v0.chats({ chatId }).messages({ messageId }).feedback.post({ feedback });
    return failIfRefused(reply, "Failed to submit feedback")?.payload;
  },

  /** A link to the message as a PDF. */
  async createMessagePdfShare({
    chatId,
    messageId,
    forceRegenerate = false,
  }: MessageTarget & { forceRegenerate?: boolean }): Promise<MessagePdfShare> {
    const reply = await api.v0.chats({ chatId }).messages({ messageId }).pdf.post({ forceRegenerate });
    return readPayload(reply, "Failed to generate PDF share") as MessagePdfShare;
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
