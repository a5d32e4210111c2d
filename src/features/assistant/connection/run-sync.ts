import type { QueryClient } from "@tanstack/react-query";
import { getUserFacingErrorMessage } from "@/core/errors";
import { chatWebSocket } from "@/core/live/chat-web-socket";
import { whenRestored } from "@/core/storage";
import type { ServerFrame, ServerFrameType } from "@/domain/assistant/frames";
import type { GoalChatUpdate } from "@/domain/assistant/goal-records";
import { showFailure } from "@/ui/toast";
import { refreshShop } from "../chats/refresh-shop";
import { applyGoalChatUpdate } from "../goals/apply-goal-chat-update";
import { chatCache } from "./chat-cache";
import { ANSWER_NOT_SENT, giveUpSend, MESSAGE_NOT_SENT, QUESTION_CLOSED, sendAgain } from "./pending-sends";
import { reportOutcome } from "./run-outcomes";
import { SEND_LIFETIME_MS } from "./run-state";
import { useChatStreamStore } from "./stream-store";

const WATCHDOG_MS = 5000;
const SEND_PAUSE_MS = 10_000;
const MAX_SENDS = 3;
const SILENCE_MS = 30_000;
const SILENCE_AFTER_STOP_MS = 20_000;

const INCOMPLETE_ANSWER = "پاسخ کامل دریافت نشد";
const STOPPED_ON_REQUEST = "درخواست متوقف شد.";

const FOLLOWED = [
  "STREAM_START",
  "STREAM_END",
  "STREAM_ERROR",
  "RECONNECTED",
  "SUGGESTED_PROMPTS",
  "CHAT_TITLE_UPDATE",
  "GOAL_CHAT_EVENT",
  "TEXT_DELTA",
  "TOOL_RESULT",
  "HEADER_MESSAGE",
  "TASK_PROGRESS",
  "STATUS_UPDATE",
  "INTERACTION_REQUEST",
] as const satisfies ServerFrameType[];

type RunFrame = ServerFrame<(typeof FOLLOWED)[number]>;

export type ChatRunSync = {
  handleMessage: (frame: RunFrame) => void;
  /**
   * Called after each new connection: resends unconfirmed messages and answers, requests the missed parts of runs, and
   * refetches the chat on screen.
   */
  recover: () => void;
  /**
   * Called periodically: reconnects if a run or send is in progress, resends or gives up unconfirmed messages and
   * answers, and resumes runs from which no event has arrived for a while.
   */
  watchdog: () => void;
  applyGoalUpdate: (update: GoalChatUpdate) => void;
};

const runs = useChatStreamStore.getState;
const allChats = () => Object.entries(runs().chats).map(([id, chat]) => ({ chatId: Number(id), chat }));

/** Returns handlers that keep the live state of the runs and the cached chats up to date. */
export function createChatRunSync(queryClient: QueryClient): ChatRunSync {
  const cache = chatCache(queryClient);
  const applyGoalUpdate = (update: GoalChatUpdate) => applyGoalChatUpdate(queryClient, update);

  /**
   * Stops resending the pending message or answer, and shows the error. Returns false if nothing is pending, or if the
   * error is about another message. An error without a message id counts as one about the pending message, unless
   * `isStrict` is set.
   */
  const failPendingSend = (
    chatId: number,
    { clientMessageId, code }: ServerFrame<"STREAM_ERROR">,
    text: string,
    isStrict = false,
  ): boolean => {
    const send = runs().getChatState(chatId)?.pendingSend;
    if (!send) return false;
    if ((clientMessageId || isStrict) && clientMessageId !== send.clientMessageId) return false;
    runs().settleSend(chatId, send.clientMessageId);
    if (send.payload.type === "INTERACTION_RESPONSE") {
      // The question is already shown as answered. Undo that, and refetch the server's version.
      const isClosed = code === "INTERACTION_GONE";
      runs().setInteractionError(
        chatId,
        send.payload.interactionId,
        isClosed ? QUESTION_CLOSED : ANSWER_NOT_SENT,
      );
      cache.refetchChat(chatId);
    }
    showFailure(text);
    reportOutcome({ type: "failed", chatId, error: text });
    return true;
  };

  const hasWorked = (chatId: number, tasks: readonly unknown[] | null | undefined) =>
    Boolean(tasks?.length || runs().getChatState(chatId)?.plannedTasks.length);

  const endRun = (chatId: number, frame: ServerFrame<"STREAM_END">) => {
    const { userMessage, aiMessage } = frame;
    const mayHaveChanged = hasWorked(chatId, aiMessage?.tasks);
    cache.mergeMessages(chatId, [userMessage, aiMessage]);
    const wasActive = runs().completeStream(chatId, frame, userMessage, aiMessage);
    if (!userMessage && !aiMessage) cache.refetchChat(chatId);
    if (wasActive && mayHaveChanged) refreshShop();
    if (wasActive) reportOutcome({ type: "completed", chatId, userMessage, aiMessage });
  };

  const failRun = (chatId: number, frame: ServerFrame<"STREAM_ERROR">) => {
    const { userMessage, aiMessage } = frame;
    cache.mergeMessages(chatId, [userMessage, aiMessage]);
    const mayHaveChanged = hasWorked(chatId, aiMessage?.tasks);
    const wasStopped = frame.error === STOPPED_ON_REQUEST || aiMessage?.stoppedByUser;
    const error = wasStopped ? null : getUserFacingErrorMessage(frame.error, INCOMPLETE_ANSWER);
    const wasActive = aiMessage
      ? runs().completeStream(chatId, frame, userMessage, aiMessage)
      : runs().errorStream(chatId, frame, error);
    if (!userMessage || !aiMessage) cache.refetchChat(chatId);
    if (wasActive && mayHaveChanged) refreshShop();
    if (wasActive) reportOutcome({ type: "failed", chatId, error });
  };

  const handleError = (chatId: number, frame: ServerFrame<"STREAM_ERROR">) => {
    const { code, error, runId, userMessage, aiMessage, eventSeq } = frame;
    const chat = runs().getChatState(chatId);
    if (code === "RUN_CONFLICT") {
      failPendingSend(chatId, frame, error);
      if (runId && runId !== chat?.currentRunId) chatWebSocket.resumeRunById(runId);
    } else if (code === "INTERACTION_GONE") {
      failPendingSend(chatId, frame, error);
      cache.refetchChat(chatId);
    } else if (code === "RUN_NOT_FOUND") {
      if (failPendingSend(chatId, frame, MESSAGE_NOT_SENT, true)) return;
      if (runs().errorStream(chatId, frame, null)) cache.refetchChat(chatId);
    } else if (runId && chat?.currentRunId && runId !== chat.currentRunId) {
      cache.mergeMessages(chatId, [userMessage, aiMessage]);
    } else if (!runId && !chat?.isStreaming) {
      failPendingSend(chatId, frame, getUserFacingErrorMessage(error, MESSAGE_NOT_SENT));
    } else if (!chat?.stopRequestedAt || aiMessage || eventSeq != null) {
      failRun(chatId, frame);
    }
    // Any other error only confirms that the run is being stopped: the event that ends it is still to come.
  };

  const resumeChat = (chatId: number, frame: ServerFrame<"RECONNECTED">) => {
    const mayHaveChanged = hasWorked(chatId, frame.session.plannedTasks);
    const { terminal, ended } = runs().applyReconnectState(chatId, frame);
    if (terminal) cache.refetchChat(chatId);
    if (ended && mayHaveChanged) refreshShop();
    if (ended) reportOutcome({ type: "completed", chatId });
  };

  const handleMessage = (frame: RunFrame) => {
    if (frame.type === "GOAL_CHAT_EVENT") return applyGoalUpdate(frame);
    const chatId = findChatId(frame);
    if (chatId === null) return;
    switch (frame.type) {
      case "STREAM_START":
        return runs().startStream(chatId, frame);
      case "STREAM_END":
        return endRun(chatId, frame);
      case "STREAM_ERROR":
        return handleError(chatId, frame);
      case "RECONNECTED":
        return resumeChat(chatId, frame);
      case "SUGGESTED_PROMPTS":
        runs().applyRunEvent(chatId, frame);
        return cache.setSuggestedPrompts(frame);
      case "CHAT_TITLE_UPDATE":
        runs().applyRunEvent(chatId, frame);
        return cache.setTitle(frame);
      case "TEXT_DELTA":
      case "TOOL_RESULT":
      case "HEADER_MESSAGE":
      case "TASK_PROGRESS":
      case "STATUS_UPDATE":
      case "INTERACTION_REQUEST":
        runs().applyRunEvent(chatId, frame);
    }
  };

  const recover = () => {
    recoverRuns();
    cache.refetchShownChat();
  };

  return { handleMessage, recover, watchdog, applyGoalUpdate };
}

type Addressed = { chatId?: number | null; runId?: string; sessionId?: string };

/** Some frames have no `chatId`: their chat is found by its run or session id. */
function findChatId(frame: Addressed): number | null {
  const { chatId, runId, sessionId } = frame;
  if (chatId !== undefined) return chatId;
  const owner = allChats().find(({ chat }) =>
    runId ? chat.currentRunId === runId : sessionId && chat.streamSessionId === sessionId,
  );
  return owner?.chatId ?? null;
}

function recoverRuns() {
  for (const { chatId, chat } of allChats()) {
    if (chat.pendingSend && !chat.isStreaming) sendAgain(chatId, chat.pendingSend);
    if (chat.isStreaming && (chat.currentRunId || chat.streamSessionId)) chatWebSocket.resumeRun(chatId);
  }
}

function watchdog() {
  const now = Date.now();
  const { isConnected } = chatWebSocket;
  const chats = allChats();
  if (!isConnected && chats.some(({ chat }) => chat.isStreaming || chat.pendingSend)) {
    void chatWebSocket.ensureConnected();
  }
  for (const { chatId, chat } of chats) {
    const { pendingSend, isStreaming, stopRequestedAt } = chat;
    if (pendingSend && !isStreaming) {
      const mayGoAgain = pendingSend.attempts < MAX_SENDS && now - pendingSend.lastSentAt > SEND_PAUSE_MS;
      if (now - pendingSend.createdAt > SEND_LIFETIME_MS) giveUpSend(chatId);
      else if (isConnected && mayGoAgain) sendAgain(chatId, pendingSend);
    }
    if (isStreaming && isConnected) {
      const silence = now - chat.lastActivityAt;
      const stopIsOverdue = stopRequestedAt !== null && now - stopRequestedAt > SILENCE_AFTER_STOP_MS;
      const patience = stopIsOverdue ? SILENCE_AFTER_STOP_MS : SILENCE_MS;
      if (silence > patience && chatWebSocket.resumeRun(chatId)) runs().noteActivity(chatId);
    }
  }
}

/** Follows the assistant's runs while the app is running. Returns a function that stops this. */
export function startChatRunSync(queryClient: QueryClient): () => void {
  const sync = createChatRunSync(queryClient);
  // Wait for the store: after a restart, the socket may connect before unfinished runs and sends have been restored.
  const recoverAll = () => void whenRestored(useChatStreamStore).then(sync.recover);
  const subscriptions = [
    ...FOLLOWED.map((type) => chatWebSocket.on<typeof type>(type, sync.handleMessage)),
    chatWebSocket.onConnect(recoverAll),
  ];
  if (chatWebSocket.isConnected) recoverAll();
  const timer = setInterval(sync.watchdog, WATCHDOG_MS);
  return () => {
    clearInterval(timer);
    for (const unsubscribe of subscriptions) unsubscribe();
  };
}
