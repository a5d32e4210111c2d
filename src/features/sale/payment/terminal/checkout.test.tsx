/*
 * Drives the card payment hook and the terminal service through whole payments, against a local
 * shop that is opened anew for each test. A test first brings a sale or an order into some state,
 * often by calling the service directly, and then acts through the mounted hook. Faults queued
 * with `shop.service.next` meet later requests to the same path, and `shop.simulator.manners`
 * shapes the charges that follow, so both must be set before the step they should disturb. Results
 * are checked in the hook's values, the sell flow store and the service's records.
 */
import { act, waitFor } from "@testing-library/react";
import { queryClient } from "@/core/query-client";
import { tm } from "@/features/bank-terminals/kit/messages";
import { afterRelease, releaseTerminalPayment } from "@/features/bank-terminals/payment/release-payment";
import { getMobileTerminalService } from "@/features/bank-terminals/service";
import { Toast } from "@/ui/toast";
import { ordersOf } from "../../../../../local-service/orders/records";
import { MAIN_BRANCH } from "../../../../../local-service/sample/branches";
import { MAIN_SHOP } from "../../../../../local-service/sample/people";
import { mountHook } from "../../../../../test/mount-hook";
import { openTerminalShop, type TerminalShop } from "../../../../../test/terminal-shop";
import { useSellFlowStore } from "../../store";
import { useTerminalCheckout } from "./use-terminal-checkout";

let shop: TerminalShop;
beforeEach(async () => {
  shop = await openTerminalShop("sadad");
  shop.phone.start();
  // The query client and the store are module-wide and outlive a test. Without these two resets,
  // cached attempts or a frozen sale of one test would show up in the next.
  queryClient.clear();
  useSellFlowStore.setState(useSellFlowStore.getInitialState());
});
afterEach(() => shop.close());

/**
 * Reads the store anew on each call, because an update replaces the state object and a kept one
 * would go stale.
 */
const sale = () => useSellFlowStore.getState();
/**
 * Only fills the cart. The expected totals come from the checkout, not from 2 × 100 here.
 */
const line = { variantId: 7, quantity: 2, unitPrice: 100 };

/** Mounts the hook of a checkout's screen and waits until its data is loaded. */
async function openCheckout(id: string) {
  const screen = mountHook(() => useTerminalCheckout(id, MAIN_BRANCH));
  // `toMatchObject` compares array lengths, so `[{}, {}]` stands for exactly two terminals with
  // whatever content. A test that adds a terminal has to mount the hook itself.
  await waitFor(() => expect(screen.current).toMatchObject({ unresolved: false, terminals: [{}, {}] }));
  return screen;
}

test("a sale is paid in two parts and becomes an order", async () => {
  const { service, id, checkout } = await shop.startSale();
  // With the workflow id already in the store, `sendToTerminal` pays into this checkout instead of
  // opening one with `createSaleIntent`.
  useSellFlowStore.setState({ items: [line] as never, terminalWorkflowId: id });
  const screen = await openCheckout(id);
  const total = Number(checkout.totalAmount);
  // The second part must equal the remainder exactly, as `sendToTerminal` refuses any amount above
  // it. For a total of 5000, the parts would be 1000.5 and 3999.5, so the fraction must survive
  // the subtraction.
  for (const part of ["1000.5", String(total - 1000.5)]) {
    act(() => {
      screen.current.choose(shop.terminal.id);
      screen.current.setAmount(part);
    });
    await act(() => screen.current.perform("collect"));
  }
  expect(screen.current).toMatchObject({ remaining: 0, error: null, unresolved: false });
  await act(() => screen.current.perform("finalize"));
  const [order] = shop.newOrders();
  expect(order).toMatchObject({ total, paymentStatus: "PAID" });
  // `count` is the number of lines in the checkout's preview, not of pieces, so the cart line's
  // quantity of 2 has no part in it.
  expect(sale()).toMatchObject({ items: [], lastSale: { orderId: order.id, total, count: 1 } });
  expect(await service.workflows()).toMatchObject([{ state: "FINALIZED", completionPending: false }]);
});

test("a card that has paid is not asked again while the page could not read of it", async () => {
  const { id, checkout } = await startOrder();
  const screen = await openCheckout(id);
  act(() => screen.current.choose(shop.terminal.id));
  shop.service.next("/v0/terminal-payment-attempts", { lost: true });
  await act(() => screen.current.perform("collect"));
  // The page still counts the full total as remaining, because the payment is missing from what it
  // has read. `unresolved` has to be true here, or the same amount could be charged again.
  expect(screen.current).toMatchObject({ unresolved: true, remaining: Number(checkout?.totalAmount) });
  act(() => screen.current.reload());
  // No amount was entered, yet nothing remains: the whole remainder went to the terminal.
  await waitFor(() => expect(screen.current).toMatchObject({ unresolved: false, remaining: 0 }));
});

// The second column is the list of attempts the page shows when the button is pressed: `[{}]`
// waits until the slow read has ended, while `[]` matches as long as it is still running. The
// third tells whether the service already holds the first payment as paid.
test.each([
  ["has read of it", [{}], false],
  ["is reading of it", [], false],
  ["is reading that another phone has settled it as paid", [], true],
])(
  "a confirmation left open while another payment came into doubt charges no second card if its page %s",
  async (_, attempts, isPaid) => {
    // The `isPaid` case needs a new sale. For an existing order, reading the checkout would update this phone's
    // journal, and `service.collect` would then reject the second payment even without the screen's own check.
    const { service, id, checkout } = await (isPaid ? shop.startSale() : startOrder());
    // The payment in doubt belongs to the first terminal. Using another one shows that the
    // checkout itself, and not a busy terminal, stops the second charge.
    const second = { ...shop.terminal, id: "second" };
    shop.records.terminals.push(second);
    const screen = mountHook(() => useTerminalCheckout(id, MAIN_BRANCH));
    await waitFor(() => expect(screen.current).toMatchObject({ unresolved: false, terminals: [{}, {}, {}] }));
    // The terminal is chosen before the other payment starts, so the confirmation is already open
    // when the doubt arises.
    act(() => screen.current.choose(second.id));
    shop.simulator.manners = { cutAfterBytes: 20 };
    if (checkout) await service.collect(checkout, shop.terminal, "100");
    // Changes only the service's record, as another phone would. This phone's journal still holds
    // the attempt as unresolved.
    if (isPaid) shop.records.attempts[0].bankState = "SUCCEEDED";
    shop.service.next("/v0/terminal-payment-attempts", { slow: 300 });
    act(() => screen.current.reload());
    await waitFor(() => expect(screen.current).toMatchObject({ attempts }));
    await act(() => screen.current.perform("collect"));
    expect(screen.current.error).toMatchObject({ message: "BANK_TERMINAL_UNRESOLVED_ATTEMPTS" });
    // The error alone would not prove that no card was asked, so the service must also still know
    // just the first attempt.
    expect(shop.records.attempts).toHaveLength(1);
  },
);

test("an order whose confirmation was lost is taken over with the next read", async () => {
  const { service, id, checkout } = await shop.startSale();
  useSellFlowStore.setState({ items: [line] as never, terminalWorkflowId: id });
  // Paying the full total before the hook is mounted leaves only the finalizing to the screen.
  await service.collect(checkout, shop.terminal, checkout.totalAmount);
  const screen = await openCheckout(id);
  // A lost reply differs from a refusal: the service has created the order, but the screen does
  // not learn of it.
  shop.service.next(`/v0/terminal-checkouts/${checkout.id}/finalize`, { lost: true });
  shop.service.next("/v0/terminal-payment-attempts", { slow: 100 });
  await act(() => screen.current.perform("finalize"));
  await waitFor(async () => expect(await service.workflows()).toMatchObject([{ completionPending: false }]));
  const [order] = shop.newOrders();
  expect(sale()).toMatchObject({ items: [], lastSale: { orderId: order.id } });
  // The error left by the lost reply must also disappear once the order is taken over.
  await waitFor(() => expect(screen.current).toMatchObject({ paidOrderId: order.id, error: null }));
});

test("a late end of a sale leaves the next customer's cart alone", async () => {
  const { service, id, checkout } = await shop.startSale();
  useSellFlowStore.setState({ items: [line] as never, terminalWorkflowId: id });
  await service.collect(checkout, shop.terminal, checkout.totalAmount);
  const screen = await openCheckout(id);
  // Holds back the first screen's read of the checkout, so that its finalizing is still under way
  // while the other screen completes the sale.
  shop.service.next(`/v0/terminal-checkouts/${checkout.id}`, { slow: 1000 });
  let end = Promise.resolve();
  // The callback returns nothing, so `act` does not wait for the finalizing. Its promise is kept
  // in `end` and awaited after the new cart is filled.
  act(() => {
    end = screen.current.perform("finalize");
  });
  await waitFor(() => expect(shop.newOrders()).toHaveLength(1));
  // Another screen handles the new order first.
  const other = await openCheckout(id);
  act(() => other.current.reload());
  await waitFor(() => expect(sale()).toMatchObject({ items: [], terminalWorkflowId: null }));
  act(() => sale().addItem(line as never));
  // Now the first screen catches up. `takeOverOutcome` reads the workflow again, finds
  // `completionPending` false and returns before `completeSale`, which would have emptied the new
  // cart.
  await act(() => end);
  expect(sale().items).toEqual([line]);
});

test("a refunded sale gives the cart back", async () => {
  const { service, id, checkout } = await shop.startSale();
  useSellFlowStore.setState({ items: [line] as never, terminalWorkflowId: id });
  const { intent } = await service.collect(checkout, shop.terminal, checkout.totalAmount);
  // The outstanding amount is passed on unchanged as the refunded amount, so the proof covers the
  // whole payment.
  const { id: resolutionId, outstandingRial } = await service.prepareRefund(intent.attemptId);
  await service.submitRefundProof(resolutionId, {
    kind: "EVIDENCE",
    amountRial: outstandingRial,
    outcome: "CONFIRMED",
    reference: "رسید ۱۲",
    happenedAt: "2026-10-05T12:30:00+03:30",
  });
  // Mounting is enough, with no button pressed. For a refunded checkout, `takeOverOutcome`
  // acknowledges the end and unfreezes the sale without completing it, so the items stay and
  // `lastSale` remains null.
  mountHook(() => useTerminalCheckout(id, MAIN_BRANCH));
  await waitFor(async () => expect(await service.workflows()).toMatchObject([{ completionPending: false }]));
  expect(sale()).toMatchObject({ terminalWorkflowId: null, items: [line], lastSale: null });
});

/** Starts a terminal checkout for an existing order. */
async function startOrder() {
  const service = await getMobileTerminalService(MAIN_SHOP, MAIN_BRANCH);
  const id = await service.newOperationId();
  // The order must have no payments yet, because tests later compare its complete list of
  // payments.
  const order = ordersOf(shop.service.at(MAIN_SHOP)).find(
    ({ status, branchId, payments }) => status === "PENDING" && branchId === MAIN_BRANCH && !payments.length,
  );
  const { checkout } = await service.createCheckout({
    idempotencyKey: id,
    kind: "EXISTING_ORDER",
    channel: "mobile",
    branchId: MAIN_BRANCH,
    existingOrderId: order?.id ?? 0,
  });
  return { service, id, checkout };
}

/**
 * Returns a function because the tables of `test.each` are built while the file loads, before
 * `beforeEach` has assigned `shop`.
 */
const payOrder = (manners: TerminalShop["simulator"]["manners"]) => async () => {
  const started = await startOrder();
  shop.simulator.manners = manners;
  if (started.checkout) await started.service.collect(started.checkout, shop.terminal, "100");
  return started;
};

// Runs each row twice. In the first round `leave` is called while the checkout is still loading,
// so it cannot rely on what the page has read to tell whether a card may have paid.
describe.each(["before it is read", "later"])("when the page is left %s", (time) => {
  test.each([
    ["an order that no card was asked to pay takes other money again", startOrder, "FINALIZED"],
    ["an order whose card was declined does so, too", payOrder({ outcome: "decline" }), "FINALIZED"],
    ["an order waits while a card may have paid", payOrder({ cutAfterBytes: 20 }), "OPEN"],
    ["a sale waits", () => shop.startSale(), "OPEN"],
  ])("%s", async (_, start, state) => {
    const { service, id } = await start();
    const screen = mountHook(() => useTerminalCheckout(id, MAIN_BRANCH));
    if (time === "later") await waitFor(() => expect(screen.current.isLoading).toBe(false));
    await act(() => screen.current.leave());
    expect(await service.workflows()).toMatchObject([{ state }]);
  });
});

test.each([
  ["approve", 1],
  ["decline", 0],
] as const)(
  "an order left while its card is asked is free after the bank's %s",
  async (outcome, payments) => {
    const { service, id, checkout } = await startOrder();
    shop.simulator.manners = { outcome, delayMs: 300 };
    const screen = await openCheckout(id);
    act(() => screen.current.choose(shop.terminal.id));
    await act(async () => {
      // Deliberately not awaited: `leave` must start during the 300 ms in which the terminal is
      // still busy, and has to wait for the bank's answer before it frees the order.
      void screen.current.perform("collect");
      await screen.current.leave();
    });
    expect(await service.workflows()).toMatchObject([{ state: "FINALIZED" }]);
    const order = ordersOf(shop.service.at(MAIN_SHOP)).find((one) => one.id === checkout?.existingOrderId);
    expect(order?.payments).toHaveLength(payments);
  },
);

test("an order gets the part that a card has paid of it once, and who leaves it too early hears of it", async () => {
  const toast = jest.spyOn(Toast, "show").mockReturnValue("");
  const { service, id, checkout } = await startOrder();
  if (checkout) await service.collect(checkout, shop.terminal, "100");
  const screen = await openCheckout(id);
  const path = `/v0/terminal-checkouts/${checkout?.id}/finalize`;
  // `leave` retries once. In the first call both requests are rejected, in the second only a reply is lost.
  const refused = { refuse: { status: 503 } };
  for (const fault of [refused, refused, { lost: true }]) shop.service.next(path, fault);
  // The first call uses up both refusals and warns. The second loses one reply and succeeds with
  // its retry. The third finds the work done, so there is exactly one toast.
  for (let time = 0; time < 3; time += 1) await act(() => screen.current.leave(true));
  expect(toast.mock.calls).toEqual([[{ type: "warning", text1: tm.collecting }]]);
  const order = ordersOf(shop.service.at(MAIN_SHOP)).find((one) => one.id === screen.current.paidOrderId);
  // The request with the lost reply had reached the service, so the retry must not book the 100 a
  // second time. The order stays pending because 100 is only a part of it.
  expect(order).toMatchObject({ paymentStatus: "PENDING", payments: [{ amount: 100 }] });
  expect(await service.workflows()).toMatchObject([{ state: "FINALIZED" }]);
});

test("an order whose card page was left can be paid again only after the retry of leaving", async () => {
  const { service, id } = await startOrder();
  const screen = await openCheckout(id);
  const path = "terminal-checkouts/cancel-creation";
  shop.service.next(`/v0/${path}`, { refuse: { status: 503 } });
  shop.service.next("/v0/terminal-payment-attempts", { slow: 100 });
  await act(async () => {
    const leaving = screen.current.leave();
    await shop.phone.until(`before POST ${path}`);
    // `afterRelease` must not resolve at the refused request. When it does resolve, the workflow
    // has to be finalized already, although `leave` itself may still be running.
    await afterRelease(id);
    expect(await service.workflows()).toMatchObject([{ state: "FINALIZED" }]);
    await leaving;
  });
});

test.each([
  ["its reply was lost", { lost: true }],
  ["it never arrived", { refuse: { status: 503 } }],
])("an amount goes to the terminal with the next press if %s before", async (_, fault) => {
  const { id } = await startOrder();
  const screen = await openCheckout(id);
  act(() => screen.current.choose(shop.terminal.id));
  shop.service.next("/v0/terminal-payment-attempts/prepare", fault);
  await act(() => screen.current.perform("collect"));
  // Until the service has confirmed the preparation, nothing may reach the terminal, whichever way
  // the request failed.
  expect(shop.simulator.charges).toEqual([]);
  // If only the reply was lost, the service may already know the first preparation. It must not
  // block this second press.
  await act(() => screen.current.perform("collect"));
  expect(screen.current).toMatchObject({ remaining: 0, error: null });
});

test("an order takes other money again once its card payment was settled on another phone", async () => {
  const { service, id, checkout } = await startOrder();
  shop.simulator.manners = { outcome: "cancel" };
  if (checkout) await service.collect(checkout, shop.terminal, "100");
  shop.records.attempts[0].bankState = "CANCELLED";
  const screen = mountHook(() => useTerminalCheckout(id, MAIN_BRANCH));
  await waitFor(() => expect(screen.current).toMatchObject({ checkout: {}, unresolved: false }));
  // Reading the checkout has also cleared this phone's journal. An attempt left there would still
  // count as pending and hold up the release.
  expect(await service.pendingAttempts()).toEqual([]);
  await act(() => screen.current.leave());
  expect(await service.workflows()).toMatchObject([{ state: "FINALIZED" }]);
});

test("a checkout without money can be given up, one in doubt cannot", async () => {
  const { service, id, checkout } = await shop.startSale();
  shop.simulator.manners = { outcome: "decline" };
  await service.collect(checkout, shop.terminal, "100");
  await releaseTerminalPayment(service, id);
  expect(await service.workflows()).toMatchObject([{ state: "FINALIZED", completionPending: false }]);

  const next = await shop.startSale();
  shop.simulator.manners = { cutAfterBytes: 20 };
  const { intent } = await service.collect(next.checkout, shop.terminal, "100");
  // This terminal cannot report an earlier payment's result. For this error, screens refer the seller to the receipt.
  await expect(releaseTerminalPayment(service, next.id)).rejects.toThrow("PROFILE_UNAVAILABLE");
  await expect(service.cancel(intent.attemptId)).rejects.toThrow("PROFILE_UNAVAILABLE");
  // Both refusals must leave the checkout open, since the card may have paid and the outcome still
  // has to be settled.
  expect(await service.resumeCheckout(next.id)).toMatchObject({ state: "OPEN" });
});
