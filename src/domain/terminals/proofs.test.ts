import { remainingAmount, terminalAmountRial, terminalRialToCheckoutAmount } from "./amounts";
import { proofFor, type ReconciliationInput } from "./reconciliation-proof";
import type { TerminalServerAttempt } from "./records";
import { normalizeRefundProof, type RefundProofInput } from "./refund-proof";

test.each<[string, string, number | null]>([
  ["12.5", "TMN", 125],
  ["12.55", "TMN", null],
  ["100.00", "IRR", 100],
  ["۱۲۰۰", "IRR", 1200],
  ["0", "TMN", null],
  ["-5", "TMN", null],
  ["1.234", "TMN", null],
  ["5", "USD", null],
  ["9007199254740993", "IRR", null],
])("%s %s asks the terminal for %s rials", (amount, currency, rials) => {
  const convert = () => terminalAmountRial(amount, currency);
  if (rials === null) expect(convert).toThrow("BANK_TERMINAL_INVALID_AMOUNT");
  else expect(convert()).toBe(rials);
});

test("rials go back into the checkout's currency", () => {
  expect([terminalRialToCheckoutAmount(125, "TMN"), terminalRialToCheckoutAmount(125, "IRR")]).toEqual([
    12.5, 125,
  ]);
});

test.each<[string, string[], number]>([
  ["100.3", ["50.1"], 50.2],
  ["30.3", ["10.1", "20.2"], 0],
  ["100", ["0.05", "1"], 98.95],
  ["10", ["12.5"], -2.5],
])("of %s less %j there remain %s", (total, paid, rest) => {
  expect(remainingAmount(total, paid)).toBe(rest);
});

const attempt = {
  id: "attempt-1",
  requestReference: "attempt-1",
  rialAmount: "1000",
  receipt: null,
  revision: { provider: "sadad", protocolProfileId: "sadad-pcpos-1.6", terminalId: "T1", merchantId: "M1" },
} as TerminalServerAttempt;
const input: ReconciliationInput = {
  outcome: "SUCCEEDED",
  source: "BANK_STATEMENT",
  externalReference: " نامه ۱۲ ",
  reason: "پیگیری بانک",
  happenedAt: "۲۰۲۶-10-05T12:30:00+03:30",
  rrn: "۷۷۷",
  traceNo: "42",
  lastFour: "۱۲۳۴",
  responseCode: "۰۰",
};
const card = "6037 9900 0000 1234";

test("what staff entered is sent in Latin digits, without what the outcome does not have", () => {
  expect(proofFor(attempt, input)).toMatchObject({
    externalReference: "نامه ۱۲",
    happenedAt: "2026-10-05T12:30:00+03:30",
    responseCode: "00",
    rrn: "777",
    lastFour: "1234",
    terminalId: "T1",
  });
  expect(proofFor(attempt, { ...input, outcome: "DECLINED", responseCode: "51" })).not.toHaveProperty("rrn");
});

test("a terminal saved without its number is settled with the one on its slip", () => {
  const unnamed = { ...attempt, revision: { ...attempt.revision, terminalId: undefined } };
  expect(() => proofFor(unnamed, input)).toThrow("BANK_TERMINAL_INVALID_RECONCILIATION_PROOF");
  expect(proofFor(unnamed, { ...input, terminalId: "۱۲۳۴-۵۶۷۸" })).toMatchObject({ terminalId: "12345678" });
});

test.each([
  ["51", "DECLINED"],
  ["91", "CANCELLED"],
])("a refusal with code %s goes out as %s, which the service takes", (responseCode, outcome) => {
  const revision = { ...attempt.revision, provider: "novin", protocolProfileId: "novin-pcpos-5" };
  const refused = { ...input, outcome: "DECLINED", responseCode };
  expect(proofFor({ ...attempt, revision }, refused)).toMatchObject({ outcome, responseCode });
});

test.each<[Partial<ReconciliationInput>, string]>([
  [{ responseCode: "05" }, "RECONCILIATION"],
  [{ outcome: "DECLINED" }, "RECONCILIATION"],
  [{ outcome: "" }, "RECONCILIATION"],
  [{ source: "RUMOUR" }, "RECONCILIATION"],
  [{ reason: "بانک" }, "RECONCILIATION"],
  [{ reason: "شماره 123456789012" }, "RECONCILIATION"],
  [{ reason: `کارت ${card}` }, "REFUND"],
  [{ rrn: card }, "REFUND"],
  [{ lastFour: "12" }, "RECONCILIATION"],
  [{ happenedAt: "2026-02-30T12:30:00Z" }, "RECONCILIATION"],
  [{ happenedAt: "2026-10-05T12:30:00" }, "RECONCILIATION"],
])("a reconciliation with %j is refused", (change, kind) => {
  expect(() => proofFor(attempt, { ...input, ...change })).toThrow(`BANK_TERMINAL_INVALID_${kind}_PROOF`);
});

const refund: RefundProofInput = {
  kind: "EVIDENCE",
  amountRial: "۱۲۰۰",
  outcome: "CONFIRMED",
  reference: " رسید ",
  happenedAt: "2026-10-05T12:30:00.5Z",
};

test("a refund proof is stored in one form", () => {
  expect(JSON.stringify(normalizeRefundProof(refund))).toBe(
    '{"kind":"EVIDENCE","amountRial":"1200","outcome":"CONFIRMED","reference":"رسید","happenedAt":"2026-10-05T12:30:00.5Z"}',
  );
  const verification = { ...refund, kind: "anything", unknownEventId: "e:1", outcome: "NOT_EXECUTED" };
  expect(normalizeRefundProof(verification)).toMatchObject({ kind: "VERIFY", unknownEventId: "e:1" });
});

test.each<Partial<RefundProofInput>>([
  { amountRial: "012" },
  { amountRial: "12345678901234567" },
  { outcome: "NOT_EXECUTED" },
  { reference: "  " },
  { reference: card },
  { happenedAt: "دیروز" },
  { kind: "VERIFY", unknownEventId: "" },
])("a refund proof with %j is refused", (change) => {
  expect(() => normalizeRefundProof({ ...refund, ...change })).toThrow("BANK_TERMINAL_INVALID_REFUND_PROOF");
});
