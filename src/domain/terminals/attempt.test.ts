/*
 * Checks the rules that protect the record of a card payment, from the intent to the stored
 * attempt. One valid intent, receipt and attempt serve as the base, and each case spreads a small
 * change over them, so that a refusal comes from that change. The cases cover which intents are
 * accepted, how a record is cleaned when read, which updates may follow it, and when it still
 * needs work.
 */
import {
  assertTerminalAttemptUpdate,
  canonicalMaskedPan,
  isTerminalAttemptUnresolved,
  projectTerminalAttempt,
  type TerminalAttempt,
} from "./attempt";
import { samePaymentIntent, type TerminalPaymentIntent, validatePaymentIntent } from "./intent";

const intent: TerminalPaymentIntent = {
  attemptId: "attempt-1",
  checkoutId: "checkout-1",
  paymentPartId: "part-1",
  terminalId: "terminal-1",
  terminalRevision: 1,
  profileId: "novin-pcpos-5",
  endpoint: { host: "192.168.1.20", port: 8888 },
  executorId: "phone-1",
  amountRial: 120000,
  currency: "IRR",
  requestReference: "attempt-1",
};
/**
 * The amount and request reference must equal the intent's, or the attempt's schema refuses the
 * record. The card number is in a terminal's own masking here, while the attempt below holds the
 * canonical form.
 */
const receipt = {
  terminalBankId: "12345678",
  amountRial: 120000,
  requestReference: "attempt-1",
  rrn: "777",
  maskedPan: "603799******1234",
};
const attempt: TerminalAttempt = {
  intent,
  version: 3,
  bankState: "SUCCEEDED",
  postingState: "PENDING",
  createdAt: "2024-05-01T10:20:30.123Z",
  updatedAt: "2024-05-01T10:20:31.123Z",
  coordinationState: "HELD",
  receipt: { ...receipt, maskedPan: "************1234" },
};

// Of the 172 addresses, only those from 172.16 to 172.31 are private, hence the cases on both
// sides. Endings 0 and 255, a leading zero and host names are refused too.
test.each<[string, boolean]>([
  ["192.168.1.20", true],
  ["10.0.0.1", true],
  ["172.16.0.9", true],
  ["172.31.255.9", true],
  ["172.15.0.9", false],
  ["172.32.0.9", false],
  ["192.168.1.0", false],
  ["192.168.1.255", false],
  ["192.168.1.256", false],
  ["192.168.01.5", false],
  ["192.168.1", false],
  ["127.0.0.1", false],
  ["169.254.1.1", false],
  ["8.8.8.8", false],
  ["pos.local", false],
])("a terminal at %s belongs to the shop's network: %s", (host, isAccepted) => {
  const check = () => validatePaymentIntent({ ...intent, endpoint: { host, port: 8888 } });
  if (isAccepted) expect(check).not.toThrow();
  else expect(check).toThrow("INVALID_CONFIGURATION");
});

// Faults in the payment's own fields give INVALID_INTENT, and faults in the terminal's fields give
// INVALID_CONFIGURATION.
test.each<[object, string]>([
  [{ amountRial: 0 }, "INVALID_INTENT"],
  [{ amountRial: 10.5 }, "INVALID_INTENT"],
  [{ currency: "TMN" }, "INVALID_INTENT"],
  [{ checkoutId: "   " }, "INVALID_INTENT"],
  [{ terminalId: "x".repeat(201) }, "INVALID_CONFIGURATION"],
  [{ endpoint: { host: "10.0.0.1", port: 65536 } }, "INVALID_CONFIGURATION"],
])("an intent with %j is refused as %s", (change, code) => {
  expect(() => validatePaymentIntent({ ...intent, ...change })).toThrow(code);
});

test("two intents are the same by their facts, not by what else they carry", () => {
  expect(samePaymentIntent(intent, { ...intent, note: "x" } as TerminalPaymentIntent)).toBe(true);
  expect(samePaymentIntent(intent, { ...intent, model: "S800" })).toBe(false);
  expect(samePaymentIntent(intent, { ...intent, endpoint: { ...intent.endpoint, port: 1 } })).toBe(false);
});

// At most ten digits may be visible, such as the first six and last four. The last case shows
// twelve, and the one before it has no masking sign at all.
test.each([
  ["603799-****-**1234", "************1234"],
  ["603799******1234", "************1234"],
  ["6037990000001234", undefined],
  ["60379900****1234", undefined],
])("the card number %s is kept as %s", (text, kept) => {
  expect(canonicalMaskedPan(text)).toBe(kept);
});

test("a stored record keeps only what belongs to it, and a false one is refused", () => {
  // Parsing drops the unknown field and rewrites the card number, so the result equals the base
  // attempt.
  const stored = projectTerminalAttempt({ ...attempt, receipt, cvv: "123" });
  expect(stored).toEqual(attempt);
  // An optional field may be absent but not null, and a receipt for 5 rials contradicts the
  // intent's 120000.
  const broken = [
    { issue: "TIMEOUT" },
    { responseCode: null },
    { receipt: { ...receipt, amountRial: 5 } },
    { intent: { ...intent, endpoint: { host: "8.8.8.8", port: 1 } } },
  ];
  for (const change of broken) {
    expect(() => projectTerminalAttempt({ ...attempt, ...change })).toThrow(
      "TERMINAL_ATTEMPT_INVALID_RECORD",
    );
  }
});

test.each<[string, Partial<TerminalAttempt>, string | undefined]>([
  ["skips a version", { version: 5 }, "INVALID_VERSION"],
  ["asks another amount", { intent: { ...intent, amountRial: 1 } }, "INTENT_CONFLICT"],
  ["drops the receipt", { receipt: undefined }, "IMMUTABLE_FACT"],
  ["changes the receipt", { receipt: { ...receipt, rrn: "778" } }, "IMMUTABLE_FACT"],
  ["changes its beginning", { createdAt: "2025" }, "IMMUTABLE_FACT"],
  ["tells when the bank answered", { bankObservedAt: "2024-05-01T10:20:31.123Z" }, undefined],
])("an update that %s", (_, change, reason) => {
  // The change is spread last, so a case can replace the valid next version, 4, with 5.
  const update = () => assertTerminalAttemptUpdate(attempt, { ...attempt, version: 4, ...change });
  if (reason) expect(update).toThrow(reason);
  else expect(update).not.toThrow();
});

// A successful payment is done only when it is both posted and released. An explicit undefined
// overrides the released state and so counts as not released. A declined payment that still has a
// receipt stays open.
test.each<[Partial<TerminalAttempt>, boolean]>([
  [{ postingState: "PENDING" }, true],
  [{ postingState: "POSTED" }, false],
  [{ postingState: "POSTED", coordinationState: "HELD" }, true],
  [{ postingState: "POSTED", coordinationState: undefined }, true],
  [{ bankState: "DECLINED", receipt: undefined }, false],
  [{ bankState: "DECLINED" }, true],
  [{ bankState: "UNKNOWN", receipt: undefined }, true],
])("an attempt with %j still needs work: %s", (change, isUnresolved) => {
  const released: TerminalAttempt = { ...attempt, coordinationState: "RELEASED", ...change };
  expect(isTerminalAttemptUnresolved(released)).toBe(isUnresolved);
});
