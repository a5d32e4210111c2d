import type { InventoryDocumentItem } from "@/domain/inventory/document-item";
import { parseNumericInput, plainDecimal, stepQuantity } from "@/domain/inventory/line-quantity";
import { changeLineAt, type ItemsUpdate } from "../lines/line-changes";
import type { QuantityPromptResult } from "../lines/quantity-prompt-sheet";

/** What the last addition changed, so that the user can undo it. */
export type RecentScanRecord = {
  variantId: number;
  productName: string;
  imageUrl: string | null;
  quantity: number;
  created: boolean;
  /** If typed values replaced those of an existing line: the line as it was before, and its index. */
  restore?: { index: number; line: InventoryDocumentItem };
  /** If a scan added 1 to an existing line: the line as it was before. */
  stepped?: InventoryDocumentItem;
};

const oneMore = ({ value }: InventoryDocumentItem) => stepQuantity(parseNumericInput(value) ?? 0, 1, 0);

const indexOf = (items: readonly InventoryDocumentItem[], variantId: number) =>
  items.findIndex((item) => item.variantId === variantId);

type Addition = {
  newLine: Omit<InventoryDocumentItem, "value" | "unitPrice">;
  defaultUnitPrice: string;
  requiresUnitPrice: boolean;
  /** The quantity and price that the user typed. Absent for a scan, which adds 1. */
  typed?: QuantityPromptResult;
};

/** Returns an update that adds a line for the variant, or changes its first line if the document already has one. */
export function addition({ newLine, defaultUnitPrice, requiresUnitPrice, typed }: Addition): ItemsUpdate {
  return (items) => {
    const index = indexOf(items, newLine.variantId);
    if (index >= 0)
      return typed
        ? replacement(index, typed, requiresUnitPrice)(items)
        : changeLineAt(index, (line) => ({ value: oneMore(line) }))(items);
    const typedPrice = requiresUnitPrice ? typed?.unitPrice.trim() : "";
    const value = typed ? plainDecimal(typed.quantity) : "1";
    return [...items, { ...newLine, value, unitPrice: typedPrice || defaultUnitPrice }];
  };
}

export const replacement = (
  index: number,
  { quantity, unitPrice }: QuantityPromptResult,
  requiresUnitPrice: boolean,
): ItemsUpdate =>
  changeLineAt(index, () => ({
    value: plainDecimal(quantity),
    ...(requiresUnitPrice ? { unitPrice: unitPrice.trim() } : {}),
  }));

/** Describes the last addition, with what is needed to undo it. */
export function recordOf(
  before: readonly InventoryDocumentItem[],
  after: readonly InventoryDocumentItem[],
  {
    variantId,
    index = indexOf(after, variantId),
    isTyped,
  }: { variantId: number; index?: number; isTyped: boolean },
): RecentScanRecord {
  const line = after[index];
  const old = before[index] as InventoryDocumentItem | undefined;
  return {
    variantId,
    productName: line.productName,
    imageUrl: line.imageUrl ?? null,
    quantity: parseNumericInput(line.value) ?? 0,
    created: !old,
    ...(old && (isTyped ? { restore: { index, line: old } } : { stepped: old })),
  };
}

export function undoing({ variantId, created, restore, stepped }: RecentScanRecord): ItemsUpdate {
  return (items) => {
    const index = restore?.index ?? indexOf(items, variantId);
    if (items[index]?.variantId !== variantId) return items;
    if (created) return items.filter((_, at) => at !== index);
    if (restore) return changeLineAt(index, () => restore.line)(items);
    return changeLineAt(index, (line) => {
      const value = stepQuantity(parseNumericInput(line.value) ?? 0, -1, 0);
      if (value !== stepped?.value) return { value };
      // The quantity is now the same as before the scan, so also restore the stock that was read for that quantity.
      const { branchInventoryQuantity, hasStockThen } = stepped;
      return { value, branchInventoryQuantity, hasStockThen };
    })(items);
  };
}
