import { salesTotalsInputFromJSON } from "@/domain/money/json";
import { computeSalesTotals } from "@/domain/money/sales-totals";
import { type Figure, timeOf } from "./figure";

/** A basket with taxes, a discount on every third line, one on the whole sale, and a shipping charge. */
const basketOf = (size: number) =>
  salesTotalsInputFromJSON({
    currency: "IRR",
    taxPricing: "EXCLUSIVE",
    lines: Array.from({ length: size }, (_, index) => ({
      quantity: (index % 5) + 1,
      listUnitPrice: 10_000 + index * 370,
      taxRate: index % 4 === 0 ? 0 : 10,
      discounts: index % 3 === 0 ? [{ percent: 5 }] : [],
    })),
    discounts: [{ kind: "MANUAL", percent: 3 }],
    adjustments: [{ direction: "ADDITION", amount: 450_000 }],
  });

export async function salesTotals(): Promise<Figure[]> {
  return [100, 1000, 10_000].map((size) => {
    const basket = basketOf(size);
    return { name: `totals of ${size} lines`, value: timeOf(() => computeSalesTotals(basket)), unit: "ms" };
  });
}
