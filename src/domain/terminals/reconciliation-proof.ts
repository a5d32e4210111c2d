import { toLatinDigits } from "../text/digits";
import { findBankTerminalProfile } from "./profiles";
import { writtenProofTime } from "./proof-time";
import type { TerminalServerAttempt } from "./records";
import { assertNoCardData, hasDigitRun, validTerminalProofTimestamp } from "./refund-proof";

export const reconciliationOutcomes = ["SUCCEEDED", "DECLINED", "CANCELLED"] as const;
export const reconciliationSources = ["PSP_INQUIRY", "PSP_SUPPORT", "BANK_STATEMENT"] as const;

/** What staff entered of the bank's answer, as typed. */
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
>;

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

function isCodeFor(attempt: TerminalServerAttempt, outcome: string | undefined, responseCode: string) {
  const { protocolProfileId, provider } = attempt.revision;
  const policy = findBankTerminalProfile(protocolProfileId, provider)?.evidencePolicy;
  if (!policy) return true;
  const isApproved = policy.approvedCodes.includes(responseCode);
  return (
    new RegExp(policy.responseCodePattern).test(responseCode) && isApproved === (outcome === "SUCCEEDED")
  );
}

/** The proof as it is stored and compared: its fields always in this order. */
export function proofFor(attempt: TerminalServerAttempt, input: ReconciliationInput): ReconciliationProof {
  const latin = (text: string) => toLatinDigits(text.trim());
  const outcome = reconciliationOutcomes.find((value) => value === input.outcome);
  const source = reconciliationSources.find((value) => value === input.source);
  const externalReference = input.externalReference.trim();
  const reason = input.reason.trim();
  const happenedAt = writtenProofTime(input.happenedAt);
  const rrn = latin(input.rrn);
  const traceNo = latin(input.traceNo);
  const lastFour = latin(input.lastFour);
  const responseCode = latin(input.responseCode);

  const { receipt, revision } = attempt;
  const terminalId = receipt?.terminalId ?? revision.terminalId;
  const merchantId = receipt?.merchantId ?? revision.merchantId;

  for (const text of [externalReference, reason, rrn, traceNo, responseCode]) assertNoCardData(text);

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
    outcome,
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
