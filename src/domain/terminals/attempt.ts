import { z } from "zod";
import {
  samePaymentIntent,
  type TerminalPaymentIntent,
  terminalPaymentErrorCodes,
  validatePaymentIntent,
} from "./intent";

export const terminalBankStates = [
  "PREPARED",
  "ARMED",
  "IN_PROGRESS",
  "CANCEL_REQUESTED",
  "FINALIZING_BANK",
  "SUCCEEDED",
  "DECLINED",
  "CANCELLED",
  "UNKNOWN",
] as const;
export type TerminalBankState = (typeof terminalBankStates)[number];

export const terminalPostingStates = [
  "NOT_READY",
  "PENDING",
  "POSTED",
  "NEEDS_RECONCILIATION",
  "RESOLVED_WITHOUT_ORDER",
] as const;
export type TerminalPostingState = (typeof terminalPostingStates)[number];

export const terminalCoordinationStates = [
  "HELD",
  "RELEASE_PENDING",
  "RELEASED",
  "SOCKET_UNCONFIRMED",
] as const;

/** Whether the outcome is final: it no longer changes, except from declined to cancelled or vice versa. */
export const isSettledBankState = (state: TerminalBankState) =>
  state === "SUCCEEDED" || state === "DECLINED" || state === "CANCELLED";

/** Whether the card payment has been posted to an order, or settled without one, for instance by a refund. */
export const isPostingOver = (state: TerminalPostingState) =>
  state === "POSTED" || state === "RESOLVED_WITHOUT_ORDER";

const referencePattern = /^[0-9A-Za-z-]{1,64}$/;
export const isBankReference = (text: unknown) => typeof text === "string" && referencePattern.test(text);
const responseCodePattern = /^[0-9A-Za-z-]{1,16}$/;
export const isResponseCode = (text: unknown) => typeof text === "string" && responseCodePattern.test(text);

export const maskCardNumber = (lastFour: string) => `${"*".repeat(12)}${lastFour}`;

/** Masks all but the last four digits of a card number, which the terminal may already have masked in its own way. */
export function cardOnReceipt(cardNumber: string): { maskedPan?: string } {
  const [, lastFour] = /^.{8,15}(\d{4})$/.exec(cardNumber.trim()) ?? [];
  return lastFour ? { maskedPan: maskCardNumber(lastFour) } : {};
}

/** Returns twelve asterisks and the last four digits; undefined unless the text is a properly masked card number. */
export function canonicalMaskedPan(text: string) {
  const isMasked =
    /^[\d*• -]{8,32}$/.test(text) &&
    /[*•]/.test(text) &&
    text.replace(/\D/g, "").length <= 10 &&
    /\d{4}$/.test(text);
  return isMasked ? maskCardNumber(text.slice(-4)) : undefined;
}

const text = z
  .string()
  .max(256)
  .refine((value) => value.trim().length > 0);
const whole = z.int().min(1);

const receiptSchema = z.object({
  terminalBankId: text,
  amountRial: whole,
  requestReference: text,
  rrn: z.string().regex(referencePattern),
  traceNumber: z.string().regex(referencePattern).optional(),
  maskedPan: z
    .string()
    .refine((value) => canonicalMaskedPan(value) !== undefined)
    .transform((value) => canonicalMaskedPan(value) as string)
    .optional(),
});
export type TerminalReceipt = z.infer<typeof receiptSchema>;

const intentSchema: z.ZodType<TerminalPaymentIntent> = z
  .object({
    terminalId: text,
    terminalRevision: whole,
    terminalBankId: text.optional(),
    profileId: text,
    merchantBankId: text.optional(),
    model: text.optional(),
    firmwareVersion: text.optional(),
    endpoint: z.object({ host: text, port: whole }),
    executorId: text,
    attemptId: text,
    checkoutId: text,
    paymentPartId: text,
    amountRial: whole,
    currency: z.literal("IRR"),
    requestReference: text,
  })
  .refine((intent) => {
    try {
      validatePaymentIntent(intent);
      return true;
    } catch {
      return false;
    }
  });

// Parsing puts the fields in this order, so that attempts can be compared as JSON.
const attemptSchema = z
  .object({
    intent: intentSchema,
    version: whole,
    bankState: z.enum(terminalBankStates),
    postingState: z.enum(terminalPostingStates),
    createdAt: text,
    updatedAt: text,
    coordinationState: z.enum(terminalCoordinationStates).optional(),
    bankObservedAt: text.optional(),
    issue: z.enum(terminalPaymentErrorCodes).optional(),
    responseCode: z.string().regex(responseCodePattern).optional(),
    receipt: receiptSchema.optional(),
  })
  .refine(
    ({ intent, receipt }) =>
      !receipt ||
      (receipt.amountRial === intent.amountRial &&
        receipt.requestReference === intent.requestReference &&
        (intent.terminalBankId === undefined || receipt.terminalBankId === intent.terminalBankId)),
  );

/** This phone's stored record of one card payment on one terminal. */
export type TerminalAttempt = z.infer<typeof attemptSchema>;

export type TerminalAttemptInvariant =
  "INVALID_RECORD" | "INVALID_VERSION" | "INTENT_CONFLICT" | "IMMUTABLE_FACT";

export class TerminalAttemptInvariantError extends Error {
  constructor(readonly reason: TerminalAttemptInvariant) {
    super(`TERMINAL_ATTEMPT_${reason}`);
    this.name = "TerminalAttemptInvariantError";
  }
}

export function projectTerminalAttempt(value: unknown): TerminalAttempt {
  const result = attemptSchema.safeParse(value);
  if (!result.success) throw new TerminalAttemptInvariantError("INVALID_RECORD");
  return result.data;
}

/** Creates the record of a payment that has not been sent to the terminal yet. */
export const newTerminalAttempt = (
  intent: TerminalAttempt["intent"],
  createdAt: string,
): TerminalAttempt => ({
  intent,
  version: 1,
  bankState: "PREPARED",
  postingState: "NOT_READY",
  coordinationState: "HELD",
  createdAt,
  updatedAt: createdAt,
});

export function assertInitialTerminalAttempt(attempt: TerminalAttempt) {
  const isInitial =
    attempt.version === 1 &&
    attempt.bankState === "PREPARED" &&
    attempt.postingState === "NOT_READY" &&
    !attempt.receipt;
  if (!isInitial) throw new TerminalAttemptInvariantError("INVALID_RECORD");
}

function sameReceipt(one: TerminalReceipt, other: TerminalReceipt | undefined) {
  const fields = Object.keys(receiptSchema.shape) as (keyof TerminalReceipt)[];
  return fields.every((field) => one[field] === other?.[field]);
}

export function assertTerminalAttemptUpdate(stored: TerminalAttempt, next: TerminalAttempt) {
  if (!Number.isSafeInteger(stored.version) || next.version !== stored.version + 1) {
    throw new TerminalAttemptInvariantError("INVALID_VERSION");
  }
  if (!samePaymentIntent(stored.intent, next.intent)) {
    throw new TerminalAttemptInvariantError("INTENT_CONFLICT");
  }
  const keepsFacts =
    next.createdAt === stored.createdAt &&
    (stored.bankObservedAt === undefined || next.bankObservedAt === stored.bankObservedAt) &&
    (stored.receipt === undefined || sameReceipt(stored.receipt, next.receipt));
  if (!keepsFacts) throw new TerminalAttemptInvariantError("IMMUTABLE_FACT");
}

export function isTerminalAttemptUnresolved(attempt: TerminalAttempt) {
  if (attempt.coordinationState !== "RELEASED") return true;
  // A declined or cancelled payment should have no receipt. If it has one, staff must check what happened.
  if (attempt.bankState === "DECLINED" || attempt.bankState === "CANCELLED") return Boolean(attempt.receipt);
  return !(attempt.bankState === "SUCCEEDED" && isPostingOver(attempt.postingState));
}
