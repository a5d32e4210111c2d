import type { usePriceFormatter } from "@/money/price-formatter";
import type { CartLine } from "./choice";
import { type LiveOf, shopPrice } from "./variant-texts";

/** Returns null if any line has no price, or a price that cannot be converted to the business currency. */
export function cartTotal(
  lines: readonly CartLine[],
  convertAmount: ReturnType<typeof usePriceFormatter>["convertAmount"],
  liveOf: LiveOf,
): number | null {
  let total = 0;
  for (const { variant, quantity } of lines) {
    const price = shopPrice(variant, liveOf);
    const amount = price && convertAmount(price.amount, price.currencyCode);
    if (amount === null) return null;
    total += Number(amount) * quantity;
  }
  return total;
}
