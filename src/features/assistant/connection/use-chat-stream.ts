import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useLayoutEffect, useMemo, useRef } from "react";
import { useShallow } from "zustand/react/shallow";
import { chatWebSocket } from "@/core/live/chat-web-socket";
import { useLiveStore } from "@/core/live/live-store";
import type { ChatDetail, ChatMessage } from "@/domain/assistant/chat-records";
import type { InteractionAnswer } from "@/domain/assistant/interaction";
import { chatKeys } from "../chats/chat-keys";
import { onChatRunOutcome } from "./run-outcomes";
import { type ChatStreamState, createDefaultChatState } from "./run-state";
import { answerInteraction, cancelStream, sendMessage } from "./send-message";
import { useChatStreamStore } from "./stream-store";

type ChatStreamOptions = {
  /** The messages that the server has stored for the chat. */
  messages?: ChatMessage[];
  onComplete?: (userMessage?: ChatMessage, aiMessage?: ChatMessage) => void;
  /** `error` is null if the user has stopped the run. */
  onError?: (error: string | null) => void;
};

const IN_PROGRESS = ["THINKING", "PLANNING", "EXECUTING", "GENERATING"];
const NOTHING_LIVE = createDefaultChatState();

export const isInProgressAssistantMessage = ({ role, status }: Pick<ChatMessage, "role" | "status">) =>
  role !== "USER" && IN_PROGRESS.includes(status ?? "");

/** Leaves out `partialText`, which changes with each delta and would rerender the whole screen. See `useLiveText`. */
const whatIsShown = (chat: ChatStreamState) => ({
  isStreaming: chat.isStreaming,
  sendPending: chat.pendingSend !== null && !chat.isStreaming,
  hasText: chat.partialText !== "",
  toolResults: chat.toolResults,
  error: chat.error,
  messageStatus: chat.messageStatus,
  headerMessage: chat.headerMessage,
  plannedTasks: chat.plannedTasks,
  completedTaskCount: chat.completedTaskCount,
  totalTaskCount: chat.totalTaskCount,
  currentMessageId: chat.currentMessageId,
  pendingInteraction: chat.pendingInteraction,
  answeredInteractions: chat.answeredInteractions,
  interactionErrors: chat.interactionErrors,
});

/**
 * The live state of a chat, with functions to send messages, answer questions and stop the assistant. `chatId` is
 * missing if the chat does not exist yet.
 */
export function useChatStream(chatId: number | null | undefined, options: ChatStreamOptions = {}) {
  const queryClient = useQueryClient();
  const chat = useChatStreamStore(
    useShallow(({ chats }) => whatIsShown((chatId && chats[chatId]) || NOTHING_LIVE)),
  );
  const isConnected = useLiveStore((state) => state.isConnected);
  const reconnecting = useLiveStore((state) => state.reconnecting);
  const latest = useRef(options);
  useLayoutEffect(() => {
    latest.current = options;
  });

  useEffect(() => {
    if (!chatId) return;
    return onChatRunOutcome((outcome) => {
      if (outcome.chatId !== chatId) return;
      const { onComplete, onError } = latest.current;
      if (outcome.type === "completed") onComplete?.(outcome.userMessage, outcome.aiMessage);
      else onError?.(outcome.error);
    });
  }, [chatId]);

  // Follow an answer live even if it began before this chat was opened, perhaps on another device.
  const unfinishedId = options.messages?.find(isInProgressAssistantMessage)?.id;
  useEffect(() => {
    if (!chatId || !isConnected) return;
    const live = useChatStreamStore.getState().getChatState(chatId);
    if (live?.isStreaming) chatWebSocket.resumeRun(chatId);
    else if (unfinishedId !== undefined && !live?.pendingSend) chatWebSocket.resumeChat(chatId);
  }, [chatId, isConnected, unfinishedId]);

  useEffect(() => {
    if (!chatId) return;
    const cached = queryClient.getQueryData<ChatDetail>(chatKeys.detail(String(chatId)));
    if (cached?.messages) useChatStreamStore.getState().initChat(chatId, cached.messages);
  }, [chatId, queryClient]);

  const actions = useMemo(
    () => ({
      sendMessage: (content: string, assetIds?: string[]) => sendMessage(chatId, content, assetIds),
      answerInteraction: (messageId: number, interactionId: string, answer: InteractionAnswer) =>
        answerInteraction(chatId, messageId, interactionId, answer),
      cancelStream: () => cancelStream(chatId),
      connect: () => chatWebSocket.connect(),
      disconnect: () => chatWebSocket.disconnect(),
    }),
    [chatId],
  );

  return {
    isConnected,
    reconnecting,
    ...chat,
    ...actions,
  };
}
