import type { ChatSummary } from "@/domain/assistant/chat-records";

/** The statuses in which the assistant is still working or waiting for the user. */
export const LIVE_ACTIVITY_STATUSES = [
  "ACCEPTED",
  "THINKING",
  "PLANNING",
  "EXECUTING",
  "GENERATING",
  "AWAITING_INPUT",
];

const STATUS_LABELS: Record<string, string> = {
  AWAITING_INPUT: "منتظر پاسخ شما",
  ACCEPTED: "در صف انجام",
  EXECUTING: "در حال انجام کار",
  GENERATING: "در حال نوشتن پاسخ",
  FAILED: "نیاز به بررسی",
  CANCELLED: "متوقف شده",
};
const AT_WORK = "در حال بررسی درخواست";
const NO_PREVIEW = "برای ادامه گفتگو بزنید";
const MOST_RECENT = 6;

export const NEW_CHAT_TITLE = "گفتگوی جدید";

export const titleOf = ({ title }: Pick<ChatSummary, "title">) => title?.trim() || NEW_CHAT_TITLE;

export const activityTimeOf = ({ activity, updatedAt }: ChatSummary) => activity?.updatedAt ?? updatedAt;

export const isConversationActive = ({ activity }: Pick<ChatSummary, "activity">) =>
  LIVE_ACTIVITY_STATUSES.includes(activity?.status ?? "");

/** Sorts by latest activity, newest first, and leaves out archived and deleted chats. */
export function getConversationList(chats: readonly ChatSummary[]): ChatSummary[] {
  const timeOf = (chat: ChatSummary) => Date.parse(activityTimeOf(chat)) || 0;
  return chats
    .filter(({ archivedAt, deletedAt }) => !archivedAt && !deletedAt)
    .sort((one, other) => timeOf(other) - timeOf(one));
}

export function getConversationSections(chats: readonly ChatSummary[]) {
  const list = getConversationList(chats);
  return {
    active: list.filter(isConversationActive),
    recent: list.filter((chat) => !isConversationActive(chat)).slice(0, MOST_RECENT),
  };
}

export const getConversationStatus = ({ activity }: Pick<ChatSummary, "activity">) =>
  STATUS_LABELS[activity?.status ?? ""] ?? AT_WORK;

/** Returns the text below a chat's title, as one line without Markdown and HTML. */
export function getConversationPreview(chat: Pick<ChatSummary, "activity">): string {
  const { headerMessage, preview } = chat.activity ?? {};
  const source = (isConversationActive(chat) && headerMessage) || preview || "";
  const plain = source
    .replace(/!?\[([^\]]*)\]\([^)]*\)/g, "$1")
    .replace(/<[^>]*>/g, "")
    .replace(/[#*_`>|]/g, "")
    .replace(/\s+/g, " ")
    .trim();
  return plain || NO_PREVIEW;
}
