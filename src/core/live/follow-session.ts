import { AppState } from "react-native";
import { queryClient } from "../query-client";
import { useAuthStore } from "../session/auth-store";
import { chatWebSocket } from "./chat-web-socket";
import { useLiveStore } from "./live-store";

const LOOK_AGAIN_MS = 60_000;

/** Keeps the socket open for the signed-in user, and for nobody else. Gives the function that ends it. */
export function followSession(): () => void {
  let connectedAs: string | null | undefined;

  const follow = ({ loading, token }: ReturnType<typeof useAuthStore.getState>) => {
    if (loading || token === connectedAs) return;
    // The open socket speaks for the user who opened it.
    if (connectedAs || !token) chatWebSocket.disconnect();
    connectedAs = token;
    // What fails here is tried again by the socket itself.
    if (token) chatWebSocket.connect().catch(() => {});
  };

  // Of the network's return, too, the cache learns only in a browser.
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
  // Nothing tells a phone that stays in front that its network is back, and the socket gives up after a few minutes.
  const timer = setInterval(() => {
    const isGivenUp = isLost && !useLiveStore.getState().reconnecting;
    // One try, not a whole row of them: the radio shall sleep in between.
    if (isGivenUp && connectedAs && AppState.currentState === "active")
      chatWebSocket.connect().catch(() => {});
  }, LOOK_AGAIN_MS);
  return () => {
    clearInterval(timer);
    for (const stop of stops) stop();
  };
}
