import { type ReactNode, useEffect, useState } from "react";
import type { ChatMessage } from "@/domain/assistant/chat-records";
import { readMetadata } from "../connection/chat-cache";
import { QUESTION_CLOSED } from "../connection/pending-sends";
import { useChatStreamStore } from "../connection/stream-store";
import type { useChatStream } from "../connection/use-chat-stream";
import { InteractionCard, type QuestionComposer } from "../messages/question/interaction-card";
import { questionOf } from "../messages/question/question-of";
import { typedInteractionAnswer } from "../messages/question/typed-interaction-answer";
import { isAnswerTaken } from "./outbox";

type ChatStream = ReturnType<typeof useChatStream>;

/** The question for which the assistant waits. It stands over the composer, whose text can answer it too. */
export function useOpenQuestion(
  chatId: number | null,
  { stored, messages }: { stored: readonly ChatMessage[]; messages: readonly ChatMessage[] },
  stream: ChatStream,
) {
  const { pendingInteraction, isStreaming, sendPending, interactionErrors, answerInteraction } = stream;
  const [selection, setSelection] = useState<{ of: string; values: string[] }>();
  const isOver = pendingInteraction !== null && isSettled(pendingInteraction, stored);
  useEffect(() => {
    // Messages wait for its answer.
    if (chatId && isOver) useChatStreamStore.getState().clearPendingInteraction(chatId);
  }, [chatId, isOver]);

  const isAtWork = isStreaming || sendPending;
  const open = pendingInteraction ?? (isAtWork ? null : askedLast(messages.at(-1), stream));
  if (!chatId || !open || isOver) return { questionId: null };
  const { messageId, interaction } = open;
  const { interactionId } = interaction;
  const selected = selection?.of === interactionId ? selection.values : [];
  const isAnswer = (text: string) => isTypedFor(interactionId, text, pendingInteraction !== null);
  return {
    questionId: interactionId,
    /** A typed answer to a yes-or-no question counts as a no. */
    placeholder: interaction.kind === "confirm" ? "اگر نه، بنویسید چرا" : undefined,
    /** False gives the composer its text back; undefined means that the text is no answer. */
    answerTyped: (text: string) =>
      isAnswer(text)
        ? answerInteraction(
            messageId,
            interactionId,
            typedInteractionAnswer(interaction, selected, text),
          ).then((isWritten) => isWritten && isAnswerTaken(chatId, interactionId))
        : undefined,
    decision: (composer: QuestionComposer): ReactNode => (
      <InteractionCard
        key={interactionId}
        interaction={interaction}
        errorMessage={interactionErrors[interactionId]}
        composer={isAnswer(composer.text) ? composer : NOTHING_TYPED}
        onSelectionChange={(values) => setSelection({ of: interactionId, values })}
        onSubmit={(answer) => answerInteraction(messageId, interactionId, answer)}
      />
    ),
  };
}

const NOTHING_TYPED: QuestionComposer = { text: "", clear: () => {} };

/** For each question, whether the composer still holds what was begun before it came: the user's next message. */
const isBegunBefore = new Map<string, boolean>();

/** After a restart nobody knows when the text was begun: it counts as typed for the question. */
function isTypedFor(interactionId: string, text: string, isLive: boolean): boolean {
  const isNextMessage = text.trim() !== "" && (isBegunBefore.get(interactionId) ?? isLive);
  isBegunBefore.set(interactionId, isNextMessage);
  return !isNextMessage;
}

/** A question that came before the app was started is known from the chat alone. */
function askedLast(
  message: ChatMessage | undefined,
  { answeredInteractions, interactionErrors }: ChatStream,
): ChatStream["pendingInteraction"] {
  const interaction = message?.status === "AWAITING_INPUT" ? questionOf(message) : null;
  if (!message || !interaction || interaction.answer) return null;
  const { interactionId } = interaction;
  const isClosed = interactionErrors[interactionId] === QUESTION_CLOSED;
  return isClosed || interactionId in answeredInteractions
    ? null
    : { messageId: Number(message.id), interaction };
}

/** It can be answered elsewhere, such as in the web panel. */
function isSettled(
  { messageId, interaction }: NonNullable<ChatStream["pendingInteraction"]>,
  stored: readonly ChatMessage[],
): boolean {
  const message = stored.find(({ id }) => String(id) === String(messageId));
  const known = readMetadata(message?.metadata).interaction;
  return (
    known?.interactionId === interaction.interactionId &&
    Boolean(known.answer || known.status === "cancelled")
  );
}
