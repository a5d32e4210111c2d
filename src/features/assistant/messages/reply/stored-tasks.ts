import type { ChatTask } from "@/domain/assistant/chat-task";

/** Returns the stored steps of a run in order, without their outputs, which are fetched when the user opens a step. */
export const storedTasks = (tasks: readonly ChatTask[] | null | undefined): ChatTask[] =>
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
