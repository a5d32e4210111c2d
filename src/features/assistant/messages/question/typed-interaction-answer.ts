import type { ChatInteraction, InteractionAnswer } from "@/domain/assistant/interaction";
import { buildFoldedKey } from "@/domain/text/persian";

const YES = /^(?:بله|بلی|[آا]ره|باشه)[.!]*$/;

/**
 * Converts typed text to an answer. For a yes-or-no question, anything but a plain "yes" means no, and is sent as the
 * reason.
 */
export function typedInteractionAnswer(
  { kind }: Pick<ChatInteraction, "kind">,
  selectedValues: string[],
  text: string,
): InteractionAnswer {
  if (kind !== "confirm") return { kind, selectedValues, freeText: text.trim() };
  if (YES.test(buildFoldedKey(text))) return { kind, selectedValues: ["accept"] };
  return { kind, selectedValues: ["decline"], freeText: text.trim() };
}
