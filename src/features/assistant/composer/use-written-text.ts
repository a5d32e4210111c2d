import { useCallback, useId } from "react";
import { create } from "zustand";
import { endsWith } from "@/core/session/belongings";

/** What was written and not sent, by chat. */
const useTexts = create<Record<string, string>>()(() => ({}));

endsWith("business", () => useTexts.setState({}, true));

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
