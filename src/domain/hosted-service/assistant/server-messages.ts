/*
 * Recognises messages from the chat server by their `type` and narrows unknown values to the
 * matching frame type. Only `type` is checked, so the other fields of a frame are taken on trust
 * from the type declaration.
 */
import type { ServerFrame, ServerFrameType } from "@/domain/assistant/frames";

export const CHAT_WS_PROTOCOL_VERSION = 1;

/**
 * `satisfies` rejects a name that is not a frame type, but does not report one that is absent from
 * this list.
 */
const SERVER_MESSAGE_TYPES = new Set<unknown>([
  "CONNECTED",
  "PONG",
  "STREAM_START",
  "TEXT_DELTA",
  "TOOL_RESULT",
  "STREAM_END",
  "STREAM_ERROR",
  "RECONNECTED",
  "HEADER_MESSAGE",
  "TASK_PROGRESS",
  "CHAT_TITLE_UPDATE",
  "STATUS_UPDATE",
  "INTERACTION_REQUEST",
  "NOTIFICATION_NEW",
  "CONVERSATION_EVENTS",
  "GOAL_CHAT_EVENT",
] satisfies ServerFrameType[]);

/**
 * Returns undefined for null, primitives and objects without a `type`, so the guards can take any
 * value without throwing.
 */
const typeOf = (value: unknown): unknown =>
  typeof value === "object" && value !== null && "type" in value ? value.type : undefined;

export const isServerMessage = (value: unknown): value is ServerFrame =>
  SERVER_MESSAGE_TYPES.has(typeOf(value));

const isOfType =
  <T extends ServerFrameType>(type: T) =>
  (value: unknown): value is ServerFrame<T> =>
    typeOf(value) === type;

export const isTextDelta = isOfType("TEXT_DELTA");
export const isToolResult = isOfType("TOOL_RESULT");
export const isStreamEnd = isOfType("STREAM_END");
export const isStreamError = isOfType("STREAM_ERROR");
export const isHeaderMessage = isOfType("HEADER_MESSAGE");
export const isTaskProgress = isOfType("TASK_PROGRESS");
export const isChatTitleUpdate = isOfType("CHAT_TITLE_UPDATE");
export const isStatusUpdate = isOfType("STATUS_UPDATE");
export const isInteractionRequest = isOfType("INTERACTION_REQUEST");
