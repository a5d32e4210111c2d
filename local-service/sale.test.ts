/*
 * Sends whole requests to the service and compares the replies with the shop's records, which are
 * read directly through `ordersOf` and `catalogOf`. `till` gives a test its service, a cashier's
 * session and one tea to sell. The expected amounts follow from that tea's price in the sample
 * catalogue, so a change there moves them too.
 */
import { catalogOf } from "./catalog/records";
import { ordersOf } from "./orders/records";
import { createService } from "./service";

/**
 * `code` comes only with a refusal, so a test that finds the expected code also knows that the
 * sale wasn't accepted.
 */
type Reply = {
  success: boolean;
  code?: string;
  payload: Record<string, never> & { id: number; total: number };
};

function till() {
  const service = createService();
  const { headers } = service.session("cashier");
  const post = async (url: string, body: object, more: Record<string, string> = {}) => {
    const response = await service.request(url, {
      method: "POST",
      headers: { ...headers, ...more },
      body: JSON.stringify(body),
    });
    return (await response.json()) as Reply;
  };
  const place = service.at("naroon");
  // The second variant is the 500-gram pack at 420 thousand, so one costs 420,000 and two cost
  // 840,000 in the tests below.
  const tea = catalogOf(place).products.find((one) => one.name.startsWith("چای سرگل"))?.variants[1];
  if (!tea) throw new Error("the sample shop sells no tea");
  // A function, because the quantity has to be read again after each sale.
  const stock = () => tea.stock[0].quantity;
  return { service, place, post, tea, stock };
}

it("charges what it quoted, takes the stock, and records a repeated sale once", async () => {
  const { place, post, tea, stock } = till();
  const items = [{ variantId: tea.id, quantity: 2 }];
  const manual = { manualDiscountType: "POS_CUSTOM_PERCENTAGE", manualDiscountValue: 10 };
  const quote = await post("/v0/discounts/validate", { channel: "MOBILE", items, ...manual });
  // Two packs cost 840,000; ten percent of that is 84,000, which leaves 756,000. The sale below
  // pays exactly this amount and so ends up as `PAID`.
  expect(quote.payload).toMatchObject({ subtotal: 840_000, discountTotal: 84_000, grandTotal: 756_000 });

  const [before, count] = [stock(), ordersOf(place).length];
  const sale = {
    branchId: 1,
    items: [{ ...items[0], appliedPriceId: tea.prices[0].id }],
    ...manual,
    payments: [{ paymentMethodId: 1, amount: 756_000 }],
  };
  const key = { "idempotency-key": "k1" };
  const first = await post("/v0/orders", sale, key);
  const again = await post("/v0/orders", sale, key);
  expect(first.payload).toMatchObject({ status: "COMPLETED", paymentStatus: "PAID", total: 756_000 });
  expect(again.payload.id).toBe(first.payload.id);
  // Two requests were sent, but the stock falls by one sale's two packs and the list grows by one
  // order.
  expect([stock(), ordersOf(place).length]).toEqual([before - 2, count + 1]);

  // The same key with a different body is a conflict, not a retry.
  const other = await post("/v0/orders", { ...sale, branchId: 2 }, key);
  expect(other.code).toBe("OPEN_BALANCE_IDEMPOTENCY_CONFLICT");
});

// Each row spoils a valid sale of one pack: `item` overrides the line, `more` the sale. The 999
// packs are paid in full, so that the stock is the reason for the refusal and not a debt.
it.each([
  ["a price that no longer holds", { appliedPriceId: 1 }, {}, "PRICE_CHANGED"],
  [
    "more than the branch has",
    { quantity: 999 },
    { payments: [{ paymentMethodId: 1, amount: 999 * 420_000 }] },
    "INSUFFICIENT_INVENTORY",
  ],
  ["a debt without a name", {}, { payments: [] }, "CUSTOMER_REQUIRED"],
  [
    "a debt over the customer's limit",
    { quantity: 15 },
    { userId: 2, payments: [] },
    "CREDIT_LIMIT_EXCEEDED",
  ],
])("refuses %s and leaves the stock alone", async (_case, item, more, code) => {
  const { post, tea, stock } = till();
  const before = stock();
  const sale = {
    branchId: 1,
    items: [{ variantId: tea.id, quantity: 1, ...item }],
    payments: [{ paymentMethodId: 1, amount: 420_000 }],
    ...more,
  };
  expect((await post("/v0/orders", sale)).code).toBe(code);
  expect(stock()).toBe(before);
});

// Each row has the amount paid at the sale and the debt left after one of two packs comes back for
// 420,000. In installments, 840,000 less 210,000 leaves 630,000, and the return lowers that to
// 210,000.
it.each([
  ["on credit", 0, {}, 420_000],
  ["half paid", 420_000, {}, 0],
  ["paid", 840_000, {}, 0],
  ["in installments", 210_000, { installment: { termsId: 1, installmentCount: 3 } }, 210_000],
])("expects no payment for goods returned from a sale %s", async (_case, amount, more, owed) => {
  const { service, place, post, tea } = till();
  const { headers } = service.session("owner");
  const send = async (method: string, url: string, body?: object) => {
    const response = await service.request(url, { method, headers, body: body && JSON.stringify(body) });
    return response.json();
  };
  const openSum = async () => (await send("GET", "/v0/open-balances")).payload.totals.remaining;
  // The sum covers all open balances of the shop, so the test compares the difference and not the
  // sum itself.
  const before = await openSum();
  const payments = amount > 0 ? [{ paymentMethodId: 1, amount }] : [];
  const items = [{ variantId: tea.id, quantity: 2 }];
  await post("/v0/orders", { branchId: 1, userId: 1, items, payments, ...more });
  // Relies on `ordersOf` listing the newest order first.
  const [order] = ordersOf(place);
  await send("POST", `/v0/orders/${order.id}/return`, {
    items: [{ saleOrderItemId: order.items[0].id, quantity: 1 }],
    refundAmount: 420_000,
    refundPaymentMethodId: 1,
  });
  // The new return is read from the live order, so this has to come after the request that makes
  // it. The steps are sent one by one, in order.
  for (const status of ["IN_PROGRESS", "INSPECTION_COMPLETE", "RETURNED"])
    await send("PATCH", `/v0/returns/${order.saleReturns[0].id}/status`, { status });
  expect((await openSum()) - before).toBe(owed);
});

it("still shows a sale, takes its goods back and reports it after their product was deleted", async () => {
  const { service, place, post, tea } = till();
  const { headers } = service.session("owner");
  const items = [{ variantId: tea.id, quantity: 1 }];
  const sale = { branchId: 1, userId: 1, items, payments: [], shipments: [{}] };
  const { id } = (await post("/v0/orders", sale)).payload;
  // Removes the product from the shop's own list, so the order is left with a variant that the
  // catalogue no longer has.
  const { products } = catalogOf(place);
  products.splice(
    products.findIndex(({ variants }) => variants.includes(tea)),
    1,
  );
  // The cancellation comes last because it changes the sale that the other requests read.
  for (const [method, url, body] of [
    ["GET", "/v0/open-balances"],
    ["GET", `/v0/orders/${id}/return-info`],
    ["GET", "/v0/reports/finance/sales/dimensions?by=category"],
    ["PATCH", `/v0/orders/${id}/status`, '{"status":"CANCELLED"}'],
  ]) {
    const response = await service.request(url, { method, headers, body });
    // Comparing the URL along with the status makes a failure show which request it was.
    expect([url, response.status]).toEqual([url, 200]);
  }
});
