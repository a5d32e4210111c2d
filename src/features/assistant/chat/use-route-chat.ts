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

/** The chat that the route names; null until it exists. */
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

/** Without its voice message, a chat that was to begin with one has nothing to show or to write in. */
function useLeaveEmptyChat(isEmpty: boolean) {
  const goBack = useSafeBack("/(tabs)/assistant");
  useEffect(() => {
    // A sign-out drops the message too, and leads elsewhere.
    if (isEmpty && currentAdminId()) goBack();
  }, [isEmpty, goBack]);
}
