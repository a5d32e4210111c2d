/*
 * Runs the exchange hook and the cancellation against a local service, and checks what the service
 * has recorded as well as what the hook returns. Every test first calls atTheTill, which makes a
 * real sale through the service and mounts the hook for it. Expected amounts are derived from
 * product prices instead of being written out. Faults are queued for a path just before the call
 * that should meet them, so their order matters.
 */
import { act, waitFor } from "@testing-library/react";
import { queryClient } from "@/core/query-client";
import { exchangeSlot, forgetSaleCommandKey } from "@/features/orders/command-keys";
import { fetchPOSProducts } from "@/records/products/sale-catalogue";
import { posProductKeys } from "@/records/products/sale-catalogue-keys";
import { ordersOf } from "../../../../local-service/orders/records";
import { MAIN_SHOP } from "../../../../local-service/sample/people";
import { mountHook } from "../../../../test/mount-hook";
import { startService } from "../../../../test/service";
import type { CartLine, SaleExchange, SalePayment } from "../sale";
import { posProductToCartItem } from "../sale-product";
import { useSellFlowStore } from "../store";
import { cancelExchange } from "./cancel-exchange";
import type { ExchangeSettlement } from "./exchange-plan";
import { useSaleExchange } from "./use-sale-exchange";

const EXCHANGE = "/v0/sales-invoices/exchange";
const [CASH, CARD] = [1, 2];
const REGULAR = 1;

let app: ReturnType<typeof startService>;
/**
 * The newest order comes first: after an exchange, index 0 is the new sale and index 1 the
 * original one.
 */
const recorded = () => ordersOf(app.service.at(MAIN_SHOP));
const pay = (paymentMethodId: number, amount: number): SalePayment => ({
  paymentMethodId,
  paymentMethodLabel: "",
  amount,
});

// An exchange without a reply stays open in its slot, so it is forgotten here; otherwise one
// test's unanswered exchange would still be open in the next.
beforeEach(async () => {
  localStorage.clear();
  queryClient.clear();
  app = startService();
  await app.signIn("owner");
  forgetSaleCommandKey(exchangeSlot(MAIN_SHOP));
});

type Scene = {
  customerId?: number | null;
  /**
   * Cash paid for the original sale. If left out, the sale is paid in full; 0 sends no payment and
   * leaves the invoice open.
   */
  paid?: number;
  returned?: number;
  wanted?: number;
  /** Exchanges a product with this price for the same product. */
  likeForLikeAt?: number;
};

/**
 * Sells two pieces of a product, and prepares to exchange `returned` of them for `wanted` pieces of a more expensive
 * product.
 */
async function atTheTill({ customerId = null, paid, returned = 1, wanted = 1, likeForLikeAt }: Scene = {}) {
  // The stock must cover the two pieces sold first and those exchanged later. Free products are
  // left out because they would make no difference in price.
  const products = (await fetchPOSProducts({ branchId: 1 }))
    .filter(({ availableQuantity, finalPrice }) => availableQuantity > 3 && finalPrice > 0)
    .sort((a, b) => a.finalPrice - b.finalPrice);
  const alike = products.find(({ finalPrice }) => finalPrice === likeForLikeAt);
  // The list is sorted by price, so these two are neighbours and the second is the dearer one.
  // Tests that return two pieces for one rely on the prices being close enough for the shop to owe
  // money.
  const [cheap, dear] = (alike ? [alike, alike] : products.slice(4)).map((product) =>
    posProductToCartItem(product, "TMN", null),
  );
  const headers = app.service.session("owner").headers;
  const total = 2 * cheap.unitPrice;
  const response = await app.service.request("/v0/orders", {
    method: "POST",
    headers,
    body: JSON.stringify({
      branchId: 1,
      userId: customerId,
      items: [{ variantId: cheap.variantId, quantity: 2 }],
      payments: paid === 0 ? [] : [{ paymentMethodId: CASH, amount: paid ?? total }],
    }),
  });
  const { payload: order } = await response.json();
  // The return needs the id of the invoice line, which is read from the order's return
  // information.
  const reply = await app.service.request(`/v0/orders/${order.id}/return-info`, { headers });
  const [line] = (await reply.json()).payload.items;
  const exchange: SaleExchange = {
    originOrderId: order.id,
    originInvoiceId: order.salesInvoiceId,
    originNumber: order.orderNumber,
    branchId: 1,
    customerId,
    lines: [
      {
        lineId: line.lineId,
        variantId: cheap.variantId,
        name: cheap.name,
        quantity: returned,
        returnedBefore: 0,
      },
    ],
  };
  const items: CartLine[] = [{ ...dear, quantity: wanted }];
  // Each call mounts a separate hook for the same exchange, as if the screen were opened again.
  // Another buyer can be passed to imitate a changed customer.
  const mount = (buyerId = customerId) =>
    mountHook(() => useSaleExchange({ exchange, items, customerId: buyerId, cartTotal: 0 }));
  const step = mount();
  // The plan is null until its data has loaded, and the tests read it right away.
  await waitFor(() => expect(step.current.plan).not.toBeNull());
  const [back, out] = [returned * cheap.unitPrice, wanted * dear.unitPrice];
  const submit = (payments: SalePayment[], settlement: ExchangeSettlement | null = null, reason?: string) =>
    act(() => step.current.submit(payments, settlement, reason));
  return { step, mount, exchange, items, back, out, submit };
}

test("a lost reply, a retry and a double press record one exchange", async () => {
  const { step, mount, back, out } = await atTheTill();
  const difference = out - back;
  expect(step.current.plan?.view).toEqual({ returnTotal: back, toOrigin: 0, saleTotal: out, difference });
  const before = recorded().length;
  // More cash than is due: the rest is change.
  const payments = [pay(CASH, out), pay(CARD, 1000)];

  // A lost reply means that the service records the exchange but the app gets an error, so the
  // count rises by one although submit rejects.
  app.service.next(EXCHANGE, { lost: true });
  await act(() => expect(step.current.submit(payments, null)).rejects.toThrow());
  expect(recorded()).toHaveLength(before + 1);

  // The refetched invoice already shows the products as returned, but the retry must still send the same request.
  const reopened = mount();
  await waitFor(() => expect(reopened.current.plan).not.toBeNull());
  expect(reopened.current.problemOf(payments, null)).toBeNull();
  // The customer is still checked for an exchange that was already sent, unlike the payments.
  expect(mount(REGULAR).current.problemOf(payments, null)).toMatch("همان مشتری");
  // Both hooks submit at the same moment and share one slot. The first resends the open exchange,
  // and the second is rejected instead of waiting its turn.
  const [first, second] = await act(() =>
    Promise.allSettled([reopened.current.submit(payments, null), step.current.submit(payments, null)]),
  );
  // The card covers 1000 and the cash is limited to the remaining difference - 1000, so exactly
  // the difference counts as paid in.
  expect(first).toMatchObject({
    value: {
      status: "done",
      orderId: recorded()[0].id,
      summary: { difference, paidIn: difference, onAccount: 0 },
    },
  });
  expect(second.status).toBe("rejected");
  expect(recorded()).toHaveLength(before + 1);
  // The original sale has a single return, so the retry did not take the product back twice.
  expect(recorded()[1].saleReturns).toHaveLength(1);
});

test("an exchange that got through without an answer is neither recorded again nor told as changed", async () => {
  const { step, mount, back, out } = await atTheTill();
  const before = recorded().length;
  app.service.next(EXCHANGE, { lost: true });
  // This attempt pays in cash and the later ones by card, so what they submit is no longer what
  // was sent.
  await act(() => expect(step.current.submit([pay(CASH, out)], null)).rejects.toThrow());
  const reopened = mount();
  await waitFor(() => expect(reopened.current.plan).not.toBeNull());
  // A busy gateway's rejection does not tell whether the exchange was recorded.
  app.service.next(`/v0/sales-invoices/${recorded()[0].salesInvoiceId}`, { refuse: { status: 429 } });
  await act(() => expect(reopened.current.submit([pay(CARD, out - back)], null)).rejects.toThrow());
  // The second press must fail in the same way as the first. If the first one had dropped the open
  // exchange, the second would record the changed one as new.
  for (const _press of [1, 2])
    await act(() =>
      expect(reopened.current.submit([pay(CARD, out - back)], null)).rejects.toThrow("پیش از این تغییر"),
    );
  expect(recorded()).toHaveLength(before + 1);
});

test.each([
  ["got through", { lost: true }, 1],
  ["did not get through", { refuse: { status: 503 } }, 2],
])("of a cancelled exchange without an answer that %s, %j, %i new goods are left to sell", async (...row) => {
  const [, fault, left] = row;
  const { step, exchange, out, items: sent } = await atTheTill();
  app.service.next(EXCHANGE, fault);
  await act(() => expect(step.current.submit([pay(CASH, out)], null)).rejects.toThrow());
  // The added line has a variant that the exchange did not contain. If the exchange was recorded,
  // the sent line falls to 1 - 1 = 0 and is removed, which leaves one line; otherwise both stay.
  const items = [...sent, { ...sent[0], variantId: 0 }];
  // The business id selects the slot in which the cancellation looks for the unanswered exchange.
  useSellFlowStore.setState({ exchange, items, draftBusinessId: MAIN_SHOP });
  // Puts an entry in the cache, since only an existing query can be marked as invalidated.
  queryClient.setQueryData(posProductKeys.all, []);
  await act(cancelExchange);
  expect(useSellFlowStore.getState().exchange).toBeNull();
  expect(useSellFlowStore.getState().items).toHaveLength(left);
  // If the exchange was recorded, the stock has changed and must be refetched.
  expect(queryClient.getQueryState(posProductKeys.all)?.isInvalidated).toBe(left === 1);
});

test.each<[string, Scene, SalePayment[], ExchangeSettlement | null, object]>([
  ["a customer pays less than is due", { customerId: REGULAR }, [pay(CARD, 1000)], null, { paidIn: 1000 }],
  [
    "money goes back",
    { returned: 2 },
    [],
    { mode: "refund", paymentMethodId: CASH },
    { keptAsCredit: 0, paidIn: 0 },
  ],
  [
    "the rest is kept for the customer",
    { returned: 2, customerId: REGULAR },
    [],
    { mode: "credit" },
    { paidOut: 0 },
  ],
])("%s", async (_, scene, payments, settlement, summary) => {
  const { back, out, submit } = await atTheTill(scene);
  const outcome = await submit(payments, settlement);
  expect(outcome).toMatchObject({ status: "done", summary: { difference: out - back, ...summary } });
  // Narrows the type, because only a finished exchange has a summary. Any other status has already
  // failed the check above.
  if (outcome.status !== "done") return;
  const { difference, paidIn, onAccount, paidOut, keptAsCredit } = outcome.summary;
  // What was paid or left open must add up to the difference, with money owed to the customer
  // counted as negative. If 5000 is due and 1000 is paid by card, 4000 stays on account.
  expect(paidIn + onAccount - paidOut - keptAsCredit).toBe(difference);
});

test("like for like costs nothing and asks nothing, though its tax was rounded", async () => {
  const { mount } = await atTheTill({ likeForLikeAt: 195_000 });
  // Because of rounding, the first returned piece is worth 1 too much, and the second 1 too little.
  for (const [rounding, summary] of [
    [-1n, { paidOut: 1, keptAsCredit: 0 }],
    [1n, { paidIn: 1, onAccount: 0 }],
  ]) {
    // Mounted again for each pass, so that the second plan sees the piece returned by the first.
    // The plan takes that quantity from the invoice, although the exchange itself still says that
    // nothing was returned before.
    const step = mount();
    await waitFor(() => expect(step.current.plan).toMatchObject({ rounding, view: { difference: 0 } }));
    expect(step.current.problemOf([], null)).toBeNull();
    // Neither a payment nor a settlement is passed, yet the one unit is settled in cash: paid out
    // for -1n, paid in for 1n.
    expect(await act(() => step.current.submit([], null))).toMatchObject({ status: "done", summary });
  }
});

test("what comes back settles the open invoice first", async () => {
  const { step, back, out } = await atTheTill({ customerId: REGULAR, paid: 0 });
  // Both pieces are unpaid, so the open amount exceeds the value of the one returned. All of that
  // value goes to the old invoice, and the new product is due in full.
  expect(step.current.plan?.view).toMatchObject({ toOrigin: back, difference: out });
});

test("after a certain refusal the exchange is made anew", async () => {
  const { step, back, out, submit } = await atTheTill({ customerId: REGULAR });
  // Status 200 with an error code is a definite refusal, so nothing was recorded and the next
  // attempt may build a new exchange.
  const refuse = { status: 200, code: "CREDIT_LIMIT_EXCEEDED", message: "سقف اعتبار پر است" };
  app.service.next(EXCHANGE, { refuse });
  // Without payments the whole difference goes on the customer's account. This refusal comes back
  // as an outcome, while the one below is thrown.
  expect(await submit([])).toEqual({ status: "credit_limit", message: refuse.message });
  app.service.next(EXCHANGE, { refuse: { ...refuse, code: "PRICE_CHANGED" } });
  await act(() => expect(step.current.submit([], null, "مشتری قدیمی")).rejects.toThrow(refuse.message));
  expect(await submit([], null, "مشتری قدیمی")).toMatchObject({ summary: { onAccount: out - back } });
});

test("what keeps an exchange back", async () => {
  const { step, back, out } = await atTheTill();
  const difference = out - back;
  const problemOf = (...payments: SalePayment[]) => step.current.problemOf(payments, null);
  expect(problemOf(pay(CASH, difference - 1))).toBe("مشتری متفرقه باید مابه‌التفاوت را کامل بپردازد.");
  // A card cannot give change, so one unit too much is a problem. Cash above the difference would
  // be accepted.
  expect(problemOf(pay(CARD, difference + 1))).toMatch("از مابه‌التفاوت بیشتر است");
  expect(problemOf(pay(4, difference))).toBe("این روش پرداخت در تعویض پذیرفته نیست.");
  expect(problemOf({ ...pay(CASH, difference), fromCredit: true })).toMatch("از اعتبار مشتری");
  expect(problemOf(pay(CASH, difference))).toBeNull();

  const cheaper = await atTheTill({ returned: 2 });
  expect(cheaper.step.current.problemOf([], null)).toBe("تکلیف مابه‌التفاوت را مشخص کنید.");
  expect(cheaper.step.current.problemOf([], { mode: "credit" })).toMatch("مشتری متفرقه");
  const backInCash: ExchangeSettlement = { mode: "refund", paymentMethodId: CASH };
  // Nothing is due from the customer here, so cash is limited to 0 and counts as change. A card
  // payment of 1000 would leave 0 - 1000, which is below zero and therefore refused.
  expect(cheaper.step.current.problemOf([pay(CASH, 1000)], backInCash)).toBeNull();
  expect(cheaper.step.current.problemOf([pay(CARD, 1000)], backInCash)).toMatch("از مابه‌التفاوت بیشتر است");
});
