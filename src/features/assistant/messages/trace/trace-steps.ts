import type { ChatTask } from "@/domain/assistant/chat-task";
import { type ChatTaskGroup, groupChatTasks } from "@/domain/assistant/task-groups";
import { taskLabel } from "./task-label";

export type TraceState = "running" | "done" | "failed";
export type ShownStep = ChatTaskGroup & { status: string };

/** Returns the steps to show. Unless the user may inspect them, steps with the same label are combined into one. */
export function shownSteps(tasks: readonly ChatTask[], state: TraceState, isInspector: boolean): ShownStep[] {
  const groups = isInspector ? tasks.map((task) => ({ task, count: 1 })) : groupChatTasks(tasks, taskLabel);
  const steps = groups.map((group) => ({ ...group, status: group.task.status }));
  // Between two steps, no step is in progress. A running trace then shows the next pending step as in progress.
  if (state === "running" && !steps.some(({ status }) => status === "IN_PROGRESS")) {
    const next = steps.find(({ status }) => status === "PENDING");
    if (next) next.status = "IN_PROGRESS";
  }
  return steps;
}

const hasOutput = ({ response }: ChatTask) => response !== undefined && response !== null;

export const canFetchOutput = (task: ChatTask, chatId?: string): chatId is string =>
  Boolean(chatId) && task.id > 0 && !hasOutput(task) && task.status === "DONE";

/** Whether users who may inspect steps can open this one for its output or error. Never true for "default" steps. */
export const canOpenStep = (task: ChatTask, chatId?: string): boolean =>
  !isDefaultTask(task) && (hasOutput(task) || Boolean(task.error) || canFetchOutput(task, chatId));

function isDefaultTask({ taskName = "", toolName = "" }: ChatTask): boolean {
  return /^default$|پیش[\u200c ]فرض/i.test(taskName) || /^default(?:_task)?$/i.test(toolName);
}
