import { useEffect, useState } from "react";
import type { ChatMessage } from "@/domain/assistant/chat-records";
import { useToast } from "@/ui/toast";
import { sendTyped } from "./outbox";

type FirstMessage = { text: string; assetIds?: string[] };

/** First messages that are on their way: a screen that is drawn anew must not send them again. */
const begun = new Set<string>();

/** How the screen of a chat sends, and the message with which it was opened. */
export function useSending(chatId: number | null, stored: readonly ChatMessage[]) {
  const toast = useToast();
  const [unsentFirst, setUnsentFirst] = useState<FirstMessage | null>(null);

  /** False gives the composer back what was written. */
  const send = async (text: string, assetIds?: string[], barcodes?: string[]): Promise<boolean> => {
    if (!chatId) return false;
    const result = await sendTyped(chatId, { text, assetIds, barcodes }, stored.at(-1)?.id ?? 0);
    // A refusal has said itself why.
    if (result === "unreachable") {
      toast.show({
        type: "error",
        text1: "پیام ارسال نشد",
        text2: "اتصال را بررسی کنید و دوباره بفرستید.",
      });
    }
    return result === "taken";
  };

  const sendFirst = async (first: FirstMessage) => {
    setUnsentFirst(null);
    if (!(await send(first.text, first.assetIds))) setUnsentFirst(first);
  };

  return { send, sendFirst, unsentFirst };
}

type Opening = { initialMessage?: string; assetIds?: string };

/** Sends the message that came with the route, once. */
export function useFirstMessage(
  chatId: number | null,
  { initialMessage, assetIds }: Opening,
  sendFirst: (first: FirstMessage) => unknown,
  forgetParams: () => void,
) {
  useEffect(() => {
    const key = `${chatId}:${initialMessage}`;
    if (!chatId || !initialMessage || begun.has(key)) return;
    begun.add(key);
    sendFirst({ text: initialMessage, assetIds: assetIds?.split(",").filter(Boolean) });
    forgetParams();
  });
}
