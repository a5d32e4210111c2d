import { AppState } from "react-native";
import { queryClient } from "../query-client";
import { useAuthStore } from "../session/auth-store";
import { chatWebSocket } from "./chat-web-socket";
import { useLiveStore } from "./live-store";

const LOOK_AGAIN_MS = 60_000;

/** Keeps the socket open while a user is signed in, authenticated as that user. Returns a function that stops this. */
export function followSession(): () => void {
  let connectedAs: string | null | undefined;

  const follow = ({ loading, token }: ReturnType<typeof useAuthStore.getState>) => {
    if (loading || token === connectedAs) return;
    // Close the open socket, because it is authenticated as the previous user.
    if (connectedAs || !token) chatWebSocket.disconnect();
    connectedAs = token;
    // After a failure, the socket reconnects by itself.
    if (token) chatWebSocket.connect().catch(() => {});
  };

  // On a phone, the query cache does not notice that the network is back, so tell it when the socket reconnects.
  let isLost = false;
  const stops = [
    chatWebSocket.onDisconnect(() => {
      isLost = true;
    }),
    chatWebSocket.onConnect(() => {
      if (isLost) queryClient.getQueryCache().onOnline();
      isLost = false;
    }),
    useAuthStore.subscribe(follow),
  ];
  follow(useAuthStore.getState());
  // The socket stops reconnecting after a few minutes, and while the app stays in the foreground, no event reports that
  // the network is back. So try again every minute.
  const timer = setInterval(() => {
    const isGivenUp = isLost && !useLiveStore.getState().reconnecting;
    // `connect` tries only once here. `ensureConnected` would start a new series of retries and keep the radio awake.
    if (isGivenUp && connectedAs && AppState.currentState === "active")
      chatWebSocket.connect().catch(() => {});
  }, LOOK_AGAIN_MS);
  return () => {
    clearInterval(timer);
    for (const stop of stops) stop();
  };
}
