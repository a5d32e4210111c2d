/*
 * Reconciles a run's local state with the snapshot that the server sends after a reconnect. The
 * merge first settles which run and text to use, then adds tool results, tasks, counts and status
 * through the helpers for live events, and moves the event cursor last. Numbered values are
 * compared with the snapshot's `lastSeq`, so a newer local value wins.
 */
import type { ReconnectSession } from "@/domain/assistant/frames";
import { advanceCursorTo } from "./admit-run-event";
import { applyToolResult, changeEntity, drainTextDeltas, mergeTask, taskEntity } from "./apply-run-event";
import { type ChatStreamState, createLiveRunState } from "./run-state";

export const isTerminalRunPhase = (phase: string) =>
  ["COMPLETED", "FAILED", "CANCELLED", "AWAITING_INPUT"].includes(phase);

/** Whether the run has ended, according to the server's snapshot. */
export function isReconnectStateTerminal({ runPhase, messageStatus }: ReconnectSession): boolean {
  // The message status is used only if the server sends no phase.
  if (runPhase) return isTerminalRunPhase(runPhase);
  return ["COMPLETED", "FAILED", "AWAITING_INPUT"].includes(messageStatus ?? "");
}

/** Merges the server's snapshot of a run into the local state. Local data that is newer is kept. */
export function mergeReconnectState(
  before: ChatStreamState,
  session: ReconnectSession,
  { restored }: { restored: boolean },
): ChatStreamState {
  const { lastSeq, lastPosition, partialContent } = session;
  // Without the flag, a snapshot at position 0 with empty text counts as incomplete, and neither
  // the text nor the cursor is taken from it.
  const isComplete = session.complete ?? (lastPosition > 0 || partialContent !== "");
  let state = before;
  // A restored run starts afresh, because its old cursors would not match its text. Only the open
  // question is carried over.
  if (restored) {
    const { pendingInteraction } = before;
    const fresh = createLiveRunState(session.runId ?? before.currentRunId);
    state = { ...before, ...fresh, pendingInteraction };
  }
  if (session.runId) state = { ...state, currentRunId: session.runId };
  // If the local text is at position 12 and the snapshot at 10, the local text stays.
  if (isComplete && lastPosition >= state.lastReceivedPosition) state = takeText(state, session);
  for (const result of session.toolResults ?? []) state = applyToolResult(state, result);
  for (const task of session.plannedTasks ?? []) {
    const plannedTasks = mergeTask(state.plannedTasks, task);
    state = changeEntity(state, taskEntity(task), lastSeq, { plannedTasks });
  }
  if (session.totalTaskCount != null) {
    state = changeEntity(state, "counts", lastSeq, {
      totalTaskCount: session.totalTaskCount,
      completedTaskCount: session.completedTaskCount ?? state.completedTaskCount,
    });
  }
  if (session.messageStatus) {
    state = changeEntity(state, "status", lastSeq, { messageStatus: session.messageStatus });
  }
  const currentMessageId = session.currentMessageId ?? state.currentMessageId;
  const interaction = session.pendingInteraction;
  state = {
    ...state,
    currentMessageId,
    headerMessage: session.headerMessage ?? state.headerMessage,
    pendingInteraction:
      interaction && currentMessageId !== null
        ? { messageId: currentMessageId, interaction }
        : state.pendingInteraction,
  };
  // After an incomplete snapshot the cursor must stay, or `admitRunEvent` would reject the missing
  // events as duplicates.
  return isComplete && lastSeq != null ? advanceCursorTo(state, lastSeq) : state;
}

function takeText(
  state: ChatStreamState,
  { lastPosition, partialContent }: ReconnectSession,
): ChatStreamState {
  // With a snapshot at position 5 and deltas 3, 5 and 6 waiting, 3 is dropped because the
  // snapshot's text contains it. Then 5 and 6 are appended, and the next position is 7.
  const ahead = Object.entries(state.pendingTextDeltas).filter(
    ([position]) => Number(position) >= lastPosition,
  );
  return drainTextDeltas({
    ...state,
    partialText: partialContent,
    lastReceivedPosition: lastPosition,
    pendingTextDeltas: Object.fromEntries(ahead),
  });
}
