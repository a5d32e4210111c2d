import { chatWebSocket } from "@/core/live/chat-web-socket";
import { track } from "@/core/reports/analytics";
import { createClientMessageId, interactionClientMessageId } from "@/domain/assistant/client-message-id";
import type { InteractionResponseFrame, SendMessageFrame } from "@/domain/assistant/frames";
import type { InteractionAnswer } from "@/domain/assistant/interaction";
import { useChatStreamStore } from "./stream-store";

const ANSWER_NOT_WRITTEN = "پاسخ ارسال نشد. اتصال را بررسی کنید و دوباره بفرستید.";

const runs = useChatStreamStore.getState;

/**
 * Returns false if the message could not be written to the socket. Once written, the message is resent automatically if
 * the server does not confirm it, until `SEND_LIFETIME_MS` has passed.
 */
export async function sendMessage(
  chatId: number | null | undefined,
  content: string,
  assetIds?: string[],
  clientMessageId = createClientMessageId(),
): Promise<boolean> {
  if (!chatId) {
    console.warn("Cannot send message: chatId is required");
    return false;
  }
  const frame: SendMessageFrame = { type: "SEND_MESSAGE", chatId, content, assetIds, clientMessageId };
  runs().beginSend(chatId, frame);
  if (!(await chatWebSocket.ensureConnected())) {
    console.warn("Cannot send message: WebSocket connection failed");
    runs().settleSend(chatId, clientMessageId);
    return false;
  }
  if (!chatWebSocket.send(frame)) {
    runs().settleSend(chatId, clientMessageId);
    return false;
  }
  track("chat_message_sent", { has_attachment: Boolean(assetIds?.length), has_voice: false });
  return true;
}

/** Answers that are waiting for the connection, by the id of their question. */
const waitingAnswers = new Map<string, Promise<boolean>>();

/** Answers a question. While an answer is waiting for the connection, further answers to that question are ignored. */
export function answerInteraction(
  chatId: number | null | undefined,
  messageId: number,
  interactionId: string,
  answer: InteractionAnswer,
): Promise<boolean> {
  if (!chatId) return Promise.resolve(false);
  const waiting = waitingAnswers.get(interactionId);
  if (waiting) return waiting;
  const written = writeAnswer(chatId, messageId, interactionId, answer).finally(() =>
    waitingAnswers.delete(interactionId),
  );
  waitingAnswers.set(interactionId, written);
  return written;
}

async function writeAnswer(
  chatId: number,
  messageId: number,
  interactionId: string,
  answer: InteractionAnswer,
): Promise<boolean> {
  const frame: InteractionResponseFrame = {
    type: "INTERACTION_RESPONSE",
    chatId,
    messageId,
    interactionId,
    answer,
    clientMessageId: interactionClientMessageId(interactionId),
  };
  if ((await chatWebSocket.ensureConnected()) && chatWebSocket.sendInteractionResponse(frame)) {
    // Must come before `resolveInteractionLocally`: otherwise, a message held back by the question would be sent before
    // the server has processed the answer.
    runs().beginSend(chatId, frame);
    runs().resolveInteractionLocally(chatId, interactionId, answer);
    return true;
  }
  runs().setInteractionError(chatId, interactionId, ANSWER_NOT_WRITTEN);
  return false;
}

/** Asks the server to stop the answer. The run continues until the server reports its end. */
export function cancelStream(chatId: number | null | undefined): boolean {
  const chat = chatId ? runs().getChatState(chatId) : null;
  if (!chatId) return false;
  if (!chat?.isStreaming) {
    console.warn("Cannot cancel: no active stream");
    return false;
  }
  runs().requestStop(chatId);
  return chatWebSocket.cancelStream(chat.streamSessionId, chat.currentRunId);
}
