import { type ChatStreamState, createDefaultChatState, SEND_LIFETIME_MS } from "./run-state";

export type Chats = Record<string, ChatStreamState>;

const isUnfinished = ({ isStreaming, currentRunId, pendingSend }: ChatStreamState) =>
  Boolean((isStreaming && currentRunId) || pendingSend);

/** Returns the unfinished runs and sends, with only the data needed to show and resume them after a restart. */
export function toSavedRuns(chats: Chats): Chats {
  const unfinished = Object.entries(chats).filter(([, chat]) => isUnfinished(chat));
  return Object.fromEntries(unfinished.map(([chatId, chat]) => [chatId, toSavedRun(chat)]));
}

const toSavedRun = (chat: ChatStreamState): ChatStreamState => ({
  ...createDefaultChatState(),
  currentRunId: chat.currentRunId,
  streamSessionId: chat.streamSessionId,
  isStreaming: chat.isStreaming,
  restored: chat.isStreaming,
  stopRequestedAt: chat.stopRequestedAt,
  pendingSend: chat.pendingSend,
  partialText: chat.partialText,
  messageStatus: chat.messageStatus,
  headerMessage: chat.headerMessage,
  plannedTasks: chat.plannedTasks.map(({ response, inputValues, ...task }) => task),
  completedTaskCount: chat.completedTaskCount,
  totalTaskCount: chat.totalTaskCount,
  currentMessageId: chat.currentMessageId,
});

/**
 * Drops a message or answer that the server did not confirm in time, so that only the user can send it again. If the
 * app resent it weeks later, the assistant might do something that is no longer wanted.
 */
function withoutLateSend(chat: ChatStreamState): ChatStreamState {
  const isLate = chat.pendingSend && Date.now() - chat.pendingSend.createdAt > SEND_LIFETIME_MS;
  return isLate ? { ...chat, pendingSend: null } : chat;
}

/** Restores the saved runs with no event marked as received, because the server resends each run from its start. */
export function fromSavedRuns(saved: Chats | undefined): Chats {
  const worthKeeping = Object.entries(saved ?? {})
    .map(([chatId, chat]) => [chatId, withoutLateSend(chat)] as const)
    .filter(([, chat]) => chat.currentRunId || chat.pendingSend);
  return Object.fromEntries(
    worthKeeping.map(([chatId, chat]) => [
      chatId,
      {
        ...createDefaultChatState(),
        ...chat,
        restored: chat.isStreaming,
        lastEventSeq: 0,
        seenEventSeqs: [],
        entitySeqs: {},
        pendingTextDeltas: {},
        lastReceivedPosition: 0,
      },
    ]),
  );
}
