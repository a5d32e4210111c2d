import type { VariantSearchHit } from "@/features/inventory/variant-search";
import { addToCart, type CartLine, stepLine, toggleCard } from "./choice";

const variant = (id: number): VariantSearchHit => ({ id, product: { id, name: "قوری" } });
const many = (count: number) => Array.from({ length: count }, (_, index) => variant(index));

test("an eleventh card is not taken until one is given back", () => {
  const full = many(10).reduce(toggleCard, [] as VariantSearchHit[]);
  expect(toggleCard(full, variant(10))).toEqual(full);
  expect(toggleCard(toggleCard(full, variant(3)), variant(10)).map(({ id }) => id)).toEqual([
    0, 1, 2, 4, 5, 6, 7, 8, 9, 10,
  ]);
});

test("a cart has 30 lines of up to 999", () => {
  const full = many(30).reduce(addToCart, [] as CartLine[]);
  expect(addToCart(full, variant(30))).toHaveLength(30);
  expect(addToCart(full, variant(4))[4].quantity).toBe(2);
  const line = { variant: variant(1), quantity: 999 };
  expect(addToCart([line], line.variant)).toEqual([line]);
  expect(stepLine([{ ...line, quantity: 1 }], 1, -1)).toEqual([]);
});
