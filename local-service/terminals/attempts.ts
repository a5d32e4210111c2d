/*
 * Keeps the record of card payment attempts while a phone talks to the terminal. An attempt is
 * prepared, then armed, and then takes the outcome that the evidence proves. The phone's reports
 * and a manager's reconciliation go through `happens`, with the change to the attempt passed as a
 * callback. Bank state tells what became of the card payment, and posting state whether it has
 * reached an order. Whether the terminal is free is worked out from the bank state and the
 * reported events, not stored.
 */
import { isSettledBankState } from "@/domain/terminals/attempt";
import { evaluateTerminalEvidence, type TerminalEvidence } from "@/domain/terminals/evidence";
import { type Ctx, can, type Feature } from "../context";
import { type Body, bodyOf, ok, Refusal, textOf } from "../reply";
import {
  type AttemptRecord,
  executorOf,
  findAttempt,
  findCheckout,
  findTerminal,
  happens,
  now,
  terminalsOf,
} from "./records";

const PAGE = 30;

/**
 * Decides what `unresolvedOnly` lists. A success with posting state "PENDING" is still open, while
 * a settled attempt that did not succeed is closed whatever its posting state.
 */
const isOpen = (attempt: AttemptRecord) =>
  !isSettledBankState(attempt.bankState) ||
  (attempt.bankState === "SUCCEEDED" &&
    attempt.postingState !== "POSTED" &&
    attempt.postingState !== "RESOLVED_WITHOUT_ORDER");

/**
 * Both names are used by the routes that report these events and by `holdsTerminal`, which
 * searches for them. If the two sides differed, an armed attempt would keep its terminal busy.
 */
const TRANSPORT_QUIESCED = "TRANSPORT_QUIESCED";
const TRANSPORT_STOPPED = "TRANSPORT_STOPPED";

/**
 * An attempt keeps its terminal busy until its result is known and, if it was armed, the phone has reported that the
 * connection to the terminal is closed.
 */
const holdsTerminal = ({ bankState, armedAt, events }: AttemptRecord) =>
  !isSettledBankState(bankState) ||
  (armedAt !== null && !events.some(({ type }) => type === TRANSPORT_QUIESCED || type === TRANSPORT_STOPPED));

/**
 * Builds the attempt but leaves storing it to the route. Nothing is awaited between the busy check
 * here and the push there, so two requests cannot both find the terminal free.
 */
function prepare(c: Ctx, body: Body): AttemptRecord {
  const checkout = findCheckout(c, body.checkoutId);
  const terminal = findTerminal(c, body.bankTerminalId);
  const { attempts } = terminalsOf(c.var);
  const isBusy = attempts.some((one) => one.bankTerminalId === terminal.id && holdsTerminal(one));
  if (checkout.state !== "OPEN" || isBusy)
    throw new Refusal("TERMINAL_BUSY", "پرداخت دیگری روی این کارتخوان باز است", 409);
  // The revision number rises whenever the terminal is saved, so a payment cannot start from
  // settings that the phone has not seen yet.
  if (terminal.currentRevision.revision !== body.expectedRevision)
    throw new Refusal("TERMINAL_CHANGED", "تنظیمات کارتخوان تغییر کرده است", 409);
  // The phone chooses the attempt id, which also serves as the request reference. The copied
  // revision preserves the settings in force at this moment, even if the terminal is edited later.
  return {
    id: textOf(body.attemptId),
    businessId: c.var.business.id,
    requestReference: textOf(body.attemptId),
    checkoutId: checkout.id,
    paymentPartId: textOf(body.paymentPartId),
    bankTerminalId: terminal.id,
    executorId: executorOf(c).id,
    revision: { ...terminal.currentRevision },
    bankState: "PREPARED",
    postingState: "NOT_READY",
    amount: textOf(body.amount),
    currencyId: Number(body.currencyId),
    rialAmount: textOf(body.rialAmount),
    version: 1,
    ownershipEpoch: 1,
    receipt: null,
    armedAt: null,
    isPostingPaused: false,
    events: [],
  };
}

/** Records the outcome that the evidence proves, or "UNKNOWN" if it proves none. */
function takeEvidence(attempt: AttemptRecord, evidence: TerminalEvidence, source: string) {
  const { revision } = attempt;
  // The evidence is judged against the revision kept on the attempt, not the terminal's present
  // settings. If the attempt was not armed, the current time stands in for `armedAt`.
  const result = evaluateTerminalEvidence({
    context: {
      profileId: revision.protocolProfileId,
      provider: revision.provider,
      attemptId: attempt.id,
      rialAmount: attempt.rialAmount,
      armedAt: attempt.armedAt ?? now(),
      terminalId: revision.terminalId,
      merchantId: revision.merchantId,
    },
    evidence,
    source,
    now: Date.now(),
  });
  // A settled result can be confirmed but not changed: "SUCCEEDED" after "SUCCEEDED" passes, while
  // a different outcome, even "UNKNOWN", is refused. The check comes before the assignment so that
  // refused evidence leaves the bank state as it was.
  if (isSettledBankState(attempt.bankState) && attempt.bankState !== result.outcome)
    throw new Refusal("CONFLICTING_BANK_EVIDENCE", "نتیجه این پرداخت پیش‌تر ثبت شده است", 409);
  attempt.bankState = result.outcome;
  if (result.outcome !== "SUCCEEDED") return;
  const { terminalId, merchantId = null, rrn, traceNo, lastFour, rialAmount, happenedAt } = result.receipt;
  attempt.postingState = "PENDING";
  // `paymentTransactionId` stays null until the checkout is finalized and the payment has been
  // booked on its order.
  attempt.receipt = {
    id: `receipt-${attempt.id}`,
    attemptId: attempt.id,
    terminalId,
    merchantId,
    rrn,
    traceNo,
    lastFour,
    rialAmount,
    happenedAt,
    paymentTransactionId: null,
  };
}

export const attempts: Feature = (app) => {
  const PATH = "/v0/terminal-payment-attempts";
  // Handlers run in the order they are added, so this check has to stand before the routes it
  // covers.
  app.use(`${PATH}/*`, can("payments.terminals.use", "payments.terminals.reconcile"));

  app.get(PATH, can("payments.terminals.use", "payments.terminals.reconcile"), (c) => {
    const { checkoutId, unresolvedOnly, limit, cursor } = c.req.query();
    const found = terminalsOf(c.var).attempts.filter(
      (one) => (!checkoutId || one.checkoutId === checkoutId) && (unresolvedOnly !== "true" || isOpen(one)),
    );
    // The cursor is an offset into the filtered list. With 70 matches and no limit, cursor "30"
    // gives items 30 to 59 and next cursor "60"; from there the end is 90, past the last match, so
    // the next cursor is null.
    const start = Number(cursor) || 0;
    const end = start + (Number(limit) || PAGE);
    return ok(c, { items: found.slice(start, end), nextCursor: end < found.length ? String(end) : null });
  });

  app.get(`${PATH}/:id`, (c) => ok(c, findAttempt(c, c.req.param("id"))));
  app.get(`${PATH}/:id/history`, (c) => {
    const attempt = findAttempt(c, c.req.param("id"));
    return ok(c, { attempt, events: attempt.events, observations: [] });
  });

  app.post(`${PATH}/prepare`, async (c) => {
    const body = await bodyOf(c);
    const { attempts, cancelledKeys } = terminalsOf(c.var);
    // A retry gets the attempt it created earlier. This must come before `prepare`, which would
    // refuse the retry because its own attempt is holding the terminal.
    const known = attempts.find((one) => one.id === body.attemptId);
    if (known) return ok(c, known);
    if (cancelledKeys.has(textOf(body.idempotencyKey)))
      throw new Refusal("TERMINAL_PREPARATION_CANCELLED", "این پرداخت لغو شده است", 409);
    const attempt = prepare(c, body);
    attempts.push(attempt);
    return ok(c, attempt, undefined, 201);
  });

  app.post(`${PATH}/cancel-preparation`, async (c) => {
    executorOf(c);
    const body = await bodyOf(c);
    const { attempts, cancelledKeys } = terminalsOf(c.var);
    const attempt = attempts.find((one) => one.id === body.attemptId) ?? null;
    // The cancellation may overtake the request it is meant for. Remembering the key makes a later
    // prepare request with the same key fail.
    if (!attempt) cancelledKeys.add(textOf(body.idempotencyKey));
    else if (attempt.bankState === "PREPARED")
      happens(c, attempt, body, "PREPARATION_CANCELLED", () => {
        attempt.bankState = "CANCELLED";
      });
    // `cancelled` is false if the attempt had already left "PREPARED" with another result, for
    // example "ARMED". The phone must then follow the attempt to its outcome.
    return ok(c, { cancelled: !attempt || attempt.bankState === "CANCELLED", attempt });
  });

  app.post(`${PATH}/:id/arm`, async (c) => {
    executorOf(c);
    const attempt = findAttempt(c, c.req.param("id"));
    const body = await bodyOf(c);
    const isKnown = attempt.events.some((one) => one.eventId === body.eventId);
    // A repeated event skips this check, because its first arrival has already moved the attempt
    // out of "PREPARED".
    if (!isKnown && (attempt.bankState !== "PREPARED" || attempt.version !== body.expectedVersion))
      throw new Refusal("TERMINAL_ATTEMPT_NOT_PREPARED", "این پرداخت آماده ارسال نیست", 409);
    if (body.journalPersisted !== true)
      throw new Refusal("TERMINAL_JOURNAL_NOT_PERSISTED", "پرداخت هنوز روی گوشی ثبت نشده است", 409);
    // The callback sets the state and the time together, since `holdsTerminal` relies on `armedAt`
    // to know that a connection may be open. "ALREADY_ARMED" tells the phone that this is not the
    // first go-ahead.
    const isFirst = happens(c, attempt, body, "ARMED", () => {
      attempt.bankState = "ARMED";
      attempt.armedAt = now();
    });
    return ok(c, { attempt, dispatch: isFirst ? "FIRST" : "ALREADY_ARMED" });
  });

  /** Adds a route on which the phone reports a step of an attempt. `effect` then updates the attempt. */
  const write = (step: string, type: string, effect: (attempt: AttemptRecord, body: Body) => void) =>
    app.post(`${PATH}/:id/${step}`, async (c) => {
      executorOf(c);
      const attempt = findAttempt(c, c.req.param("id"));
      const body = await bodyOf(c);
      happens(c, attempt, body, type, () => effect(attempt, body));
      return ok(c, attempt);
    });
  write("cancel-prepared", "CANCELLED", (attempt) => {
    // An attempt past "PREPARED" keeps its state, because the payment may already have reached the
    // terminal.
    if (attempt.bankState === "PREPARED") attempt.bankState = "CANCELLED";
  });
  write("evidence", "BANK_RESULT", (attempt, body) =>
    takeEvidence(attempt, body as unknown as TerminalEvidence, "EXECUTOR"),
  );
  // The event alone matters here: `holdsTerminal` looks for it, and frees the terminal once the
  // bank state is settled too.
  write("quiesce", TRANSPORT_QUIESCED, () => {});
  write("transport-stopped", TRANSPORT_STOPPED, (attempt) => {
    // Without a settled result, a stopped connection does not tell whether the card was charged. A
    // result that is already settled stays.
    if (!isSettledBankState(attempt.bankState)) attempt.bankState = "UNKNOWN";
  });
  // Finalizing the checkout is refused while one of its attempts has this flag.
  write("posting-quiesce", "POSTING_PAUSED", (attempt) => {
    attempt.isPostingPaused = true;
  });

  app.post(`${PATH}/:id/reconcile`, can("payments.terminals.reconcile"), async (c) => {
    const attempt = findAttempt(c, c.req.param("id"));
    const body = await bodyOf(c);
    happens(c, attempt, body, "RECONCILED", () => {
      takeEvidence(attempt, body as unknown as TerminalEvidence, "MANAGER");
      // The test needs the outcome that `takeEvidence` has just set. A manager's evidence must
      // prove a result, whereas the phone's evidence may leave the attempt "UNKNOWN".
      if (attempt.bankState === "UNKNOWN")
        throw new Refusal("TERMINAL_PROOF_INSUFFICIENT", "این مدرک نتیجه پرداخت را ثابت نمی‌کند");
    });
    return ok(c, attempt, "نتیجه پرداخت ثبت شد");
  });
};
