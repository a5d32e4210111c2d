import { create } from "zustand";
import { persist } from "zustand/middleware";
import { runToResume } from "@/core/live/chat-web-socket";
import { clearOnSwitch, ownedStorage } from "@/core/session/belongings";
import { persistStorage } from "@/core/storage";
import type { ChatMessage } from "@/domain/assistant/chat-records";
import type { SendFrame, ServerFrame } from "@/domain/assistant/frames";
import type { InteractionAnswer } from "@/domain/assistant/interaction";
import { admitRunEvent } from "./admit-run-event";
import { applyEvent, type RunEventFrame } from "./apply-run-event";
import { isReconnectStateTerminal } from "./reconnect-state";
import { isActive, toCompleted, toFailed, toResumed, toStarted } from "./run-moves";
import { type ChatStreamState, createDefaultChatState } from "./run-state";
import { type Chats, fromSavedRuns, toSavedRuns } from "./saved-runs";
import { writeBehind } from "./write-behind";

type ChatId = number | string;

type ChatStreamStore = {
  /** By chat id. A chat gets its entry when its state first changes. */
  chats: Chats;
  getChatState: (chatId: ChatId) => ChatStreamState | null;
  initChat: (chatId: ChatId, messages: ChatMessage[]) => void;
  clearChat: (chatId: ChatId) => void;

  beginSend: (chatId: ChatId, frame: SendFrame) => void;
  markSendAttempt: (chatId: ChatId) => void;
  /** Clears the pending message or answer. If `clientMessageId` is given, a pending one with another id is kept. */
  settleSend: (chatId: ChatId, clientMessageId?: string) => void;

  startStream: (chatId: ChatId, frame: ServerFrame<"STREAM_START">) => void;
  /** Returns false if the event was ignored because it is a duplicate or belongs to another run. */
  applyRunEvent: (chatId: ChatId, frame: RunEventFrame) => boolean;
  applyReconnectState: (
    chatId: ChatId,
    frame: ServerFrame<"RECONNECTED">,
  ) => { terminal: boolean; ended: boolean };
  requestStop: (chatId: ChatId) => void;
  /** `completeStream` and `errorStream` return whether they have ended a run or a send that was in progress. */
  completeStream: (
    chatId: ChatId,
    frame: ServerFrame<"STREAM_END" | "STREAM_ERROR">,
    userMessage?: ChatMessage,
    aiMessage?: ChatMessage,
  ) => boolean;
  errorStream: (chatId: ChatId, frame: ServerFrame<"STREAM_ERROR">, error: string | null) => boolean;
  noteActivity: (chatId: ChatId) => void;

  clearPendingInteraction: (chatId: ChatId) => void;
  resolveInteractionLocally: (chatId: ChatId, interactionId: string, answer: InteractionAnswer) => void;
  setInteractionError: (chatId: ChatId, interactionId: string, error: string | null) => void;
};

const without = <T>(record: Record<string, T>, key: string): Record<string, T> => {
  const { [key]: _, ...others } = record;
  return others;
};

/** The live state of the assistant's chats: messages that are being sent, and answers that are being streamed. */
export const useChatStreamStore = create<ChatStreamStore>()(
  persist(
    (set, get) => {
      const find = (chatId: ChatId): ChatStreamState | null => get().chats[String(chatId)] ?? null;
      const stateOf = (chatId: ChatId) => find(chatId) ?? createDefaultChatState();
      const store = (chatId: ChatId, state: ChatStreamState) =>
        set(({ chats }) => ({ chats: { ...chats, [String(chatId)]: state } }));
      const change = (chatId: ChatId, fields: Partial<ChatStreamState>) =>
        store(chatId, { ...stateOf(chatId), ...fields });
      /** Ends a run or send. Returns false if none was in progress, or if the event belongs to another run. */
      const end = (chatId: ChatId, next: (state: ChatStreamState) => ChatStreamState | null): boolean => {
        const state = stateOf(chatId);
        const ended = next(state);
        if (!ended) return false;
        store(chatId, ended);
        return isActive(state);
      };

      return {
        chats: {},
        getChatState: find,
        initChat: (chatId, messages) => change(chatId, { messages }),
        clearChat: (chatId) => set(({ chats }) => ({ chats: without(chats, String(chatId)) })),

        beginSend: (chatId, payload) => {
          const now = Date.now();
          const { clientMessageId } = payload;
          const pendingSend = { clientMessageId, payload, createdAt: now, lastSentAt: now, attempts: 1 };
          change(chatId, { error: null, pendingSend });
        },
        markSendAttempt: (chatId) => {
          const send = find(chatId)?.pendingSend;
          if (!send) return;
          change(chatId, {
            pendingSend: { ...send, lastSentAt: Date.now(), attempts: send.attempts + 1 },
          });
        },
        settleSend: (chatId, clientMessageId) => {
          const send = find(chatId)?.pendingSend;
          if (!send || (clientMessageId && clientMessageId !== send.clientMessageId)) return;
          change(chatId, { pendingSend: null });
        },

        startStream: (chatId, frame) => store(chatId, toStarted(stateOf(chatId), frame)),
        applyRunEvent: (chatId, frame) => {
          const state = admitRunEvent(stateOf(chatId), frame);
          if (!state) return false;
          store(chatId, applyEvent({ ...state, lastActivityAt: Date.now() }, frame));
          return true;
        },
        applyReconnectState: (chatId, frame) => {
          const state = stateOf(chatId);
          const terminal = isReconnectStateTerminal(frame.session);
          store(chatId, toResumed(state, frame));
          return { terminal, ended: terminal && state.isStreaming };
        },
        requestStop: (chatId) => {
          if (find(chatId)?.isStreaming) change(chatId, { stopRequestedAt: Date.now() });
        },
        completeStream: (chatId, frame, userMessage, aiMessage) =>
          end(chatId, (state) => toCompleted(state, frame, userMessage, aiMessage)),
        errorStream: (chatId, frame, error) => end(chatId, (state) => toFailed(state, frame, error)),
        noteActivity: (chatId) => change(chatId, { lastActivityAt: Date.now() }),

        clearPendingInteraction: (chatId) => {
          if (find(chatId)?.pendingInteraction) change(chatId, { pendingInteraction: null });
        },
        resolveInteractionLocally: (chatId, interactionId, answer) => {
          const { pendingInteraction, answeredInteractions, interactionErrors } = stateOf(chatId);
          const isPending = pendingInteraction?.interaction.interactionId === interactionId;
          change(chatId, {
            pendingInteraction: isPending ? null : pendingInteraction,
            answeredInteractions: { ...answeredInteractions, [interactionId]: answer },
            interactionErrors: without(interactionErrors, interactionId),
          });
        },
        setInteractionError: (chatId, interactionId, error) => {
          const { answeredInteractions, interactionErrors } = stateOf(chatId);
          if (!error) return change(chatId, { interactionErrors: without(interactionErrors, interactionId) });
          change(chatId, {
            interactionErrors: { ...interactionErrors, [interactionId]: error },
            answeredInteractions: without(answeredInteractions, interactionId),
          });
        },
      };
    },
    {
      name: "chat-streaming-store",
      // `ownedStorage` wraps `writeBehind`, so that it records the owner at the time of the change, not of the delayed
      // write.
      storage: ownedStorage("user", writeBehind(persistStorage<{ chats: Chats }>())),
      partialize: ({ chats }) => ({ chats: toSavedRuns(chats) }),
      merge: (saved, current) => ({
        ...current,
        // The socket may have connected before the saved state was read, so the current state is newer and wins.
        chats: { ...fromSavedRuns((saved as { chats?: Chats } | undefined)?.chats), ...current.chats },
      }),
    },
  ),
);

clearOnSwitch("user", () => {
  useChatStreamStore.setState({ chats: {} });
  // Do not leave this to the delayed write: the app may be closed first.
  useChatStreamStore.persist.clearStorage();
});

runToResume.fill((chatId) => {
  const chat = useChatStreamStore.getState().getChatState(chatId);
  return (
    chat && {
      runId: chat.currentRunId,
      sessionId: chat.streamSessionId,
      lastSeq: chat.restored ? 0 : chat.lastEventSeq,
      lastPosition: chat.restored ? 0 : chat.lastReceivedPosition,
    }
  );
});
