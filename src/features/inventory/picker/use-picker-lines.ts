import { useCallback, useEffect, useLayoutEffect, useRef, useState } from "react";
import { AccessibilityInfo } from "react-native";
import type { InventoryDocumentItem } from "@/domain/inventory/document-item";
import { faNumber } from "@/domain/text/fa-number";
import type { ChangeItems, ItemsUpdate } from "../lines/line-changes";
import type { QuantityPromptResult } from "../lines/quantity-prompt-sheet";
import type { VariantSearchHit } from "../variant-search";
import { addition, type RecentScanRecord, recordOf, replacement, undoing } from "./add-variant";
import { newLineOf } from "./picked-variant";

const RECENT_MS = 6000;
/** Long enough for the keyboard to close after the user has confirmed a typed quantity. */
const KEYBOARD_MS = 1000;

type PickerLinesOptions = {
  branchId: number | null;
  items: InventoryDocumentItem[];
  onItemsChange: ChangeItems;
  requiresUnitPrice: boolean;
  defaultUnitPriceOf: (variant: VariantSearchHit) => string;
  /** Whether a notice about the last addition would cover what the user is typing or searching for. */
  isNoticeInWay: boolean;
};

/**
 * Returns functions that change the document's lines, and `recent`, the last addition, which can be undone for a few
 * seconds, unless its notice would be in the way. Each change builds on the previous one, even if nothing has
 * rerendered in between.
 */
export function usePickerLines(options: PickerLinesOptions) {
  const { branchId, items, onItemsChange, requiresUnitPrice, defaultUnitPriceOf, isNoticeInWay } = options;
  const latest = useRef(items);
  useLayoutEffect(() => {
    latest.current = items;
  }, [items]);
  const change = useCallback(
    (update: ItemsUpdate) => {
      latest.current = update(latest.current);
      onItemsChange(update);
    },
    [onItemsChange],
  );

  const [recent, setRecent] = useState<RecentScanRecord | null>(null);
  useEffect(() => {
    if (!recent) return;
    // A hidden notice must not wait until the user has finished typing: its undo button would appear under the finger.
    const timer = setTimeout(() => setRecent(null), isNoticeInWay ? KEYBOARD_MS : RECENT_MS);
    return () => clearTimeout(timer);
  }, [recent, isNoticeInWay]);

  const changeAndTell = (update: ItemsUpdate, place: Parameters<typeof recordOf>[2]) => {
    const before = latest.current;
    change(update);
    const record = recordOf(before, latest.current, place);
    setRecent(record);
    AccessibilityInfo.announceForAccessibility(
      `${record.productName} اضافه شد، تعداد ${faNumber(record.quantity)}`,
    );
  };

  return {
    change,
    recent: isNoticeInWay ? null : recent,
    add(variant: VariantSearchHit, typed?: QuantityPromptResult) {
      const newLine = newLineOf(variant, branchId);
      const defaultUnitPrice = defaultUnitPriceOf(variant);
      const update = addition({ newLine, defaultUnitPrice, requiresUnitPrice, typed });
      changeAndTell(update, { variantId: variant.id, isTyped: Boolean(typed) });
    },
    replace(index: number, variantId: number, typed: QuantityPromptResult) {
      changeAndTell(replacement(index, typed, requiresUnitPrice), { variantId, index, isTyped: true });
    },
    undo() {
      if (recent) change(undoing(recent));
      setRecent(null);
    },
  };
}
