import type { FlashListRef } from "@shopify/flash-list";
import { useEffect, useRef } from "react";

/** For a list that begins at the top whenever something else is `listed`, once its rows are here. */
export function useBackToTop<Row>(listed: unknown, isPlaceholderData: boolean) {
  const list = useRef<FlashListRef<Row>>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: it names what is listed
  useEffect(() => {
    if (!isPlaceholderData) list.current?.scrollToOffset({ offset: 0, animated: false });
  }, [listed, isPlaceholderData]);
  return list;
}
