import type { ChatTask } from "@/domain/assistant/chat-task";
import { STEP_LABEL_FALLBACK, taskLabel } from "../trace/task-label";

export type LiveRun = {
  /** A message is being sent, or the answer to it is being written. */
  active?: boolean;
  errorText?: string | null;
  messageStatus?: string | null;
  headerMessage?: string | null;
  plannedTasks?: readonly ChatTask[];
};

const STREAM_STATUS_LABELS = new Map([
  ["THINKING", "در حال بررسی درخواست"],
  ["EXECUTING", "در حال انجام کار"],
  ["GENERATING", "در حال نوشتن پاسخ"],
]);
const STREAM_FAILURE_TITLE = "عملیات ناموفق بود";

const MARKUP = ["CardData", "TableData", "CardUtils"];
const BLOCKS = MARKUP.map((tag) => new RegExp(`<${tag}>[\\s\\S]*?</${tag}>`, "gi"));
const TAGS = new RegExp(`</?(?:${MARKUP.join("|")})>`, "gi");

/**
 * Removes card and table markup from a text that is still being written. Of a block without its closing tag, only the
 * opening tag is removed, so the block's content is shown until the closing tag arrives.
 */
export const cleanPartialText = (text: string): string =>
  BLOCKS.reduce((rest, block) => rest.replace(block, ""), text)
    .replace(TAGS, "")
    .trim();

/** Returns the state and title of the trace below a live reply, or null if no trace is shown. */
export function liveTrace(
  run: LiveRun,
  hasText: boolean,
): { state: "running" | "failed"; title: string } | null {
  const { active = false, errorText, messageStatus } = run;
  if (errorText || messageStatus === "FAILED") {
    return { state: "failed", title: errorText || STREAM_FAILURE_TITLE };
  }
  const isWorking =
    messageStatus === "THINKING" ||
    messageStatus === "EXECUTING" ||
    (!hasText && (messageStatus === "GENERATING" || (active && !messageStatus)));
  return isWorking ? { state: "running", title: titleOf(run) } : null;
}

function titleOf({ messageStatus, headerMessage, plannedTasks = [] }: LiveRun): string {
  const step = plannedTasks.find(({ status }) => status === "IN_PROGRESS" || status === "PENDING");
  const label = step && taskLabel(step);
  if (label && label !== STEP_LABEL_FALLBACK) return label;
  return headerMessage || (STREAM_STATUS_LABELS.get(messageStatus ?? "") ?? "در حال بررسی درخواست");
}
