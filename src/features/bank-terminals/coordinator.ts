import { isRefused } from "@/core/http/reply";
import { isSettledBankState, projectTerminalAttempt, type TerminalAttempt } from "@/domain/terminals/attempt";
import type { TerminalEndpoint, TerminalPaymentIntent } from "@/domain/terminals/intent";
import type {
  TerminalArmResult,
  TerminalCancelPreparationResult,
  TerminalServerAttempt,
} from "@/domain/terminals/records";
import {
  checkedFinal,
  checkedTerminalAttempt,
  isOtherOutcome,
  plainTerminalError,
  type TerminalErrorFactory,
} from "@/domain/terminals/server-proof";
import type { TerminalCoordinator } from "./coordinator-contract";
import type { SqliteBankTerminalJournal } from "./journal";

type Journal = Pick<SqliteBankTerminalJournal, "read" | "compareAndSet">;
type ConfirmClosed = (endpoint: TerminalEndpoint) => Promise<boolean>;
type EventId = (attemptId: string, step: string) => string;

/** The request body that creates an attempt on the service. Stored, so that a retry sends exactly the same body. */
export type TerminalPrepareRequest = {
  attemptId: string;
  checkoutId: string;
  paymentPartId: string;
  bankTerminalId: string;
  executorId: string;
  expectedRevision: number;
  idempotencyKey: string;
  amount: string;
  currencyId: number;
  rialAmount: string;
};
export type CancelPreparationRequest = Pick<
  TerminalPrepareRequest,
  "attemptId" | "checkoutId" | "bankTerminalId" | "idempotencyKey"
> & { eventId: string };

/** The service's operations on an attempt. Each write has an event id, so that a retry has no second effect. */
export type OnlineTerminalRemote = {
  read: (attemptId: string) => Promise<TerminalServerAttempt>;
  arm: (attemptId: string, body: object) => Promise<TerminalArmResult>;
  cancelPrepared: (attemptId: string, body: object) => Promise<TerminalServerAttempt>;
  evidence: (attemptId: string, body: object) => Promise<TerminalServerAttempt>;
  quiesce: (attemptId: string, body: object) => Promise<TerminalServerAttempt>;
  cancelPreparation: (body: CancelPreparationRequest) => Promise<TerminalCancelPreparationResult>;
};

/** Stores a record for each reserved terminal, so that the reservation survives a restart of the app. */
export type TerminalGuards = {
  claim: (intent: TerminalPaymentIntent) => Promise<void>;
  read: (
    intent: TerminalPaymentIntent,
  ) => Promise<{ token: string; businessId: string; remote?: TerminalServerAttempt } | null>;
  save: (intent: TerminalPaymentIntent, remote: TerminalServerAttempt) => Promise<void>;
  markArmed: (intent: TerminalPaymentIntent) => Promise<void>;
  remove: (intent: TerminalPaymentIntent) => Promise<void>;
};

const nextVersion = (attempt: TerminalAttempt, changes: Partial<TerminalAttempt>) => ({
  ...attempt,
  ...changes,
  version: attempt.version + 1,
  updatedAt: new Date().toISOString(),
});

const refusals = new Map<string, number>();
/** By terminal id: functions that resend the final reports that the service has rejected three times. */
const unheard = new Map<string, () => Promise<unknown>>();

/**
 * Sends the phone's final report on an attempt. From the third rejection on, returns null instead of throwing, so that
 * this phone can end the sale, free the terminal and sign out. "Too many requests" (429) does not count as a rejection.
 */
function sendFinalReport<T>(
  { attemptId, terminalId }: TerminalPaymentIntent,
  say: () => Promise<T>,
): Promise<T | null> {
  return say().catch((error) => {
    const { cause } = error;
    if (!isRefused(cause) || cause.status === 429) throw error;
    const count = (refusals.get(attemptId) ?? 0) + 1;
    refusals.set(attemptId, count);
    if (count < 3) throw error;
    unheard.set(terminalId, say);
    return null;
  });
}

/**
 * Sends a rejected final report once more, in case the cause was temporary. The service rejects all payments on this
 * terminal until it has accepted the report.
 */
export async function resendRejectedReport(terminalId: string) {
  const say = unheard.get(terminalId);
  await say?.().then(
    () => unheard.delete(terminalId),
    () => {},
  );
}

/**
 * Copies an attempt's final result and posting state from the service to this phone's journal. Staff may have entered
 * the result, for instance from the bank's statement.
 */
export async function acceptTerminalServerFinal({
  remote,
  journal,
  businessId,
  confirmClosed,
  error = plainTerminalError,
}: {
  remote: TerminalServerAttempt;
  journal: Journal;
  businessId: string;
  confirmClosed: ConfirmClosed;
  error?: TerminalErrorFactory;
}): Promise<TerminalAttempt> {
  const local = await journal.read(remote.id);
  if (!local) throw error("SERVER_PROOF_INVALID");
  checkedTerminalAttempt(remote, local.intent, businessId, error);
  const isChange = remote.bankState !== local.bankState;
  if (isOtherOutcome(local.bankState, remote.bankState)) throw error("CONFLICTING_BANK_EVIDENCE");
  if (!isSettledBankState(remote.bankState)) return local;

  const receipt = checkedFinal(remote, local, error);
  if (!(await confirmClosed(local.intent.endpoint))) throw error("SOCKET_UNCONFIRMED");
  const accepted = projectTerminalAttempt({
    ...local,
    bankState: remote.bankState,
    postingState: remote.postingState,
    ...(receipt &&
      remote.receipt && { receipt, bankObservedAt: local.bankObservedAt ?? remote.receipt.happenedAt }),
    ...(isChange && { coordinationState: "RELEASE_PENDING" }),
  });
  if (JSON.stringify(accepted) === JSON.stringify(local)) return local;
  const next = nextVersion(accepted, {});
  if (!(await journal.compareAndSet(next, local.version))) throw error("JOURNAL_CONFLICT");
  return next;
}

/**
 * Creates the coordinator, which reserves terminals, asks the service for permission to send purchases ("arm") and
 * reports their outcomes to the service.
 */
export function createOnlineTerminalCoordinator({
  businessId,
  journal,
  guards,
  remote,
  confirmClosed,
  eventId,
  error = plainTerminalError,
}: {
  businessId: string;
  journal: Journal;
  guards: TerminalGuards;
  remote: Omit<OnlineTerminalRemote, "cancelPreparation">;
  confirmClosed: ConfirmClosed;
  eventId: EventId;
  error?: TerminalErrorFactory;
}): TerminalCoordinator {
  const checked = (attempt: TerminalServerAttempt, intent: TerminalPaymentIntent) =>
    checkedTerminalAttempt(attempt, intent, businessId, error);

  async function cancelPrepared({ intent }: TerminalAttempt) {
    const { attemptId } = intent;
    const body = { eventId: eventId(attemptId, "cancel-prepared") };
    const cancelled = checked(await remote.cancelPrepared(attemptId, body), intent);
    if (cancelled.bankState !== "CANCELLED") throw error("SERVER_PROOF_INVALID");
    const current = await journal.read(attemptId);
    if (!current) throw error("JOURNAL_CONFLICT");
    if (current.bankState === "CANCELLED") return;
    const next = nextVersion(current, { bankState: "CANCELLED" });
    if (!(await journal.compareAndSet(next, current.version))) throw error("JOURNAL_CONFLICT");
  }

  /** Sends the service the result that this phone got from the terminal. */
  async function reportOutcome(attempt: TerminalAttempt) {
    const { intent, receipt, responseCode, bankObservedAt } = attempt;
    const { attemptId } = intent;
    if (!bankObservedAt) throw error("BANK_EVIDENCE_TIME_UNAVAILABLE");
    const lastFour = /\d{4}$/.exec(receipt?.maskedPan ?? "")?.[0];
    return remote.evidence(attemptId, {
      eventId: eventId(attemptId, "bank-result"),
      outcome: attempt.bankState,
      responseCode,
      requestReference: intent.requestReference,
      terminalId: receipt?.terminalBankId ?? intent.terminalBankId,
      merchantId: intent.merchantBankId,
      rialAmount: String(intent.amountRial),
      happenedAt: bankObservedAt,
      ...(receipt && { rrn: receipt.rrn, traceNo: receipt.traceNumber, lastFour }),
    });
  }

  /** Makes sure that the service has the same outcome, then reports that the connection to the terminal is closed. */
  async function settle(attempt: TerminalAttempt, known: TerminalServerAttempt) {
    const { attemptId } = attempt.intent;
    const agreed = isSettledBankState(known.bankState) ? known : await reportOutcome(attempt);
    checkedFinal(checked(agreed, attempt.intent), attempt, error);
    const body = { eventId: eventId(attemptId, "transport-quiesced"), transportClosed: true };
    const quiesced = await sendFinalReport(attempt.intent, () => remote.quiesce(attemptId, body));
    if (quiesced) checkedFinal(checked(quiesced, attempt.intent), attempt, error);
  }

  return {
    acquire: async (_, purpose, intent) => {
      if (purpose === "PROBE" || !intent) throw error("INTENT_CONFLICT");
      await guards.claim(intent);
      const attempt = checked(await remote.read(intent.attemptId), intent);
      if (purpose === "PAYMENT" && attempt.bankState !== "PREPARED") throw error("ARM_UNCERTAIN");
      await guards.save(intent, attempt);
      return { token: intent.attemptId };
    },

    arm: async ({ token }, intent) => {
      const { attemptId } = intent;
      const guard = await guards.read(intent);
      const isHolder = token === attemptId && guard?.token === token && guard.businessId === businessId;
      if (!isHolder || !guard.remote) throw error("GUARD_INVALID");
      if ((await journal.read(attemptId))?.bankState !== "ARMED") throw error("JOURNAL_NOT_ARMED");
      await guards.markArmed(intent);
      const { version, ownershipEpoch } = guard.remote;
      const { attempt, dispatch } = await remote.arm(attemptId, {
        eventId: eventId(attemptId, `arm-${ownershipEpoch}`),
        journalPersisted: true,
        expectedVersion: version,
        ownershipEpoch,
      });
      checked(attempt, intent);
      if (dispatch === "FIRST" && attempt.bankState !== "ARMED") throw error("SERVER_PROOF_INVALID");
      await guards.save(intent, attempt);
      return dispatch;
    },

    release: async ({ token }, attempt) => {
      if (!attempt || token !== attempt.intent.attemptId) throw error("GUARD_INVALID");
      const { intent, bankState } = attempt;
      if (!(await confirmClosed(intent.endpoint))) throw error("SOCKET_UNCONFIRMED");
      const known = checked(await remote.read(intent.attemptId), intent);
      const isNeverArmed =
        bankState === "PREPARED" || (bankState === "CANCELLED" && known.bankState === "PREPARED");
      if (isNeverArmed) await cancelPrepared(attempt);
      else if (isSettledBankState(bankState)) await settle(attempt, known);
      else throw error("GUARD_UNRESOLVED");
      await guards.remove(intent);
    },
  };
}

/** Cancels an attempt that was never sent to the terminal. */
export async function cancelOnlineTerminalPreparation<Result>({
  local,
  staged,
  journal,
  businessId,
  confirmClosed,
  remote,
  eventId,
  stage,
  complete,
  error = plainTerminalError,
}: {
  local: TerminalAttempt;
  staged: TerminalPrepareRequest;
  journal: Journal;
  businessId: string;
  confirmClosed: ConfirmClosed;
  remote: Pick<OnlineTerminalRemote, "cancelPreparation">;
  eventId: EventId;
  stage: (body: CancelPreparationRequest) => Promise<void>;
  complete: () => Promise<Result>;
  error?: TerminalErrorFactory;
}): Promise<Result> {
  const { intent, bankState } = local;
  const isUnsent =
    (bankState === "PREPARED" || bankState === "CANCELLED") && !local.bankObservedAt && !local.receipt;
  if (!isUnsent) throw error("ARM_UNCERTAIN");
  const { attemptId, checkoutId, bankTerminalId, idempotencyKey } = staged;
  const isSame =
    attemptId === intent.attemptId &&
    checkoutId === intent.checkoutId &&
    bankTerminalId === intent.terminalId;
  if (!isSame) throw error("INTENT_CONFLICT");
  if (!(await confirmClosed(intent.endpoint))) throw error("SOCKET_UNCONFIRMED");

  const body = {
    attemptId,
    checkoutId,
    bankTerminalId,
    idempotencyKey,
    eventId: eventId(attemptId, "cancel-preparation"),
  };
  await stage(body);
  const reply = await sendFinalReport(intent, () => remote.cancelPreparation(body));
  if (!reply) return complete();
  const { cancelled, attempt } = reply;
  if (attempt) checkedTerminalAttempt(attempt, intent, businessId, error);
  if (!cancelled) {
    if (bankState === "PREPARED") {
      const next = nextVersion(local, { bankState: "UNKNOWN" });
      if (!(await journal.compareAndSet(next, local.version))) throw error("JOURNAL_CONFLICT");
    }
    throw error("ARM_UNCERTAIN");
  }
  if (attempt && attempt.bankState !== "CANCELLED") throw error("SERVER_PROOF_INVALID");
  return complete();
}
