import { ungroupedCode } from "../text/pasted";
import { isDeclined } from "./evidence";
import { findBankTerminalProfile } from "./profiles";
import { writtenProofTime } from "./proof-time";
import type { TerminalServerAttempt } from "./records";
import { assertNoCardData, hasDigitRun, validTerminalProofTimestamp } from "./refund-proof";

export const reconciliationOutcomes = ["SUCCEEDED", "DECLINED", "CANCELLED"] as const;
export const reconciliationSources = ["PSP_INQUIRY", "PSP_SUPPORT", "BANK_STATEMENT"] as const;

/** A payment's result from the bank or the payment company, as typed by staff. */
export type ReconciliationInput = Record<
  | "outcome"
  | "source"
  | "externalReference"
  | "reason"
  | "happenedAt"
  | "rrn"
  | "traceNo"
  | "lastFour"
  | "responseCode",
  string
> & {
  /** The terminal's number. Used only if neither the receipt nor the terminal's settings have it. */
  terminalId?: string;
};

export type ReconciliationProof = {
  outcome: (typeof reconciliationOutcomes)[number];
  source: (typeof reconciliationSources)[number];
  externalReference: string;
  reason: string;
  noFurtherBankExecution: true;
  requestReference: string;
  terminalId: string;
  merchantId?: string;
  rialAmount: string;
  happenedAt: string;
  responseCode: string;
  rrn?: string;
  traceNo?: string;
  lastFour?: string;
};

const hasLength = (text: string, least: number, most: number) => text.length >= least && text.length <= most;

const policyOf = ({ revision }: TerminalServerAttempt) =>
  findBankTerminalProfile(revision.protocolProfileId, revision.provider)?.evidencePolicy;

function isCodeFor(attempt: TerminalServerAttempt, outcome: string | undefined, responseCode: string) {
  const policy = policyOf(attempt);
  if (!policy) return true;
  const isApproved = policy.approvedCodes.includes(responseCode);
  return (
    new RegExp(policy.responseCodePattern).test(responseCode) && isApproved === (outcome === "SUCCEEDED")
  );
}

/** Whether staff entered a decline with a code that the service accepts only for a cancellation. */
function hasUnknownRefusal(attempt: TerminalServerAttempt, outcome: string, responseCode: string) {
  const policy = policyOf(attempt);
  return policy !== undefined && outcome === "DECLINED" && !isDeclined(policy, responseCode);
}

/** Returns the bank's number for the terminal; undefined if neither the receipt nor the terminal's settings have it. */
export const knownTerminalId = ({ receipt, revision }: TerminalServerAttempt) =>
  receipt?.terminalId ?? revision.terminalId;

/** Returns the proof to store and send. Proofs are compared as JSON, so the fields always have the same order. */
export function proofFor(attempt: TerminalServerAttempt, input: ReconciliationInput): ReconciliationProof {
  const outcome = reconciliationOutcomes.find((value) => value === input.outcome);
  const source = reconciliationSources.find((value) => value === input.source);
  const externalReference = input.externalReference.trim();
  const reason = input.reason.trim();
  const happenedAt = writtenProofTime(input.happenedAt);
  const rrn = ungroupedCode(input.rrn);
  const traceNo = ungroupedCode(input.traceNo);
  const lastFour = ungroupedCode(input.lastFour);
  const responseCode = ungroupedCode(input.responseCode);

  const { receipt, revision } = attempt;
  const typedTerminalId = ungroupedCode(input.terminalId ?? "");
  const terminalId = knownTerminalId(attempt) ?? typedTerminalId;
  const merchantId = receipt?.merchantId ?? revision.merchantId;

  for (const text of [externalReference, reason, rrn, traceNo, responseCode, typedTerminalId]) {
    assertNoCardData(text);
  }

  const isReceiptEntered =
    outcome !== "SUCCEEDED" ||
    (hasLength(rrn, 1, 128) && hasLength(traceNo, 1, 128) && /^\d{4}$/.test(lastFour));
  const isProof =
    hasLength(externalReference, 1, 128) &&
    hasLength(reason, 5, 500) &&
    !hasDigitRun(reason, 12) &&
    (revision.terminalId === undefined || terminalId === revision.terminalId) &&
    (revision.merchantId === undefined || merchantId === revision.merchantId) &&
    (!receipt || receipt.attemptId === attempt.id) &&
    hasLength(responseCode, 1, 32) &&
    isCodeFor(attempt, outcome, responseCode) &&
    validTerminalProofTimestamp(happenedAt) &&
    isReceiptEntered;
  if (!isProof || !outcome || !source || !terminalId) {
    throw new Error("BANK_TERMINAL_INVALID_RECONCILIATION_PROOF");
  }
  return {
    outcome: hasUnknownRefusal(attempt, outcome, responseCode) ? "CANCELLED" : outcome,
    source,
    externalReference,
    reason,
    noFurtherBankExecution: true,
    requestReference: attempt.requestReference,
    terminalId,
    ...(merchantId && { merchantId }),
    rialAmount: attempt.rialAmount,
    happenedAt,
    responseCode,
    ...(outcome === "SUCCEEDED" && { rrn, traceNo, lastFour }),
  };
}
