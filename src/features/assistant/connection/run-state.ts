import type { ToolResultEntry } from "@/domain/assistant/card-data";
import type { ChatMessage } from "@/domain/assistant/chat-records";
import type { ChatTask } from "@/domain/assistant/chat-task";
import type { SendFrame } from "@/domain/assistant/frames";
import type { ChatInteraction, InteractionAnswer } from "@/domain/assistant/interaction";

export type PendingInteraction = { messageId: number; interaction: ChatInteraction };

/** A message, or the user's answer to a question, that the server has not confirmed yet. */
export type PendingSend = {
  clientMessageId: string;
  payload: SendFrame;
  createdAt: number;
  lastSentAt: number;
  attempts: number;
};

/** After this time, a message or answer that is still unconfirmed counts as failed, and only the user can resend it. */
export const SEND_LIFETIME_MS = 45_000;

/** The assistant's answer while it is being streamed, with the progress of its tasks. */
type StreamFields = {
  partialText: string;
  /** Text deltas that cannot be shown yet, because an earlier one is still missing. By position. */
  pendingTextDeltas: Record<number, string>;
  toolResults: ToolResultEntry[];
  messageStatus: string | null;
  headerMessage: string | null;
  /** Sorted by `ordinal`. */
  plannedTasks: ChatTask[];
  completedTaskCount: number;
  totalTaskCount: number;
};

export type LiveRunState = StreamFields & {
  currentRunId: string | null;
  /** All events up to this number have been received, or given up as lost. */
  lastEventSeq: number;
  /** Numbers of the events received after a gap, in ascending order. */
  seenEventSeqs: number[];
  /**
   * The number of the last event that changed each entity (a task, the counts or the status). Older events are ignored.
   */
  entitySeqs: Record<string, number>;
  /** The position of the next expected text delta. */
  lastReceivedPosition: number;
  currentMessageId: number | null;
  pendingInteraction: PendingInteraction | null;
};

export type ChatStreamState = LiveRunState & {
  messages: ChatMessage[];
  streamSessionId: string | null;
  isStreaming: boolean;
  /** The state was restored from storage in the middle of a run, so the server has to resend the whole run. */
  restored: boolean;
  lastActivityAt: number;
  stopRequestedAt: number | null;
  pendingSend: PendingSend | null;
  error: string | null;
  answeredInteractions: Record<string, InteractionAnswer>;
  interactionErrors: Record<string, string>;
};

const emptyStreamFields = (): StreamFields => ({
  partialText: "",
  pendingTextDeltas: {},
  toolResults: [],
  messageStatus: null,
  headerMessage: null,
  plannedTasks: [],
  completedTaskCount: 0,
  totalTaskCount: 0,
});

export const createLiveRunState = (runId: string | null = null): LiveRunState => ({
  ...emptyStreamFields(),
  currentRunId: runId,
  lastEventSeq: 0,
  seenEventSeqs: [],
  entitySeqs: {},
  lastReceivedPosition: 0,
  currentMessageId: null,
  pendingInteraction: null,
});

export const createDefaultChatState = (): ChatStreamState => ({
  ...createLiveRunState(),
  messages: [],
  streamSessionId: null,
  isStreaming: false,
  restored: false,
  lastActivityAt: 0,
  stopRequestedAt: null,
  pendingSend: null,
  error: null,
  answeredInteractions: {},
  interactionErrors: {},
});

/** Clears the live answer, but keeps an open question and the record of received events. */
export const resetStreamFields = (state: ChatStreamState): ChatStreamState => ({
  ...state,
  ...emptyStreamFields(),
});
