import type { ChatInteraction, InteractionAnswer } from "@/domain/assistant/interaction";

/** The answer that a typed reply gives. To a yes-or-no question that is a no with its reason. */
export const typedInteractionAnswer = (
  { kind }: Pick<ChatInteraction, "kind">,
  selectedValues: string[],
  text: string,
): InteractionAnswer => ({
  kind,
  selectedValues: kind === "confirm" ? ["decline"] : selectedValues,
  freeText: text.trim(),
});
