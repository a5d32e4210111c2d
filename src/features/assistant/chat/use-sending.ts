import { useEffect } from "react";
import type { ChatMessage } from "@/domain/assistant/chat-records";
import { useIsMounted } from "@/ui/use-is-mounted";
import { removeFromOutbox, sendTyped } from "./outbox";
import type { QueuedSend } from "./provisional-messages";

/** Chat id and text of each first message already handed over for sending, so that no later render sends it again. */
const begun = new Set<string>();

/** The functions with which a chat screen sends typed messages. */
export function useSending(chatId: number | null, stored: readonly ChatMessage[]) {
  const isMounted = useIsMounted();

  const deliver = async (typed: Omit<QueuedSend, "id">, hasComposer: () => boolean): Promise<boolean> => {
    if (!chatId) return false;
    return (await sendTyped(chatId, typed, stored.at(-1)?.id ?? 0, hasComposer)) === "taken";
  };

  return {
    /**
     * Resolves to false if sending failed, so that the composer restores the message. If the screen was closed in the
     * meantime, resolves to true, and the chat keeps the unsent message.
     */
    send: async (text: string, assetIds?: string[], barcodes?: string[]): Promise<boolean> =>
      (await deliver({ text, assetIds, barcodes }, isMounted)) || !isMounted(),
    /** Sends a message that was written on another screen. If sending fails, the chat keeps the unsent message. */
    sendFirst: (typed: Omit<QueuedSend, "id">) => deliver(typed, () => false),
    sendAgain: ({ id, ...typed }: QueuedSend) => {
      removeFromOutbox([id]);
      void deliver(typed, () => false);
    },
  };
}

type Opening = { initialMessage?: string; assetIds?: string };

/** Sends the message from the route's parameters, once. */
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
