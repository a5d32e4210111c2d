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
  /** The user's next messages; they stand below the answer that is being written. */
  waiting?: ChatMessage[];
  /** For scrolling from outside. */
  listHandleRef?: Ref<FlashListRef<ChatMessage>>;
  /** Stays at the end while the user is there. */
  autoScroll?: boolean;
  /** The user's message is on its way. */
  sending?: boolean;
  /** Kept free below the last message, and `bottomInset` with it. */
  composerHeight?: number;
  bottomInset?: number;
  onMessageLongPress?: (message: ChatMessage) => void;
  /** Without it no table offers its PDF. */
  onMessagePdf?: (message: ChatMessage) => void;
  /** Stands under each of the assistant's messages. */
  renderMessageActions?: (message: ChatMessage) => ReactNode;
  /** Draws the steps of a guided chat. */
  blockList?: BlockList;
  watchedMessageId?: number | string | null;
  /** Whether the watched message is on the screen; may say the same more than once. */
  onWatchedVisibilityChange?: (isVisible: boolean) => void;
  isStreaming?: boolean;
  /** The chat whose answer is being written, once there is text of it. The text goes past this list. */
  liveTextOf?: number | null;
  toolResults?: readonly unknown[];
  messageStatus?: string | null;
  headerMessage?: string | null;
  plannedTasks?: readonly ChatTask[];
  errorText?: string | null;
  /** The question that the composer answers: the list leaves its card out. */
  pendingInteractionId?: string | null;
  answeredInteractions?: Readonly<Record<string, InteractionAnswer>>;
  interactionErrors?: Readonly<Record<string, string>>;
  /** False, or a promise of it, when the answer did not go out. */
  onAnswerInteraction?: (messageId: number, interactionId: string, answer: InteractionAnswer) => unknown;
};

const NO_MESSAGES: ChatMessage[] = [];
const NO_TASKS: readonly ChatTask[] = [];
const NO_RESULTS: readonly unknown[] = [];
const NONE = {};
const ROOM = 16;

/** The conversation, with the answer that is being written at its foot. */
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
  // biome-ignore lint/correctness/useExhaustiveDependencies: the days are called by other names after midnight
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
    // Views are used again for other messages; what was opened or chosen in one stays with it.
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

/** Rows of different make are not turned into each other. */
function kindOf({ role, blocks }: ChatMessage): string {
  if (role === MessageRole.USER) return "user";
  return blocks?.length ? "ai-blocks" : "ai";
}

const Invitation = () => (
  <View className="flex-1 items-center justify-center">
    <Text className="text-center font-medium text-[24px] leading-[36px]">چه کاری انجام بدم؟</Text>
  </View>
);
