/*
 * Tracks how the money of a card receipt goes back to the customer. Posting to a receipt opens a
 * resolution and marks its checkout as REFUNDING. Evidence and verify then both go through
 * `report`, which appends an event and derives the totals and state anew from the whole list. The
 * changing routes call `executorOf` first, so they need an enrolled phone as well as the
 * permission.
 */
import { type Ctx, can, type Feature } from "../context";
import { type Body, bodyOf, ok, Refusal, textOf } from "../reply";
import { executorOf, findAttempt, findCheckout, found, type ResolutionRecord, terminalsOf } from "./records";

const findResolution = (c: Ctx) =>
  found(
    terminalsOf(c.var).resolutions.find((one) => one.id === c.req.param("id")),
    "بازگشت وجه",
  );

/**
 * Adds a report of a refund, unless it is a retry, and recalculates the amount that is still to be refunded. Once
 * nothing is left to refund, the checkout is closed as refunded.
 */
function report(c: Ctx, resolution: ResolutionRecord, body: Body, amountRial: string) {
  if (resolution.events.some((one) => one.eventId === body.eventId)) return;
  const event = {
    eventId: textOf(body.eventId),
    resolvesEventId: textOf(body.unknownEventId) || null,
    amountRial,
    outcome: textOf(body.outcome),
    reference: textOf(body.reference),
    happenedAt: textOf(body.happenedAt),
  };
  // The new list is stored only after the amount check below, so a refused report leaves the
  // resolution unchanged.
  const events = [...resolution.events, event];
  const attempt = findAttempt(c, resolution.attemptId);
  // Only confirmed reports count as money returned. Of 120000 paid, a confirmed 50000 leaves 70000
  // and the state PARTIAL.
  const refunded = events
    .filter((one) => one.outcome === "CONFIRMED")
    .reduce((sum, one) => sum + Number(one.amountRial), 0);
  const outstanding = Number(attempt.rialAmount) - refunded;
  if (outstanding < 0) throw new Refusal("REFUND_TOO_HIGH", "مبلغ بازگشتی از مبلغ پرداخت بیشتر است");
  const resolved = new Set(events.map((one) => one.resolvesEventId));
  // An unknown report stays open until another event names its id. While one is open the state is
  // UNKNOWN, even if nothing is outstanding, and the checkout is not closed.
  const isOpen = events.some((one) => one.outcome === "UNKNOWN" && !resolved.has(one.eventId));
  Object.assign(resolution, {
    events,
    refundedRial: String(refunded),
    outstandingRial: String(outstanding),
    state: isOpen ? "UNKNOWN" : outstanding === 0 ? "RESOLVED" : refunded > 0 ? "PARTIAL" : "PREPARED",
  });
  if (resolution.state !== "RESOLVED") return;
  attempt.postingState = "RESOLVED_WITHOUT_ORDER";
  const checkout = findCheckout(c, attempt.checkoutId);
  Object.assign(checkout, { state: "REFUNDED", version: checkout.version + 1 });
}

export const refunds: Feature = (app) => {
  const RECEIPT = "/v0/terminal-bank-receipts/:receiptId/refund-resolution";
  const mayRefund = can("payments.terminals.use", "payments.terminals.reconcile");

  app.get(RECEIPT, mayRefund, (c) => {
    const receiptId = c.req.param("receiptId");
    // A receipt without a refund gives null rather than an error.
    return ok(c, terminalsOf(c.var).resolutions.find((one) => one.receiptId === receiptId) ?? null);
  });

  app.post(RECEIPT, mayRefund, (c) => {
    // Called only for its check, which throws for a refused phone.
    executorOf(c);
    const { attempts, resolutions } = terminalsOf(c.var);
    const receiptId = c.req.param("receiptId");
    const known = resolutions.find((one) => one.receiptId === receiptId);
    // Each receipt has one resolution, so asking again returns it with its progress.
    if (known) return ok(c, known);
    const attempt = found(
      attempts.find((one) => one.receipt?.id === receiptId),
      "رسید",
    );
    const resolution: ResolutionRecord = {
      id: `refund-${resolutions.length + 1}`,
      receiptId,
      attemptId: attempt.id,
      state: "PREPARED",
      refundedRial: "0",
      outstandingRial: attempt.rialAmount,
      events: [],
    };
    resolutions.push(resolution);
    findCheckout(c, attempt.checkoutId).state = "REFUNDING";
    return ok(c, resolution, undefined, 201);
  });

  app.post("/v0/terminal-receipt-resolutions/:id/evidence", mayRefund, async (c) => {
    executorOf(c);
    const resolution = findResolution(c);
    const body = await bodyOf(c);
    report(c, resolution, body, textOf(body.amountRial));
    return ok(c, resolution);
  });

  app.post("/v0/terminal-receipt-resolutions/:id/verify", mayRefund, async (c) => {
    executorOf(c);
    const resolution = findResolution(c);
    const body = await bodyOf(c);
    // The amount comes from the unclear report, not from this request, so verifying can settle
    // that report but not change its sum.
    const unclear = found(
      resolution.events.find((one) => one.eventId === body.unknownEventId),
      "گزارش",
    );
    report(c, resolution, body, unclear.amountRial);
    return ok(c, resolution);
  });
};
