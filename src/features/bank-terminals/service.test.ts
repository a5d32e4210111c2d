/*
 * Runs sales, card payments, refunds and probes through a `TerminalShop`, which brings a terminal
 * simulator, a local service with its records, and a phone that can be restarted. A test usually
 * starts a sale, sets the simulator's manners or queues a fault for one service path, and then
 * checks whether the sale, the terminal and the user can go on. A fault has to be queued before
 * the request that should meet it. Where a test must step in during a payment, `phone.until` waits
 * for a named step.
 */
import { useBusinessStore } from "@/core/session/business-store";
import { Toast } from "@/ui/toast";
import type { Fault } from "../../../local-service/faults";
import { MAIN_BRANCH, SECOND_BRANCH } from "../../../local-service/sample/branches";
import { MAIN_SHOP, SECOND_SHOP } from "../../../local-service/sample/people";
import { openTerminalShop, type TerminalShop } from "../../../test/terminal-shop";
import {
  assertTerminalAgrees,
  getTerminalServiceAt,
  rebindMobileTerminalExecutor,
  withTerminalContextChange,
} from "./context";
import { SqliteBankTerminalJournal } from "./journal";
import { openTerminalLocalState } from "./local-state";
import { localStateKeys } from "./local-state-keys";
import { releaseTerminalPayment } from "./payment/release-payment";
import { getMobileTerminalService } from "./service";

let shop: TerminalShop;
beforeEach(async () => {
  shop = await openTerminalShop("sadad");
  // Tests call this again to imitate an app restart: what is in memory goes, and what was stored
  // stays.
  shop.phone.start();
});
afterEach(() => shop.close());

/**
 * Resolves to "left" only if nothing holds the user back, so the tests use it to ask whether work
 * is still open on the phone.
 */
const leave = (businessId?: string) => withTerminalContextChange(async () => "left", businessId);

test("one service for a business and branch, and none for another until the context changes", async () => {
  const [one, other] = await Promise.all([
    getMobileTerminalService(MAIN_SHOP, MAIN_BRANCH),
    getMobileTerminalService(MAIN_SHOP, MAIN_BRANCH),
  ]);
  // Both calls were made before either had finished, so they have to share one opening instead of
  // racing for it.
  expect(one).toBe(other);
  await expect(getMobileTerminalService(MAIN_SHOP, SECOND_BRANCH)).rejects.toThrow(
    "BANK_TERMINAL_EXECUTOR_CONTEXT_CONFLICT",
  );
  expect(await leave()).toBe("left");
  // A screen may still hold the old service object after the change, and that object must refuse
  // to work.
  await expect(one.workflows()).rejects.toThrow("BANK_TERMINAL_EXECUTOR_CONTEXT_CONFLICT");

  await rebindMobileTerminalExecutor(MAIN_SHOP, SECOND_BRANCH);
  const moved = await getMobileTerminalService(MAIN_SHOP, SECOND_BRANCH);
  // The move keeps the executor's id and changes only its branch.
  expect(moved.executor).toMatchObject({ id: one.executor.id, branchId: SECOND_BRANCH });
  useBusinessStore.setState({ currentBusinessId: SECOND_SHOP });
  // Nobody left the context here. The change of the current business alone is enough to stop the
  // service.
  await expect(moved.workflows()).rejects.toThrow("BANK_TERMINAL_EXECUTOR_CONTEXT_CONFLICT");
});

test("a phone takes cards in whichever branch it sells, also after a move that went wrong", async () => {
  const workIn = async (branchId: number) => {
    const { executor } = await getTerminalServiceAt(MAIN_SHOP, branchId);
    expect(executor.branchId).toBe(branchId);
  };
  await workIn(MAIN_BRANCH);
  const path = `/v0/terminal-executors/${shop.records.executors[0].id}/rebind`;
  // With `lost`, the service may have made the move without the phone hearing of it. With
  // `refuse`, it has declined. After both, work in the main branch must go on.
  for (const fault of [{ lost: true }, { refuse: "شعبه بسته است" }]) {
    shop.service.next(path, fault);
    await expect(workIn(SECOND_BRANCH)).rejects.toThrow();
    await workIn(MAIN_BRANCH);
  }
  await workIn(SECOND_BRANCH);
  // The restarted app finds an executor that was last bound to the second branch and has to bring
  // it back.
  shop.phone.start();
  await workIn(MAIN_BRANCH);
  await shop.startSale();
  // An open sale ties the phone to its branch, even before any payment has begun.
  await expect(workIn(SECOND_BRANCH)).rejects.toThrow("BANK_TERMINAL_UNRESOLVED_CHECKOUT");
  await workIn(MAIN_BRANCH);
});

test("the user can go to the business whose payment is open, and nowhere else", async () => {
  const { service } = await shop.startSale();
  await expect(leave()).rejects.toThrow("BANK_TERMINAL_UNRESOLVED_CHECKOUT");
  await expect(leave(SECOND_SHOP)).rejects.toThrow("BANK_TERMINAL_UNRESOLVED_CHECKOUT");
  // Going to the business that owns the open sale is allowed, because that is where the user can
  // finish it.
  expect(await leave(MAIN_SHOP)).toBe("left");
  expect(await service.workflows()).toHaveLength(1);
  // Deliberately not awaited: an operation in progress blocks even a change that would otherwise
  // be allowed.
  const reading = service.workflows();
  await expect(leave(MAIN_SHOP)).rejects.toThrow("BANK_TERMINAL_CONTEXT_BUSY");
  await reading;
});

test("a phone set up from another one's backup is not held up by that one's payments", async () => {
  const notice = jest.spyOn(Toast, "show").mockReturnValue("");
  await shop.startSale();
  shop.phone.start();
  // With the keychain intact, a restart does not release the user. This shows that the missing
  // keychain makes the difference below.
  await expect(leave()).rejects.toThrow("BANK_TERMINAL_UNRESOLVED_CHECKOUT");

  // The backup contains the files, but not the keychain.
  shop.phone.keychain.clear();
  shop.phone.start();
  expect(await leave()).toBe("left");
  // Leaving a second time must not show the notice again.
  await leave();
  expect(notice).toHaveBeenCalledTimes(1);
  notice.mockRestore();
});

test("a business has one terminal sale at a time, and gets its cart back when that one is given up", async () => {
  const { service, id, workflow } = await shop.startSale();
  await expect(shop.startSale()).rejects.toThrow("BANK_TERMINAL_BUSY");
  await expect(service.acknowledgeCompletion(workflow)).rejects.toThrow("BANK_TERMINAL_CHECKOUT_NOT_CLOSED");
  await service.cancelCreation(id);
  // Both values matter: a workflow that is FINALIZED but has its completion pending still counts
  // as unfinished and would block the next sale.
  expect(await service.workflows()).toMatchObject([{ state: "FINALIZED", completionPending: false }]);
  await shop.startSale();
});

test("a payment that cannot begin leaves the terminal free", async () => {
  const { service, id, checkout } = await shop.startSale();
  const { terminal } = shop;
  // Returns a copy, so `shop.terminal` stays valid for the payments further down.
  const changed = (change: object) => ({
    ...terminal,
    currentRevision: { ...terminal.currentRevision, ...change },
  });
  // Each row holds a terminal, an amount in the checkout's currency and a part of the expected
  // error. For example, "1.234" toman would be 12.34 rials, which is not a whole number.
  const refused: [typeof terminal, string, string][] = [
    [terminal, "0", "BANK_TERMINAL_INVALID_AMOUNT"],
    [terminal, "1.234", "BANK_TERMINAL_INVALID_AMOUNT"],
    [changed({ protocolProfileId: "other" }), "100", "PROFILE_UNAVAILABLE"],
    [changed({ host: "pos.local" }), "100", "INVALID_CONFIGURATION"],
    [changed({ host: "8.8.8.8" }), "100", "INVALID_CONFIGURATION"],
    [{ ...terminal, branchId: SECOND_BRANCH }, "100", "BANK_TERMINAL_CONFIGURATION_CHANGED"],
  ];
  for (const [candidate, amount, message] of refused) {
    await expect(service.collect(checkout, candidate, amount)).rejects.toThrow(message);
  }
  const state = await openTerminalLocalState();
  // A guard left behind would keep the terminal reserved for a payment that never began.
  expect(await state.list(localStateKeys.allGuards)).toEqual([]);
  expect(await service.pendingAttempts()).toEqual([]);

  // The delay keeps the first payment running while the second one is tried.
  shop.simulator.manners = { delayMs: 50 };
  const payment = service.collect(checkout, terminal, "100");
  await expect(service.collect(checkout, terminal, "100")).rejects.toThrow("BANK_TERMINAL_BUSY");
  // The sale is in toman, at ten rials each, so "100" becomes 1000 rials.
  expect(await payment).toMatchObject({ bankState: "SUCCEEDED", intent: { amountRial: 1000 } });

  const writing = jest.spyOn(SqliteBankTerminalJournal.prototype, "insert");
  // Only one write fails. Resuming the checkout must then be enough to let the same terminal take
  // the next payment.
  writing.mockRejectedValueOnce(new Error("database or disk is full"));
  await expect(service.collect(checkout, terminal, "100")).rejects.toThrow("full");
  await service.resumeCheckout(id);
  expect(await service.collect(checkout, terminal, "100")).toMatchObject({ bankState: "SUCCEEDED" });
});

test.each([
  ["TMN", "1500", "500", "700", "300"],
  ["IRR", "15000", "5000", "7000", "3000"],
] as const)("a page that missed a payment cannot charge it again (%s)", async (...amounts) => {
  // In the toman row, 1500 less the 500 already collected leaves 1000 owed. A payment of 700
  // leaves 300, so a second 700 must fail and 300 must pass. The rial row holds the same sums
  // times ten.
  const [currencyCode, totalAmount, initialCollectedAmount, part, rest] = amounts;
  const sale = await shop.startSale();
  // This object is never refreshed. It goes on saying that only the initial amount is collected,
  // like a page that missed a payment, so the service has to count the payments itself.
  const checkout = { ...sale.checkout, currencyCode, totalAmount, initialCollectedAmount };
  // The first terminal's payment remains in doubt on this phone, so the later ones go to another
  // terminal.
  const second = { ...shop.terminal, id: "second" };
  shop.records.terminals.push(second);
  // The first payment is in doubt on this phone, but settled as unpaid on another, so its amount is still owed.
  shop.simulator.manners = { outcome: "cancel" };
  expect(await sale.service.collect(checkout, shop.terminal, part)).toMatchObject({ bankState: "UNKNOWN" });
  shop.records.attempts[0].bankState = "CANCELLED";
  shop.simulator.manners = {};
  const collect = (amount: string) => sale.service.collect(checkout, second, amount);
  expect(await collect(part)).toMatchObject({ bankState: "SUCCEEDED" });
  await expect(collect(part)).rejects.toThrow("BANK_TERMINAL_UNRESOLVED_ATTEMPTS");
  expect(await collect(rest)).toMatchObject({ bankState: "SUCCEEDED" });
});

test("the screen stays on while a payment runs; stopping it closes the line and leaves it for the bank", async () => {
  const { service, checkout } = await shop.startSale();
  // A minute is far longer than the test waits, so the payment ends through the abort and not
  // through an answer.
  shop.simulator.manners = { delayMs: 60_000 };
  const controller = new AbortController();
  const payment = service.collect(checkout, shop.terminal, "100", controller.signal);
  // Aborting earlier could stop the payment before it was under way, and the outcome would then
  // not be in doubt.
  await shop.phone.until("after journal IN_PROGRESS HELD");
  expect(shop.phone.isKeptAwake).toBe(true);
  controller.abort();
  const attempt = await payment;
  expect(shop.phone.isKeptAwake).toBe(false);
  // The customer may have paid before the line closed, so the phone must not call this a
  // cancellation. HELD keeps the attempt open until the result is known.
  expect(attempt).toMatchObject({ bankState: "UNKNOWN", coordinationState: "HELD" });
  await expect(leave()).rejects.toThrow("BANK_TERMINAL_UNRESOLVED_CHECKOUT");
});

test("a refused card frees the terminal for the next try", async () => {
  const { service, id, checkout } = await shop.startSale();
  shop.simulator.manners = { outcome: "decline" };
  expect(await service.collect(checkout, shop.terminal, "100")).toMatchObject({ bankState: "DECLINED" });
  shop.simulator.manners = {};
  const attempt = await service.collect(checkout, shop.terminal, checkout.totalAmount);
  expect(attempt).toMatchObject({ bankState: "SUCCEEDED", coordinationState: "RELEASED" });
  const workflow = await service.resumeCheckout(id);
  // This read starts before the sale is finalized and is answered after it. Its outdated reply
  // must not reopen the workflow.
  shop.service.next(`/v0/terminal-checkouts/${checkout.id}`, { slow: 500 });
  const late = service.resumeCheckout(id);
  await service.finalize(workflow);
  await late;
  expect(await service.workflow(id)).toMatchObject({ state: "FINALIZED" });
  // The arrays have to agree in length too, so this also proves that the sale became a single
  // order.
  expect(shop.newOrders()).toMatchObject([{ paymentStatus: "PAID", payments: [{ paymentMethodId: 2 }] }]);
  expect(await service.pendingAttempts()).toEqual([]);
});

test("a sale whose recording went unheard is recorded once, and lets the user go", async () => {
  const { service, id, checkout, workflow } = await shop.startSale();
  await service.collect(checkout, shop.terminal, checkout.totalAmount);
  // The service records the sale, but the phone sees a failure. Resuming has to discover the
  // recorded result instead of creating a second order.
  shop.service.next(`/v0/terminal-checkouts/${checkout.id}/finalize`, { lost: true });
  await expect(service.finalize(workflow)).rejects.toThrow();
  expect(await service.resumeCheckout(id)).toMatchObject({ state: "FINALIZED" });
  await service.acknowledgeCompletion(workflow);
  expect(shop.newOrders()).toHaveLength(1);
  expect(await leave()).toBe("left");
});

test("a payment that staff have settled with a mistyped number lets the sale and its user go", async () => {
  const { service, checkout, workflow } = await shop.startSale();
  // The delay leaves time to read the attempt's id from the records and to queue a fault for its
  // path before the terminal answers.
  shop.simulator.manners = { delayMs: 50 };
  const payment = service.collect(checkout, shop.terminal, checkout.totalAmount);
  await shop.phone.until("after journal IN_PROGRESS HELD");
  const [attempt] = shop.records.attempts;
  // With this reply lost, the phone keeps the terminal claimed.
  shop.service.next(`/v0/terminal-payment-attempts/${attempt.id}/quiesce`, { lost: true });
  await payment;
  // The receipt now differs from the terminal's own answer in number and time. Such a difference
  // must not lock the sale, since the payment did succeed.
  Object.assign(attempt.receipt ?? {}, { traceNo: "9", happenedAt: "2026-10-05T12:30:00+03:30" });
  await service.finalize(workflow);
  await service.acknowledgeCompletion(workflow);
  expect(await leave()).toBe("left");
});

test.each([
  ["cancelled", "cancel", "quiesce", 3],
  ["refused", "decline", "evidence", 1],
] as const)(
  "a %s payment that staff have settled as cancelled frees the terminal, whatever was lost",
  async (_, outcome, step, times) => {
    // `step` is the request that the service fails, and `times` is how often it does so before it
    // accepts one.
    const { service, id, checkout } = await shop.startSale();
    shop.simulator.manners = { outcome, delayMs: 50 };
    const payment = service.collect(checkout, shop.terminal, checkout.totalAmount);
    await shop.phone.until("after journal IN_PROGRESS HELD");
    const [attempt] = shop.records.attempts;
    const path = `/v0/terminal-payment-attempts/${attempt.id}/${step}`;
    for (let time = 0; time < times; time++) shop.service.next(path, { refuse: { status: 503 } });
    await payment;
    // Written straight into the service's records, as if staff had settled the payment elsewhere.
    // The phone learns of it only when it recovers the attempt.
    attempt.bankState = "CANCELLED";
    await service.recover(attempt.id);
    // A failure here is not what the test is about. What counts is that the next sale below can
    // use the terminal.
    await releaseTerminalPayment(service, id).catch(() => {});
    // Like the sale's screen, read the checkout again only while the sale is locked.
    const isLocked = (await service.workflow(id))?.completionPending;
    if (isLocked) await service.acknowledgeCompletion(await service.resumeCheckout(id));

    shop.simulator.manners = {};
    const next = await shop.startSale();
    const paid = await service.collect(next.checkout, shop.terminal, checkout.totalAmount);
    expect(paid.bankState).toBe("SUCCEEDED");
  },
);

test("nobody settles a payment as cancelled on the phone that saw the card pay", async () => {
  const { service, checkout } = await shop.startSale();
  shop.simulator.manners = { delayMs: 50 };
  const payment = service.collect(checkout, shop.terminal, checkout.totalAmount);
  await shop.phone.until("after journal IN_PROGRESS HELD");
  const [attempt] = shop.records.attempts;
  // The terminal reports success, but the service does not accept that result. The phone is then
  // the one that knows the card was charged.
  shop.service.next(`/v0/terminal-payment-attempts/${attempt.id}/evidence`, { refuse: { status: 503 } });
  await payment;
  // A cancellation contradicts what this phone saw, so it is refused. The matching result on the
  // next line passes without an error.
  await expect(assertTerminalAgrees(MAIN_SHOP, attempt, "CANCELLED")).rejects.toThrow("CONFLICTING");
  await assertTerminalAgrees(MAIN_SHOP, attempt, "SUCCEEDED");
});

test("a terminal stays with its sale until the service has heard that it is free", async () => {
  const { service, id, checkout } = await shop.startSale();
  shop.simulator.manners = { delayMs: 50 };
  const payment = service.collect(checkout, shop.terminal, checkout.totalAmount);
  await shop.phone.until("after journal IN_PROGRESS HELD");
  const path = `/v0/terminal-payment-attempts/${shop.records.attempts[0].id}/quiesce`;
  // While the release goes unheard, finalizing must fail. Once a report gets through, resuming has
  // to close the sale and drop the guard.
  for (let time = 0; time < 2; time += 1) shop.service.next(path, { refuse: { status: 503 } });
  await payment;
  await expect(service.finalize(await service.resumeCheckout(id))).rejects.toThrow("UNRESOLVED");
  expect(await service.resumeCheckout(id)).toMatchObject({ state: "FINALIZED" });
  expect(await (await openTerminalLocalState()).list(localStateKeys.allGuards)).toEqual([]);
});

test("three refusals of the last word on a payment keep neither the sale nor its user, nor the terminal for ever", async () => {
  const { service, id, checkout } = await shop.startSale();
  const refuse = (path: string) => {
    for (let time = 0; time < 3; time += 1) shop.service.next(path, { refuse: { status: 404, code: "" } });
  };
  refuse("/v0/terminal-payment-attempts/cancel-preparation");
  // The lost reply leaves an attempt that the phone must keep, because the service may have
  // registered it.
  shop.service.next("/v0/terminal-payment-attempts/prepare", { lost: true });
  await expect(service.collect(checkout, shop.terminal, "100")).rejects.toThrow();
  const [{ intent }] = await service.pendingAttempts();
  // The first two cancellations pass the refusal on to the caller. The third resolves, so a
  // service that keeps refusing cannot hold the attempt for ever.
  for (let time = 0; time < 2; time += 1) await expect(service.cancel(intent.attemptId)).rejects.toThrow();
  await service.cancel(intent.attemptId);

  shop.simulator.manners = { delayMs: 50 };
  const payment = service.collect(checkout, shop.terminal, checkout.totalAmount);
  await shop.phone.until("after journal IN_PROGRESS HELD");
  // Takes the newest attempt, because the withdrawn one may stand before it in the records.
  refuse(`/v0/terminal-payment-attempts/${shop.records.attempts.at(-1)?.id}/quiesce`);
  await payment;
  // The caller gets an error although the customer has paid. The order count below shows that the
  // sale is nevertheless recorded, and only once.
  await expect(service.finalize(await service.resumeCheckout(id))).rejects.toThrow("UNRESOLVED");
  await service.acknowledgeCompletion(await service.resumeCheckout(id));
  expect(shop.newOrders()).toHaveLength(1);
  expect(await leave()).toBe("left");

  // A new payment on the same terminal shows that no reservation was left over from the two
  // attempts.
  const next = await shop.startSale();
  const paid = await next.service.collect(next.checkout, shop.terminal, "100");
  expect(paid).toMatchObject({ bankState: "SUCCEEDED" });
});

test.each(["FINALIZED", "ABANDONED"] as const)(
  "an app exit while a refused payment is discarded keeps neither the terminal nor the user (%s)",
  async (state) => {
    const { service, id, checkout } = await shop.startSale();
    shop.service.next("/v0/terminal-payment-attempts/prepare", { refuse: { status: 409 } });
    // The refusal makes the app discard the payment, and the exit comes just before the guard is
    // deleted. The restarted app therefore finds a guard for a payment that no longer matters.
    shop.phone.diesAt = "before delete guard";
    void service.collect(checkout, shop.terminal, "100");
    await shop.phone.until(shop.phone.diesAt);
    // Without this, the restarted app would exit at the same step when it cleans up.
    shop.phone.diesAt = undefined;
    shop.phone.start();
    shop.records.checkouts[0].state = state;
    // An abandoned checkout can be closed even if the service would reject the cancellation of its payment.
    const refusal = { refuse: { status: 409 } };
    if (state === "ABANDONED") shop.service.next("/v0/terminal-payment-attempts/cancel-preparation", refusal);
    const restarted = await getMobileTerminalService(MAIN_SHOP, MAIN_BRANCH);
    // Resuming and acknowledging are the only steps taken after the restart, so the leftover guard
    // has to go in the course of them.
    await restarted.acknowledgeCompletion(await restarted.resumeCheckout(id));
    expect(await (await openTerminalLocalState()).list(localStateKeys.allGuards)).toEqual([]);
    expect(await leave()).toBe("left");
  },
);

test("an attempt that the terminal never heard of can be taken back", async () => {
  const { service, id, checkout } = await shop.startSale();
  shop.service.next("/v0/terminal-payment-attempts/prepare", { lost: true });
  await expect(service.collect(checkout, shop.terminal, "100")).rejects.toThrow();
  const [{ intent }] = await service.pendingAttempts();
  // Keeps the read below in progress long enough for the cancellation to collide with it.
  shop.service.next(`/v0/terminal-checkouts/${checkout.id}`, { slow: 20 });
  const reading = service.resumeCheckout(id);
  await expect(service.cancel(intent.attemptId)).rejects.toThrow("BANK_TERMINAL_CONTEXT_BUSY");
  await reading;
  expect(await service.cancel(intent.attemptId)).toMatchObject({
    bankState: "CANCELLED",
    coordinationState: "RELEASED",
  });
  const state = await openTerminalLocalState();
  // These are the entries stored for an attempt that was prepared but not sent. One that stayed
  // behind could reserve the terminal or repeat a request for a closed attempt.
  for (const prefix of [localStateKeys.allGuards, "prepare:", "cancel-prepare:"]) {
    expect(await state.list(prefix)).toEqual([]);
  }
});

test("a refund pauses the sale for good and ends it when the money is back", async () => {
  const { service, id, checkout } = await shop.startSale();
  const { intent } = await service.collect(checkout, shop.terminal, checkout.totalAmount);
  // The sale's screen polls the checkout, and a late reply must not undo the pause.
  shop.service.next(`/v0/terminal-checkouts/${checkout.id}`, { slow: 200 });
  const reading = service.resumeCheckout(id);
  const resolution = await service.prepareRefund(intent.attemptId);
  const workflow = await reading;
  // Uses the workflow that the late read returned, so a pause lost to that reply would show up
  // here.
  await expect(service.finalize(workflow)).rejects.toThrow("BANK_TERMINAL_POSTING_PAUSED");
  await expect(service.collect(checkout, shop.terminal, "100")).rejects.toThrow(
    "BANK_TERMINAL_POSTING_PAUSED",
  );

  const proof = {
    kind: "EVIDENCE",
    amountRial: resolution.outstandingRial,
    outcome: "CONFIRMED",
    reference: "رسید ۱۲",
    happenedAt: "2026-10-05T12:30:00+03:30",
  };
  const path = `/v0/terminal-receipt-resolutions/${resolution.id}/evidence`;
  // A rejected proof can be corrected. After a lost reply, it can only be resent unchanged, even if a retry gets a 403.
  shop.service.next(path, { refuse: "مبلغ درست نیست" });
  // The service has clearly rejected this proof, so it is not kept for resending, and the next
  // call may send another amount.
  await expect(service.submitRefundProof(resolution.id, { ...proof, amountRial: "1" })).rejects.toThrow(
    "مبلغ",
  );
  // The service has recorded the proof, but the phone cannot know that. A different proof now
  // could report the same refund twice.
  shop.service.next(path, { lost: true });
  await expect(service.submitRefundProof(resolution.id, proof)).rejects.toThrow();
  shop.service.next(path, { refuse: { status: 403 } });
  await expect(service.submitRefundProof(resolution.id, proof)).rejects.toThrow();
  await expect(service.submitRefundProof(resolution.id, { ...proof, reference: "دیگر" })).rejects.toThrow(
    "BANK_TERMINAL_PENDING_PROOF_MUST_REPLAY",
  );
  // The proof was sent more than once, yet the refund holds a single event and nothing is
  // outstanding.
  const [resolved] = shop.records.resolutions;
  expect(resolved).toMatchObject({
    state: "RESOLVED",
    outstandingRial: "0",
    events: [{ outcome: "CONFIRMED" }],
  });
  expect(await service.resumeCheckout(id)).toMatchObject({
    state: "FINALIZED",
    checkout: { state: "REFUNDED" },
  });
  expect(await service.pendingAttempts()).toEqual([]);
  // Until the checkout was resumed, the proof was still waiting to be sent again. Reading that the
  // refund is complete settles it.
  expect(await service.pendingRefundProof(resolution.id)).toBeNull();
  expect(shop.newOrders()).toEqual([]);
});

describe("a probe", () => {
  test("tells who answers, and the service hears of it", async () => {
    const service = await getMobileTerminalService(MAIN_SHOP, MAIN_BRANCH);
    // Not awaited, so that the second probe meets one that is still running.
    const first = service.probe(shop.terminal);
    await expect(service.probe(shop.terminal)).rejects.toThrow("BANK_TERMINAL_BUSY");
    expect(await first).toMatchObject({ status: "IDENTITY_VERIFIED", terminalBankId: "12345678" });
    // QUIESCED shows that the service was also told about the end of the connection, not just
    // about the finding.
    expect(shop.records.diagnostics).toMatchObject([{ state: "QUIESCED" }]);
  });

  test("of a terminal that is switched off fails by name and leaves it free", async () => {
    const service = await getMobileTerminalService(MAIN_SHOP, MAIN_BRANCH);
    await shop.simulator.stop();
    await expect(service.probe(shop.terminal)).rejects.toThrow("BANK_TERMINAL_PROBE_CONNECTION_FAILED");
    // The failed probe must not count as open work, or the user would be stuck until the terminal
    // is switched on again.
    expect(await leave()).toBe("left");
  });

  // Used as a `JSON.parse` reviver: it replaces each `bankTerminalId` in the reply, at any depth,
  // and keeps all other values. The reply stays well formed but names the wrong terminal.
  const ofAnother = (name: string, value: unknown) => (name === "bankTerminalId" ? "another" : value);
  test.each([
    ["did not arrive", { lost: true }],
    [
      "was taken for that of another terminal",
      { change: (reply) => JSON.parse(JSON.stringify(reply), ofAnother) },
    ],
  ] satisfies [string, Fault][])("whose finding %s sends it before anything else", async (_, fault) => {
    const service = await getMobileTerminalService(MAIN_SHOP, MAIN_BRANCH);
    shop.service.next("/v0/terminal-diagnostics/diagnostic-1/observation", fault);
    await expect(service.probe(shop.terminal)).rejects.toThrow("BANK_TERMINAL_PROBE_OBSERVATION_PENDING");
    // With the terminal off, a new connection cannot succeed. The result below must therefore come
    // from the stored finding, which is sent again.
    await shop.simulator.stop();
    expect(await service.probe(shop.terminal)).toMatchObject({ status: "IDENTITY_VERIFIED" });
  });

  test("that a crash interrupted is closed by the next one", async () => {
    const service = await getMobileTerminalService(MAIN_SHOP, MAIN_BRANCH);
    // Not awaited, because the restart below cuts this probe off.
    service.probe(shop.terminal);
    await shop.phone.until("after POST terminal-diagnostics/diagnostic-1/arm");
    shop.phone.start();
    const restarted = await getMobileTerminalService(MAIN_SHOP, MAIN_BRANCH);
    // The first probe after the restart only closes the interrupted one and asks for another try.
    // The second one really contacts the terminal.
    await expect(restarted.probe(shop.terminal)).rejects.toThrow("BANK_TERMINAL_PROBE_RETRY_REQUIRED");
    expect(await restarted.probe(shop.terminal)).toMatchObject({ status: "IDENTITY_VERIFIED" });
  });

  test.each(["", "/diagnostic-1/arm"])(
    "that a crash interrupted after POST terminal-diagnostics%s is closed even if the terminal was edited",
    async (request) => {
      const service = await getMobileTerminalService(MAIN_SHOP, MAIN_BRANCH);
      // The empty case exits after the diagnostic was created, the other after it was armed. The
      // app must be able to close it from either point.
      shop.phone.diesAt = `after POST terminal-diagnostics${request}`;
      void service.probe(shop.terminal);
      await shop.phone.until(shop.phone.diesAt);
      shop.phone.diesAt = undefined;
      shop.phone.start();
      // The stored probe now refers to an older revision than the terminal has, so it cannot
      // simply be continued.
      shop.terminal.currentRevision.revision += 1;
      const restarted = await getMobileTerminalService(MAIN_SHOP, MAIN_BRANCH);
      await expect(restarted.probe(shop.terminal)).rejects.toThrow("PROBE_CONFIGURATION_CHANGED");
      // Although the probe was rejected, it has closed the interrupted one, so nothing holds the
      // user any more.
      expect(await leave()).toBe("left");
      // Leaving ended the previous service object, so the last probe needs a new one.
      const next = await getMobileTerminalService(MAIN_SHOP, MAIN_BRANCH);
      expect(await next.probe(shop.terminal)).toMatchObject({ status: "IDENTITY_VERIFIED" });
    },
  );
});
