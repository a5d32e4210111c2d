/*
 * Checks the totals and permissions derived from a checkout, the service's attempts and the
 * phone's own, and when the two sides leave an outcome in doubt. Each table row is one case, and
 * `toMatchObject` compares just the fields that it names.
 */
import type { TerminalBankState } from "@/domain/terminals/attempt";
import type { TerminalCheckout } from "@/domain/terminals/records";
import { isTerminalPaymentUnknown, terminalPaymentSummary } from "./payment-summary";

const checkout = (totalAmount: string, initialCollectedAmount = "0", state = "OPEN") =>
  ({ totalAmount, initialCollectedAmount, state }) as TerminalCheckout;

/** Creates attempts from a text such as "SUCCEEDED 50.1 | DECLINED 3". */
const serverAttempts = (text: string) =>
  text.split(" | ").flatMap((part, index) => {
    // Ids follow the position in the text, so the first attempt is "a0", which the tests of this
    // phone's attempts refer to. A part without an amount is dropped.
    const [bankState, amount] = part.split(" ");
    return amount ? [{ id: `a${index}`, bankState: bankState as TerminalBankState, amount }] : [];
  });

// Binary fractions such as 10.1 and 20.2 need not add up to exactly 30.3, yet nothing may remain.
// In the declined case, 100000 - 30000 - 50000 leaves 20000: `collected` leaves out the initial
// 30000, and the declined 40000 counts nowhere.
test.each([
  [
    "parts of a toman add up exactly",
    checkout("100.3"),
    "SUCCEEDED 50.1",
    { collected: 50.1, remaining: 50.2 },
  ],
  [
    "and leave no crumb",
    checkout("30.3"),
    "SUCCEEDED 10.1 | SUCCEEDED 20.2",
    { remaining: 0, canFinalize: true },
  ],
  [
    "a declined card brings nothing",
    checkout("100000", "30000"),
    "SUCCEEDED 50000 | DECLINED 40000",
    { collected: 50_000, remaining: 20_000, canRelease: false, canAutoRelease: false },
  ],
  ["too much leaves nothing", checkout("100"), "SUCCEEDED 90 | SUCCEEDED 40", { remaining: 0 }],
  [
    "an attempt that was never sent can be given up, but not unasked",
    checkout("100"),
    "PREPARED 100",
    { unresolved: true, canRelease: true, canAutoRelease: false, canFinalize: false },
  ],
  ["all refused", checkout("100"), "DECLINED 9 | CANCELLED 9", { canAutoRelease: true, unresolved: false }],
  ["a closed checkout", checkout("9", "0", "FINALIZED"), "DECLINED 9", { canAutoRelease: false }],
  [
    "nothing yet",
    undefined,
    "",
    {
      collected: 0,
      remaining: 0,
      unresolved: false,
      canAutoRelease: false,
      canFinalize: false,
      canRelease: true,
    },
  ],
])("%s", (_, of, attempts, expected) => {
  expect(terminalPaymentSummary(of, serverAttempts(attempts), [])).toMatchObject(expected);
});

test.each([
  ["the service has not heard of it", "a9", "SUCCEEDED", "RELEASED", true],
  ["the terminal is still held", "a0", "SUCCEEDED", "HELD", true],
  ["the two disagree", "a0", "DECLINED", "RELEASED", true],
  ["both are done", "a0", "SUCCEEDED", "RELEASED", false],
] as const)("an attempt of this phone when %s", (_, attemptId, bankState, coordinationState, unresolved) => {
  // This attempt has no amount, and `collected` stays at the service's 50 in all four cases. It
  // can only hold back finalizing.
  const local = { intent: { attemptId }, bankState, coordinationState };
  const summary = terminalPaymentSummary(checkout("100"), serverAttempts("SUCCEEDED 50"), [local]);
  expect(summary).toMatchObject({ unresolved, canFinalize: !unresolved, collected: 50 });
});

// A closed attempt is in doubt if the phone recorded a different final result, but not if the
// phone is merely behind. For an open one, a definite result on the phone removes the doubt.
test.each([
  ["SUCCEEDED", "DECLINED", true],
  ["SUCCEEDED", "IN_PROGRESS", false],
  ["ARMED", "SUCCEEDED", false],
  ["PREPARED", "UNKNOWN", true],
  ["PREPARED", undefined, false],
  [undefined, "ARMED", true],
] as const)("the service says %s, the phone %s: in doubt %s", (server, local, expected) => {
  expect(isTerminalPaymentUnknown(server, local)).toBe(expected);
});
