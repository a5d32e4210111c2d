import { useState } from "react";
import { AccessibilityInfo, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import type { ChatMessage } from "@/domain/assistant/chat-records";
import { withScannedBarcodes } from "@/domain/assistant/message-content";
import { AppLoadingScreen } from "@/ui/app-loading-screen";
import { ErrorState } from "@/ui/list/error-state";
import { useKeyboardHeight } from "@/ui/use-keyboard-height";
import { BlockSheetHost } from "../blocks/block-sheet-host";
import { GoalProgressBar } from "../blocks/progress/goal-progress-bar";
import { useChat } from "../chats/api";
import { ChatCompose } from "../composer/chat-compose";
import { readMetadata } from "../connection/chat-cache";
import { useChatStream } from "../connection/use-chat-stream";
import { MessageList } from "../messages/message-list";
import { questionOf } from "../messages/question/question-of";
import { useVoiceSendStore } from "../voice/voice-send-store";
import { ChatTop } from "./chat-top";
import { MessageActionsSheet } from "./message-actions-sheet";
import { PdfShareBottomSheet } from "./pdf-share-bottom-sheet";
import { UnsentNote } from "./unsent-note";
import { useGuidedChat } from "./use-guided-chat";
import { useMessageActions } from "./use-message-actions";
import { useOpenQuestion } from "./use-open-question";
import { usePdfShare } from "./use-pdf-share";
import { useRouteChat } from "./use-route-chat";
import { useFirstMessage, useSending } from "./use-sending";
import { useShownMessages } from "./use-shown-messages";

const NO_MESSAGES: ChatMessage[] = [];
const USUAL_COMPOSER_HEIGHT = 120;

/** One conversation with the assistant. */
export function Chat() {
  const { params, chatId, changeParams } = useRouteChat();
  const { chat, loading, error, fetchChat } = useChat(chatId ? String(chatId) : null);
  const stored = chat?.messages ?? NO_MESSAGES;
  const stream = useChatStream(chatId, {
    messages: stored,
    onComplete: (_, answer) =>
      AccessibilityInfo.announceForAccessibility(
        (answer && questionOf(answer)?.question) || "پاسخ دستیار آماده است",
      ),
  });
  const { isStreaming, sendPending } = stream;
  const { messages, waiting, unsent } = useShownMessages(params.chatId, stored, {
    isStreaming,
    voiceSendId: params.voiceSendId,
  });

  const { send, sendFirst, sendAgain } = useSending(chatId, stored);
  useFirstMessage(chatId, params, sendFirst, () =>
    changeParams({ initialMessage: undefined, assetIds: undefined }),
  );
  const guided = useGuidedChat(chatId, messages);
  const { questionId, decision, placeholder, answerTyped } = useOpenQuestion(
    chatId,
    { stored, messages },
    stream,
  );
  /**
   * Sends the text as the answer to the open question. If no question is open, or if the text has files or was begun
   * before the question arrived, sends it as a message.
   */
  const sendOrAnswer: typeof send = (text, assetIds, barcodes) =>
    (assetIds ? undefined : answerTyped?.(withScannedBarcodes(text, barcodes))) ??
    send(text, assetIds, barcodes);

  const pdf = usePdfShare(chatId);
  const { actionsOf, run, renderActions } = useMessageActions(chatId, pdf.open);
  const [pressed, setPressed] = useState<ChatMessage | null>(null);
  const [composerHeight, setComposerHeight] = useState(USUAL_COMPOSER_HEIGHT);
  const keyboardHeight = useKeyboardHeight();
  const safeArea = useSafeAreaInsets().bottom;

  const isBare = messages.length === 0 && !isStreaming && !sendPending;
  if (loading && isBare && !params.initialMessage) return <AppLoadingScreen label="در حال باز کردن گفتگو…" />;
  return (
    <View className="flex-1 bg-background">
      <ChatTop
        chatId={params.chatId}
        title={chat?.title}
        isOffline={!stream.isConnected}
        onReconnect={() => void stream.connect().catch(() => {})}
      />
      {guided.snapshot ? <GoalProgressBar snapshot={guided.snapshot} /> : null}
      {error && isBare ? (
        <ErrorState title="گفتگو باز نشد" error={error} onRetry={fetchChat} />
      ) : (
        <MessageList
          messages={messages}
          waiting={waiting}
          {...guided.listProps}
          composerHeight={composerHeight}
          // `composerHeight` already includes the safe area, so add only the part of the keyboard above that area.
          bottomInset={Math.max(0, keyboardHeight - safeArea)}
          sending={sendPending}
          isStreaming={isStreaming}
          {...liveReply(chatId, stream, stored)}
          pendingInteractionId={questionId}
          answeredInteractions={stream.answeredInteractions}
          interactionErrors={stream.interactionErrors}
          onAnswerInteraction={stream.answerInteraction}
          onMessageLongPress={setPressed}
          onMessagePdf={pdf.open}
          renderMessageActions={renderActions}
        />
      )}
      <ChatCompose
        chatId={chatId ? String(chatId) : undefined}
        disabled={!chatId}
        isStreaming={isStreaming}
        onStopStreaming={stream.cancelStream}
        onSend={sendOrAnswer}
        decision={decision}
        placeholder={placeholder}
        onVoiceRecorded={(voice) => useVoiceSendStore.getState().start({ ...voice, chatId })}
        onHeightChange={setComposerHeight}
        hideDefaultSuggestions={messages.length > 0}
        suggestedPrompts={isStreaming || sendPending ? [] : promptsOf(messages.at(-1))}
        onSuggestedPromptPress={send}
        accessory={
          unsent ? <UnsentNote text={unsent.text} onRetry={() => sendAgain(unsent)} /> : guided.wayBack
        }
      />
      <MessageActionsSheet
        isOpen={pressed !== null}
        onOpenChange={() => setPressed(null)}
        actions={pressed ? actionsOf(pressed) : []}
        onSelect={(key) => {
          setPressed(null);
          if (pressed) run(pressed, key);
        }}
      />
      <PdfShareBottomSheet {...pdf.sheet} />
      <BlockSheetHost messages={messages} />
    </View>
  );
}

/**
 * Returns the props with which `MessageList` shows the live answer. Returns none until the answer to a new message
 * begins, because otherwise the remains of the last run would appear below that message.
 */
function liveReply(
  chatId: number | null,
  stream: ReturnType<typeof useChatStream>,
  stored: readonly ChatMessage[],
) {
  if (stream.sendPending) return {};
  const { hasText, toolResults, messageStatus, headerMessage, plannedTasks, error } = stream;
  const kept = stored.find(({ id }) => String(id) === String(stream.currentMessageId));
  if (kept && !stream.isStreaming) {
    // The stored message already shows the text, even of an aborted answer. For most users, it lists the steps only if
    // one of them failed, so after any other error, the steps are shown below the messages.
    const listsSteps = kept.tasks?.some(({ status }) => status === "FAILED");
    return { errorText: error, plannedTasks: error && !listsSteps ? plannedTasks : undefined };
  }
  const liveTextOf = hasText ? chatId : null;
  return { liveTextOf, toolResults, messageStatus, headerMessage, plannedTasks, errorText: error };
}

/** The prompts that the assistant suggests after its last answer. */
function promptsOf(message: ChatMessage | undefined): unknown[] {
  const prompts = message && readMetadata(message.metadata).skills?.outputs?.suggestedPrompts;
  return Array.isArray(prompts) ? prompts : [];
}
