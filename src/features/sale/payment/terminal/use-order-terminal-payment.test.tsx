/*
 * Runs the payment hook against a simulated shop, service and card terminal, and checks where a
 * sale ends up when the payment succeeds, fails, is cancelled or loses a reply. `openPayment` puts
 * one product in the sale store and mounts pricing and payment in one hook, because the request
 * for the order needs the accepted quote. The tests then change the simulator's manners or the
 * service's next reply, call the hook's actions and compare the hook's state, the sale store and
 * the shop's orders and charges. Manners and replies must be set before the action that they
 * affect.
 */
import { act, waitFor } from "@testing-library/react";
import { queryClient } from "@/core/query-client";
import { sumOfAmounts } from "@/domain/terminals/amounts";
import type { ReconciliationInput } from "@/domain/terminals/reconciliation-proof";
import { terminalAttemptSchema } from "@/domain/terminals/records";
import {
  submitMobileTerminalReconciliation,
  syncMobileTerminalReconciliation,
} from "@/features/bank-terminals/context";
import { tm } from "@/features/bank-terminals/kit/messages";
import { createTerminalRequest } from "@/features/bank-terminals/request";
import { getMobileTerminalService } from "@/features/bank-terminals/service";
import { usePaymentMethods } from "@/records/payment-methods/api";
import { fetchPOSProducts } from "@/records/products/sale-catalogue";
import { Toast } from "@/ui/toast";
import { catalogOf } from "../../../../../local-service/catalog/records";
import { paymentMethodsOf } from "../../../../../local-service/payment-methods";
import { MAIN_BRANCH } from "../../../../../local-service/sample/branches";
import { MAIN_SHOP } from "../../../../../local-service/sample/people";
import { mountHook } from "../../../../../test/mount-hook";
import { openTerminalShop, type TerminalShop } from "../../../../../test/terminal-shop";
import type { Sale } from "../../sale";
import { posProductToCartItem } from "../../sale-product";
import { useSellFlowStore } from "../../store";
import { useSalePricing } from "../../use-sale-pricing";
import { terminalSaleIntent } from "./sale-intent";
import { useOrderTerminalPayment } from "./use-order-terminal-payment";

/**
 * Assigned anew for each test. A test that needs another protocol closes this shop and assigns its
 * own, which `afterEach` then closes.
 */
let shop: TerminalShop;
beforeEach(async () => {
  shop = await openTerminalShop("sadad");
  shop.phone.start();
  // The query client and the sale store are module-level singletons, so without these two resets,
  // a checkout or cart from one test would carry over into the next.
  queryClient.clear();
  useSellFlowStore.setState(useSellFlowStore.getInitialState());
});
afterEach(() => shop.close());

const sale = () => useSellFlowStore.getState();

/** Mounts the payment step with one product in the cart. */
async function openPayment(changes: Partial<Sale> = {}, shownTotal?: number) {
  const products = await fetchPOSProducts({ branchId: MAIN_BRANCH });
  // An item without stock could not be sold, so take the first one that is available.
  const product = products.find(({ availableQuantity }) => availableQuantity > 0);
  if (!product) throw new Error("the sample shop is sold out");
  // Finish loading the draft before setting the items, so that hydration does not replace the cart
  // that the test has just set.
  sale().beginDraftHydration(MAIN_SHOP);
  sale().finishDraftHydration(MAIN_SHOP, { branchId: MAIN_BRANCH });
  useSellFlowStore.setState({ items: [posProductToCartItem(product, "TMN", null)], ...changes });
  const onComplete = jest.fn();
  // Both hooks share one mount, so that a changed quote reaches `createSaleIntent` with the next
  // render, as it does on the real payment step.
  const payment = mountHook(() => {
    const { total, acceptedQuote, requestPreview } = useSalePricing();
    const { data: methods } = usePaymentMethods();
    const terminal = useOrderTerminalPayment({
      branchId: MAIN_BRANCH,
      enabled: true,
      total: shownTotal ?? total,
      initialCollected: sumOfAmounts(sale().payments.map(({ amount }) => String(amount))),
      currencyCode: "TMN",
      // Runs when a payment is sent, not at mount. It throws before the quote and the payment
      // methods have loaded, which is why callers wait for `isReady` first.
      createSaleIntent: () => {
        if (!acceptedQuote || !methods) throw new Error("not ready");
        return terminalSaleIntent(acceptedQuote, MAIN_BRANCH, methods);
      },
      onComplete,
      // Released sales can be edited and repriced, so ask for a new quote. The price-change test
      // depends on this to see the new total.
      onRelease: () => void requestPreview(),
    });
    return { ...terminal, total, isReady: Boolean(acceptedQuote && methods) };
  });
  // Sending earlier would fail with "not ready" instead of testing the payment.
  await waitFor(() => expect(payment.current.isReady).toBe(true));
  const send = (amount: number) => act(() => payment.current.send(shop.terminal, amount));
  /** Waits until the payment is idle and in this state. */
  const shows = (state: Partial<typeof payment.current>) =>
    waitFor(() => expect(payment.current).toMatchObject({ busy: false, ...state }));
  // `total` is a snapshot from this moment. Read `payment.current.total` to see a later price.
  return { payment, total: payment.current.total, send, shows, onComplete };
}

const CASH = { paymentMethodId: 1, paymentMethodLabel: "نقد" };
/**
 * Has the same method id as cash on purpose: `terminalSaleIntent` must replace the 1 with the id
 * of the credit method, or the credit would count as cash.
 */
const CREDIT = { ...CASH, fromCredit: true };
const CREDIT_METHOD = 5;

test("a sale is paid in two parts on a terminal, the rest in other ways, and becomes one order", async () => {
  // Cash of 1000.1 and credit of 500 make 1500.1 collected before the card is used. The fractions
  // check that the amounts add up exactly.
  const { payment, total, send, shows, onComplete } = await openPayment({
    customerId: 1,
    manualDiscountType: "POS_CUSTOM_PERCENTAGE",
    manualDiscountValue: 7,
    payments: [
      { ...CASH, amount: 1000.1 },
      { ...CREDIT, amount: 500 },
    ],
  });
  expect(await send(2000.3)).toBe(true);
  await shows({ collected: 2000.3, unresolved: false, canRelease: false });
  // The sale is frozen while a checkout holds it, so removing the item must have no effect.
  sale().removeItem(sale().items[0].variantId);
  expect(sale().items).toHaveLength(1);

  // The whole total is too much now, because 1500.1 was paid in other ways and 2000.3 by card.
  expect(await send(total)).toBe(false);
  expect(payment.current.error).toMatchObject({ message: "مبلغ بیشتر از مانده سفارش است" });
  expect(await send(payment.current.remaining)).toBe(true);
  await shows({ remaining: 0, canFinalize: true });

  const finalize = () => payment.current.finalize();
  // A double tap: the first call marks the operation as running before it awaits anything, so the
  // second returns false at once and cannot create another order.
  await act(() => Promise.all([finalize(), finalize()]));
  const [order, ...others] = shop.newOrders();
  expect(others).toEqual([]);
  expect(order).toMatchObject({ total, paymentStatus: "PAID" });
  // The credit row has changed from 1 to 5, and the two card parts follow as separate payments
  // with method 2.
  expect(order.payments.map(({ paymentMethodId }) => paymentMethodId)).toEqual([1, CREDIT_METHOD, 2, 2]);
  expect(onComplete).toHaveBeenCalledTimes(1);
  expect(sale()).toMatchObject({ items: [], terminalWorkflowId: null, lastSale: { total, count: 1 } });
});

test("a customer's credit is never sent as money that came in", async () => {
  const { methods } = paymentMethodsOf(shop.service.at(MAIN_SHOP));
  // Without a delete count, `splice` removes the credit method and whatever follows it in the
  // list.
  methods.splice(methods.findIndex(({ id }) => id === CREDIT_METHOD));
  const { payment, send } = await openPayment({ customerId: 1, payments: [{ ...CREDIT, amount: 500 }] });
  // `terminalSaleIntent` finds no method for the credit row and throws, so no checkout is tied to
  // the sale and it stays editable.
  expect(await send(1000)).toBe(false);
  expect(payment.current).toMatchObject({ workflowId: null, error: expect.any(Error) });
  // Without a credit payment, the shop needs no payment method for customer credit.
  act(() => sale().setPayments([]));
  await waitFor(() => expect(payment.current.isReady).toBe(true));
  expect(await send(1000)).toBe(true);
});

test("a lost reply to the last step ends in the same order", async () => {
  const { payment, total, send, shows, onComplete } = await openPayment();
  await send(total);
  await shows({ canFinalize: true });
  // Only the reply is lost: the service has already created the order, so the phone has to find
  // that out by reading the checkout again.
  shop.service.next(`/v0/terminal-checkouts/${payment.current.checkout?.id}/finalize`, { lost: true });
  await act(() => payment.current.finalize());
  // Completion may come from a later read of the checkout instead of from `finalize` itself. The
  // 5000 ms leave room for two polls at 2500 ms.
  await waitFor(() => expect(onComplete).toHaveBeenCalledTimes(1), { timeout: 5000 });
  expect(shop.newOrders()).toHaveLength(1);
  expect(sale().lastSale).toMatchObject({ orderId: shop.newOrders()[0].id });
});

test.each([
  ["a declined card", "بانک پرداخت را نپذیرفت."],
  ["a terminal that is off", tm.lanHelp],
])("%s gives the sale back by itself, and the seller hears why", async (_, reason) => {
  const { send, shows } = await openPayment();
  const toast = jest.spyOn(Toast, "show").mockReturnValue("");
  // Changes the port so that the phone cannot connect. The decline set below then plays no part in
  // this row.
  if (reason === tm.lanHelp) shop.terminal.currentRevision.port = 1;
  shop.simulator.manners = { outcome: "decline" };
  await send(500);
  expect(toast).toHaveBeenCalledWith({ type: "error", text1: reason });
  toast.mockRestore();
  await shows({
    workflowId: null,
    notice: "پرداخت لغو شد؛ دوباره تلاش کنید یا روش پرداخت دیگری انتخاب کنید.",
  });
  expect(sale()).toMatchObject({ items: [{}], lastSale: null });
  expect(shop.newOrders()).toEqual([]);
});

test("a terminal at which another phone is holds up neither the sale nor itself", async () => {
  const { payment, send, shows } = await openPayment();
  const refuse = { status: 409, message: "پرداخت دیگری روی این کارتخوان باز است" } as const;
  // Applies to the next matching request only, so the second `send` below gets a normal answer.
  shop.service.next("/v0/terminal-payment-attempts/prepare", { refuse });
  expect(await send(500)).toBe(false);
  await shows({ workflowId: null });
  expect(String(payment.current.error)).toContain(refuse.message);
  expect(await send(500)).toBe(true);
  await shows({ collected: 500 });
});

test("the seller thinks better of it before the terminal has heard of the amount", async () => {
  const { payment, shows } = await openPayment();
  // Keeps the request open for 200 ms, so that the cancel arrives while the attempt is still being
  // prepared.
  shop.service.next("/v0/terminal-payment-attempts/prepare", { slow: 200 });
  await act(async () => {
    const sending = payment.current.send(shop.terminal, 500);
    await shop.phone.until("before POST terminal-payment-attempts/prepare");
    await payment.current.cancel();
    // The operation was aborted, so `run` returns false and does not store the error. That is why
    // `error` is null below.
    expect(await sending).toBe(false);
  });
  await shows({ workflowId: null, error: null });
  const service = await getMobileTerminalService(MAIN_SHOP, MAIN_BRANCH);
  // The phone's own journal must also be closed, with nothing left to take over. Otherwise, the
  // cancelled checkout would turn up again later.
  expect(await service.workflows()).toMatchObject([{ state: "FINALIZED", completionPending: false }]);
  expect(shop.records.checkouts.filter(({ state }) => state === "OPEN")).toEqual([]);
});

test.each([
  ["stops asking for it", "sadad", 0],
  ["that takes no cancel from the phone keeps its line", "novin", 1],
] as const)("cancelled while it waits for the card, a terminal %s", async (_, protocol, charges) => {
  // `beforeEach` has opened a shop with the first protocol, so replace it with one for the
  // protocol of this row.
  await shop.close();
  shop = await openTerminalShop(protocol);
  shop.phone.start();
  const { payment, shows } = await openPayment();
  // The delay leaves time to cancel before the simulated card is answered.
  shop.simulator.manners = { delayMs: 300 };
  await act(async () => {
    const sending = payment.current.send(shop.terminal, 500);
    await shop.phone.until("after journal IN_PROGRESS HELD");
    await payment.current.cancel();
    await sending;
  });
  await shop.simulator.idle();
  // With 0 charges, nothing is collected and the outcome stays open until it is settled. With 1
  // charge, the cancel did not stop the terminal, so 500 is collected and nothing is in doubt.
  await shows({ collected: 500 * charges, unresolved: charges === 0, error: null });
  expect(shop.simulator.charges).toHaveLength(charges);
});

test.each([
  ["charged", 1, { cutAfterBytes: 20 }],
  ["not charged", 0, { cutAfterBytes: 20, outcome: "decline" }],
] as const)("after a cut line nothing is sent again; the bank says: %s", async (_, charges, manners) => {
  // The phone sees the same thing in both rows, an answer that breaks off after 20 bytes, so it
  // must not assume either outcome.
  const { payment, total, send, shows, onComplete } = await openPayment();
  shop.simulator.manners = manners;
  await send(total);
  await shop.simulator.idle();
  await shows({ unresolved: true, canFinalize: false });
  // Another payment could charge the card twice, and releasing could lose a payment that was made.
  // Both are refused until the outcome is known.
  expect(await send(total)).toBe(false);
  expect(await act(() => payment.current.release())).toBe(false);
  expect(sale().terminalWorkflowId).not.toBeNull();

  await reconcile(payment.current.attempts[0].id);
  // After a charge, the seller still has to finalize. Without one, the sale is given back
  // automatically.
  if (charges > 0) {
    await shows({ remaining: 0, canFinalize: true });
    await act(() => payment.current.finalize());
  }
  await shows({ workflowId: null });
  expect(shop.simulator.charges).toHaveLength(charges);
  expect(shop.newOrders()).toHaveLength(charges);
  expect(onComplete).toHaveBeenCalledTimes(charges);
  // The cart starts with 1 item: a charge empties it (1 - 1 = 0), and a decline keeps it (1 - 0 =
  // 1).
  expect(sale().items).toHaveLength(1 - charges);
});

/** Enters the payment's outcome from the bank statement, as the seller does on the attempt's details page. */
async function reconcile(attemptId: string) {
  const service = await getMobileTerminalService(MAIN_SHOP, MAIN_BRANCH);
  // Automatic handling of the attempt has to stop before an outcome is entered by hand.
  await service.stopForReconciliation(attemptId);
  const path = `/terminal-payment-attempts/${attemptId}`;
  const attempt = await createTerminalRequest(MAIN_SHOP)(path, terminalAttemptSchema);
  // Undefined if the simulator took no money. The proof then reports a decline with the fallback
  // values below.
  const charge = shop.simulator.charges.at(0);
  const proof: ReconciliationInput = {
    outcome: charge ? "SUCCEEDED" : "DECLINED",
    source: "BANK_STATEMENT",
    externalReference: "statement-1",
    reason: "صورت‌حساب بانک",
    happenedAt: charge?.happenedAt ?? new Date().toISOString(),
    responseCode: charge?.responseCode ?? "51",
    rrn: charge?.rrn ?? "",
    traceNo: charge?.traceNumber ?? "",
    lastFour: charge?.cardNumber?.slice(-4) ?? "",
  };
  const reconciled = await submitMobileTerminalReconciliation(MAIN_SHOP, attempt, proof);
  // The service knows the outcome now, but the phone's journal does not until it is synced. The
  // invalidation after it makes the mounted hook read both again.
  await syncMobileTerminalReconciliation(MAIN_SHOP, MAIN_BRANCH, reconciled);
  await act(() => queryClient.invalidateQueries());
}

test.each(["release", "cancel"] as const)(
  "a sale whose price has changed goes to the terminal at the new one after a %s",
  async (wayOut) => {
    const { payment, total, send, shows } = await openPayment();
    const [{ variantId }] = sale().items;
    const { products } = catalogOf(shop.service.at(MAIN_SHOP));
    const variant = products.flatMap(({ variants }) => variants).find(({ id }) => id === variantId);
    // Changes the catalogue behind the hook's back: the accepted quote still has the old price, so
    // the first `send` must fail.
    for (const price of variant?.prices ?? []) price.price += 1000;
    expect(await send(total)).toBe(false);
    await shows({ canRelease: true });
    // With no operation running, `cancel` also ends in releasing the sale, so both ways must lead
    // to a new quote.
    await act(() => payment.current[wayOut]());
    await waitFor(() => expect(payment.current).toMatchObject({ isReady: true, total: total + 1000 }));
    expect(await send(total + 1000)).toBe(true);
    await shows({ remaining: 0, canFinalize: true });
  },
);

test.each([
  ["a total of yesterday", 1, 1, "مبلغ سفارش تغییر کرده است"],
  ["nothing to pay", undefined, 0, "مبلغ پرداخت را وارد کنید"],
])("%s is not sent to the terminal", async (_, shown, amount, message) => {
  // A shown total of 1 overrides the real one, as on an outdated screen. With undefined, the real
  // total is used and the amount of 0 is at fault.
  const { payment, send, shows } = await openPayment({}, shown);
  expect(await send(amount)).toBe(false);
  expect(String(payment.current.error)).toContain(message);
  await shows({ canRelease: true });
  await act(() => payment.current.release());
  expect(sale()).toMatchObject({ terminalWorkflowId: null, items: [{}] });
  expect(shop.simulator.charges).toEqual([]);
});
