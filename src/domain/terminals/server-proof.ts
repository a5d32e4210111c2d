import {
  isBankReference,
  isPostingOver,
  isSettledBankState,
  maskCardNumber,
  type TerminalAttempt,
  type TerminalBankState,
  type TerminalReceipt,
} from "./attempt";
import type { TerminalPaymentIntent } from "./intent";
import type { TerminalServerAttempt } from "./records";

export type TerminalErrorFactory = (code: string) => Error;

export const plainTerminalError: TerminalErrorFactory = (code) => new Error(`TERMINAL_${code}`);

const isPositiveWhole = (value: number) => Number.isSafeInteger(value) && value >= 1;

/** Returns the service's attempt if its ids, terminal and amount match this phone's `intent`; throws otherwise. */
export function checkedTerminalAttempt(
  remote: TerminalServerAttempt,
  intent: TerminalPaymentIntent,
  businessId: string,
  error = plainTerminalError,
) {
  const { revision } = remote;
  const isOwn =
    Boolean(revision) &&
    remote.id === intent.attemptId &&
    remote.businessId === businessId &&
    remote.executorId === intent.executorId &&
    remote.checkoutId === intent.checkoutId &&
    remote.paymentPartId === intent.paymentPartId &&
    remote.requestReference === intent.requestReference &&
    remote.bankTerminalId === intent.terminalId &&
    revision.revision === intent.terminalRevision &&
    revision.host === intent.endpoint.host &&
    revision.port === intent.endpoint.port &&
    revision.terminalId === intent.terminalBankId &&
    revision.merchantId === intent.merchantBankId &&
    revision.protocolProfileId === intent.profileId &&
    (intent.model === undefined || revision.model === intent.model) &&
    (intent.firmwareVersion === undefined || revision.firmwareVersion === intent.firmwareVersion) &&
    remote.rialAmount === String(intent.amountRial) &&
    isPositiveWhole(remote.version) &&
    isPositiveWhole(remote.ownershipEpoch);
  if (!isOwn) throw error("SERVER_PROOF_INVALID");
  return remote;
}

function isPostingConsistent({ bankState, postingState, receipt }: TerminalServerAttempt) {
  const isPaidInto = receipt?.paymentTransactionId != null;
  if (postingState === "POSTED") return bankState === "SUCCEEDED" && isPaidInto;
  if (postingState === "RESOLVED_WITHOUT_ORDER") return bankState === "SUCCEEDED" && !isPaidInto;
  return true;
}

function receiptOf({ id, receipt }: TerminalServerAttempt, intent: TerminalPaymentIntent) {
  const isProof =
    receipt?.attemptId === id &&
    receipt.terminalId !== "" &&
    (intent.terminalBankId === undefined || receipt.terminalId === intent.terminalBankId) &&
    (intent.merchantBankId === undefined || receipt.merchantId === intent.merchantBankId) &&
    receipt.rialAmount === String(intent.amountRial) &&
    isBankReference(receipt.rrn) &&
    isBankReference(receipt.traceNo) &&
    /^\d{4}$/.test(receipt.lastFour) &&
    !Number.isNaN(Date.parse(receipt.happenedAt));
  return isProof ? receipt : undefined;
}

const isRefusal = (state: TerminalBankState) => state === "DECLINED" || state === "CANCELLED";

/**
 * Whether the phone has a final outcome and the service another one, or none yet. Declined and cancelled count as the
 * same: in both cases no money moved.
 */
export const isOtherOutcome = (local: TerminalBankState, remote: TerminalBankState) =>
  isSettledBankState(local) && local !== remote && !(isRefusal(local) && isRefusal(remote));

/**
 * Checks the service's final result against the phone's stored attempt. Returns the receipt to store, or undefined if
 * the card was not charged. Throws if the result is invalid, or if phone and service disagree on whether money moved:
 * staff must resolve that, so neither result may overwrite the other.
 */
export function checkedFinal(
  remote: TerminalServerAttempt,
  local: TerminalAttempt,
  error = plainTerminalError,
): TerminalReceipt | undefined {
  const { bankState, postingState } = remote;
  const { intent } = local;
  const agrees =
    isSettledBankState(bankState) &&
    !isOtherOutcome(local.bankState, bankState) &&
    ((!local.receipt && !remote.receipt) || bankState === "SUCCEEDED");
  if (!agrees) throw error("CONFLICTING_BANK_EVIDENCE");

  const isOtherHere = isPostingOver(local.postingState) && postingState !== local.postingState;
  if (!isPostingConsistent(remote) || isOtherHere) {
    throw error("SERVER_PROOF_INVALID");
  }
  if (bankState !== "SUCCEEDED") return;

  const proof = receiptOf(remote, intent);
  if (!proof) throw error("SERVER_PROOF_INVALID");
  // If the phone has its own receipt, keep it. The service's numbers may differ: staff may have mistyped them from the
  // terminal's slip, and can no longer correct them.
  return (
    local.receipt ?? {
      terminalBankId: proof.terminalId,
      amountRial: intent.amountRial,
      requestReference: intent.requestReference,
      rrn: proof.rrn,
      traceNumber: proof.traceNo,
      maskedPan: maskCardNumber(proof.lastFour),
    }
  );
}
