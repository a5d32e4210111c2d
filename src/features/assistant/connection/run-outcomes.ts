import type { ChatMessage } from "@/domain/assistant/chat-records";

/** How a run or a send ended. "failed" with a null `error` means that the user has stopped the run. */
export type RunOutcome =
  | { type: "completed"; chatId: number; userMessage?: ChatMessage; aiMessage?: ChatMessage }
  | { type: "failed"; chatId: number; error: string | null };

type Listener = (outcome: RunOutcome) => void;

const listeners = new Set<Listener>();

export function onChatRunOutcome(listener: Listener): () => void {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}

export function reportOutcome(outcome: RunOutcome) {
  for (const listener of listeners) listener(outcome);
}
