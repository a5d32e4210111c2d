/*
 * Checks how `startSplit`, `isSplitComplete` and `cancellationOf` work together: an order is
 * split, the split is checked, and the request is built from it. Most cases vary one order that
 * holds 800, of which one gateway payment can give back 500. The amounts in the orders are decimal
 * texts, while those in a split are numbers.
 */
import type { OnlineOrderDetail } from "@/domain/orders/online-order-records";
import { cancellationOf, isSplitComplete, startSplit, unassignedMoney } from "./cancellation";

const attempt = {
  id: "a",
  providerName: "زیبال",
  bnpl: false,
  refundable: "500.0000",
  providerRefunds: true,
};
const orderWith = (changes: object = {}) =>
  ({ advancesHeld: "800", partyId: "p", gatewayAttempts: [attempt], ...changes }) as OnlineOrderDetail;
const CASH = 1;
const sent = (order: OnlineOrderDetail, canRefund: boolean) =>
  cancellationOf(" تمام شد ", startSplit(order, canRefund), { paymentMethodId: CASH, refundId: "r" });

/**
 * `startSplit` makes a new `refundId` on each call, so only its type can be compared.
 */
const gatewayRefunds = [
  { attemptId: "a", amount: "500", via: "PROVIDER", reference: null, refundId: expect.any(String) },
];

test.each([
  ["a customer's", orderWith(), true, { gatewayRefunds, toCredit: "300" }],
  ["a customer's, without the right to refund", orderWith(), false, { toCredit: "800" }],
  [
    "a guest's",
    orderWith({ partyId: null }),
    true,
    { gatewayRefunds, refunds: [{ amount: "300", paymentMethodId: CASH }], refundId: "r" },
  ],
  ["an unpaid one", orderWith({ advancesHeld: "0", gatewayAttempts: [] }), true, {}],
])("cancelling an order begins with all of its money assigned: %s", (_, order, canRefund, money) => {
  expect(isSplitComplete(order, startSplit(order, canRefund), CASH)).toBe(true);
  expect(sent(order, canRefund)).toEqual({ reason: "تمام شد", ...money });
});

// Each case breaks one rule. With 500 going back through the gateway, a credit of 200 leaves 100
// unassigned and 400 assigns 100 too much. The 600 case adds up to 800 but exceeds the refundable
// 500.
test("money must not be forgotten, given twice or sent where it cannot go", () => {
  const order = orderWith();
  const split = startSplit(order, true);
  const [refund] = split.gatewayRefunds;
  const isComplete = (changes: object, methodId = CASH) =>
    isSplitComplete(order, { ...split, ...changes }, methodId);
  const byGateway = (changes: object) => ({ gatewayRefunds: [{ ...refund, ...changes }] });

  expect(isComplete({ toCredit: 200 })).toBe(false);
  expect(isComplete({ toCredit: 400 })).toBe(false);
  expect(isComplete({ toCredit: 0, refund: 300 }, 0)).toBe(false);
  expect(isComplete({ toCredit: 0, refund: 300 })).toBe(true);
  expect(isComplete({ ...byGateway({ amount: 600 }), toCredit: 200 })).toBe(false);
  expect(isComplete(byGateway({ via: "PANEL", reference: " " }))).toBe(false);
  expect(isComplete(byGateway({ via: "PANEL", reference: "77" }))).toBe(true);

  // An empty `partyId` counts as a guest. Without the right to refund, nothing is proposed, so all
  // 800 stays unassigned, which is 8,000,000 in units of 1/10,000.
  const guest = orderWith({ partyId: "", gatewayAttempts: [] });
  expect(unassignedMoney(guest, startSplit(guest, false))).toBe(8_000_000n);
});
