import * as Clipboard from "expo-clipboard";
import { openBrowserAsync } from "expo-web-browser";
import { useRef, useState } from "react";
import { Share } from "react-native";
import { getUserFacingErrorMessage } from "@/core/errors";
import type { ChatMessage } from "@/domain/assistant/chat-records";
import { Toast } from "@/ui/toast";
import { chatApi, type MessagePdfShare } from "../chats/api";

/** Lets the user share a message as a PDF. The server creates the file and returns a link to it. */
export function usePdfShare(chatId: number | null) {
  const [isOpen, setIsOpen] = useState(false);
  const [loading, setLoading] = useState(false);
  const [share, setShare] = useState<MessagePdfShare | null>(null);
  const message = useRef<ChatMessage | null>(null);
  // Number of the latest request, so that a link that arrives late is not shown for the next message.
  const request = useRef(0);

  const load = async (forceRegenerate: boolean) => {
    if (!chatId || !message.current) return;
    request.current += 1;
    const own = request.current;
    setLoading(true);
    try {
      const made = await chatApi.createMessagePdfShare({
        chatId,
        messageId: message.current.id,
        forceRegenerate,
      });
      if (own === request.current) setShare(made);
    } catch (error) {
      if (own !== request.current) return;
      Toast.show({ type: "error", text1: getUserFacingErrorMessage(error) });
    } finally {
      if (own === request.current) setLoading(false);
    }
  };

  const shareUrl = share?.url;
  return {
    open: (wanted: ChatMessage) => {
      message.current = wanted;
      setShare(null);
      setIsOpen(true);
      void load(false);
    },
    sheet: {
      isOpen,
      onOpenChange: setIsOpen,
      shareUrl,
      expiresAt: share?.expiresAt,
      loading,
      onRegenerate: () => void load(true),
      onCopy: async () => {
        if (!shareUrl) return;
        await Clipboard.setStringAsync(shareUrl);
        Toast.show({ type: "success", text1: "لینک کپی شد" });
      },
      // Errors are ignored, because closing the share sheet is not a failure.
      onShare: () => shareUrl && void Share.share({ message: shareUrl }).catch(() => {}),
      onOpenLink: () => shareUrl && void openBrowserAsync(shareUrl).catch(() => {}),
    },
  };
}
