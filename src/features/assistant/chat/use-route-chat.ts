import { useLocalSearchParams, useNavigation } from "expo-router";
import { useEffect } from "react";
import { currentAdminId } from "@/core/session/auth-store";
import { useSafeBack } from "@/ui/use-safe-back";
import { useVoiceSendStore } from "../voice/voice-send-store";

type ChatParams = {
  /** "new" for a voice message whose chat does not exist yet. */
  chatId: string;
  initialMessage?: string;
  assetIds?: string;
  voiceSendId?: string;
};

type ChangeParams = (params: Partial<ChatParams>) => void;

/** The chat from the route. `chatId` is null until the chat exists; its id then replaces "new" in the route. */
export function useRouteChat() {
  const params = useLocalSearchParams<ChatParams>();
  const navigation = useNavigation();
  const changeParams = navigation.setParams as unknown as ChangeParams;
  const chatId = Number(params.chatId) || null;
  const voiceSendId = chatId === null ? params.voiceSendId : undefined;
  const voice = useVoiceSendStore(({ sends }) => (voiceSendId ? sends[voiceSendId] : undefined));
  const madeChatId = voice?.chatId ?? null;
  useEffect(() => {
    if (madeChatId !== null) changeParams({ chatId: String(madeChatId), voiceSendId: undefined });
  }, [madeChatId, changeParams]);
  useLeaveEmptyChat(chatId === null && !voice);
  return { params, chatId, changeParams };
}

/**
 * Leaves a chat that should begin with a voice message if that message is gone, because there is nothing to show, and
 * the composer is disabled.
 */
function useLeaveEmptyChat(isEmpty: boolean) {
  const goBack = useSafeBack("/(tabs)/assistant");
  useEffect(() => {
    // Signing out also deletes the message, but opens another screen itself.
    if (isEmpty && currentAdminId()) goBack();
  }, [isEmpty, goBack]);
}
