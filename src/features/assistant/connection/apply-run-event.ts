/*
 * Computes the next run state from one accepted event and leaves the old state object untouched.
 * Text deltas pass through a buffer that is drained in order of position, and tool results are
 * compared by content. Tasks, counts and the status go through `changeEntity`, which remembers the
 * newest event number for each entity. The reconnect merge uses the same helpers, so a snapshot
 * and live events can overlap without doubling text or bringing back older values.
 */
import type { ToolResultEntry } from "@/domain/assistant/card-data";
import type { ChatTask } from "@/domain/assistant/chat-task";
import type { ServerFrame } from "@/domain/assistant/frames";
import type { ChatStreamState } from "./run-state";

export type RunEventFrame = ServerFrame<
  | "TEXT_DELTA"
  | "TOOL_RESULT"
  | "HEADER_MESSAGE"
  | "TASK_PROGRESS"
  | "STATUS_UPDATE"
  | "INTERACTION_REQUEST"
  | "SUGGESTED_PROMPTS"
  | "CHAT_TITLE_UPDATE"
>;

/** Applies an event that `admitRunEvent` has accepted. */
export function applyEvent(state: ChatStreamState, frame: RunEventFrame): ChatStreamState {
  switch (frame.type) {
    case "TEXT_DELTA":
      return applyTextDelta(state, frame.delta, frame.position);
    case "TOOL_RESULT":
      return applyToolResult(state, frame.result);
    case "HEADER_MESSAGE":
      return applyHeaderMessage(state, frame.messageId, frame.header);
    case "TASK_PROGRESS":
      return applyTaskProgress(state, frame.task, frame.completedCount, frame.totalCount, frame.eventSeq);
    case "STATUS_UPDATE":
      return applyStatusUpdate(state, frame.messageId, frame.status, frame.eventSeq);
    case "INTERACTION_REQUEST": {
      const { messageId, interaction } = frame;
      // A question that was already answered must not open again when its event is delivered once
      // more.
      if (state.answeredInteractions[interaction.interactionId]) return state;
      return { ...state, pendingInteraction: { messageId, interaction }, currentMessageId: messageId };
    }
    // Suggested prompts and titles are not part of the run state. They are written to the cached
    // chats.
    default:
      return state;
  }
}

/** `position` counts deltas, not characters. A delta that arrives early waits for the ones before it. */
export function applyTextDelta(state: ChatStreamState, delta: string, position: number): ChatStreamState {
  // A position below `lastReceivedPosition` is already in the text, and one in the buffer is
  // already waiting, so both are repeats.
  if (position < state.lastReceivedPosition || position in state.pendingTextDeltas) return state;
  return drainTextDeltas({
    ...state,
    pendingTextDeltas: { ...state.pendingTextDeltas, [position]: delta },
  });
}

/**
 * `lastReceivedPosition` is the next position to append. If it is 3 while 3, 4 and 6 wait, then 3
 * and 4 are appended, it becomes 5, and 6 stays in the buffer.
 */
export function drainTextDeltas(state: ChatStreamState): ChatStreamState {
  const pendingTextDeltas = { ...state.pendingTextDeltas };
  let { partialText, lastReceivedPosition } = state;
  while (lastReceivedPosition in pendingTextDeltas) {
    partialText += pendingTextDeltas[lastReceivedPosition];
    delete pendingTextDeltas[lastReceivedPosition];
    lastReceivedPosition += 1;
  }
  return { ...state, partialText, lastReceivedPosition, pendingTextDeltas };
}

export function getToolResultKey({ toolName, cardType, result }: ToolResultEntry): string {
  const id = typeof result === "object" && result !== null && "id" in result ? String(result.id) : "";
  // The whole result is part of the key, so two results with the same id but different content are
  // both kept.
  return `${toolName}:${cardType}:${id}:${JSON.stringify(result)}`;
}

export function applyToolResult(state: ChatStreamState, result: ToolResultEntry): ChatStreamState {
  const key = getToolResultKey(result);
  if (state.toolResults.some((known) => getToolResultKey(known) === key)) return state;
  return { ...state, toolResults: [...state.toolResults, result] };
}

export const applyHeaderMessage = (
  state: ChatStreamState,
  currentMessageId: number,
  headerMessage: string,
): ChatStreamState => ({ ...state, headerMessage, currentMessageId });

/** Whether the entity (a task, the counts or the status) already reflects this event or a newer one. */
export const isStale = (state: ChatStreamState, entity: string, eventSeq: number | undefined) =>
  eventSeq != null && (state.entitySeqs[entity] ?? -1) >= eventSeq;

export function changeEntity(
  state: ChatStreamState,
  entity: string,
  eventSeq: number | undefined,
  fields: Partial<ChatStreamState>,
): ChatStreamState {
  // An event without a number is always applied and leaves the recorded number as it was. Number 0
  // still counts as new for an entity that has none.
  if (isStale(state, entity, eventSeq)) return state;
  const entitySeqs = eventSeq == null ? state.entitySeqs : { ...state.entitySeqs, [entity]: eventSeq };
  return { ...state, ...fields, entitySeqs };
}

export const taskEntity = ({ ordinal }: ChatTask) => `task:${ordinal}`;

export function mergeTask(tasks: ChatTask[], task: ChatTask): ChatTask[] {
  // The ordinal is tried first because `taskEntity` also identifies tasks by it. The id finds a
  // task whose ordinal has changed.
  const known =
    tasks.find(({ ordinal }) => ordinal === task.ordinal) ?? tasks.find(({ id }) => id === task.id);
  const others = tasks.filter((other) => other !== known);
  return [...others, { ...known, ...task }].sort((a, b) => a.ordinal - b.ordinal);
}

export function applyTaskProgress(
  state: ChatStreamState,
  task: ChatTask,
  completedTaskCount: number,
  totalTaskCount: number,
  eventSeq?: number,
): ChatStreamState {
  const plannedTasks = mergeTask(state.plannedTasks, task);
  // Each part is checked on its own. If event 7 for task 1 arrives after event 8 for task 2, task
  // 1 is still updated, but the counts and the status stay as event 8 left them.
  const withTask = changeEntity(state, taskEntity(task), eventSeq, { plannedTasks });
  const withCounts = changeEntity(withTask, "counts", eventSeq, { completedTaskCount, totalTaskCount });
  return changeEntity(withCounts, "status", eventSeq, { messageStatus: "EXECUTING" });
}

export const applyStatusUpdate = (
  state: ChatStreamState,
  currentMessageId: number,
  messageStatus: string,
  eventSeq?: number,
): ChatStreamState => changeEntity(state, "status", eventSeq, { messageStatus, currentMessageId });
