import type { ChatTask } from "./chat-task";

export type ChatTaskGroup = { task: ChatTask; count: number };

/** The status of a group is the first in this list that any of its steps has. */
const STATUS_ORDER = ["FAILED", "IN_PROGRESS", "PENDING", "DONE"];

/** Groups the steps that have the same key. Each group takes the place of its first step. */
export function groupChatTasks(
  tasks: readonly ChatTask[],
  keyOf: (task: ChatTask) => string,
): ChatTaskGroup[] {
  const groups = new Map<string, [ChatTask, ...ChatTask[]]>();
  for (const task of tasks) {
    const group = groups.get(keyOf(task));
    if (group) group.push(task);
    else groups.set(keyOf(task), [task]);
  }
  return [...groups.values()].map((group) => ({ task: merge(group), count: group.length }));
}

function merge(group: readonly [ChatTask, ...ChatTask[]]): ChatTask {
  const [first] = group;
  if (group.length === 1) return first;
  return {
    ...first,
    status: STATUS_ORDER.find((status) => group.some((task) => task.status === status)) ?? first.status,
    duration: sum(group.map(({ duration }) => duration)),
    perceivedDuration: sum(group.map(({ perceivedDuration }) => perceivedDuration)),
    error: group.find(({ error }) => error)?.error ?? first.error,
  };
}

function sum(durations: readonly (number | undefined)[]): number | undefined {
  const known = durations.filter((duration) => typeof duration === "number");
  return known.length > 0 ? known.reduce((total, duration) => total + duration, 0) : undefined;
}
