import { create } from "zustand";
import { persist } from "zustand/middleware";
import { clearOnSwitch, ownedStorage } from "@/core/session/belongings";
import { whenRestored } from "@/core/storage";
import { Toast } from "@/ui/toast";
import { onChatRunOutcome, type RunOutcome } from "../connection/run-outcomes";
import type { ChatStreamState } from "../connection/run-state";
import { sendMessage } from "../connection/send-message";
import { useChatStreamStore } from "../connection/stream-store";
import { type QueuedSend, sendContent } from "./provisional-messages";

export type SendResult = "taken" | "unreachable" | "refused";

type OutboxEntry = QueuedSend & {
  chatId: number;
  afterId: number;
  /** "waiting" until the chat is free, "taken" once the server has accepted it, "unsent" if the user has to retry. */
  state: "waiting" | "sending" | "taken" | "unsent";
};

type Outbox = { entries: OutboxEntry[] };

/** Typed messages, sent or not, oldest first. Each is removed once the stored chat contains it. */
export const useOutboxStore = create<Outbox>()(
  persist((): Outbox => ({ entries: [] }), {
    name: "chat-outbox",
    storage: ownedStorage("user"),
    // Messages that the server has accepted are not saved, because they are loaded with the chat.
    partialize: ({ entries }) => ({ entries: entries.filter(({ state }) => state !== "taken") }),
    merge: (saved, { entries }) => {
      const earlier = ((saved as Outbox | undefined)?.entries ?? []).filter(
        ({ id }) => !entries.some((one) => one.id === id),
      );
      // A message that was still waiting may be old by now: the user decides whether to send it.
      const asLeft = earlier.map((one) =>
        one.state === "waiting" ? { ...one, state: "unsent" as const } : one,
      );
      return { entries: [...asLeft, ...entries] };
    },
  }),
);

/** The latest send of each chat, by chat id; the next one waits for it. */
const turns = new Map<number, Promise<unknown>>();
let generation = 0;

const liveState = (chatId: number) => useChatStreamStore.getState().getChatState(chatId);
const questionIn = (chat: ChatStreamState | null) => chat?.pendingInteraction?.interaction.interactionId;

function until(chatId: number, isSo: (chat: ChatStreamState | null) => boolean): Promise<void> {
  return new Promise((resolve) => {
    if (isSo(liveState(chatId))) return resolve();
    const stop = useChatStreamStore.subscribe(() => {
      if (!isSo(liveState(chatId))) return;
      stop();
      resolve();
    });
  });
}

/**
 * Sends a message once the chat is free, because the server accepts one message at a time, and the app keeps only one
 * unconfirmed message per chat for resending. An open question has to be answered first, since the message would close
 * it. But a message with files does not wait for a question that is already open when this function is called.
 */
export function sendWhenFree(
  chatId: number,
  content: string,
  assetIds?: string[],
  onTurn?: () => void,
  clientMessageId?: string,
): Promise<SendResult> {
  const begunIn = generation;
  const before = turns.get(chatId) ?? Promise.resolve();
  const passed = assetIds?.length ? questionIn(liveState(chatId)) : undefined;
  const turn = before.then(async () => {
    await until(chatId, (chat) => {
      const question = questionIn(chat);
      return !chat?.isStreaming && !chat?.pendingSend && (!question || question === passed);
    });
    // Meanwhile the user may have signed out or switched to another business.
    if (begunIn !== generation) return "refused";
    onTurn?.();
    return send(chatId, () => sendMessage(chatId, content, assetIds, clientMessageId));
  });
  turns.set(chatId, turn);
  return turn;
}

async function send(chatId: number, write: () => Promise<boolean>): Promise<SendResult> {
  let outcome: RunOutcome | undefined;
  const stopListening = onChatRunOutcome((ended) => {
    if (ended.chatId === chatId) outcome = ended;
  });
  try {
    if (!(await write())) return "unreachable";
    await until(chatId, (chat) => !chat?.pendingSend);
    const hasBegun = liveState(chatId)?.isStreaming || outcome?.type === "completed";
    return hasBegun ? "taken" : "refused";
  } finally {
    stopListening();
  }
}

/**
 * Shows a typed message immediately and sends it. If sending fails, the message is removed from the chat again, and the
 * composer restores it. If no open composer can restore it, the message stays "unsent" until the user retries.
 */
export async function sendTyped(
  chatId: number,
  typed: Omit<QueuedSend, "id">,
  afterId: number,
  hasComposer = () => true,
): Promise<SendResult> {
  const newest = useOutboxStore.getState().entries.at(-1)?.id ?? 0;
  const id = Math.max(Date.now(), newest + 1);
  const entry = { ...typed, id, chatId, afterId, state: "waiting" as const };
  useOutboxStore.setState(({ entries }) => ({ entries: [...entries, entry] }));
  const { text, assetIds, barcodes } = typed;
  const content = sendContent(text, assetIds, barcodes);
  const result = await sendWhenFree(chatId, content, assetIds, () => become(id, "sending"));
  if (result === "taken") become(id, "taken");
  else if (hasComposer()) removeFromOutbox([id]);
  else become(id, "unsent");
  // If the server rejected or never confirmed the message, the error has already been shown.
  if (result === "unreachable") {
    Toast.show({
      type: "error",
      text1: "پیام ارسال نشد",
      text2: "اتصال را بررسی کنید و دوباره بفرستید.",
    });
  }
  return result;
}

const become = (id: number, state: OutboxEntry["state"]) =>
  useOutboxStore.setState(({ entries }) => ({
    entries: entries.map((one) => (one.id === id ? { ...one, state } : one)),
  }));

/**
 * Updates the outbox with the results of messages that were being sent when the app was closed.
 * `connection/run-sync.ts` resends them.
 */
export async function trackRestoredSends(): Promise<void> {
  await Promise.all([whenRestored(useOutboxStore), whenRestored(useChatStreamStore)]);
  for (const { id, chatId, state } of useOutboxStore.getState().entries) {
    if (state !== "sending") continue;
    void send(chatId, async () => true).then((result) => become(id, result === "taken" ? "taken" : "unsent"));
  }
}

/** Whether the server accepted the answer to a question. It rejects the answer if another one was given elsewhere. */
export async function isAnswerTaken(chatId: number, interactionId: string): Promise<boolean> {
  await until(chatId, (chat) => !chat?.pendingSend);
  const chat = liveState(chatId);
  // Without a state, the user has signed out, and the composer must not restore the text.
  return !chat || interactionId in chat.answeredInteractions;
}

export function removeFromOutbox(ids: readonly number[]) {
  useOutboxStore.setState(({ entries }) => ({ entries: entries.filter(({ id }) => !ids.includes(id)) }));
}

/**
 * Removes messages that the stored chat now contains. Messages written after them must not match an older stored
 * message with the same text, so from now on they match only messages stored after `newestStoredId`. Messages written
 * before them can still match older stored messages, which may be loaded late after a lost connection.
 */
export function dropStored(chatId: string, ids: readonly number[], newestStoredId: number) {
  removeFromOutbox(ids);
  useOutboxStore.setState(({ entries }) => ({
    entries: entries.map((one) =>
      String(one.chatId) === chatId && one.id > Math.max(...ids) ? { ...one, afterId: newestStoredId } : one,
    ),
  }));
}

/** Cancels waiting messages, which would otherwise be sent as another user or to another shop. */
const endTurns = () => {
  generation += 1;
  turns.clear();
};
clearOnSwitch("business", endTurns);
clearOnSwitch("user", () => {
  endTurns();
  useOutboxStore.setState({ entries: [] });
});
