import * as Clipboard from "expo-clipboard";
import Copy from "lucide-react-native/icons/copy";
import FileText from "lucide-react-native/icons/file-text";
import ThumbsDown from "lucide-react-native/icons/thumbs-down";
import ThumbsUp from "lucide-react-native/icons/thumbs-up";
import { type ReactNode, useCallback, useState } from "react";
import { getUserFacingErrorMessage } from "@/core/errors";
import { parseCardData } from "@/domain/assistant/card-blocks";
import type { ChatMessage } from "@/domain/assistant/chat-records";
import { Toast } from "@/ui/toast";
import { chatApi } from "../chats/api";
import { toPlainText } from "../messages/markdown/plain-text";
import { useSteadyCallback } from "../messages/use-steady-callback";
import type { MessageActionItem } from "./message-action";
import { MessageQuickActions } from "./message-quick-actions";

type Feedback = "LIKE" | "DISLIKE";

/** The actions for an assistant's answer: copying, rating and exporting it as a PDF. */
export function useMessageActions(chatId: number | null, onPdf: (message: ChatMessage) => void) {
  const [feedback, setFeedback] = useState<Record<number, Feedback | undefined>>({});

  const actionsOf = useCallback(
    ({ id }: ChatMessage): MessageActionItem[] => [
      { key: "copy", title: "کپی متن", icon: Copy },
      { key: "LIKE", title: "پاسخ خوبی بود", icon: ThumbsUp, active: feedback[id] === "LIKE" },
      { key: "DISLIKE", title: "پاسخ خوبی نبود", icon: ThumbsDown, active: feedback[id] === "DISLIKE" },
      { key: "pdf", title: "خروجی PDF", icon: FileText },
    ],
    [feedback],
  );

  const rate = async (messageId: number, value: Feedback) => {
    const before = feedback[messageId];
    if (!chatId || before === value) return;
    setFeedback((given) => ({ ...given, [messageId]: value }));
    try {
      await chatApi.submitMessageFeedback({ chatId, messageId, feedback: value });
    } catch (error) {
      // The user may have changed their mind in the meantime.
      setFeedback((given) => (given[messageId] === value ? { ...given, [messageId]: before } : given));
      Toast.show({ type: "error", text1: getUserFacingErrorMessage(error) });
    }
  };

  const run = useSteadyCallback((message: ChatMessage, key: string) => {
    if (key === "pdf") onPdf(message);
    else if (key === "LIKE" || key === "DISLIKE") void rate(message.id, key);
    else if (key === "copy") {
      void Clipboard.setStringAsync(toPlainText(parseCardData(message.content).text)).then(() =>
        Toast.show({ type: "success", text1: "متن کپی شد" }),
      );
    }
  });

  /** Null for the steps of a guided chat, which are not answers to copy or rate, and for messages without text. */
  const renderActions = useCallback(
    (message: ChatMessage): ReactNode =>
      message.content.trim() && !message.blocks?.length ? (
        <MessageQuickActions actions={actionsOf(message)} onSelect={(key) => run(message, key)} />
      ) : null,
    [actionsOf, run],
  );

  return { actionsOf, run, renderActions };
}
