import { type ReactNode, useState } from "react";
import type { useChatStream } from "../connection/use-chat-stream";
import { InteractionCard } from "../messages/question/interaction-card";
import { typedInteractionAnswer } from "../messages/question/typed-interaction-answer";

type ChatStream = ReturnType<typeof useChatStream>;

/** The question for which the assistant waits. It stands over the composer, whose text can answer it too. */
export function useOpenQuestion({ pendingInteraction, interactionErrors, answerInteraction }: ChatStream) {
  const [selection, setSelection] = useState<{ of: string; values: string[] }>();
  if (!pendingInteraction) return { questionId: null };
  const { messageId, interaction } = pendingInteraction;
  const { interactionId } = interaction;
  const selected = selection?.of === interactionId ? selection.values : [];
  return {
    questionId: interactionId,
    answerTyped: (text: string) =>
      answerInteraction(messageId, interactionId, typedInteractionAnswer(interaction, selected, text)),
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
