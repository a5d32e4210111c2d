import { chatWebSocket } from "@/core/live/chat-web-socket";
import { showFailure } from "@/ui/toast";
import { reportOutcome } from "./run-outcomes";
import type { PendingSend } from "./run-state";
import { useChatStreamStore } from "./stream-store";

export const MESSAGE_NOT_SENT = "ارسال پیام ناموفق بود. دوباره تلاش کنید.";
export const QUESTION_CLOSED = "این پرسش دیگر باز نیست.";
export const ANSWER_NOT_SENT = "پاسخ ارسال نشد. دوباره بفرستید.";

const runs = useChatStreamStore.getState;

/** Resends a message or answer that the server has not confirmed. The server ignores duplicates. */
export function sendAgain(chatId: number, { payload }: PendingSend) {
  if (chatWebSocket.send(payload)) runs().markSendAttempt(chatId);
}

/** Stops resending a message or answer that the server does not confirm, and shows the failure. */
export function giveUpSend(chatId: number) {
  const send = runs().getChatState(chatId)?.pendingSend;
  if (!send) return;
  runs().settleSend(chatId, send.clientMessageId);
  if (send.payload.type === "INTERACTION_RESPONSE") {
    runs().setInteractionError(chatId, send.payload.interactionId, ANSWER_NOT_SENT);
  } else {
    showFailure(MESSAGE_NOT_SENT);
  }
  reportOutcome({ type: "failed", chatId, error: MESSAGE_NOT_SENT });
}
