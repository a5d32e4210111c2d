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

/** The assistant's open question. It is shown above the composer, whose text can also answer it. */
export function useOpenQuestion(
  chatId: number | null,
  { stored, messages }: { stored: readonly ChatMessage[]; messages: readonly ChatMessage[] },
  stream: ChatStream,
) {
  const { pendingInteraction, isStreaming, sendPending, interactionErrors, answerInteraction } = stream;
  const [selection, setSelection] = useState<{ of: string; values: string[] }>();
  const isOver = pendingInteraction !== null && isSettled(pendingInteraction, stored);
  useEffect(() => {
    // Clear the settled question, or `sendWhenFree` would keep holding messages back for it.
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
    /** A typed answer to a yes-or-no question counts as a no and its reason, unless it is just a "yes". */
    placeholder: interaction.kind === "confirm" ? "اگر نه، بنویسید چرا" : undefined,
    /**
     * Sends the text as the answer. Resolves to false if that fails, so that the composer restores the text. Returns
     * undefined if the text is not meant as an answer.
     */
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

/**
 * By question id: whether the composer still contains text that was begun before the question arrived. Such text is the
 * user's next message, not an answer.
 */
const isBegunBefore = new Map<string, boolean>();

/**
 * Whether the composer's text is meant as an answer to the question. If the question did not arrive live, as after an
 * app restart, it is unknown which came first, and the text counts as an answer.
 */
function isTypedFor(interactionId: string, text: string, isLive: boolean): boolean {
  const isNextMessage = text.trim() !== "" && (isBegunBefore.get(interactionId) ?? isLive);
  isBegunBefore.set(interactionId, isNextMessage);
  return !isNextMessage;
}

/** Finds an open question in the last message, because the live state lacks questions from before the app started. */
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

/** Whether the question was answered or cancelled, perhaps elsewhere, such as in the web panel. */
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
