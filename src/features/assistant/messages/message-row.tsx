/*
 * Renders one message of a chat as a row, on the user's side as a bubble and otherwise as an
 * answer with its question, blocks and actions below it. What differs between messages comes in
 * `message`, and what all rows share comes in one `context` object. The callbacks in that object
 * take the message or its id, and the rows bind them to their own message.
 */
import { type ComponentType, type ReactNode, useCallback, useMemo } from "react";
import { View } from "react-native";
import type { ChatBlock } from "@/domain/assistant/chat-block";
import { type ChatMessage, MessageRole } from "@/domain/assistant/chat-records";
import type { InteractionAnswer } from "@/domain/assistant/interaction";
import { Text } from "@/ui/text";
import { assetToPreview } from "../chats/asset-preview";
import { QUESTION_CLOSED } from "../connection/pending-sends";
import { InteractionCard } from "./question/interaction-card";
import { questionOf } from "./question/question-of";
import { AIMessage } from "./reply/ai-message";
import { UserMessageBubble } from "./user/user-message-bubble";

/** Renders a message's interactive blocks below it, in a guided chat. */
export type BlockList = ComponentType<{ blocks: ChatBlock[]; messageId: number; chatId: number }>;

/** Props shared by all rows of a list. */
export type RowContext = {
  pendingInteractionId?: string | null;
  /** Id of the message whose error is shown below the list, and therefore not in its row. */
  failedNowId?: number;
  /**
   * Answers by interaction id, used for a question whose own message holds no answer yet.
   */
  answeredInteractions: Readonly<Record<string, InteractionAnswer>>;
  interactionErrors: Readonly<Record<string, string>>;
  onAnswer: (messageId: number, interactionId: string, answer: InteractionAnswer) => unknown;
  onLongPress: (message: ChatMessage) => void;
  /**
   * Left out when no PDF can be made, and the row then passes no export handler on.
   */
  exportPdf?: (message: ChatMessage) => void;
  renderMessageActions?: (message: ChatMessage) => ReactNode;
  blockList?: BlockList;
};

/**
 * `dayLabel` is set only on a row that should show a day above it.
 */
type MessageRowProps = { message: ChatMessage; dayLabel?: string; context: RowContext };

export const MessageRow = ({ message, dayLabel, context }: MessageRowProps) => (
  <View className="w-full">
    {dayLabel ? (
      <Text className="py-2 text-center text-[12px] leading-[20px] text-muted-foreground">{dayLabel}</Text>
    ) : null}
    {message.role === MessageRole.USER ? (
      <UserRow message={message} />
    ) : (
      <AssistantRow message={message} context={context} />
    )}
  </View>
);

/**
 * Keeps the same array of previews while `assets` is the same array. As a hook it must run on each
 * render, so the rows call it outside any condition, even when there are no assets.
 */
const usePreviews = (assets: ChatMessage["assets"] | undefined) =>
  useMemo(() => assets?.map(assetToPreview), [assets]);

const UserRow = ({ message }: { message: ChatMessage }) => (
  <View className="w-full py-1">
    <UserMessageBubble
      text={message.content}
      assets={usePreviews(message.assets)}
      voice={message.voice}
      isVoiceMessage={Boolean(message.voiceId)}
      voiceSendId={message.localVoiceSendId}
    />
  </View>
);

/**
 * Shows the message's error only if the user did not stop the answer and the error is not already
 * shown below the list.
 */
function AssistantRow({ message, context }: Omit<MessageRowProps, "dayLabel">) {
  // `blockList` is renamed because JSX reads a lowercase tag as a built-in element, not as a
  // component.
  const { failedNowId, onLongPress, exportPdf, renderMessageActions, blockList: Blocks } = context;
  const longPress = useCallback(() => onLongPress(message), [onLongPress, message]);
  // Stays undefined without `exportPdf`, instead of becoming a function that does nothing.
  const exportThis = useMemo(() => exportPdf && (() => exportPdf(message)), [exportPdf, message]);
  return (
    <>
      <AIMessage
        text={message.content}
        assets={usePreviews(message.assets)}
        headerMessage={message.headerMessage}
        tasks={message.tasks}
        cardUtils={message.cardUtils}
        chatId={message.chatId ? String(message.chatId) : undefined}
        stopped={message.stoppedByUser}
        hasErrored={message.hasErrored && !message.stoppedByUser && message.id !== failedNowId}
        onLongPress={longPress}
        onExportPdf={exportThis}
      />
      <Question message={message} context={context} />
      {Blocks && message.blocks?.length ? (
        <Blocks blocks={message.blocks} messageId={Number(message.id)} chatId={Number(message.chatId)} />
      ) : null}
      {renderMessageActions?.(message)}
    </>
  );
}

/**
 * Shows the message's question as a card, open or answered. An answer stored with the question
 * wins over one from `context`. The card is disabled when its error is `QUESTION_CLOSED`, while
 * other errors leave it open for another try.
 */
function Question({ message, context }: Omit<MessageRowProps, "dayLabel">) {
  const { pendingInteractionId, answeredInteractions, interactionErrors, onAnswer } = context;
  const question = useMemo(() => questionOf(message), [message]);
  // This return must stay below `useMemo`, because hooks have to run in the same order on each
  // render.
  if (!question || question.interactionId === pendingInteractionId) return null;
  const { interactionId } = question;
  return (
    <View className="px-3 py-2">
      <InteractionCard
        interaction={question}
        answer={question.answer ?? answeredInteractions[interactionId]}
        errorMessage={interactionErrors[interactionId]}
        disabled={interactionErrors[interactionId] === QUESTION_CLOSED}
        onSubmit={(answer) => onAnswer(Number(message.id), interactionId, answer)}
      />
    </View>
  );
}
