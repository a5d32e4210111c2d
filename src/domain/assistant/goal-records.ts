import type { ChatBlock } from "./chat-block";
import type { ChatMessage } from "./chat-records";

/** The progress of a guided chat. */
export type GoalSnapshot = {
  chatId: number;
  /** The step in progress has the status "current". Once all steps are done, none has it. */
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

/**
 * The response to an answer in a guided chat, or to skipping its remaining steps. `published`: the answer put the
 * shop's website online.
 */
export type GoalChatResult = Omit<GoalChatUpdate, "chatId"> & { published?: boolean };

export type GoalSuggestion = { code: string; title: string; description: string };
