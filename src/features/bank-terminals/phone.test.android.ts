/*
 * Runs one card sale through a shop opened afresh for each test: `collect` must end with the
 * bank's success and the terminal released before `finalize` turns the resumed checkout into a
 * paid order.
 */
import { openTerminalShop, type TerminalShop } from "../../../test/terminal-shop";

let shop: TerminalShop;
beforeEach(async () => {
  shop = await openTerminalShop("sadad");
});
afterEach(() => shop.close());

test("a card payment goes from the phone's journal over its sockets into an order", async () => {
  const { service, id, checkout } = await shop.startSale();
  const attempt = await service.collect(checkout, shop.terminal, checkout.totalAmount);
  expect(attempt).toMatchObject({ bankState: "SUCCEEDED", coordinationState: "RELEASED" });
  await service.finalize(await service.resumeCheckout(id));
  expect(shop.newOrders()).toMatchObject([{ paymentStatus: "PAID", payments: [{ paymentMethodId: 2 }] }]);
});
