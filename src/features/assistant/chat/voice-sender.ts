import { getUserFacingErrorMessage } from "@/core/errors";
import { isRefused } from "@/core/http/reply";
import { chatWebSocket } from "@/core/live/chat-web-socket";
import { currentAdminId } from "@/core/session/auth-store";
import { whenRestored } from "@/core/storage";
import { chatApi } from "../chats/api";
import { useTexts } from "../composer/use-written-text";
import { NEW_CHAT_TITLE } from "../conversations/conversation-list";
import { type VoiceSend, voiceSendAssetIds, voiceSendContent } from "../voice/voice-send";
import { useVoiceSendStore } from "../voice/voice-send-store";
import { followRestored, sendWhenFree } from "./outbox";

const NOT_SENT = "پیام صوتی ارسال نشد. اتصال را بررسی کنید و دوباره تلاش کنید.";

async function sendVoice(chatId: number, send: VoiceSend): Promise<void> {
  const { markSending, markSent, fail } = useVoiceSendStore.getState();
  // It has its turn before the next one, which the change of its status calls up.
  const sending = sendWhenFree(chatId, voiceSendContent(send), voiceSendAssetIds(send));
  markSending(send.id);
  if ((await sending) === "taken") markSent(send.id);
  else fail(send.id, "send", NOT_SENT);
}

/** Voice messages for which a chat is being made. */
const beingMade = new Set<string>();

/** A voice message can begin a chat. It is made while the recording goes up: there the user finds it again. */
async function makeChat({ id }: VoiceSend): Promise<void> {
  const userId = currentAdminId();
  if (!userId || beingMade.has(id)) return;
  beingMade.add(id);
  const { attachChat, fail } = useVoiceSendStore.getState();
  try {
    attachChat(id, (await chatApi.createChat({ userId, title: NEW_CHAT_TITLE })).id);
  } catch (error) {
    // Until the recording is up there will be another try.
    if (useVoiceSendStore.getState().sends[id]?.status === "ready") {
      // Without a chat no screen would offer the user another one.
      fail(id, "send", getUserFacingErrorMessage(error), !isRefused(error));
    }
  } finally {
    beingMade.delete(id);
  }
}

/**
 * Sends voice messages as soon as they are up, also those whose chat the user has left, and takes up again what a
 * lost connection held back. Gives the function that ends it.
 */
export function startVoiceSender(): () => void {
  // Only what is known can be dropped by a sign-out, and it may come before any chat is opened.
  void followRestored();
  void whenRestored(useTexts);
  const stop = [
    // What this changes in the store calls it again for the next one.
    useVoiceSendStore.subscribe(({ sends }) => {
      const all = Object.values(sends);
      const ready = all.find(({ chatId, status }) => chatId !== null && status === "ready");
      if (ready?.chatId) void sendVoice(ready.chatId, ready);
      const homeless = all.filter(({ chatId, status }) => chatId === null && status !== "failed");
      for (const send of homeless) void makeChat(send);
    }),
    chatWebSocket.onConnect(useVoiceSendStore.getState().resumeAfterReconnect),
    // A short gap breaks an upload, and not always the socket.
    chatWebSocket.on("PONG", useVoiceSendStore.getState().resumeAfterReconnect),
  ];
  return () => {
    for (const end of stop) end();
  };
}
