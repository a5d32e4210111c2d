/*
 * Pins down which reports about a payment count as proof, per provider and per source. A table
 * starts from one report that proves success and changes a few facts per row, so a row shows the
 * effect of just that change. A last test feeds a resulting receipt back in to see which later
 * reports confirm it.
 */
import { corroboratesTerminalReceipt, evaluateTerminalEvidence, type TerminalEvidence } from "./evidence";

const armedAt = "2026-10-05T10:00:00Z";
/**
 * Ten minutes after arming. With five minutes of clock tolerance, accepted times run from 09:55 to
 * 10:15, or from 10:00 for an offline report.
 */
const now = Date.parse("2026-10-05T10:10:00Z");
const contexts = {
  sadad: { profileId: "sadad-pcpos-1.6", provider: "sadad", terminalId: "T1" },
  novin: { profileId: "novin-pcpos-5", provider: "novin", terminalId: "12345678" },
};
const success: TerminalEvidence = {
  outcome: "SUCCEEDED",
  responseCode: "00",
  requestReference: "attempt-1",
  rialAmount: "1000",
  happenedAt: "2026-10-05T10:01:00Z",
  terminalId: "T1",
  rrn: "777",
  traceNo: "42",
  lastFour: "1234",
};
const contextOf = (provider: keyof typeof contexts) => ({
  ...contexts[provider],
  attemptId: "attempt-1",
  rialAmount: "1000",
  armedAt,
});
/**
 * The provider's own terminal is filled in before `change` is spread, so a row can still override
 * it. An explicit undefined in a row erases the fact from the report.
 */
const evaluate = (provider: keyof typeof contexts, change: Partial<TerminalEvidence>, source = "EXECUTOR") =>
  evaluateTerminalEvidence({
    context: contextOf(provider),
    evidence: { ...success, terminalId: contexts[provider].terminalId, ...change },
    source,
    now,
  }).outcome;

// The two rows at 09:56 differ only in their source: four minutes before arming is tolerated
// online but not offline. The row at 10:16 is one minute past the upper limit.
test.each<[keyof typeof contexts, Partial<TerminalEvidence>, string, string]>([
  ["sadad", {}, "EXECUTOR", "SUCCEEDED"],
  ["novin", {}, "EXECUTOR", "SUCCEEDED"],
  ["sadad", { outcome: "DECLINED", responseCode: "05" }, "EXECUTOR", "DECLINED"],
  ["sadad", { outcome: "DECLINED", responseCode: "00" }, "EXECUTOR", "UNKNOWN"],
  ["novin", { outcome: "DECLINED", responseCode: "05" }, "EXECUTOR", "UNKNOWN"],
  ["novin", { outcome: "CANCELLED", responseCode: "99" }, "EXECUTOR", "CANCELLED"],
  ["sadad", { outcome: "CANCELLED", responseCode: "17" }, "EXECUTOR", "UNKNOWN"],
  ["sadad", { outcome: "CANCELLED", responseCode: "17" }, "MANAGER", "CANCELLED"],
  ["sadad", { outcome: "CANCELLED", responseCode: "00" }, "MANAGER", "UNKNOWN"],
  ["sadad", { rialAmount: "1001" }, "EXECUTOR", "UNKNOWN"],
  ["sadad", { requestReference: "attempt-2" }, "EXECUTOR", "UNKNOWN"],
  ["sadad", { terminalId: "T2" }, "EXECUTOR", "UNKNOWN"],
  ["sadad", { lastFour: undefined }, "EXECUTOR", "UNKNOWN"],
  ["sadad", { happenedAt: undefined }, "EXECUTOR", "UNKNOWN"],
  ["sadad", { happenedAt: "2026-10-05T09:56:00Z" }, "EXECUTOR", "SUCCEEDED"],
  ["sadad", { happenedAt: "2026-10-05T09:56:00Z" }, "OFFLINE_EXECUTOR", "UNKNOWN"],
  ["sadad", { happenedAt: "2026-10-05T10:16:00Z" }, "EXECUTOR", "UNKNOWN"],
  [
    "sadad",
    { outcome: "DECLINED", responseCode: "51", terminalId: undefined },
    "OFFLINE_EXECUTOR",
    "DECLINED",
  ],
])("%s evidence %j from %s proves %s", (provider, change, source, outcome) => {
  expect(evaluate(provider, change, source)).toBe(outcome);
});

test("a receipt is named by its UTC day and confirmed only by the same facts", () => {
  // Two in the morning at +03:30 is 22:30 UTC on the previous day, so the key must end in the 5th.
  const night = "2026-10-06T02:00:00+03:30";
  const context = { ...contextOf("sadad"), armedAt: night };
  const evidence = { ...success, happenedAt: night };
  const result = evaluateTerminalEvidence({ context, evidence, source: "EXECUTOR", now: Date.parse(night) });
  if (result.outcome !== "SUCCEEDED") throw new Error(result.outcome);
  expect(result.receipt.canonicalReceiptKey).toBe("sadad:T1:777:2026-10-05");

  // The recorded receipt holds its amount as a number, while evidence reports it as text.
  const receipt = { ...result.receipt, rialAmount: 1000 };
  const confirms = (change: object) =>
    corroboratesTerminalReceipt({ context, evidence: { ...evidence, ...change }, receipt });
  expect(confirms({})).toBe(true);
  // The same instant written in UTC still confirms, because times are compared as instants and not
  // as strings.
  expect(confirms({ happenedAt: "2026-10-05T22:30:00Z" })).toBe(true);
  expect([confirms({ rrn: "778" }), confirms({ happenedAt: undefined })]).toEqual([false, false]);
});
