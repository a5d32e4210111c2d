import type { ChatMessage } from "@/domain/assistant/chat-records";
import type { ServerFrame } from "@/domain/assistant/frames";
import { upsertMessages } from "../chats/upsert-messages";
import { admitRunEvent } from "./admit-run-event";
import { isReconnectStateTerminal, mergeReconnectState } from "./reconnect-state";
import { type ChatStreamState, createLiveRunState, resetStreamFields } from "./run-state";

// The state transitions of a chat. `null` means that the frame belongs to another run and changes nothing.

export const isActive = ({ isStreaming, pendingSend }: ChatStreamState) =>
  isStreaming || pendingSend !== null;

const isOfAnotherRun = ({ currentRunId }: ChatStreamState, { runId }: { runId?: string }) =>
  Boolean(runId && currentRunId && runId !== currentRunId);

const ENDED = {
  streamSessionId: null,
  isStreaming: false,
  stopRequestedAt: null,
  pendingSend: null,
} satisfies Partial<ChatStreamState>;

export function toStarted(state: ChatStreamState, frame: ServerFrame<"STREAM_START">): ChatStreamState {
  const { runId, sessionId, clientMessageId } = frame;
  const { pendingSend: waiting } = state;
  // If the ids differ, this run answers another message, so the pending one stays pending.
  const pendingSend = clientMessageId && clientMessageId !== waiting?.clientMessageId ? waiting : null;
  if (runId && runId === state.currentRunId) {
    const streamSessionId = state.isStreaming ? (sessionId ?? null) : state.streamSessionId;
    return { ...(admitRunEvent(state, frame) ?? state), streamSessionId, pendingSend };
  }
  const started: ChatStreamState = {
    ...state,
    ...createLiveRunState(runId),
    streamSessionId: sessionId ?? null,
    isStreaming: true,
    restored: false,
    lastActivityAt: Date.now(),
    stopRequestedAt: null,
    error: null,
    pendingSend,
  };
  return admitRunEvent(started, frame) ?? started;
}

export function toCompleted(
  state: ChatStreamState,
  frame: ServerFrame<"STREAM_END" | "STREAM_ERROR">,
  userMessage?: ChatMessage,
  aiMessage?: ChatMessage,
): ChatStreamState | null {
  if (isOfAnotherRun(state, frame)) return null;
  return {
    ...resetStreamFields(admitRunEvent(state, frame) ?? state),
    ...ENDED,
    messages: upsertMessages(state.messages, [userMessage, aiMessage]),
    error: null,
    currentMessageId: aiMessage?.id ?? state.currentMessageId,
  };
}

/**
 * Keeps the unfinished live answer on the screen, together with the error. Clears it if nothing was in progress, or if
 * `error` is null, which means that the user stopped the run or that the server no longer knows it. After a stop, the
 * chat still shows what had been written, because the server has saved it as a message.
 */
export function toFailed(
  state: ChatStreamState,
  frame: ServerFrame<"STREAM_ERROR">,
  error: string | null,
): ChatStreamState | null {
  if (isOfAnotherRun(state, frame)) return null;
  const ended = {
    ...(admitRunEvent(state, frame) ?? state),
    ...ENDED,
    error,
    pendingInteraction: null,
  };
  return error && isActive(state) ? { ...ended, messageStatus: "FAILED" } : resetStreamFields(ended);
}

export function toResumed(
  before: ChatStreamState,
  { runId: frameRunId, sessionId, session }: ServerFrame<"RECONNECTED">,
): ChatStreamState {
  const isOver = isReconnectStateTerminal(session);
  const runId = frameRunId ?? session.runId;
  const isOther = runId && runId !== before.currentRunId;
  const state = isOther ? { ...before, ...createLiveRunState(runId), restored: false } : before;
  const merged = mergeReconnectState(state, session, { restored: state.restored });
  return {
    ...(isOver ? resetStreamFields(merged) : merged),
    streamSessionId: isOver ? null : (sessionId ?? null),
    isStreaming: !isOver,
    restored: false,
    lastActivityAt: Date.now(),
    stopRequestedAt: isOver ? null : state.stopRequestedAt,
    error: null,
  };
}
