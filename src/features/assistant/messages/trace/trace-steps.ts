import type { ChatTask } from "@/domain/assistant/chat-task";
import { type ChatTaskGroup, groupChatTasks } from "@/domain/assistant/task-groups";
import { taskLabel } from "./task-label";

export type TraceState = "running" | "done" | "failed";
export type ShownStep = ChatTaskGroup & { status: string };

/** The steps as they are drawn. Whoever may look into them sees each; others see those that read alike as one. */
export function shownSteps(tasks: readonly ChatTask[], state: TraceState, isInspector: boolean): ShownStep[] {
  const groups = isInspector ? tasks.map((task) => ({ task, count: 1 })) : groupChatTasks(tasks, taskLabel);
  const steps = groups.map((group) => ({ ...group, status: group.task.status }));
  // Something is under way in a running trace, also between two steps.
  if (state === "running" && !steps.some(({ status }) => status === "IN_PROGRESS")) {
    const next = steps.find(({ status }) => status === "PENDING");
    if (next) next.status = "IN_PROGRESS";
  }
  return steps;
}

const hasOutput = ({ response }: ChatTask) => response !== undefined && response !== null;

export const canFetchOutput = (task: ChatTask, chatId?: string): chatId is string =>
  Boolean(chatId) && task.id > 0 && !hasOutput(task) && task.status === "DONE";

/** Whether a step has something to show to those who may look into it. */
export const canOpenStep = (task: ChatTask, chatId?: string): boolean =>
  !isDefaultTask(task) && (hasOutput(task) || Boolean(task.error) || canFetchOutput(task, chatId));

function isDefaultTask({ taskName = "", toolName = "" }: ChatTask): boolean {
  return /^default$|پیش[\u200c ]فرض/i.test(taskName) || /^default(?:_task)?$/i.test(toolName);
}
