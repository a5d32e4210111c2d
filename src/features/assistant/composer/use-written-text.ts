import { useEffect, useState } from "react";
import { endsWith } from "@/core/session/belongings";

/** What was written and not sent, by chat. */
const texts = new Map<string, string>();

endsWith("business", () => texts.clear());

/** The text of a chat's composer; whoever looks into another chat finds it again. */
export function useWrittenText(chatId: string) {
  const [text, setText] = useState(() => texts.get(chatId) ?? "");
  useEffect(() => {
    if (chatId) texts.set(chatId, text);
  }, [chatId, text]);
  return [text, setText] as const;
}
