import type { OrderReturnInfoLine } from "@/domain/orders/records";
import { withQuantity } from "./returned-lines";

test.each([
  ["no more than can come back", 5, { 71: 2.3 }],
  ["none of it", 0, {}],
  // In floating numbers 2.3 - 1 is 1.2999999999999998.
  ["one less, to the gram", 2.3 - 1, { 71: 1.3 }],
])("%s", (_, quantity, expected) => {
  const item = { id: 71, returnableQuantity: 2.3 } as OrderReturnInfoLine;
  expect(withQuantity({ 71: 1 }, item, quantity)).toEqual(expected);
});
