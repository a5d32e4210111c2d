import type { ObservedReceipt, TerminalObservation, TerminalOperation } from "./adapter";
import {
  canonicalMaskedPan,
  isBankReference,
  isResponseCode,
  isSettledBankState,
  type TerminalAttempt,
  type TerminalReceipt,
} from "./attempt";
import { ensure, type TerminalPaymentIntent } from "./intent";

/** The receipt as it may be kept: for this very payment, and without a readable card number. */
export function safeReceipt(receipt: ObservedReceipt, intent: TerminalPaymentIntent): TerminalReceipt {
  const { terminalBankId, amountRial, requestReference, rrn, traceNumber } = receipt;
  const isForIntent =
    amountRial === intent.amountRial &&
    Boolean(terminalBankId) &&
    (intent.terminalBankId === undefined || terminalBankId === intent.terminalBankId) &&
    requestReference === intent.requestReference;
  const hasReferences = isBankReference(rrn) && (traceNumber === undefined || isBankReference(traceNumber));
  ensure(isForIntent && hasReferences, "INVALID_RECEIPT");
  const maskedPan = canonicalMaskedPan(receipt.maskedPan ?? "");
  return {
    terminalBankId,
    amountRial,
    requestReference,
    rrn,
    ...(traceNumber !== undefined && { traceNumber }),
    ...(maskedPan !== undefined && { maskedPan }),
  };
}

/** Refuses an answer that does not belong to the payment; gives the receipt to keep, if there is one. */
export function checkObservation(
  observation: TerminalObservation,
  intent: TerminalPaymentIntent,
  operation: TerminalOperation,
): TerminalReceipt | undefined {
  const { state, correlation, responseCode } = observation;
  const isOutcome = isSettledBankState(state) || state === "FINALIZING_BANK" || state === "UNKNOWN";
  ensure(isOutcome, "PROTOCOL_VIOLATION");
  const isSamePayment =
    observation.attemptId === intent.attemptId &&
    observation.amountRial === intent.amountRial &&
    observation.requestReference === intent.requestReference &&
    (intent.terminalBankId === undefined || observation.terminalBankId === intent.terminalBankId);
  const isCorrelated =
    (correlation === "ACTIVE_PURCHASE" && operation === "PURCHASE") || correlation === "REQUEST_REFERENCE";
  ensure(isSamePayment && isCorrelated, "CORRELATION_MISMATCH");

  const receipt = observation.receipt && safeReceipt(observation.receipt, intent);
  if (receipt) ensure(receipt.terminalBankId === observation.terminalBankId, "INVALID_RECEIPT");
  else ensure(state !== "SUCCEEDED" && state !== "FINALIZING_BANK", "INVALID_RECEIPT");
  ensure(responseCode === undefined || isResponseCode(responseCode), "PROTOCOL_VIOLATION");
  return receipt;
}

/** What the answer changes in the journalled attempt. A settled outcome and a receipt stay for good. */
export function observedChanges(
  attempt: TerminalAttempt,
  { state, responseCode }: TerminalObservation,
  receipt: TerminalReceipt | undefined,
  now: string,
): Partial<TerminalAttempt> {
  const known = attempt.receipt;
  const mayFollow =
    attempt.bankState !== "PREPARED" &&
    (!isSettledBankState(attempt.bankState) || state === attempt.bankState);
  const keepsReceipt =
    !known ||
    ((!receipt || (receipt.rrn === known.rrn && receipt.amountRial === known.amountRial)) &&
      (state === "SUCCEEDED" || state === "FINALIZING_BANK" || state === "UNKNOWN"));
  ensure(mayFollow && keepsReceipt, "PROTOCOL_VIOLATION");
  const isNewSuccess = state === "SUCCEEDED" && attempt.postingState === "NOT_READY";
  return {
    bankState: state,
    postingState: isNewSuccess ? "PENDING" : attempt.postingState,
    bankObservedAt: attempt.bankObservedAt ?? (state === "UNKNOWN" ? undefined : now),
    issue: undefined,
    responseCode: responseCode ?? attempt.responseCode,
    receipt: receipt ?? known,
  };
}
