import { FlashList, type FlashListRef } from "@shopify/flash-list";
import { type ReactNode, type Ref, useCallback, useImperativeHandle, useMemo, useRef } from "react";
import { View } from "react-native";
import { type ChatMessage, MessageRole } from "@/domain/assistant/chat-records";
import type { ChatTask } from "@/domain/assistant/chat-task";
import type { InteractionAnswer } from "@/domain/assistant/interaction";
import { useTehranDay } from "@/ui/calendar/use-tehran-day";
import { Text } from "@/ui/text";
import { getDaySeparators } from "./day-separators";
import { type BlockList, MessageRow, type RowContext } from "./message-row";
import { LiveMessage } from "./reply/live-message";
import { ReportSheet } from "./tables/report-sheet";
import { useStayAtEnd } from "./use-stay-at-end";
import { useSteadyCallback } from "./use-steady-callback";
import { useWatchedMessage } from "./use-watched-message";

export type MessageListProps = {
  /** Oldest first. */
  messages: ChatMessage[];
  /** The user's messages that wait for the current answer to end. They are shown below that answer. */
  waiting?: ChatMessage[];
  /** Lets the parent scroll the list. */
  listHandleRef?: Ref<FlashListRef<ChatMessage>>;
  /** Keeps the list at its end as it grows, unless the user has scrolled up. */
  autoScroll?: boolean;
  /** The user's message, or answer to a question, is being sent. */
  sending?: boolean;
  /** Height to keep free below the last message, in addition to `bottomInset`. */
  composerHeight?: number;
  bottomInset?: number;
  onMessageLongPress?: (message: ChatMessage) => void;
  /** Exports a message as a PDF. Without it, large tables have no PDF button. */
  onMessagePdf?: (message: ChatMessage) => void;
  /** Rendered below each of the assistant's messages. */
  renderMessageActions?: (message: ChatMessage) => ReactNode;
  /** Renders a message's interactive blocks in a guided chat. */
  blockList?: BlockList;
  watchedMessageId?: number | string | null;
  /** Reports whether the watched message is visible. May report the same value repeatedly. */
  onWatchedVisibilityChange?: (isVisible: boolean) => void;
  isStreaming?: boolean;
  /** Id of the chat, if its live answer has text. Only `LiveMessage` reads the text, to avoid rerendering the list. */
  liveTextOf?: number | null;
  toolResults?: readonly unknown[];
  messageStatus?: string | null;
  headerMessage?: string | null;
  plannedTasks?: readonly ChatTask[];
  errorText?: string | null;
  /** Id of the question that is shown above the composer. The list omits its card. */
  pendingInteractionId?: string | null;
  answeredInteractions?: Readonly<Record<string, InteractionAnswer>>;
  interactionErrors?: Readonly<Record<string, string>>;
  /** Returns or resolves to false if the answer could not be sent. */
  onAnswerInteraction?: (messageId: number, interactionId: string, answer: InteractionAnswer) => unknown;
};

const NO_MESSAGES: ChatMessage[] = [];
const NO_TASKS: readonly ChatTask[] = [];
const NO_RESULTS: readonly unknown[] = [];
const NONE = {};
const ROOM = 16;

/** The messages of a chat and, below them, the answer that is being written. */
export function MessageList({
  messages,
  waiting = NO_MESSAGES,
  listHandleRef,
  autoScroll = true,
  sending = false,
  composerHeight = 120,
  bottomInset = 0,
  isStreaming = false,
  liveTextOf,
  toolResults = NO_RESULTS,
  messageStatus,
  headerMessage,
  plannedTasks = NO_TASKS,
  errorText,
  pendingInteractionId,
  answeredInteractions = NONE,
  interactionErrors = NONE,
  onAnswerInteraction,
  onMessageLongPress,
  onMessagePdf,
  renderMessageActions,
  blockList,
  watchedMessageId,
  onWatchedVisibilityChange,
}: MessageListProps) {
  const list = useRef<FlashListRef<ChatMessage>>(null);
  useImperativeHandle(listHandleRef, () => list.current as FlashListRef<ChatMessage>);
  const today = useTehranDay();
  // biome-ignore lint/correctness/useExhaustiveDependencies: labels such as "today" change at midnight
  const dayLabels = useMemo(() => getDaySeparators(messages), [messages, today]);
  const onLongPress = useSteadyCallback(onMessageLongPress);
  const exportPdf = useSteadyCallback(onMessagePdf);
  const onAnswer = useSteadyCallback(onAnswerInteraction);
  const hasPdf = Boolean(onMessagePdf);
  const failedNowId = errorText ? messages.at(-1)?.id : undefined;
  const context = useMemo<RowContext>(
    () => ({
      pendingInteractionId,
      failedNowId,
      answeredInteractions,
      interactionErrors,
      onAnswer,
      onLongPress,
      exportPdf: hasPdf ? exportPdf : undefined,
      renderMessageActions,
      blockList,
    }),
    [
      pendingInteractionId,
      failedNowId,
      answeredInteractions,
      interactionErrors,
      onAnswer,
      onLongPress,
      hasPdf,
      exportPdf,
      renderMessageActions,
      blockList,
    ],
  );
  const renderItem = useCallback(
    // The list reuses views for other messages. The key resets their state, such as an opened step.
    ({ item }: { item: ChatMessage }) => (
      <MessageRow key={item.id} message={item} dayLabel={dayLabels.get(String(item.id))} context={context} />
    ),
    [dayLabels, context],
  );
  const watching = useWatchedMessage(watchedMessageId, onWatchedVisibilityChange);
  const roomBelow = composerHeight + bottomInset + ROOM;
  const staying = useStayAtEnd(list, {
    isOn: autoScroll,
    sending,
    lastWaitingId: waiting.at(-1)?.id,
    roomBelow,
  });

  const hasLiveContent =
    isStreaming ||
    Boolean(liveTextOf) ||
    Boolean(messageStatus) ||
    plannedTasks.length > 0 ||
    toolResults.length > 0;
  const isEmpty = messages.length === 0 && !sending && !hasLiveContent;
  return (
    <ReportSheet>
      <FlashList
        ref={list}
        data={messages}
        keyExtractor={keyOf}
        getItemType={kindOf}
        renderItem={renderItem}
        initialScrollIndex={messages.length > 0 ? messages.length - 1 : undefined}
        ListEmptyComponent={isEmpty ? <Invitation /> : null}
        ListFooterComponent={
          sending || hasLiveContent || errorText ? (
            <>
              <LiveMessage
                textOf={liveTextOf}
                toolResults={toolResults}
                active={sending || isStreaming}
                errorText={errorText}
                messageStatus={messageStatus}
                headerMessage={headerMessage}
                plannedTasks={plannedTasks}
              />
              {waiting.map((message) => (
                <MessageRow key={message.id} message={message} context={context} />
              ))}
            </>
          ) : null
        }
        contentContainerStyle={{
          paddingTop: ROOM,
          paddingBottom: roomBelow,
          paddingHorizontal: 8,
          flexGrow: isEmpty ? 1 : undefined,
        }}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode="interactive"
        scrollEventThrottle={16}
        {...watching}
        {...staying}
      />
    </ReportSheet>
  );
}

const keyOf = ({ id }: ChatMessage) => String(id);

/** The list reuses a row's view only for messages of the same kind. */
function kindOf({ role, blocks }: ChatMessage): string {
  if (role === MessageRole.USER) return "user";
  return blocks?.length ? "ai-blocks" : "ai";
}

const Invitation = () => (
  <View className="flex-1 items-center justify-center">
    <Text className="text-center font-medium text-[24px] leading-[36px]">چه کاری انجام بدم؟</Text>
  </View>
);
