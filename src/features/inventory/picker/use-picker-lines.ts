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

type PickerLinesOptions = {
  branchId: number | null;
  items: InventoryDocumentItem[];
  onItemsChange: ChangeItems;
  requiresUnitPrice: boolean;
  defaultUnitPriceOf: (variant: VariantSearchHit) => string;
};

/**
 * Returns functions that change the document's lines, and `recent`, the last addition, which can be undone for a few
 * seconds. Each change builds on the previous one, even if nothing has rerendered in between.
 */
export function usePickerLines(options: PickerLinesOptions) {
  const { branchId, items, onItemsChange, requiresUnitPrice, defaultUnitPriceOf } = options;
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
    const timer = setTimeout(() => setRecent(null), RECENT_MS);
    return () => clearTimeout(timer);
  }, [recent]);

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
    recent,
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
