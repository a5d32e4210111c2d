/*
 * Decides what a report about a payment proves, and whether a later report confirms a receipt
 * already on record. Both functions look up the evidence policy of the profile and prove nothing
 * without one. Evaluation narrows step by step: code format, attempt and amount, time window,
 * terminal identity, and then the rules of the claimed outcome. A claim that fails a step becomes
 * "UNKNOWN", not another outcome.
 */
import { findBankTerminalProfile } from "./profiles";

type EvidenceOutcome = "SUCCEEDED" | "DECLINED" | "CANCELLED" | "UNKNOWN";

/** The known facts about an attempt, which evidence must match. */
export type EvidenceContext = {
  profileId: string;
  provider: string;
  attemptId: string;
  /**
   * Compared as text, so "1000" and "01000" are different amounts.
   */
  rialAmount: string;
  armedAt: Date | string | number;
  /**
   * If this or `merchantId` is undefined, the reported value is not compared with anything.
   */
  terminalId?: string;
  merchantId?: string;
};

export type TerminalEvidence = {
  outcome: EvidenceOutcome;
  responseCode?: string;
  requestReference: string;
  rialAmount: string;
  happenedAt?: string;
  terminalId?: string;
  merchantId?: string;
  rrn?: string;
  traceNo?: string;
  lastFour?: string;
};

type ReceiptFacts = {
  provider: string;
  terminalId: string;
  merchantId?: string;
  rrn: string;
  traceNo: string;
  lastFour: string;
};

export type EvidenceResult =
  | { outcome: "DECLINED" | "CANCELLED" | "UNKNOWN" }
  | {
      outcome: "SUCCEEDED";
      receipt: ReceiptFacts & { canonicalReceiptKey: string; rialAmount: string; happenedAt: string };
    };

/**
 * Five minutes, to absorb the difference between the clocks involved.
 */
const CLOCK_TOLERANCE_MS = 300_000;
const unknown: EvidenceResult = { outcome: "UNKNOWN" };

const policyOf = ({ profileId, provider }: EvidenceContext) =>
  findBankTerminalProfile(profileId, provider)?.evidencePolicy;
type Policy = NonNullable<ReturnType<typeof policyOf>>;

const matches = (pattern: string, text: string | undefined): text is string =>
  text !== undefined && new RegExp(pattern).test(text);

/**
 * With "OTHER_NUMERIC_CODES", a decline is a two-digit code that is neither approved nor
 * cancelled. If only "00" is approved and "17" cancelled, "05" is a decline, but "5" is not.
 */
export function isDeclined(policy: Policy, code: string) {
  if (policy.declineCodes !== "OTHER_NUMERIC_CODES") return policy.declineCodes.includes(code);
  return (
    /^\d{2}$/.test(code) && !policy.approvedCodes.includes(code) && !policy.cancelledCodes.includes(code)
  );
}

/** Returns the outcome that a report about a payment proves; "UNKNOWN" if it proves none. */
export function evaluateTerminalEvidence({
  context,
  evidence,
  source,
  now,
}: {
  context: EvidenceContext;
  evidence: TerminalEvidence;
  source: string;
  now: number;
}): EvidenceResult {
  const policy = policyOf(context);
  const { outcome, responseCode, terminalId, merchantId, rrn, traceNo, lastFour } = evidence;
  if (!policy || outcome === "UNKNOWN" || !matches(policy.responseCodePattern, responseCode)) return unknown;
  if (evidence.requestReference !== context.attemptId || evidence.rialAmount !== context.rialAmount) {
    return unknown;
  }

  const isOffline = source === "OFFLINE_EXECUTOR";
  // A missing time parses to NaN. The window check below is a negated range because comparisons
  // with NaN are false, so a missing or malformed time ends as "UNKNOWN".
  const happenedAt = Date.parse(evidence.happenedAt ?? "");
  // For arming at 10:00, an online report may be dated from 09:55, an offline one only from 10:00.
  const earliest = new Date(context.armedAt).getTime() - (isOffline ? 0 : CLOCK_TOLERANCE_MS);
  if (!(happenedAt >= earliest && happenedAt <= now + CLOCK_TOLERANCE_MS)) return unknown;

  // An offline report of a decline or cancellation may leave out who answered, but an identity
  // that it does give must still match. A success gets no such allowance.
  const mayOmitIdentity = isOffline && outcome !== "SUCCEEDED";
  const isSameIdentity = (expected: string | undefined, reported: string | undefined) =>
    expected === undefined || reported === expected || (mayOmitIdentity && reported === undefined);
  if (!isSameIdentity(context.terminalId, terminalId) || !isSameIdentity(context.merchantId, merchantId)) {
    return unknown;
  }

  const isApproved = policy.approvedCodes.includes(responseCode);
  if (outcome === "CANCELLED") {
    // A manager may declare a cancellation whatever the code, except an approved one: that code
    // contradicts the claim and leaves the outcome unknown.
    const isCancelled = policy.cancelledCodes.includes(responseCode) || source === "MANAGER";
    return !isApproved && isCancelled ? { outcome } : unknown;
  }
  if (outcome === "DECLINED") return isDeclined(policy, responseCode) ? { outcome } : unknown;

  // The checks also narrow the optional fields to strings, so the receipt below can be built
  // without defaults.
  const isReceipt =
    isApproved &&
    matches(policy.terminalIdPattern, terminalId) &&
    matches(policy.rrnPattern, rrn) &&
    matches(policy.traceNoPattern, traceNo) &&
    matches("^\\d{4}$", lastFour);
  if (!isReceipt) return unknown;
  // The key uses the UTC day, so the same instant reported with another offset gives the same key,
  // such as "sadad:T1:777:2026-10-05".
  const happenedAtUtc = new Date(happenedAt).toISOString();
  return {
    outcome,
    receipt: {
      canonicalReceiptKey: [context.provider, terminalId, rrn, happenedAtUtc.slice(0, 10)].join(":"),
      provider: context.provider,
      terminalId,
      ...(merchantId !== undefined && { merchantId }),
      rrn,
      traceNo,
      lastFour,
      rialAmount: context.rialAmount,
      happenedAt: happenedAtUtc,
    },
  };
}

/** Whether new evidence confirms a receipt that is already on record. */
export function corroboratesTerminalReceipt({
  context,
  evidence,
  receipt,
}: {
  context: EvidenceContext;
  evidence: TerminalEvidence;
  receipt: ReceiptFacts & { rialAmount: number | bigint; happenedAt: Date | string | number };
}) {
  const policy = policyOf(context);
  // There is no clock tolerance here: the time must be the same instant as on the receipt. A
  // merchant is compared only if the receipt names one. The receipt's amount is turned into text,
  // which is exact for a bigint too.
  return (
    policy !== undefined &&
    evidence.outcome === "SUCCEEDED" &&
    evidence.responseCode !== undefined &&
    policy.approvedCodes.includes(evidence.responseCode) &&
    receipt.provider === context.provider &&
    evidence.requestReference === context.attemptId &&
    evidence.terminalId === receipt.terminalId &&
    evidence.rialAmount === context.rialAmount &&
    evidence.rialAmount === String(receipt.rialAmount) &&
    evidence.rrn === receipt.rrn &&
    evidence.traceNo === receipt.traceNo &&
    evidence.lastFour === receipt.lastFour &&
    (receipt.merchantId === undefined || evidence.merchantId === receipt.merchantId) &&
    evidence.happenedAt !== undefined &&
    Date.parse(evidence.happenedAt) === new Date(receipt.happenedAt).getTime()
  );
}
