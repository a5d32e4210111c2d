import { useEffect, useMemo } from "react";
import type { ChatMessage } from "@/domain/assistant/chat-records";
import { isInProgressAssistantMessage } from "../connection/use-chat-stream";
import { useVoiceSendStore } from "../voice/voice-send-store";
import { dropStored, useOutboxStore } from "./outbox";
import {
  isVoiceStored,
  type QueuedSend,
  queuedSendToMessage,
  unstoredSends,
  voiceSendToMessage,
} from "./provisional-messages";

/**
 * Returns the messages to show in a chat: the stored ones, then typed and recorded ones that are not stored yet. Typed
 * messages that wait for a streaming answer to end are in `waiting` instead, because they belong below that answer.
 * `unsent` is a typed message that was not sent, for which the screen offers a retry.
 */
export function useShownMessages(
  chatId: string,
  stored: readonly ChatMessage[],
  { isStreaming, voiceSendId }: { isStreaming: boolean; voiceSendId?: string },
): { messages: ChatMessage[]; waiting: ChatMessage[]; unsent: QueuedSend | undefined } {
  const entries = useOutboxStore((state) => state.entries);
  const sends = useVoiceSendStore((state) => state.sends);

  const { typed, unsent, arrived } = useMemo(() => {
    const own = entries
      .filter((entry) => String(entry.chatId) === chatId)
      // Put unsent messages last: if the user has sent the same text again, the stored message must match that newer
      // entry.
      .sort((one, other) => Number(one.state === "unsent") - Number(other.state === "unsent"));
    const waiting = unstoredSends(own, stored);
    return {
      typed: waiting.filter(({ state }) => state !== "unsent"),
      unsent: waiting.find(({ state }) => state === "unsent"),
      arrived: own.filter((entry) => !waiting.includes(entry)).map(({ id }) => id),
    };
  }, [entries, stored, chatId]);
  const voices = useMemo(
    () =>
      Object.values(sends).filter(
        (send) => (String(send.chatId) === chatId || send.id === voiceSendId) && !isVoiceStored(send, stored),
      ),
    [sends, stored, chatId, voiceSendId],
  );

  useEffect(() => {
    if (arrived.length > 0) dropStored(chatId, arrived, stored.at(-1)?.id ?? 0);
  }, [arrived, chatId, stored]);

  const shown = useMemo(() => {
    // The live answer is shown below the list, so leave out the server's unfinished copy of it.
    const settled = isStreaming ? stored.filter((one) => !isInProgressAssistantMessage(one)) : stored;
    const isApart = ({ state }: (typeof typed)[number]) => isStreaming && state === "waiting";
    const provisional = [
      ...typed.filter((send) => !isApart(send)).map((send) => queuedSendToMessage(send, chatId)),
      ...voices.map((send) => voiceSendToMessage(send, chatId)),
    ].sort((one, other) => one.id - other.id);
    return {
      messages: [...settled, ...provisional],
      waiting: typed.filter(isApart).map((send) => queuedSendToMessage(send, chatId)),
    };
  }, [stored, typed, voices, chatId, isStreaming]);
  return { ...shown, unsent };
}
