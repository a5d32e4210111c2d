import { useEffect } from "react";
import { useUiOverlayStore } from "@/core/navigation/ui-overlay-store";
import type { AttentionItem } from "@/domain/home/attention-item";

/** Returns a function that opens the sheet of hidden items. Items that are restored disappear from the open sheet. */
export function useHiddenItems(hidden: AttentionItem[]) {
  const isOpen = useUiOverlayStore((state) => state.isHiddenDrawerOpen);
  const setHiddenItems = useUiOverlayStore((state) => state.setHiddenItems);
  const setHiddenDrawerOpen = useUiOverlayStore((state) => state.setHiddenDrawerOpen);
  useEffect(() => {
    if (isOpen) setHiddenItems(hidden);
  }, [isOpen, hidden, setHiddenItems]);
  return () => {
    setHiddenItems(hidden);
    setHiddenDrawerOpen(true);
  };
}
