/*
 * Runs the payment step's submit hook against a local service that keeps its own orders, and
 * compares the outcome the hook reports with the number of orders recorded. A typical case opens
 * the step with atTheTill, adds payments to the store, tells the service how to treat the next
 * request and then submits. The sale store, the query client and localStorage are shared by all
 * tests, so beforeEach clears them. restart empties the store but not localStorage, so a stored
 * draft can reach a new payment step.
 */
import AsyncStorage from "@react-native-async-storage/async-storage";
import { act, waitFor } from "@testing-library/react";
import { queryClient } from "@/core/query-client";
import { useBusinessStore } from "@/core/session/business-store";
import { fetchPOSProducts } from "@/records/products/sale-catalogue";
import { Toast } from "@/ui/toast";
import { catalogOf } from "../../../local-service/catalog/records";
import { moneyOf } from "../../../local-service/money";
import { ordersOf } from "../../../local-service/orders/records";
import { MAIN_SHOP } from "../../../local-service/sample/people";
import { mountHook } from "../../../test/mount-hook";
import { startService } from "../../../test/service";
import { readSaleDraft, saleDraftKeyFor, saleDraftPersistence } from "./draft";
import { snapshotSaleForTerminal } from "./order-input";
import { terminalSaleIntent } from "./payment/terminal/sale-intent";
import type { Sale } from "./sale";
import { posProductToCartItem } from "./sale-product";
import { useSellFlowStore } from "./store";
import { type SaleSubmitInput, useSaleSubmit } from "./submit";
import { useSalePricing } from "./use-sale-pricing";

const ORDERS = "/v0/orders";
const SPEND_CREDIT = "/v0/customer-deposits/apply";
const REGULAR = 1;
const CASH = { paymentMethodId: 1, paymentMethodLabel: "نقد" };
const CREDIT = { ...CASH, fromCredit: true };

let app: ReturnType<typeof startService>;
const sale = () => useSellFlowStore.getState();
const recorded = () => ordersOf(app.service.at(MAIN_SHOP));
/**
 * Lists the keys in the order sent. Putting them in a Set tells whether several attempts went out
 * under one key or under different ones.
 */
const keysOf = (path: string) =>
  app.sent.filter(({ call }) => call === `POST ${path}`).map(({ headers }) => headers.get("idempotency-key"));

beforeEach(async () => {
  // Has to come before the Toast stub, which it would otherwise remove. It also undoes the failing
  // AsyncStorage writes that one test installs.
  jest.restoreAllMocks();
  jest.spyOn(Toast, "show").mockReturnValue("");
  localStorage.clear();
  queryClient.clear();
  app = startService();
  await app.signIn("owner");
  useSellFlowStore.setState(useSellFlowStore.getInitialState(), true);
});

/** Opens the payment step with two pieces of one product in the cart, and waits for the price. */
async function atTheTill(changes: Partial<Sale> = {}) {
  const product = (await fetchPOSProducts({ branchId: 1 })).find((one) => one.availableQuantity > 2);
  if (!product) throw new Error("the sample shop is sold out");
  const items = [{ ...posProductToCartItem(product, "TMN", null), quantity: 2 }];
  // If the shop's draft is already restored, as on a second call within a test, both hydration
  // calls do nothing. Fields that are neither items nor in changes then keep their values,
  // including unanswered.
  act(() => {
    sale().beginDraftHydration(MAIN_SHOP);
    sale().finishDraftHydration(MAIN_SHOP, { branchId: 1 });
    useSellFlowStore.setState({ items, ...changes });
  });
  const step = mountHook(() => ({ pricing: useSalePricing(), ...useSaleSubmit() }));
  await waitFor(() => expect(step.current.pricing.acceptedQuote).not.toBeNull());
  const { total, itemCount: count, acceptedQuote } = step.current.pricing;
  if (!acceptedQuote) throw new Error("no price");
  // The quote is captured once. A later change of quantity therefore submits an outdated quote,
  // which gives stale_pricing, while a changed description still goes with the same quote.
  const input: SaleSubmitInput = {
    branchId: 1,
    acceptedPricing: acceptedQuote,
    total,
    count,
    entryMode: "catalog",
  };
  // The bare call, for tests that act while a request is in flight or press twice within one act.
  // submit wraps it for the ordinary case.
  const press = (more: Partial<SaleSubmitInput> = {}) => step.current.submit({ ...input, ...more });
  const submit: typeof press = (more) => act(() => press(more));
  return { step, total, acceptedQuote, input, press, submit };
}

/** Simulates a restart of the app, and opens the payment step with the stored draft. */
async function restart() {
  const stored = readSaleDraft(JSON.parse(localStorage.getItem(saleDraftKeyFor(MAIN_SHOP)) ?? "{}"));
  // reset has to run first: it reads draftBusinessId to know whose command key to forget, and the
  // initial state holds null there. After that, a retry depends on what the stored draft says
  // about the unanswered sale.
  act(() => {
    sale().reset();
    useSellFlowStore.setState(useSellFlowStore.getInitialState(), true);
  });
  return atTheTill(stored);
}

test("a line that is older than its price shows what is charged; a typed price stays", async () => {
  const { step, total } = await atTheTill();
  const [line] = sale().items;
  const risen = { ...line, unitPrice: 1 };
  // The total is for two pieces, so one costs half of it. The line claims a price of 1 that nobody
  // typed, so it is brought to the quoted price. With priceEdited set, the quote follows the line
  // instead.
  act(() => useSellFlowStore.setState({ items: [{ ...risen, quantity: 1 }] }));
  await waitFor(() => expect(sale().items[0].unitPrice).toBe(total / 2));
  expect(step.current.pricing.total).toBe(total / 2);
  act(() => useSellFlowStore.setState({ items: [{ ...risen, priceEdited: true }] }));
  await waitFor(() => expect(step.current.pricing.acceptedQuote?.lines[0].unitPrice).toBe(1));
  expect(sale().items[0].unitPrice).toBe(1);
});

test("a lost reply, a retry and a double press record one order", async () => {
  const { step, total, press, submit } = await atTheTill();
  act(() => sale().addPayment({ ...CASH, amount: total }));
  // Stores a draft up front, so that the null expected at the end shows its removal by the
  // recorded sale.
  await saleDraftPersistence.persist(saleDraftKeyFor(MAIN_SHOP), sale().toDraft(), 0);
  const before = recorded().length;

  // With lost alone, the service records the order and only the reply goes missing. Together with
  // the refusal "never arrived", used further down, nothing is recorded either.
  app.service.next(ORDERS, { method: "POST", lost: true });
  expect(await submit()).toEqual({ status: "failed" });
  expect(sale().items).toHaveLength(1);

  // The second press starts while the first is still running and is turned away. The first is
  // itself a retry of the lost request, and its unchanged key keeps the service at one order.
  const [first, second] = await act(() => Promise.all([press(), press()]));
  expect(first).toMatchObject({
    status: "created",
    sale: { total, count: 2, firstSale: true, credit: null },
  });
  expect(second).toEqual({ status: "failed" });
  expect(recorded()).toHaveLength(before + 1);
  expect(new Set(keysOf(ORDERS)).size).toBe(1);
  expect(sale()).toMatchObject({ items: [], lastSale: { total } });
  expect(step.current.isSubmitting).toBe(false);
  expect(localStorage.getItem(saleDraftKeyFor(MAIN_SHOP))).toBeNull();
});

test("a sale without an answer is not sold again, neither after a restart nor after a change", async () => {
  const first = await atTheTill();
  act(() => sale().addPayment({ ...CASH, amount: first.total }));
  const before = recorded().length;
  const loseReply = () => app.service.next(ORDERS, { method: "POST", lost: true });
  loseReply();
  await first.submit();
  // The test does not save the draft itself, so restart relies on the code under test having
  // stored it together with the unanswered sale.
  expect(await (await restart()).submit()).toMatchObject({ status: "created" });
  expect(recorded()).toHaveLength(before + 1);

  const next = await atTheTill();
  act(() => sale().addPayment({ ...CASH, amount: next.total }));
  loseReply();
  await next.submit();
  const again = await restart();
  act(() => sale().setDescription("کادو شود"));
  expect(await again.submit()).toEqual({ status: "recorded_before_change" });
  // Once the seller was told that the sale is recorded, even the same cart again is another sale, not a retry.
  act(() => sale().setDescription(""));
  expect(await again.submit()).toEqual({ status: "recorded_before_change" });
  expect(recorded()).toHaveLength(before + 2);
  // The changed cart was not recorded itself, so it stays for the seller to deal with.
  expect(sale()).toMatchObject({ items: [{ quantity: 2 }] });
});

test.each([
  ["is recorded once", (carts: string) => ({ fingerprint: carts }), "", "created"],
  [
    "is told of after a change",
    (carts: string) => ({ fingerprint: carts }),
    "کادو",
    "recorded_before_change",
  ],
  [
    "is asked about",
    (carts: string) => ({ fingerprint: carts, beforeRefill: carts }),
    "",
    "perhaps_recorded",
  ],
  ["is known to be recorded", () => ({ fingerprint: "" }), "", "recorded_before_change"],
])("a sale without an answer from before the app's update %s", async (_, inOldForm, description, status) => {
  const { total, submit } = await atTheTill();
  act(() => sale().addPayment({ ...CASH, amount: total }));
  const before = recorded().length;
  app.service.next(ORDERS, { method: "POST", lost: true });
  await submit();
  const { unanswered, ...draft } = sale().toDraft();
  // The old form holds one fingerprint text, and perhaps a beforeRefill text, instead of the list
  // of carts. The extra JSON in front makes the text differ from today's cart, so an unchanged
  // sale is recognised only if the cart is found within it.
  const old = { commandKey: unanswered?.commandKey, ...inOldForm(`{"another":1}${unanswered?.carts[0]}`) };
  localStorage.setItem(saleDraftKeyFor(MAIN_SHOP), JSON.stringify({ ...draft, unanswered: old }));
  const again = await restart();
  act(() => sale().setDescription(description));
  expect(await again.submit()).toMatchObject({ status });
  expect(recorded()).toHaveLength(before + 1);
});

test("the same goods for the next customer are another sale, once the seller has said so", async () => {
  const { total, submit } = await atTheTill();
  act(() => sale().addPayment({ ...CASH, amount: total }));
  const before = recorded().length;
  act(() => sale().setDescription("کادو شود"));
  app.service.next(ORDERS, { method: "POST", refuse: "never arrived", lost: true });
  await submit();
  act(() => sale().setDescription(""));
  app.service.next(ORDERS, { method: "POST", lost: true });
  await submit();
  const [line] = sale().items;
  // Removing the last line clears the sale but keeps unanswered, and adding to the empty cart
  // copies its carts to beforeRefill. That marks the identical cart as possibly another
  // customer's, so submit asks instead of treating it as a retry.
  act(() => {
    sale().removeItem(line.variantId);
    sale().addItem(line);
    sale().addPayment({ ...CASH, amount: total });
  });
  expect(await submit()).toEqual({ status: "perhaps_recorded" });
  expect(recorded()).toHaveLength(before + 1);
  // Plays the seller's answer that this is another sale.
  act(() => useSellFlowStore.setState({ unanswered: null }));
  expect(await submit()).toMatchObject({ status: "created" });
  expect(recorded()).toHaveLength(before + 2);
});

test("a sale without an answer that was then paid by card leaves its key to no other customer", async () => {
  const { total, submit } = await atTheTill();
  act(() => sale().addPayment({ ...CASH, amount: total }));
  const { items, payments } = sale();
  const before = recorded().length;
  app.service.next(ORDERS, { method: "POST", lost: true });
  await submit();
  act(() => sale().completeSale({ orderId: 1, total, count: 2, firstSale: false }));
  // The goods and payments equal those of the lost request, so a reused key would lead back to the
  // first order. Reaching before + 2 shows that completeSale made the key a new one.
  expect(await (await atTheTill({ items, payments })).submit()).toMatchObject({ status: "created" });
  expect(recorded()).toHaveLength(before + 2);
});

type AtTheTill = Awaited<ReturnType<typeof atTheTill>>;

test.each<[string, (till: AtTheTill) => unknown]>([
  [
    "a gateway's refusal",
    ({ submit }) => {
      // A 429 does not tell whether the earlier request was recorded, so that sale must still
      // count as unanswered afterwards.
      app.service.next(ORDERS, { method: "POST", refuse: { status: 429, code: "", message: "" } });
      return submit();
    },
  ],
  ["the question whether it is another one", ({ submit }) => submit()],
  [
    "a word about it before the card terminal",
    ({ acceptedQuote }) => {
      const send = () => terminalSaleIntent(acceptedQuote, 1, []);
      // The warning about the unanswered sale is thrown once and the second call passes. The
      // ordinary submit must nevertheless still know about the earlier sale.
      expect(send).toThrow("بی‌پاسخ مانده است");
      expect(send).not.toThrow();
    },
  ],
])("a sale without an answer is not sold again after %s", async (_, comeBetween) => {
  const till = await atTheTill();
  act(() => sale().addPayment({ ...CASH, amount: till.total }));
  const before = recorded().length;
  app.service.next(ORDERS, { method: "POST", lost: true });
  await till.submit();
  act(() => sale().setDescription("کادو شود"));
  await comeBetween(till);
  expect(await till.submit()).toEqual({ status: "recorded_before_change" });
  expect(recorded()).toHaveLength(before + 1);
});

test.each([
  ["asks for a look at the new one", null, "price_changed", 0],
  ["changes nothing about a sale without an answer", { lost: true }, "created", 1],
  ["is told if that never arrived", { lost: true, refuse: "never arrived" }, "price_changed", 0],
])("a price in dollars that has risen since the customer paid %s", async (_, fault, status, sold) => {
  const before = recorded().length;
  const place = app.service.at(MAIN_SHOP);
  const prices = catalogOf(place).products.flatMap(({ variants }) => variants.flatMap((one) => one.prices));
  // Done before the step opens, so that the accepted quote is already based on the dollar price.
  for (const price of prices) Object.assign(price, { price: 10, currencyId: 3 });
  const { total, submit } = await atTheTill();
  const referencePrice = { price: 10, currencyCode: "USD" };
  act(() => {
    sale().setItems((items) => items.map((line) => ({ ...line, referencePrice })));
    sale().addPayment({ ...CASH, amount: total });
  });
  if (fault) {
    app.service.next(ORDERS, { method: "POST", ...fault });
    expect(await submit()).toEqual({ status: "failed" });
  }
  // The rate changes only after the quote was accepted. If the first request was recorded and only
  // its reply lost, the retry ends as created. If nothing was recorded, the seller has to see the
  // new price first.
  moneyOf(place).dollarRate.value = "99500";
  expect(await submit()).toMatchObject({ status });
  expect(recorded()).toHaveLength(before + sold);
});

test("a sale in installments without an answer is not sold again on credit, as which it comes back", async () => {
  const { submit } = await atTheTill({ customerId: REGULAR, payments: [{ ...CASH, amount: 1000 }] });
  const before = recorded().length;
  app.service.next(ORDERS, { method: "POST", lost: true });
  await submit({ installment: { request: { termsId: 1, installmentCount: 3 }, preview: {} as never } });
  // toDraft leaves out the installment, so the cart comes back as a plain sale with 1000 paid and
  // the rest owed. It must still be matched to the recorded sale, after which the cart is emptied.
  expect(await (await restart()).submit()).toMatchObject({ status: "already_recorded", recorded: "sale" });
  expect(recorded()).toHaveLength(before + 1);
  expect(sale().items).toEqual([]);
});

test("a phone that cannot write still finishes a recorded sale", async () => {
  const { total, submit } = await atTheTill();
  act(() => sale().addPayment({ ...CASH, amount: total }));
  // Storage fails both when removing and when saving, which must not turn a recorded order into a
  // failure. firstSale is false here, while the test of the lost reply, with working storage, gets
  // true.
  for (const write of ["removeItem", "setItem"] as const)
    jest.spyOn(AsyncStorage, write).mockRejectedValue(new Error("full"));
  expect(await submit()).toMatchObject({ status: "created", sale: { firstSale: false } });
  expect(sale().items).toEqual([]);
});

test("a sale that is recorded after a switch to another shop is not left behind as unfinished", async () => {
  const { total, press } = await atTheTill();
  act(() => sale().addPayment({ ...CASH, amount: total }));
  await act(async () => {
    const selling = press();
    // The shop changes while the request is in flight, as press was called but not yet awaited.
    // The outcome is reported as failed, but the recorded sale must still be cleared from the
    // store, or it could be sold again.
    useBusinessStore.setState({ currentBusinessId: "yas" });
    expect(await selling).toEqual({ status: "failed" });
  });
  expect(sale().items).toEqual([]);
});

test("until the customer's credit is spent, the same cart cannot be sold again from another screen", async () => {
  const { total, input, press } = await atTheTill({ customerId: REGULAR });
  // Cash leaves 400 open and the credit payment offers 500. Only the open 400 is taken, as the
  // recorded payments show at the end.
  act(() =>
    sale().setPayments([
      { ...CASH, amount: total - 400 },
      { ...CREDIT, amount: 500 },
    ]),
  );
  // A second instance of the hook with its own React state, so the block on selling twice has to
  // be shared between instances.
  const reopened = mountHook(useSaleSubmit);
  const before = recorded().length;
  app.service.next(SPEND_CREDIT, { slow: 50 });
  await act(async () => {
    const selling = press();
    // Waits until the credit request is out, handing control back to the event loop on each round.
    // The delay of 50 set above keeps that request open while the other screen submits.
    while (keysOf(SPEND_CREDIT).length === 0) await new Promise((resolve) => setTimeout(resolve));
    expect(await reopened.current.submit(input)).toEqual({ status: "failed" });
    expect(await selling).toMatchObject({ status: "created", sale: { credit: null } });
  });
  expect(recorded()).toHaveLength(before + 1);
  expect(recorded()[0].payments).toMatchObject([
    { amount: total - 400, type: "SALE" },
    { amount: 400, type: "DEPOSIT_APPLY" },
  ]);
});

test("ids may come as numbers or as texts: the credit is spent, and the order can be opened", async () => {
  const { total, submit } = await atTheTill({ customerId: REGULAR });
  act(() =>
    sale().setPayments([
      { ...CASH, amount: total - 400 },
      { ...CREDIT, amount: 400 },
    ]),
  );
  app.service.next(ORDERS, {
    method: "POST",
    // The invoice id is a number and the order id a text in this reply. The invoice id is also
    // written to the recorded order, so the service and the reply agree on it.
    change: (reply) => {
      const [order] = recorded();
      Object.assign(order, { salesInvoiceId: 7 });
      return { ...Object(reply), payload: { ...order, id: String(order.id) } };
    },
  });
  expect(await submit()).toMatchObject({
    status: "created",
    sale: { orderId: recorded()[0].id, credit: null },
  });
});

test.each([
  ["unknown when the reply is lost", { lost: true }, true],
  ["nothing when the service refuses", { refuse: { status: 200, code: "NO_CREDIT" } }, false],
])("the credit that was spent is %s, and the sale stands", async (_, fault, uncertain) => {
  const { total, submit } = await atTheTill({ customerId: REGULAR });
  act(() =>
    sale().setPayments([
      { ...CASH, amount: total - 400 },
      { ...CREDIT, amount: 400 },
    ]),
  );
  // The fault hits only the spending of credit, which follows the order, so the outcome stays
  // created. In both cases 400 remains open, and uncertain tells a lost reply from a refusal.
  app.service.next(SPEND_CREDIT, fault);
  const credit = { paid: total - 400, remaining: 400, uncertain };
  expect(await submit()).toMatchObject({ status: "created", sale: { credit } });
});

test("a sale over the customer's limit is sent again with its reason, under the same key", async () => {
  const { submit } = await atTheTill({ customerId: REGULAR });
  const refuse = { status: 409, code: "CREDIT_LIMIT_EXCEEDED", message: "سقف اعتبار پر است" };
  app.service.next(ORDERS, { method: "POST", refuse });
  expect(await submit()).toEqual({ status: "credit_limit", message: refuse.message });
  expect(await submit({ creditOverrideReason: "مشتری قدیمی" })).toMatchObject({ status: "created" });
  // The added reason does not count as a change of the sale, so both requests carry one key.
  expect(new Set(keysOf(ORDERS)).size).toBe(1);
});

test.each([
  [{ status: 400, code: "", message: "انبار این شعبه بسته است" }],
  [{ status: 200, code: "", message: "انبار این شعبه بسته است" }],
])("after a refusal without a code, %j, another cart is another sale", async (refuse) => {
  const { total, submit } = await atTheTill();
  act(() => sale().addPayment({ ...CASH, amount: total }));
  app.service.next(ORDERS, { method: "POST", refuse });
  expect(await submit()).toEqual({ status: "failed" });
  // A refusal is an answer, unlike a lost reply, so the sale no longer waits for one. The changed
  // cart below then goes out under a second key.
  expect(sale().unanswered).toBeNull();
  act(() => sale().setDescription("کادو شود"));
  expect(await submit()).toMatchObject({ status: "created" });
  expect(new Set(keysOf(ORDERS)).size).toBe(2);
});

const deposit = { dueDate: "2030-01-01" };
const message = expect.stringContaining("این فروش پیش‌تر ثبت شده است.");

// The last number is how many lines stay in the cart: already_recorded empties it, while
// price_changed and refused keep it for another try. OPEN_BALANCE_CONFLICT points to the other
// kind of sale: a plain sale learns that a deposit is recorded, and a deposit that a sale is.
test.each([
  ["PRICE_CHANGED", "نشد", {}, { status: "price_changed" }, 1],
  ["OPEN_BALANCE_CONFLICT", "نشد", {}, { status: "already_recorded", recorded: "deposit" }, 0],
  ["OPEN_BALANCE_IDEMPOTENCY_CONFLICT", "", {}, { status: "already_recorded", recorded: "sale", message }, 0],
  ["OPEN_BALANCE_CONFLICT", "", { deposit }, { status: "already_recorded", recorded: "sale", message }, 0],
  ["NOT_NOW", "نشد", { deposit }, { status: "refused", message: "نشد" }, 1],
])("%s «%s» %j", async (code, sentence, more, outcome, linesLeft) => {
  const { submit } = await atTheTill({ customerId: REGULAR });
  // Deposits are posted to a path of their own, so the refusal has to be set up there to take
  // effect.
  const path = "deposit" in more ? "/v0/open-balances/deposit-orders" : ORDERS;
  app.service.next(path, { method: "POST", refuse: { status: 409, code, message: sentence } });
  expect(await submit(more)).toMatchObject(outcome);
  expect(sale().items).toHaveLength(linesLeft);
});

test("a deposit holds the goods for a customer", async () => {
  const { total, submit } = await atTheTill();
  expect(await submit({ deposit })).toEqual({ status: "failed" });
  // Without a customer the deposit is stopped before any request is made.
  expect(keysOf("/v0/open-balances/deposit-orders")).toEqual([]);

  const customer = await atTheTill({ customerId: REGULAR, payments: [{ ...CASH, amount: 1000 }] });
  expect(await customer.submit({ deposit })).toMatchObject({
    status: "created",
    sale: { orderId: null, total, deposit: { paid: 1000, remaining: total - 1000, dueDate: "2030-01-01" } },
  });
});

test("nothing is sent for another cart or branch, nor while a card terminal holds the sale", async () => {
  const { acceptedQuote, submit } = await atTheTill();
  // The changes add up, since nothing is undone between rounds. The quantity is still 3 when the
  // branch differs, yet the outcome is failed, so the branch counts before the outdated price. The
  // branch is set through setState because setBranchId would empty the cart.
  const changes: [() => void, string][] = [
    [() => sale().setQuantity(sale().items[0].variantId, 3), "stale_pricing"],
    [() => useSellFlowStore.setState({ branchId: 2 }), "failed"],
    [() => useSellFlowStore.setState({ branchId: 1, terminalWorkflowId: "w1" }), "failed"],
  ];
  for (const [change, status] of changes) {
    act(change);
    expect(await submit()).toEqual({ status });
    expect(() => snapshotSaleForTerminal(acceptedQuote, 1)).toThrow("BANK_TERMINAL_STALE_PRICING");
  }
  expect(keysOf(ORDERS)).toEqual([]);
});

test("a card terminal's sale takes every payment along", async () => {
  const { acceptedQuote } = await atTheTill({
    orderChannel: "online",
    shipping: { ...sale().shipping, shippingCity: " شیراز " },
    payments: [
      { ...CASH, amount: 1 },
      { ...CREDIT, amount: 2, details: " " },
    ],
  });
  // The order for the terminal includes the payment from credit as well as the cash, whereas the
  // ordinary submit spends credit in a separate request.
  const order = snapshotSaleForTerminal(acceptedQuote, 1);
  expect(order).toMatchObject({
    shipments: [{ shippingCity: "شیراز" }],
    payments: [{ amount: 1 }, { amount: 2 }],
  });
  expect(order.shipments?.[0]).not.toHaveProperty("shippingCost");
});
