import { chatWebSocket } from "../connection/chat-web-socket";
import { type VoiceSend, voiceSendAssetIds, voiceSendContent } from "../voice/voice-send";
import { useVoiceSendStore } from "../voice/voice-send-store";
import { sendWhenFree } from "./outbox";

const NOT_SENT = "پیام صوتی ارسال نشد. اتصال را بررسی کنید و دوباره تلاش کنید.";

async function sendVoice(chatId: number, send: VoiceSend): Promise<void> {
  const { markSending, markSent, fail } = useVoiceSendStore.getState();
  // It has its turn before the next one, which the change of its status calls up.
  const sending = sendWhenFree(chatId, voiceSendContent(send), voiceSendAssetIds(send));
  markSending(send.id);
  if ((await sending) === "taken") markSent(send.id);
  else fail(send.id, "send", NOT_SENT);
}

/**
 * Sends voice messages as soon as they are up, also those whose chat the user has left, and takes up again what a
 * lost connection held back. Gives the function that ends it.
 */
export function startVoiceSender(): () => void {
  const stop = [
    // What this changes in the store calls it again for the next one.
    useVoiceSendStore.subscribe(({ sends }) => {
      const ready = Object.values(sends).find(({ chatId, status }) => chatId !== null && status === "ready");
      if (ready?.chatId) void sendVoice(ready.chatId, ready);
    }),
    chatWebSocket.onConnect(useVoiceSendStore.getState().resumeAfterReconnect),
  ];
  return () => {
    for (const end of stop) end();
  };
}
