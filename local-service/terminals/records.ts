import type {
  BankTerminal,
  TerminalAttemptHistory,
  TerminalCheckout,
  TerminalDiagnostic,
  TerminalExecutor,
  TerminalRefundResolution,
  TerminalServerAttempt,
} from "@/domain/terminals/records";
import type { Ctx } from "../context";
import { type Body, Refusal } from "../reply";
import { sampleTerminals } from "../sample/terminals";
import { records } from "../shop";

export type ExecutorRecord = TerminalExecutor & { enrollmentSecret: string };
export type CheckoutRecord = TerminalCheckout & { idempotencyKey: string; saleIntent: Body | null };
export type AttemptRecord = TerminalServerAttempt & {
  armedAt: string | null;
  isPostingPaused: boolean;
  events: TerminalAttemptHistory["events"];
};
export type ResolutionRecord = TerminalRefundResolution & { attemptId: string };

/** A shop's card terminals, the phones that use them (`executors`), and the payments, tests and refunds on them. */
export const terminalsOf = records("terminals", (place) => ({
  terminals: sampleTerminals(place) as BankTerminal[],
  executors: [] as ExecutorRecord[],
  checkouts: [] as CheckoutRecord[],
  attempts: [] as AttemptRecord[],
  diagnostics: [] as (TerminalDiagnostic & { idempotencyKey: string })[],
  resolutions: [] as ResolutionRecord[],
  /** Idempotency keys of checkouts and payments that were cancelled before the request to create them arrived. */
  cancelledKeys: new Set<string>(),
}));

export const now = () => new Date().toISOString();

export function found<T>(record: T | undefined, what: string): T {
  if (!record) throw new Refusal("NOT_FOUND", `${what} پیدا نشد`, 404);
  return record;
}

export const findTerminal = (c: Ctx, id: unknown) =>
  found(
    terminalsOf(c.var).terminals.find((one) => one.id === id),
    "کارتخوان",
  );

export const findCheckout = (c: Ctx, id: unknown) =>
  found(
    terminalsOf(c.var).checkouts.find((one) => one.id === id),
    "پرداخت",
  );

/**
 * Rejects a payment or cancellation of an order while a card terminal collects money for it. Otherwise the card would
 * be charged for an order that is already paid or cancelled.
 */
export function refuseWhileCollecting(c: Ctx, orderId: number) {
  if (terminalsOf(c.var).checkouts.some((one) => one.existingOrderId === orderId && one.state === "OPEN"))
    throw new Refusal("TERMINAL_CHECKOUT_OPEN", "پول این سفارش در حال دریافت با کارتخوان است", 409);
}

export const findAttempt = (c: Ctx, id: unknown) =>
  found(
    terminalsOf(c.var).attempts.find((one) => one.id === id),
    "تراکنش",
  );

/** Returns the phone that sent the request. Throws unless it is active and sends the secret from its enrollment. */
export function executorOf(c: Ctx): ExecutorRecord {
  const executor = terminalsOf(c.var).executors.find(
    (one) => one.id === c.req.header("x-terminal-executor-id"),
  );
  if (!executor?.active || executor.enrollmentSecret !== c.req.header("x-terminal-executor-token")) {
    throw new Refusal("TERMINAL_EXECUTOR_REFUSED", "این دستگاه اجازه کار با کارتخوان را ندارد", 409);
  }
  return executor;
}

/** Applies an event only once. Returns false for a retry after a lost reply, whose effect is already in place. */
export function happens(c: Ctx, attempt: AttemptRecord, body: Body, type: string, effect: () => void) {
  const eventId = String(body.eventId);
  if (attempt.events.some((one) => one.eventId === eventId)) return false;
  effect();
  attempt.version += 1;
  attempt.events.push({
    id: `${attempt.id}-${attempt.events.length + 1}`,
    eventId,
    sequence: attempt.events.length + 1,
    type,
    actorId: c.var.person.id,
    source: "MOBILE",
    createdAt: now(),
  });
  return true;
}
