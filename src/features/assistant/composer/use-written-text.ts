import { useCallback, useId } from "react";
import { create } from "zustand";
import { persist } from "zustand/middleware";
import { clearOnSwitch, ownedStorage } from "@/core/session/belongings";

type Texts = Record<string, string>;

/** What was written and not sent, by chat. */
export const useTexts = create<Texts>()(
  persist((): Texts => ({}), {
    name: "chat-texts",
    storage: ownedStorage("business"),
    // Only a chat that exists is found again after a restart.
    partialize: (texts) =>
      Object.fromEntries(Object.entries(texts).filter(([key, text]) => Number(key) && text)),
    merge: (saved, texts) => ({ ...(saved as Texts | undefined), ...texts }),
  }),
);

clearOnSwitch("business", () => useTexts.setState({}, true));

type Change = string | ((text: string) => string);

/** The text of a chat's composer; whoever looks into another chat finds it again, and what came back meanwhile. */
export function useWrittenText(chatId: string) {
  // Without a chat, each composer has its own.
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
