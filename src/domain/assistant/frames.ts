import type { ToolResultEntry } from "./card-data";
import type { ChatMessage } from "./chat-records";
import type { ChatTask } from "./chat-task";
import type { GoalChatUpdate } from "./goal-records";
import type { ChatInteraction, InteractionAnswer } from "./interaction";

/** The run (one reply of the assistant) that an event belongs to, and the event's number in that run, from 1. */
export type RunAddress = {
  chatId?: number | null;
  runId?: string;
  sessionId?: string;
  eventSeq?: number;
};

/** The server's snapshot of a run, sent when a client reconnects to the run or resends the message that started it. */
export type ReconnectSession = {
  runId?: string;
  runPhase?: string;
  messageStatus?: string;
  /** The number of the last event that the snapshot includes. */
  lastSeq?: number;
  /** Whether `partialContent` is the whole text so far. */
  complete?: boolean;
  /** The number of text deltas in `partialContent`, and so the `position` of the next one. */
  lastPosition: number;
  partialContent: string;
  toolResults?: ToolResultEntry[];
  plannedTasks?: ChatTask[];
  completedTaskCount?: number;
  totalTaskCount?: number;
  currentMessageId?: number;
  headerMessage?: string;
  pendingInteraction?: ChatInteraction;
};

type Final = { userMessage?: ChatMessage; aiMessage?: ChatMessage };

/** The frames that the service sends, by `type`. */
export type ServerFrames = {
  CONNECTED: { clientId: string };
  PONG: object;
  STREAM_START: RunAddress & { clientMessageId?: string };
  TEXT_DELTA: RunAddress & { delta: string; position: number };
  TOOL_RESULT: RunAddress & { result: ToolResultEntry };
  HEADER_MESSAGE: RunAddress & { messageId: number; header: string };
  TASK_PROGRESS: RunAddress & { task: ChatTask; completedCount: number; totalCount: number };
  STATUS_UPDATE: RunAddress & { messageId: number; status: string };
  INTERACTION_REQUEST: RunAddress & { messageId: number; interaction: ChatInteraction };
  STREAM_END: RunAddress & Final;
  STREAM_ERROR: RunAddress & Final & { code?: string; error: string; clientMessageId?: string };
  RECONNECTED: RunAddress & { session: ReconnectSession };
  SUGGESTED_PROMPTS: RunAddress & { chatId: number; messageId: number; suggestedPrompts: unknown[] };
  CHAT_TITLE_UPDATE: RunAddress & { chatId: number; title: string };
  GOAL_CHAT_EVENT: GoalChatUpdate;
  NOTIFICATION_NEW: object;
  /** Events of the customer inbox. */
  CONVERSATION_EVENTS: { events: unknown[] };
};

export type ServerFrameType = keyof ServerFrames;
export type ServerFrame<T extends ServerFrameType = ServerFrameType> = {
  [K in T]: { type: K } & ServerFrames[K];
}[T];

export type SendMessageFrame = {
  type: "SEND_MESSAGE";
  chatId: number;
  content: string;
  assetIds?: string[];
  clientMessageId: string;
};

export type InteractionResponseFrame = {
  type: "INTERACTION_RESPONSE";
  chatId: number;
  messageId: number;
  interactionId: string;
  answer: InteractionAnswer;
  clientMessageId: string;
};

/** Frames that are sent again if the service does not confirm them. */
export type SendFrame = SendMessageFrame | InteractionResponseFrame;

export type ClientFrame =
  | SendFrame
  | {
      type: "RESUME_STREAM";
      runId?: string;
      chatId?: number;
      sessionId?: string;
      lastSeq?: number;
      lastPosition?: number;
    }
  | { type: "CANCEL_STREAM"; sessionId?: string; runId?: string }
  | { type: "PING" }
  /** The customer conversation on screen, or null for none. */
  | { type: "CONVERSATION_VIEWING"; conversationId: number | null };
