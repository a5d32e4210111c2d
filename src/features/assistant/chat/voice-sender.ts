import { getUserFacingErrorMessage } from "@/core/errors";
import { isRefused } from "@/core/http/reply";
import { chatWebSocket } from "@/core/live/chat-web-socket";
import { refreshQuietly } from "@/core/query-client";
import { currentAdminId } from "@/core/session/auth-store";
import { whenRestored } from "@/core/storage";
import { chatApi } from "../chats/api";
import { chatKeys } from "../chats/chat-keys";
import { useTexts } from "../composer/use-written-text";
import { NEW_CHAT_TITLE } from "../conversations/conversation-list";
import { type VoiceSend, voiceSendAssetIds, voiceSendContent } from "../voice/voice-send";
import { useVoiceSendStore } from "../voice/voice-send-store";
import { sendWhenFree, trackRestoredSends } from "./outbox";

const NOT_SENT = "پیام صوتی ارسال نشد. اتصال را بررسی کنید و دوباره تلاش کنید.";

async function sendVoice(chatId: number, send: VoiceSend): Promise<void> {
  const { markSending, markSent, fail } = useVoiceSendStore.getState();
  // `markSending` makes the listener below queue the next voice message, so queue this one first to keep their order.
  // Each retry has the same id, so that a message that arrived is not sent twice.
  const sending = sendWhenFree(chatId, voiceSendContent(send), voiceSendAssetIds(send), undefined, send.id);
  markSending(send.id);
  const result = await sending;
  if (result === "taken") return markSent(send.id);
  // A message that never left the phone is offered on the assistant's page, like one whose upload failed.
  fail(send.id, result === "unreachable" ? "upload" : "send", NOT_SENT);
  // If only the confirmation was lost, the chat now contains the message, and then no longer offers to send it again.
  refreshQuietly({ queryKey: chatKeys.detail(String(chatId)) });
}

/** Ids of the voice messages for which a chat is being created. */
const beingMade = new Set<string>();

/**
 * Creates the chat for a voice message that has none yet. This happens during the upload, so that the user can already
 * find the message in its chat.
 */
async function makeChat({ id }: VoiceSend): Promise<void> {
  const userId = currentAdminId();
  if (!userId || beingMade.has(id)) return;
  beingMade.add(id);
  const { attachChat, fail } = useVoiceSendStore.getState();
  try {
    attachChat(id, (await chatApi.createChat({ userId, title: NEW_CHAT_TITLE })).id);
  } catch (error) {
    // Do not report a failure while the upload is still running: a later status change calls `makeChat` again.
    if (useVoiceSendStore.getState().sends[id]?.status === "ready") {
      // After a rejection, the user has to retry. Any other failure is retried automatically.
      fail(id, "send", getUserFacingErrorMessage(error), !isRefused(error));
    }
  } finally {
    beingMade.delete(id);
  }
}

/**
 * Sends voice messages once they are uploaded, even if the user has left the chat. Retries uploads and the creation of
 * chats that failed for lack of a connection. Returns a function that stops this.
 */
export function startVoiceSender(): () => void {
  // Load the stores of the outbox and the typed texts now: a sign-out clears only loaded stores, and the user may sign
  // out before opening a chat.
  void trackRestoredSends();
  void whenRestored(useTexts);
  const stop = [
    // Sends only one ready message per call: `sendVoice` changes the store, which calls this listener for the next one.
    useVoiceSendStore.subscribe(({ sends }) => {
      const all = Object.values(sends);
      const ready = all.find(({ chatId, status }) => chatId !== null && status === "ready");
      if (ready?.chatId) void sendVoice(ready.chatId, ready);
      const withoutChat = all.filter(({ chatId, status }) => chatId === null && status !== "failed");
      for (const send of withoutChat) void makeChat(send);
    }),
    chatWebSocket.onConnect(useVoiceSendStore.getState().resumeAfterReconnect),
    // A short loss of connection may break an upload but not the socket. Then there is no reconnect, so also retry on
    // each PONG.
    chatWebSocket.on("PONG", useVoiceSendStore.getState().resumeAfterReconnect),
  ];
  return () => {
    for (const end of stop) end();
  };
}
