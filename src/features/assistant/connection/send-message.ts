import { chatWebSocket } from "@/core/live/chat-web-socket";
import { track } from "@/core/reports/analytics";
import { createClientMessageId, interactionClientMessageId } from "@/domain/assistant/client-message-id";
import type { InteractionResponseFrame, SendMessageFrame } from "@/domain/assistant/frames";
import type { InteractionAnswer } from "@/domain/assistant/interaction";
import { useChatStreamStore } from "./stream-store";

const ANSWER_NOT_WRITTEN = "پاسخ ارسال نشد. اتصال را بررسی کنید و دوباره بفرستید.";

const runs = useChatStreamStore.getState;

/** False when the message could not go out. From its first writing on it is sent again until the server takes it. */
export async function sendMessage(
  chatId: number | null | undefined,
  content: string,
  assetIds?: string[],
): Promise<boolean> {
  if (!chatId) {
    console.warn("Cannot send message: chatId is required");
    return false;
  }
  const clientMessageId = createClientMessageId();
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

/** Answers that wait for the connection, by question. */
const waitingAnswers = new Map<string, Promise<boolean>>();

/** A question gets one answer: what is pressed while the first is waiting is not sent as well. */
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
    // First, or a message that waits for this answer would go out before it.
    runs().beginSend(chatId, frame);
    runs().resolveInteractionLocally(chatId, interactionId, answer);
    return true;
  }
  runs().setInteractionError(chatId, interactionId, ANSWER_NOT_WRITTEN);
  return false;
}

/** Asks the server to stop the answer; the run ends when the server says so. */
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
