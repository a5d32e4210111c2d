import { useAuthStore } from "@/core/session/auth-store";
import { useAssetStore } from "@/media/uploads/asset-store";
import { forgetOutbox } from "../chat/outbox";
import { useVoiceSendStore } from "../voice/voice-send-store";
import { chatWebSocket } from "./chat-web-socket";
import { forgetChatRuns, useChatStreamStore } from "./stream-store";

type Session = Pick<
  ReturnType<typeof useAuthStore.getState>,
  "loading" | "isAuthenticated" | "token" | "user"
>;

/** Nothing that one user has written or said may go out under the name of the next. */
function forgetUnsent() {
  forgetOutbox();
  forgetChatRuns();
  useVoiceSendStore.getState().dropAll();
  useAssetStore.setState({ chats: {} });
}

/** Keeps the socket open for the signed-in user, and for nobody else. Gives the function that ends it. */
export function followSession(): () => void {
  let connectedAs: { token: string; userId: number | undefined } | undefined;

  const follow = ({ loading, isAuthenticated, token, user }: Session) => {
    // Unsent messages come back from storage, and must be there before the server is asked about them.
    if (loading || !useChatStreamStore.persist.hasHydrated()) return;
    if (!isAuthenticated || !token) {
      connectedAs = undefined;
      chatWebSocket.disconnect();
      return forgetUnsent();
    }
    if (token === connectedAs?.token) return;
    const isOtherUser = connectedAs && connectedAs.userId !== user?.id;
    // The open socket speaks for the user who opened it.
    if (connectedAs) chatWebSocket.disconnect();
    if (isOtherUser) forgetUnsent();
    connectedAs = { token, userId: user?.id };
    // What fails here is tried again by the socket itself.
    chatWebSocket.connect().catch(() => {});
  };

  const stopFollowing = [
    useAuthStore.subscribe(follow),
    useChatStreamStore.persist.onFinishHydration(() => follow(useAuthStore.getState())),
  ];
  follow(useAuthStore.getState());
  return () => {
    for (const stop of stopFollowing) stop();
  };
}
