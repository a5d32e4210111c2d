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
  /** It waits while an earlier message is being answered; unsent, it waits for the user. */
  state: "waiting" | "sending" | "taken" | "unsent";
};

type Outbox = { entries: OutboxEntry[] };

/** Typed messages on their way, oldest first. They stay until the chat itself shows them. */
export const useOutboxStore = create<Outbox>()(
  persist((): Outbox => ({ entries: [] }), {
    name: "chat-outbox",
    storage: ownedStorage("user"),
    // What the server has taken comes back with the chat.
    partialize: ({ entries }) => ({ entries: entries.filter(({ state }) => state !== "taken") }),
    merge: (saved, { entries }) => {
      const earlier = ((saved as Outbox | undefined)?.entries ?? []).filter(
        ({ id }) => !entries.some((one) => one.id === id),
      );
      // Nobody knows how long ago it was to go out: the user decides.
      const asLeft = earlier.map((one) =>
        one.state === "waiting" ? { ...one, state: "unsent" as const } : one,
      );
      return { entries: [...asLeft, ...entries] };
    },
  }),
);

/** The last message of each chat; the next one waits for it. */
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
 * Sends a message once the chat is free: the server takes one at a time, and the phone can send only one again when
 * its receipt gets lost. An open question would be closed by it, and is answered first; only files may be sent past
 * the one that the user has before them.
 */
export function sendWhenFree(
  chatId: number,
  content: string,
  assetIds?: string[],
  onTurn?: () => void,
): Promise<SendResult> {
  const begunIn = generation;
  const before = turns.get(chatId) ?? Promise.resolve();
  const passed = assetIds?.length ? questionIn(liveState(chatId)) : undefined;
  const turn = before.then(async () => {
    await until(chatId, (chat) => {
      const question = questionIn(chat);
      return !chat?.isStreaming && !chat?.pendingSend && (!question || question === passed);
    });
    // Another user may have signed in, or another shop be open.
    if (begunIn !== generation) return "refused";
    onTurn?.();
    return send(chatId, () => sendMessage(chatId, content, assetIds));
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
 * Shows a typed message at once and sends it. What does not get through is taken off the screen again: back into its
 * composer, or, where there is none any more, out of the way until the user sends it again.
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
  // A refusal has said itself why.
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

/** What was going out when the app was closed is written again by itself; here it is seen whether it gets through. */
export async function followRestored(): Promise<void> {
  await Promise.all([whenRestored(useOutboxStore), whenRestored(useChatStreamStore)]);
  for (const { id, chatId, state } of useOutboxStore.getState().entries) {
    if (state !== "sending") continue;
    void send(chatId, async () => true).then((result) => become(id, result === "taken" ? "taken" : "unsent"));
  }
}

/** Whether the service took the answer to a question, which may have been settled elsewhere. */
export async function isAnswerTaken(chatId: number, interactionId: string): Promise<boolean> {
  await until(chatId, (chat) => !chat?.pendingSend);
  const chat = liveState(chatId);
  // Without a state its user has gone.
  return !chat || interactionId in chat.answeredInteractions;
}

export function removeFromOutbox(ids: readonly number[]) {
  useOutboxStore.setState(({ entries }) => ({ entries: entries.filter(({ id }) => !ids.includes(id)) }));
}

/**
 * Drops what the chat shows by now. For a message written later, the same words in an older one are not it; one written
 * earlier may still turn up among the older ones, after a break.
 */
export function dropStored(chatId: string, ids: readonly number[], newestStoredId: number) {
  removeFromOutbox(ids);
  useOutboxStore.setState(({ entries }) => ({
    entries: entries.map((one) =>
      String(one.chatId) === chatId && one.id > Math.max(...ids) ? { ...one, afterId: newestStoredId } : one,
    ),
  }));
}

/** What waits for its turn is not sent any more: the session would take it to the next user, or to another shop. */
const endTurns = () => {
  generation += 1;
  turns.clear();
};
clearOnSwitch("business", endTurns);
clearOnSwitch("user", () => {
  endTurns();
  useOutboxStore.setState({ entries: [] });
});
