import type { InventoryDocumentItem } from "@/domain/inventory/document-item";
import { parseNumericInput, stepQuantity } from "@/domain/inventory/line-quantity";
import type { ItemCardActions } from "./item-card";

export type ItemsUpdate = (items: InventoryDocumentItem[]) => InventoryDocumentItem[];
/** Takes every change as an update: several can come before the next drawing. */
export type ChangeItems = (update: ItemsUpdate) => void;

export const changeLineAt =
  (index: number, change: (item: InventoryDocumentItem) => Partial<InventoryDocumentItem>): ItemsUpdate =>
  (items) =>
    items.map((item, at) => {
      if (at !== index) return item;
      const fields = change(item);
      // Another number, or the same one written again, is that of another moment.
      return { ...item, ...("value" in fields ? { hasStockThen: undefined } : {}), ...fields };
    });

/** One variant may have several lines: a card changes the line at its own place. */
export function lineActions(onChange: ChangeItems, index: number, isCount: boolean) {
  const change = (fields: Partial<InventoryDocumentItem>) => onChange(changeLineAt(index, () => fields));
  return {
    change,
    onAdjust: (_, step) =>
      onChange(
        changeLineAt(index, ({ value }) => {
          const quantity = parseNumericInput(value) ?? 0;
          const floor = isCount ? 0 : 1;
          // Half a kilo with one less stays half a kilo, and does not become one.
          return { value: stepQuantity(quantity, step, quantity > 0 ? Math.min(quantity, floor) : floor) };
        }),
      ),
    onValueChange: (_, value) => change({ value }),
    onUnitPriceChange: (_, unitPrice) => change({ unitPrice }),
    onRemove: () => onChange((items) => items.filter((_, at) => at !== index)),
  } satisfies ItemCardActions & { change: (fields: Partial<InventoryDocumentItem>) => void };
}

/** One variant at two prices is two lines. */
export function lineKeys(items: readonly Pick<InventoryDocumentItem, "variantId">[]): string[] {
  const seen = new Map<number, number>();
  return items.map(({ variantId }) => {
    const earlier = seen.get(variantId) ?? 0;
    seen.set(variantId, earlier + 1);
    return `${variantId}-${earlier}`;
  });
}

/** What a list of lines comes to. The total of money is null where nothing is priced. */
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
