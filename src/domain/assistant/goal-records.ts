import type { ChatBlock } from "./chat-block";
import type { ChatMessage } from "./chat-records";

/** How far a guided chat is. */
export type GoalSnapshot = {
  chatId: number;
  /** One of them has the status "current". */
  steps: { code: string; title: string; status: string }[];
  total: number;
  done: number;
  currentStep: string;
};

/** What an answer or another event changed in a guided chat. */
export type GoalChatUpdate = {
  chatId: number;
  messages: ChatMessage[];
  updated: { messageId: number; block: ChatBlock }[];
  snapshot: GoalSnapshot;
};

/** The reply to an answer; `published` says that the shop's site went online with it. */
export type GoalChatResult = Omit<GoalChatUpdate, "chatId"> & { published?: boolean };

export type GoalSuggestion = { code: string; title: string; description: string };
