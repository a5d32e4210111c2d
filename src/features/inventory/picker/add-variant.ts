import type { InventoryDocumentItem } from "@/domain/inventory/document-item";
import { parseNumericInput, plainDecimal, stepQuantity } from "@/domain/inventory/line-quantity";
import { changeLineAt, type ItemsUpdate } from "../lines/line-changes";
import type { QuantityPromptResult } from "../lines/quantity-prompt-sheet";

/** What the latest add did, so that it can be taken back. */
export type RecentScanRecord = {
  variantId: number;
  productName: string;
  imageUrl: string | null;
  quantity: number;
  created: boolean;
  /** A line whose numbers were replaced by typed ones, and its place. */
  restore?: { index: number; line: InventoryDocumentItem };
  /** A line as it was before a scan added one. */
  stepped?: InventoryDocumentItem;
};

const oneMore = ({ value }: InventoryDocumentItem) => stepQuantity(parseNumericInput(value) ?? 0, 1, 0);

const indexOf = (items: readonly InventoryDocumentItem[], variantId: number) =>
  items.findIndex((item) => item.variantId === variantId);

type Addition = {
  newLine: Omit<InventoryDocumentItem, "value" | "unitPrice">;
  defaultUnitPrice: string;
  requiresUnitPrice: boolean;
  /** Absent for a scan, which adds one. */
  typed?: QuantityPromptResult;
};

/** Makes the variant's line, or changes the first one it has. */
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

/** The line of a variant as the latest add has left it, and how it was before. */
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
      // What was counted before the scan goes with the stock of that moment.
      const { branchInventoryQuantity, hasStockThen } = stepped;
      return { value, branchInventoryQuantity, hasStockThen };
    })(items);
  };
}
