import { type ReactNode, useState } from "react";
import type { ChatMessage } from "@/domain/assistant/chat-records";
import { readMetadata } from "../connection/chat-cache";
import type { useChatStream } from "../connection/use-chat-stream";
import { InteractionCard } from "../messages/question/interaction-card";
import { typedInteractionAnswer } from "../messages/question/typed-interaction-answer";
import { isAnswerTaken } from "./outbox";

type ChatStream = ReturnType<typeof useChatStream>;

/** The question for which the assistant waits. It stands over the composer, whose text can answer it too. */
export function useOpenQuestion(
  chatId: number | null,
  stored: readonly ChatMessage[],
  { pendingInteraction, interactionErrors, answerInteraction }: ChatStream,
) {
  const [selection, setSelection] = useState<{ of: string; values: string[] }>();
  if (!chatId || !pendingInteraction || isSettled(pendingInteraction, stored)) return { questionId: null };
  const { messageId, interaction } = pendingInteraction;
  const { interactionId } = interaction;
  const selected = selection?.of === interactionId ? selection.values : [];
  return {
    questionId: interactionId,
    /** What is typed answers a yes-or-no question with a no. */
    placeholder: interaction.kind === "confirm" ? "اگر نه، بنویسید چرا" : undefined,
    /** False gives the composer its text back. */
    answerTyped: async (text: string) =>
      (await answerInteraction(
        messageId,
        interactionId,
        typedInteractionAnswer(interaction, selected, text),
      )) && isAnswerTaken(chatId, interactionId),
    decision: (composer: { text: string; clear: () => void }): ReactNode => (
      <InteractionCard
        key={interactionId}
        interaction={interaction}
        errorMessage={interactionErrors[interactionId]}
        composer={composer}
        onSelectionChange={(values) => setSelection({ of: interactionId, values })}
        onSubmit={(answer) => answerInteraction(messageId, interactionId, answer)}
      />
    ),
  };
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
