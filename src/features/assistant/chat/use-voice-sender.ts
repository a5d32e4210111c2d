import { useEffect } from "react";
import { chatWebSocket } from "../connection/chat-web-socket";
import { type VoiceSend, voiceSendAssetIds, voiceSendContent } from "../voice/voice-send";
import { useVoiceSendStore } from "../voice/voice-send-store";
import { sendWhenFree } from "./outbox";

const NOT_SENT = "پیام صوتی ارسال نشد. اتصال را بررسی کنید و دوباره تلاش کنید.";

export async function sendVoice(chatId: number, send: VoiceSend): Promise<void> {
  const { markSending, markSent, fail } = useVoiceSendStore.getState();
  // Before anything is waited for: the next drawing finds it on its way.
  markSending(send.id);
  const result = await sendWhenFree(chatId, voiceSendContent(send), voiceSendAssetIds(send));
  if (result === "taken") markSent(send.id);
  else fail(send.id, "send", NOT_SENT);
}

/** Sends this chat's voice messages as soon as they are up, and takes up those that a lost connection held back. */
export function useVoiceSender(chatId: number | null) {
  const sends = useVoiceSendStore((state) => state.sends);
  useEffect(() => {
    if (!chatId) return;
    for (const send of Object.values(sends)) {
      if (send.chatId === chatId && send.status === "ready") void sendVoice(chatId, send);
    }
  }, [chatId, sends]);
  useEffect(() => chatWebSocket.onConnect(useVoiceSendStore.getState().resumeAfterReconnect), []);
}
