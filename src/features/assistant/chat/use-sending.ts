import { useEffect } from "react";
import type { ChatMessage } from "@/domain/assistant/chat-records";
import { useIsHere } from "@/ui/use-is-here";
import { removeFromOutbox, sendTyped } from "./outbox";
import type { QueuedSend } from "./provisional-messages";

/** First messages that are on their way: a screen that is drawn anew must not send them again. */
const begun = new Set<string>();

/** How the screen of a chat sends. */
export function useSending(chatId: number | null, stored: readonly ChatMessage[]) {
  const isHere = useIsHere();

  const deliver = async (typed: Omit<QueuedSend, "id">, hasComposer: () => boolean): Promise<boolean> => {
    if (!chatId) return false;
    return (await sendTyped(chatId, typed, stored.at(-1)?.id ?? 0, hasComposer)) === "taken";
  };

  return {
    /** False gives the composer back what was written; once the screen has gone, the chat keeps it. */
    send: async (text: string, assetIds?: string[], barcodes?: string[]): Promise<boolean> =>
      (await deliver({ text, assetIds, barcodes }, isHere)) || !isHere(),
    /** Of a message that was written on another screen. */
    sendFirst: (typed: Omit<QueuedSend, "id">) => deliver(typed, () => false),
    sendAgain: ({ id, ...typed }: QueuedSend) => {
      removeFromOutbox([id]);
      void deliver(typed, () => false);
    },
  };
}

type Opening = { initialMessage?: string; assetIds?: string };

/** Sends the message that came with the route, once. */
export function useFirstMessage(
  chatId: number | null,
  { initialMessage, assetIds }: Opening,
  sendFirst: (first: Pick<QueuedSend, "text" | "assetIds">) => unknown,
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
