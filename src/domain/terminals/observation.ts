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

/**
 * Returns the receipt to store, without the card number if it is not masked. Throws if the receipt is invalid or
 * belongs to another payment.
 */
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

/** Returns the receipt to store, if there is one. Throws if the response is invalid or belongs to another payment. */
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

/**
 * Returns the changes to the stored attempt. Throws if its payment was never sent to the terminal, or if the changes
 * contradict an earlier final outcome or receipt.
 */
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
