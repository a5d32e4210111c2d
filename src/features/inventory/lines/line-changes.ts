import type { InventoryDocumentItem } from "@/domain/inventory/document-item";
import { parseNumericInput, stepQuantity } from "@/domain/inventory/line-quantity";
import type { ItemCardActions } from "./item-card";

export type ItemsUpdate = (items: InventoryDocumentItem[]) => InventoryDocumentItem[];
/** Takes each change as an update function, because several changes may happen before the next render. */
export type ChangeItems = (update: ItemsUpdate) => void;

export const changeLineAt =
  (index: number, change: (item: InventoryDocumentItem) => Partial<InventoryDocumentItem>): ItemsUpdate =>
  (items) =>
    items.map((item, at) => {
      if (at !== index) return item;
      const fields = change(item);
      // A quantity that is entered in a count was counted just now, even if it equals the previous quantity. So clear
      // `hasStockThen`, which makes the form read the current stock again.
      return { ...item, ...("value" in fields ? { hasStockThen: undefined } : {}), ...fields };
    });

/** The actions of one line's card. They use the line's index, because a variant may have several lines. */
export function lineActions(onChange: ChangeItems, index: number, isCount: boolean) {
  const change = (fields: Partial<InventoryDocumentItem>) => onChange(changeLineAt(index, () => fields));
  return {
    change,
    onAdjust: (_, step) =>
      onChange(
        changeLineAt(index, ({ value }) => {
          const quantity = parseNumericInput(value) ?? 0;
          const floor = isCount ? 0 : 1;
          // Outside counts, the minus button stops at 1. A quantity that is already lower, such as half a kilo, stays
          // as it is, and is not raised to 1.
          return { value: stepQuantity(quantity, step, quantity > 0 ? Math.min(quantity, floor) : floor) };
        }),
      ),
    onValueChange: (_, value) => change({ value }),
    onUnitPriceChange: (_, unitPrice) => change({ unitPrice }),
    onRemove: () => onChange((items) => items.filter((_, at) => at !== index)),
  } satisfies ItemCardActions & { change: (fields: Partial<InventoryDocumentItem>) => void };
}

/** Returns a unique key for each line. A variant may have several lines, for example at two prices. */
export function lineKeys(items: readonly Pick<InventoryDocumentItem, "variantId">[]): string[] {
  const seen = new Map<number, number>();
  return items.map(({ variantId }) => {
    const earlier = seen.get(variantId) ?? 0;
    seen.set(variantId, earlier + 1);
    return `${variantId}-${earlier}`;
  });
}

/** Adds up the lines. `money` is null if `hasPrices` is false or no line has a price. */
export function totalsOf(items: readonly InventoryDocumentItem[], hasPrices: boolean) {
  let quantity = 0;
  let money: number | null = null;
  for (const item of items) {
    const value = parseNumericInput(item.value) ?? 0;
    const unitPrice = parseNumericInput(item.unitPrice);
    quantity += value;
    if (hasPrices && unitPrice !== null) money = (money ?? 0) + value * unitPrice;
  }
  return { quantity: Math.round(quantity * 1000) / 1000, money };
}
