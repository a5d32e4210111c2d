import type { FlashListRef } from "@shopify/flash-list";
import { useEffect, useRef } from "react";

/** Returns a `ref` for a list. When `listed` (search, filters) changes, the list scrolls to the top of its new rows. */
export function useBackToTop<Row>(listed: unknown, isPlaceholderData: boolean) {
  const list = useRef<FlashListRef<Row>>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a change of `listed` triggers the scroll
  useEffect(() => {
    if (!isPlaceholderData) list.current?.scrollToOffset({ offset: 0, animated: false });
  }, [listed, isPlaceholderData]);
  return list;
}
