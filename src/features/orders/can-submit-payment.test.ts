/*
 * Checks that a positive amount with a chosen method is accepted, and that changing any one of
 * five fields from that baseline is enough to refuse it.
 */
import { canSubmitPayment } from "./can-submit-payment";

const CASH = { methodId: 1, amount: 100 };

test.each([
  ["money by a method", {}, true],
  ["no method", { methodId: 0 }, false],
  ["no money", { amount: 0 }, false],
  ["an amount that cannot be read", { amountInvalid: true }, false],
  ["while something is still being done to the sale", { locked: true }, false],
  ["while a card terminal takes the same money", { frozen: true }, false],
])("a payment is recorded: %s", (_, changes, expected) => {
  expect(canSubmitPayment({ ...CASH, ...changes })).toBe(expected);
});
