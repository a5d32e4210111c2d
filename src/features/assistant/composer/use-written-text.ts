import { useCallback, useId } from "react";
import { create } from "zustand";
import { persist } from "zustand/middleware";
import { clearOnSwitch, ownedStorage } from "@/core/session/belongings";

type Texts = Record<string, string>;

/** Text that was typed and not sent, by chat id, or by composer as long as the chat does not exist. */
export const useTexts = create<Texts>()(
  persist((): Texts => ({}), {
    name: "chat-texts",
    storage: ownedStorage("business"),
    // Do not save the text of composers that have no chat yet, because their keys are different after a restart.
    partialize: (texts) =>
      Object.fromEntries(Object.entries(texts).filter(([key, text]) => Number(key) && text)),
    merge: (saved, texts) => ({ ...(saved as Texts | undefined), ...texts }),
  }),
);

clearOnSwitch("business", () => useTexts.setState({}, true));

type Change = string | ((text: string) => string);

/**
 * The text in a chat's composer. While the user is in another chat, the text is kept, and failed messages are still
 * restored to it.
 */
export function useWrittenText(chatId: string) {
  // Until its chat exists, each composer has its own key.
  const own = useId();
  const key = chatId || own;
  const text = useTexts((texts) => texts[key] ?? "");
  const setText = useCallback(
    (change: Change) =>
      useTexts.setState(({ [key]: now = "" }) => ({
        [key]: typeof change === "string" ? change : change(now),
      })),
    [key],
  );
  return [text, setText] as const;
}
