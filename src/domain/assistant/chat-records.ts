import type { MessageAsset, VoiceRecord } from "./asset";
import type { ToolResultEntry } from "./card-data";
import type { ChatBlock } from "./chat-block";
import type { ChatTask } from "./chat-task";
import type { ChatInteraction } from "./interaction";

export const MessageRole = { USER: "USER", AI: "AI" } as const;
export type MessageRole = (typeof MessageRole)[keyof typeof MessageRole];

/** The state of a chat's latest run. */
export type ChatActivity = {
  status: string;
  updatedAt?: string;
  preview?: string;
  headerMessage?: string;
};

export type ChatSummary = {
  id: number;
  title?: string | null;
  createdAt: string;
  updatedAt: string;
  archivedAt?: string | null;
  deletedAt?: string | null;
  activity?: ChatActivity | null;
};

export type MessageMetadata = {
  interaction?: ChatInteraction;
  skills?: { outputs?: { suggestedPrompts?: unknown; [name: string]: unknown }; [name: string]: unknown };
  [name: string]: unknown;
};

export type ChatMessage = {
  /** A message that is still on its way has the time it was made, in milliseconds. */
  id: number;
  role: MessageRole;
  content: string;
  chatId: number;
  createdAt: string;
  docIds: unknown[];
  iteration: number;
  hasErrored: boolean;
  status?: string | null;
  stoppedByUser: boolean;
  tokenCount: number;
  assets: MessageAsset[];
  voiceId?: unknown;
  voice?: VoiceRecord | null;
  /** The voice message on its way that a local message stands for. */
  localVoiceSendId?: string;
  headerMessage?: string | null;
  tasks?: ChatTask[] | null;
  cardUtils?: ToolResultEntry[] | null;
  /** The server sends it as a record or as its JSON text. */
  metadata?: string | MessageMetadata | null;
  blocks?: ChatBlock[] | null;
};

/** Messages stand in the order of the conversation. */
export type ChatDetail = ChatSummary & { messages: ChatMessage[] };
