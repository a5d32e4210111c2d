/*
 * Tracks which rows of a message list are visible and tells a listener about one of them. The hook
 * reports both when the visible rows change and when the watched message or its listener changes.
 */
import type { ViewToken } from "@shopify/flash-list";
import { useCallback, useEffect, useRef } from "react";
import type { ChatMessage } from "@/domain/assistant/chat-records";

type OnChange = (isVisible: boolean) => void;

/** Reports to `onChange` whether a message is visible. Returns the props that the list needs for this. */
export function useWatchedMessage(id: number | string | null | undefined, onChange: OnChange | undefined) {
  const visible = useRef(new Set<string>());
  // Refs hold the latest id and listener, so the handler given to the list keeps one identity
  // across renders.
  const watched = useRef({ id, onChange });
  const report = useCallback(() => {
    const { id: watchedId, onChange: tell } = watched.current;
    if (watchedId !== null && watchedId !== undefined) tell?.(visible.current.has(String(watchedId)));
  }, []);
  useEffect(() => {
    // Must precede the report, which reads this ref.
    watched.current = { id, onChange };
    report();
  }, [id, onChange, report]);
  const onViewableItemsChanged = useCallback(
    ({ viewableItems }: { viewableItems: ViewToken<ChatMessage>[] }) => {
      visible.current = new Set(viewableItems.map(({ item }) => String(item.id)));
      report();
    },
    [report],
  );
  return { onViewableItemsChanged, viewabilityConfig: TENTH };
}

const TENTH = { itemVisiblePercentThreshold: 10 };
