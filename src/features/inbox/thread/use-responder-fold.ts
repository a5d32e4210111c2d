import { useEffect, useState } from "react";
import { endsWith } from "@/core/session/belongings";
import type { ConversationSummary } from "@/domain/inbox/records";

/** Who answers which customer, as far as the user was told since the app was started. */
const told = new Set<string>();
endsWith("business", () => told.clear());

/** Whether the bar that says who answers makes room for messages: from the second visit on, unless it has news. */
export function useResponderFold({ id, responder, responderAdminId = null }: ConversationSummary) {
  const news = `${id} ${responder} ${responderAdminId}`;
  const [opened, open] = useState<string | null>(null);
  const isWaiting = responder === "HUMAN" && responderAdminId === null;
  useEffect(() => {
    if (told.has(news)) return;
    told.add(news);
    open(news);
  }, [news]);
  return {
    isFolded: !isWaiting && told.has(news) && opened !== news,
    unfold: () => open(news),
  };
}
