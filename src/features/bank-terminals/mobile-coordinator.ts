/*
 * Joins the payment and probe coordinators into one for this phone. It gives the payment side its
 * two connections: the service's attempt routes, and guards in the local state that reserve a
 * terminal. A guard is claimed for an attempt, updated with the service's answer or the armed
 * state, and finally removed, each time under the attempt's id as owner.
 */
import type { TerminalPaymentIntent } from "@/domain/terminals/intent";
import {
  type TerminalServerAttempt,
  terminalArmResultSchema,
  terminalAttemptSchema,
  terminalCancelPreparationResultSchema,
} from "@/domain/terminals/records";
import { checkedTerminalAttempt } from "@/domain/terminals/server-proof";
import {
  createOnlineTerminalCoordinator,
  type OnlineTerminalRemote,
  type TerminalGuards,
} from "./coordinator";
import type { TerminalCoordinator } from "./coordinator-contract";
import type { PaymentGuard } from "./guard";
import type { SqliteBankTerminalJournal } from "./journal";
import type { TerminalLocalState } from "./local-state";
import { localStateKeys } from "./local-state-keys";
import { createProbeCoordinator } from "./probe-coordinator";
import type { TerminalRequest } from "./request";

/**
 * Adds the common prefix, so "GUARD_INVALID" becomes the message "BANK_TERMINAL_GUARD_INVALID".
 */
export const mobileCoordinationError = (code: string) => new Error(`BANK_TERMINAL_${code}`);

export const checkedAttempt = (
  remote: TerminalServerAttempt,
  intent: TerminalPaymentIntent,
  businessId: string,
) => checkedTerminalAttempt(remote, intent, businessId, mobileCoordinationError);

/** Returns the event id for one step of an attempt. A retry has the same id, so the service counts it only once. */
export const attemptEventId = (attemptId: string, step: string) =>
  `${attemptId}:${step.replace(/^arm-/, "arm:")}`;

export function mobileOnlineTerminalRemote(request: TerminalRequest): OnlineTerminalRemote {
  // Encoding keeps the id within one path segment, even if it contains a slash.
  const path = (attemptId: string) => `/terminal-payment-attempts/${encodeURIComponent(attemptId)}`;
  // Covers the steps that answer with the attempt itself. Arming has its own result schema and so
  // does not use it.
  const write = (step: string) => (attemptId: string, body: object) =>
    request(`${path(attemptId)}/${step}`, terminalAttemptSchema, body);
  return {
    read: (attemptId) => request(path(attemptId), terminalAttemptSchema),
    arm: (attemptId, body) => request(`${path(attemptId)}/arm`, terminalArmResultSchema, body),
    cancelPrepared: write("cancel-prepared"),
    evidence: write("evidence"),
    quiesce: write("quiesce"),
    // Goes to a fixed path, so whatever identifies the preparation has to be in the body.
    cancelPreparation: (body) =>
      request("/terminal-payment-attempts/cancel-preparation", terminalCancelPreparationResultSchema, body),
  };
}

function localGuards(state: TerminalLocalState, businessId: string): TerminalGuards {
  const keyOf = ({ terminalId }: TerminalPaymentIntent) => localStateKeys.guard(terminalId);
  // The key names just the terminal, so the guard found there may belong to another attempt or
  // business. Both are checked before anything changes, and a missing guard fails the same check.
  const change = async (intent: TerminalPaymentIntent, changes: Partial<PaymentGuard>) => {
    const guard = await state.get<PaymentGuard>(keyOf(intent));
    if (guard?.token !== intent.attemptId || guard.businessId !== businessId) {
      throw mobileCoordinationError("GUARD_INVALID");
    }
    // Reading and writing are two separate tasks in the state's queue, so another may run between
    // them. `put` checks the owner again and throws if the entry is gone or has a new owner.
    await state.put(keyOf(intent), intent.attemptId, { ...guard, ...changes });
  };
  return {
    claim: (intent) => {
      const { attemptId, terminalId } = intent;
      const guard: PaymentGuard = { token: attemptId, terminalId, kind: "PAYMENT", businessId };
      // Claiming again for the same attempt succeeds and keeps the stored guard, including a saved
      // `remote` or "ARMED". Another attempt's claim on this terminal throws BANK_TERMINAL_BUSY.
      return state.claim(keyOf(intent), attemptId, guard);
    },
    read: (intent) => state.get<PaymentGuard>(keyOf(intent)),
    save: (intent, remote) => change(intent, { remote }),
    markArmed: (intent) => change(intent, { state: "ARMED" }),
    // Removes nothing, and throws nothing, if the entry has another owner.
    remove: (intent) => state.remove(keyOf(intent), intent.attemptId),
  };
}

/**
 * Creates the coordinator for payments and probes. Both reserve terminals under the same keys, so that this phone
 * runs only one operation at a time on each terminal.
 */
export function createMobileCoordinator(parts: {
  request: TerminalRequest;
  state: TerminalLocalState;
  journal: SqliteBankTerminalJournal;
  businessId: string;
  /** Tells whether every socket to a terminal is closed. */
  confirmClosed: () => Promise<boolean>;
  newId: () => Promise<string>;
}) {
  // `newId` is not unpacked, because payments do not take it; the probe coordinator gets it with
  // the whole of `parts`.
  const { request, state, journal, businessId, confirmClosed } = parts;
  const payments = createOnlineTerminalCoordinator({
    businessId,
    journal,
    guards: localGuards(state, businessId),
    remote: mobileOnlineTerminalRemote(request),
    confirmClosed,
    eventId: attemptEventId,
    error: mobileCoordinationError,
  });
  const probes = createProbeCoordinator(parts);
  const coordinator: TerminalCoordinator = {
    acquire: (target, purpose, intent) =>
      purpose === "PROBE" ? probes.acquire(target) : payments.acquire(target, purpose, intent),
    arm: payments.arm,
    // A release does not state its purpose, so the probe coordinator is asked whether the lease is
    // one of its own. Any other lease goes to payments.
    release: (lease, attempt) =>
      probes.holds(lease) ? probes.release(lease) : payments.release(lease, attempt),
  };
  return { coordinator, probe: probes.probe };
}
export type MobileCoordinator = ReturnType<typeof createMobileCoordinator>;
