import { type ChatStreamState, createDefaultChatState, SEND_LIFETIME_MS } from "./run-state";

export type Chats = Record<string, ChatStreamState>;

const isUnfinished = ({ isStreaming, currentRunId, pendingSend }: ChatStreamState) =>
  Boolean((isStreaming && currentRunId) || pendingSend);

/** Of all runs, what is needed to show and take up the unfinished ones after a restart. */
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

/** What did not get through in time waits for the user: weeks later it may do what nobody wants any more. */
function withoutLateSend(chat: ChatStreamState): ChatStreamState {
  const isLate = chat.pendingSend && Date.now() - chat.pendingSend.createdAt > SEND_LIFETIME_MS;
  return isLate ? { ...chat, pendingSend: null } : chat;
}

/** The server counts a run's events and text anew for a phone that comes back to it. */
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
