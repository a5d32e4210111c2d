/*
 * Checks the arithmetic of returns at its edges: limiting a quantity, splitting a refund into
 * parts, and the remaining debt. The first two tests call the functions with minimal lines, while
 * the last one sends a return through the local service and reads the debt from refetched data.
 */
import type { OrderReturnInfoLine } from "@/domain/orders/records";
import { fetchOrder, fetchOrderReturnInfo } from "@/features/orders/order-queries";
import { ordersOf } from "../../../../local-service/orders/records";
import { MAIN_SHOP } from "../../../../local-service/sample/people";
import { startService } from "../../../../test/service";
import { refundOf, unpaidAmount, withQuantity } from "./returned-lines";

// Each case starts with 1 selected and 2.3 returnable: 5 is cut to 2.3, 0 removes the entry, and
// the inexact difference is rounded to 1.3.
test.each([
  ["no more than can come back", 5, { 71: 2.3 }],
  ["none of it", 0, {}],
  // In floating-point arithmetic, 2.3 - 1 is 1.2999999999999998.
  ["one less, to the gram", 2.3 - 1, { 71: 1.3 }],
])("%s", (_, quantity, expected) => {
  const item = { id: 71, returnableQuantity: 2.3 } as OrderReturnInfoLine;
  expect(withQuantity({ 71: 1 }, item, quantity)).toEqual(expected);
});

test.each([
  ["at once", [1.25], [217_211]],
  ["in parts", [0.25, 0.6, 0.4], [43_442, 104_262, 69_507]],
])(
  "weighed goods that come back %s bring whole tomans: a fraction would stay owed for ever",
  (_, parts, sums) => {
    // Changed after each part, because `refundOf` subtracts what was returned earlier. The second
    // part brings the total to 0.85 × 173,769 = 147,703.65, rounded to 147,704; minus the 43,442
    // already refunded, that leaves 104,262.
    const item = { id: 71, unitPrice: 185_001, refundableUnitAmount: 173_769, returnedQuantity: 0 };
    const refunds = parts.map((quantity) => {
      const fields = { quantities: { 71: quantity }, refundAmount: 0 };
      const { amount } = refundOf([item as OrderReturnInfoLine], fields, 0, 0);
      item.returnedQuantity += quantity;
      return amount;
    });
    expect(refunds).toEqual(sums);
  },
);

test("what came back lowers the debt once, before and after it is booked", async () => {
  const { service, signIn } = startService();
  await signIn("owner");
  const { headers } = service.session("owner");
  const send = (method: string, path: string, body: object) =>
    service.request(path, { method, headers, body: JSON.stringify(body) });
  // Two units without a payment, so that one can come back while the other is still owed.
  const order = ordersOf(service.at(MAIN_SHOP)).find(
    ({ status, payments, items }) =>
      status === "COMPLETED" && payments.length === 0 && items[0].quantity === 2,
  );
  if (!order) throw new Error("the sample shop sold nothing on credit");
  // Fetches both records on each call, so every check sees the service's current state.
  const debt = async () => unpaidAmount(await fetchOrderReturnInfo(order.id), await fetchOrder(order.id));
  expect(await debt()).toBe(order.total);

  const [{ id: saleOrderItemId, unitPrice: refundAmount }] = order.items;
  await send("POST", `/v0/orders/${order.id}/return`, {
    items: [{ saleOrderItemId, quantity: 1 }],
    refundAmount,
  });
  expect(await debt()).toBe(order.total - refundAmount);
  for (const status of ["IN_PROGRESS", "INSPECTION_COMPLETE", "RETURNED"])
    await send("PATCH", `/v0/returns/${order.saleReturns[0].id}/status`, { status });
  // Makes sure that the return is completed, or the last check would only repeat the earlier one.
  expect(order.saleReturns[0].status).toBe("RETURNED");
  expect(await debt()).toBe(order.total - refundAmount);
});
