import type { usePriceFormatter } from "@/money/price-formatter";
import type { CartLine } from "./choice";
import { type LiveOf, shopPrice } from "./variant-texts";

/** Null as soon as one line has no price, or one that only a rate could turn into the shop's currency. */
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
