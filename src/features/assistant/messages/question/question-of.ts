import type { ChatMessage } from "@/domain/assistant/chat-records";
import type { ChatInteraction } from "@/domain/assistant/interaction";
import { readMetadata } from "../../connection/chat-cache";

/** Returns the question in a message, answered or not, or null if there is none or it was cancelled. */
export function questionOf({ metadata }: Pick<ChatMessage, "metadata">): ChatInteraction | null {
  const { interaction } = readMetadata(metadata);
  if (!interaction?.interactionId || !interaction.kind || !interaction.question) return null;
  return interaction.status === "cancelled" ? null : interaction;
}
