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
  /** For a message that the server has not stored yet: the time when it was written, in milliseconds. */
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
  /** Only for a voice message that the server has not stored yet: the app's own id for it. */
  localVoiceSendId?: string;
  headerMessage?: string | null;
  tasks?: ChatTask[] | null;
  cardUtils?: ToolResultEntry[] | null;
  /** The server sends either an object or its JSON text. */
  metadata?: string | MessageMetadata | null;
  blocks?: ChatBlock[] | null;
};

/** The messages are in chronological order. */
export type ChatDetail = ChatSummary & { messages: ChatMessage[] };
