import type { ChatMessage } from "@/domain/assistant/chat-records";

/** Appends new messages. In a known message, only the received fields are replaced. */
export function upsertMessages(
  messages: readonly ChatMessage[],
  news: readonly (ChatMessage | null | undefined)[],
): ChatMessage[] {
  const merged = [...messages];
  for (const message of news) {
    if (!message) continue;
    // Ids arrive as numbers and, from some events, as text.
    const place = merged.findIndex(({ id }) => String(id) === String(message.id));
    if (place < 0) merged.push(message);
    else merged[place] = { ...merged[place], ...message };
  }
  return merged;
}
