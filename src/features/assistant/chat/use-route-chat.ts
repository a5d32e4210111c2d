import { useLocalSearchParams, useNavigation } from "expo-router";
import { useEffect } from "react";
import { getUserFacingErrorMessage } from "@/core/errors";
import { currentAdminId } from "@/core/session/auth-store";
import { useSafeBack } from "@/ui/use-safe-back";
import { chatApi } from "../chats/api";
import { NEW_CHAT_TITLE } from "../conversations/conversation-list";
import type { VoiceSend } from "../voice/voice-send";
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
  const status = useVoiceSendStore(({ sends }) => (voiceSendId ? sends[voiceSendId]?.status : undefined));
  useChatForVoice(voiceSendId, status, changeParams);
  useLeaveEmptyChat(chatId === null && status === undefined);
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

/** Voice messages for which a chat is being made: a screen that is drawn anew must not make a second one. */
const beingMade = new Set<string>();

function useChatForVoice(
  voiceSendId: string | undefined,
  status: VoiceSend["status"] | undefined,
  changeParams: ChangeParams,
) {
  useEffect(() => {
    const userId = currentAdminId();
    if (!voiceSendId || !userId || !status || status === "failed" || beingMade.has(voiceSendId)) return;
    const { attachChat, fail } = useVoiceSendStore.getState();
    beingMade.add(voiceSendId);
    chatApi
      .createChat({ userId, title: NEW_CHAT_TITLE })
      .then(
        ({ id }) => {
          // The user may have taken the message back.
          if (!useVoiceSendStore.getState().sends[voiceSendId]) return;
          attachChat(voiceSendId, id);
          changeParams({ chatId: String(id), voiceSendId: undefined });
        },
        // The message itself offers another try.
        (error) => fail(voiceSendId, "send", getUserFacingErrorMessage(error, "ساخت گفتگو ناموفق بود")),
      )
      .finally(() => beingMade.delete(voiceSendId));
  }, [voiceSendId, status, changeParams]);
}
