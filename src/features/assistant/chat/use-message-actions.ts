import * as Clipboard from "expo-clipboard";
import Copy from "lucide-react-native/icons/copy";
import FileText from "lucide-react-native/icons/file-text";
import ThumbsDown from "lucide-react-native/icons/thumbs-down";
import ThumbsUp from "lucide-react-native/icons/thumbs-up";
import { useState } from "react";
import { getUserFacingErrorMessage } from "@/core/errors";
import type { ChatMessage } from "@/domain/assistant/chat-records";
import { useToast } from "@/ui/toast";
import { chatApi } from "../chats/api";
import type { MessageActionItem } from "./message-action";

type Feedback = "LIKE" | "DISLIKE";

/** What can be done with an answer of the assistant. */
export function useMessageActions(chatId: number | null, onPdf: (message: ChatMessage) => void) {
  const toast = useToast();
  const [feedback, setFeedback] = useState<Record<number, Feedback>>({});

  const actionsOf = ({ id }: ChatMessage): MessageActionItem[] => [
    { key: "copy", title: "کپی متن", icon: Copy },
    { key: "LIKE", title: "پاسخ خوبی بود", icon: ThumbsUp, active: feedback[id] === "LIKE" },
    { key: "DISLIKE", title: "پاسخ خوبی نبود", icon: ThumbsDown, active: feedback[id] === "DISLIKE" },
    { key: "pdf", title: "خروجی PDF", icon: FileText },
  ];

  const rate = async (messageId: number, value: Feedback) => {
    if (!chatId || feedback[messageId] === value) return;
    const before = feedback;
    setFeedback({ ...before, [messageId]: value });
    try {
      await chatApi.submitMessageFeedback({ chatId, messageId, feedback: value });
    } catch (error) {
      setFeedback(before);
      const text1 = getUserFacingErrorMessage(error, "نظر شما ثبت نشد. دوباره تلاش کنید.");
      toast.show({ type: "error", text1 });
    }
  };

  const run = (message: ChatMessage, key: string) => {
    if (key === "pdf") onPdf(message);
    else if (key === "LIKE" || key === "DISLIKE") void rate(message.id, key);
    else if (key === "copy") {
      void Clipboard.setStringAsync(message.content).then(() =>
        toast.show({ type: "success", text1: "متن کپی شد" }),
      );
    }
  };

  return { actionsOf, run };
}
