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

/** Everything the shop knows of its card terminals and of the payments on them. */
export const terminalsOf = records("terminals", (place) => ({
  terminals: sampleTerminals(place) as BankTerminal[],
  executors: [] as ExecutorRecord[],
  checkouts: [] as CheckoutRecord[],
  attempts: [] as AttemptRecord[],
  diagnostics: [] as (TerminalDiagnostic & { idempotencyKey: string })[],
  resolutions: [] as ResolutionRecord[],
  /** Creations and preparations that were called off; they must not come to life afterwards. */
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

/** The card would pay for an order that is paid or gone by then. */
export function refuseWhileCollecting(c: Ctx, orderId: number) {
  if (terminalsOf(c.var).checkouts.some((one) => one.existingOrderId === orderId && one.state === "OPEN"))
    throw new Refusal("TERMINAL_CHECKOUT_OPEN", "پول این سفارش در حال دریافت با کارتخوان است", 409);
}

export const findAttempt = (c: Ctx, id: unknown) =>
  found(
    terminalsOf(c.var).attempts.find((one) => one.id === id),
    "تراکنش",
  );

/** The phone that asks, proved by the secret that it enrolled with. */
export function executorOf(c: Ctx): ExecutorRecord {
  const executor = terminalsOf(c.var).executors.find(
    (one) => one.id === c.req.header("x-terminal-executor-id"),
  );
  if (!executor?.active || executor.enrollmentSecret !== c.req.header("x-terminal-executor-token")) {
    throw new Refusal("TERMINAL_EXECUTOR_REFUSED", "این دستگاه اجازه کار با کارتخوان را ندارد", 409);
  }
  return executor;
}

/** Applies an event once: a repeat after a lost reply finds its effect in place. */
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
