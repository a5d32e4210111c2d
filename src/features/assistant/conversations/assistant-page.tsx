import { router, useNavigation } from "expo-router";
import Bot from "lucide-react-native/icons/bot";
import History from "lucide-react-native/icons/history";
import { useState } from "react";
import { View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useCan } from "@/core/access/permission-checks";
import { getUserFacingErrorMessage } from "@/core/errors";
import { currentAdminId, useAuthStore } from "@/core/session/auth-store";
import { MobileScreenHeaderActionButton } from "@/ui/header/screen-header";
import { MobileTabHeader } from "@/ui/header/tab-header";
import { Icon } from "@/ui/icon";
import { Toast } from "@/ui/toast";
import { useIsMounted } from "@/ui/use-is-mounted";
import { sendTyped } from "../chat/outbox";
import { sendContent } from "../chat/provisional-messages";
import { UnsentNote } from "../chat/unsent-note";
import { ChatCompose } from "../composer/chat-compose";
import { GoalSuggestionsRow } from "../goals/goal-suggestions-row";
import type { VoiceSend } from "../voice/voice-send";
import { useVoiceSendStore } from "../voice/voice-send-store";
import { AssistantConversations } from "./assistant-conversations";
import { NEW_CHAT_TITLE } from "./conversation-list";
import { useAssistantConversations } from "./use-assistant-conversations";

/** Used until the composer has reported its actual height. */
const USUAL_COMPOSER_HEIGHT = 120;

/** The assistant's tab: starts new conversations, and lists the active and recent ones. */
export function AssistantPage() {
  const userId = useAuthStore(({ user }) => (user ? String(user.id) : null));
  const mayChat = useCan("chat.use");
  const { bottom: safeArea } = useSafeAreaInsets();
  const [composerHeight, setComposerHeight] = useState(USUAL_COMPOSER_HEIGHT);
  const { createChat, refresh, active, recent, loading, error, refreshing, now } =
    useAssistantConversations(userId);
  const { isCreating, send } = useFirstMessage(createChat);
  // A failed voice message is lost when the app closes, so this page offers the retry, even if the message has a chat.
  // But if the upload did not fail, the chat may already contain the message: only the chat can offer the retry then.
  const unsentVoice = useVoiceSendStore(({ sends }) =>
    Object.values(sends).find(
      ({ chatId, status, failedStep, awaitingConnection }) =>
        status === "failed" && !awaitingConnection && (chatId === null || failedStep === "upload"),
    ),
  );
  return (
    <View className="flex-1 bg-background">
      <MobileTabHeader
        title="دستیار"
        icon={Bot}
        actions={
          <MobileScreenHeaderActionButton
            accessibilityLabel="نمایش تاریخچه گفتگوها"
            hitSlop={2}
            onPress={() => router.push("/(tabs)/assistant/history")}
          >
            <Icon as={History} />
          </MobileScreenHeaderActionButton>
        }
      />
      <AssistantConversations
        active={active}
        recent={recent}
        loading={loading}
        error={error}
        refreshing={refreshing}
        onRefresh={refresh}
        now={now}
        bottomInset={composerHeight + safeArea + 16}
        header={mayChat ? <GoalSuggestionsRow /> : null}
      />
      <ChatCompose
        disabled={isCreating}
        onSend={send}
        onHeightChange={setComposerHeight}
        onVoiceRecorded={(voice) => {
          openVoice(useVoiceSendStore.getState().start({ ...voice, chatId: null }));
        }}
        accessory={
          unsentVoice ? (
            <UnsentNote
              text="پیام صوتی"
              onRetry={() => {
                useVoiceSendStore.getState().retry(unsentVoice.id);
                openVoice(unsentVoice);
              }}
            />
          ) : null
        }
      />
    </View>
  );
}

const openVoice = ({ id, chatId }: VoiceSend) =>
  router.push({
    pathname: "/chat/[chatId]",
    params: chatId === null ? { chatId: "new", voiceSendId: id } : { chatId: String(chatId) },
  });

/**
 * `send` creates a chat and opens it with the typed message. If the user has left the page by then, it only sends the
 * message. If the chat cannot be created, the composer restores the message.
 */
function useFirstMessage(createChat: (title: string) => Promise<{ id: number }>) {
  const [isCreating, setIsCreating] = useState(false);
  const navigation = useNavigation();
  const isMounted = useIsMounted();
  const send = async (text: string, assetIds?: string[], barcodes?: string[]) => {
    if (!currentAdminId()) return false;
    setIsCreating(true);
    try {
      const { id } = await createChat(NEW_CHAT_TITLE);
      // This page unmounts only on sign-out or a business switch. The message must not be sent after that.
      if (!isMounted()) return true;
      if (!navigation.isFocused()) {
        void sendTyped(id, { text, assetIds, barcodes }, 0, () => false);
        return true;
      }
      const initialMessage = sendContent(text, assetIds, barcodes);
      const attached = assetIds ? { assetIds: assetIds.join(",") } : {};
      router.push({
        pathname: "/chat/[chatId]",
        params: { chatId: String(id), initialMessage, ...attached },
      });
      return true;
    } catch (error) {
      Toast.show({ type: "error", text1: "گفتگو شروع نشد", text2: getUserFacingErrorMessage(error) });
      return false;
    } finally {
      setIsCreating(false);
    }
  };
  return { isCreating, send };
}
