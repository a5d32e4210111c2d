import type { ToolResultEntry } from "@/domain/assistant/card-data";
import type { ChatMessage } from "@/domain/assistant/chat-records";
import type { ChatTask } from "@/domain/assistant/chat-task";
import type { SendFrame } from "@/domain/assistant/frames";
import type { ChatInteraction, InteractionAnswer } from "@/domain/assistant/interaction";

export type PendingInteraction = { messageId: number; interaction: ChatInteraction };

/** A message or answer that the server has not taken yet. */
export type PendingSend = {
  clientMessageId: string;
  payload: SendFrame;
  createdAt: number;
  lastSentAt: number;
  attempts: number;
};

/** So long a message or answer is sent again by itself. */
export const SEND_LIFETIME_MS = 45_000;

/** What of a run can be shown. */
type StreamFields = {
  partialText: string;
  /** Pieces of text that came before the ones that precede them, by position. */
  pendingTextDeltas: Record<number, string>;
  toolResults: ToolResultEntry[];
  messageStatus: string | null;
  headerMessage: string | null;
  /** By their `ordinal`. */
  plannedTasks: ChatTask[];
  completedTaskCount: number;
  totalTaskCount: number;
};

export type LiveRunState = StreamFields & {
  currentRunId: string | null;
  /** Every event up to this number has been let in. */
  lastEventSeq: number;
  /** Numbers above a gap, lowest first. */
  seenEventSeqs: number[];
  /** The event that last changed a task, the counts or the status: an older one must not undo it. */
  entitySeqs: Record<string, number>;
  /** Where the next piece of text belongs. */
  lastReceivedPosition: number;
  currentMessageId: number | null;
  pendingInteraction: PendingInteraction | null;
};

export type ChatStreamState = LiveRunState & {
  messages: ChatMessage[];
  streamSessionId: string | null;
  isStreaming: boolean;
  /** Came back from storage in the middle of a run: the whole run has to be asked for again. */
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

/** Takes the run off the screen; where it stands in its events is kept. */
export const resetStreamFields = (state: ChatStreamState): ChatStreamState => ({
  ...state,
  ...emptyStreamFields(),
});
