import type { ChatTask } from "@/domain/assistant/chat-task";

/** The stored steps of a run, in order. What came out of each is asked for when somebody looks. */
export const finishedTasks = (tasks: readonly ChatTask[] | null | undefined): ChatTask[] =>
  [...(tasks ?? [])]
    .sort((a, b) => a.ordinal - b.ordinal)
    .map(({ id, taskName, toolName, status, ordinal, error, duration, perceivedDuration }) => ({
      id,
      taskName,
      toolName,
      status,
      ordinal,
      error: error || undefined,
      duration: duration || undefined,
      perceivedDuration: perceivedDuration || undefined,
    }));
