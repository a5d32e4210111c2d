import { leadingNumber } from "@/domain/inventory/line-quantity";
import type { InventoryDocument, InventoryDocumentLine } from "./records";

/** Converts a value from the service to a number. Text may have a unit after its number. Null if there is no number. */
export function amountOf(value: number | string | null | undefined): number | null {
  if (typeof value === "number") return Number.isFinite(value) ? value : null;
  return typeof value === "string" ? leadingNumber(value) : null;
}

export function resolveLineTotal({ value, unitPrice }: Pick<InventoryDocumentLine, "value" | "unitPrice">) {
  const [quantity, price] = [amountOf(value), amountOf(unitPrice)];
  return quantity === null || price === null ? null : quantity * price;
}

export function documentTotals({ type, items = [] }: Pick<InventoryDocument, "type" | "items">) {
  const isIncoming = type === "GOODS_RECEIPT" || type === "INVENTORY_INCREASE";
  const totals = items.flatMap((line) => resolveLineTotal(line) ?? []);
  return {
    lines: items.length,
    quantity: items.reduce((sum, { value }) => sum + (amountOf(value) ?? 0), 0),
    /** The total cost; null if no line has a price, or if the type is neither a goods receipt nor a stock increase. */
    purchase: isIncoming && totals.length > 0 ? totals.reduce((sum, total) => sum + total, 0) : null,
  };
}
