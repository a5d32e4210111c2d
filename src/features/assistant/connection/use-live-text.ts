import { useSyncExternalStore } from "react";
import { useChatStreamStore } from "./stream-store";

/** Many pieces can come between two drawings. */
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

/** What has come so far of the answer that is being written in a chat. */
export const useLiveText = (chatId: number | null | undefined): string =>
  useSyncExternalStore(oncePerFrame, () =>
    chatId ? (useChatStreamStore.getState().getChatState(chatId)?.partialText ?? "") : "",
  );
