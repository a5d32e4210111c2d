import { useSyncExternalStore } from "react";
import { useChatStreamStore } from "./stream-store";

/** Calls `listen` at most once per animation frame, because many text deltas can arrive in that time. */
function oncePerFrame(listen: () => void): () => void {
  let frame: number | undefined;
  const stop = useChatStreamStore.subscribe(() => {
    frame ??= requestAnimationFrame(() => {
      frame = undefined;
      listen();
    });
  });
  return () => {
    stop();
    if (frame !== undefined) cancelAnimationFrame(frame);
  };
}

/** The text received so far of the answer that is being streamed in a chat. */
export const useLiveText = (chatId: number | null | undefined): string =>
  useSyncExternalStore(oncePerFrame, () =>
    chatId ? (useChatStreamStore.getState().getChatState(chatId)?.partialText ?? "") : "",
  );
