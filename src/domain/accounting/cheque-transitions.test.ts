/*
 * Checks the cheque rules against the real move tables, with no mocks or shared state. The cases
 * compare the moves a screen may offer with those reserved for payments, then walk the tables
 * directly to check that their journal entries fit together. Due-date extension and the
 * register-number format are checked last.
 */
import { chequeDueDateExtendable, SAYAD_ID_PATTERN } from "./cheque-rules";
import {
  chequeActionsFrom,
  chequeTransitionsFrom,
  findChequeTransition,
  ISSUED_CHEQUE_TRANSITIONS,
  RECEIVED_CHEQUE_TRANSITIONS,
} from "./cheque-transitions";

// A missing direction falls back to RECEIVED. `toEqual` compares order too, so reordering the
// table rows breaks these cases.
test.each([
  [
    ["NORMAL", "IN_HAND"],
    ["DEPOSITED", "CLEARED", "BOUNCED", "RETURNED", "CANCELLED"],
  ],
  [
    ["GUARANTEE", "IN_HAND"],
    ["RETURNED", "CANCELLED"],
  ],
  [["GUARANTEE", "IN_HAND", "ISSUED"], []],
  [
    ["NORMAL", "BOUNCED", "ISSUED"],
    ["PAID", "CANCELLED"],
  ],
  [["NORMAL", "CLEARED"], []],
] as const)("a cheque %j may become %j", ([kind, status, direction], targets) => {
  expect(chequeActionsFrom(kind, status, direction).map(({ to }) => to)).toEqual(targets);
});

test("a cheque is passed on with a payment, not as a move", () => {
  // Filtering keeps table order, and the later IN_HAND rows are for GUARANTEE only, so ENDORSED
  // comes last.
  expect(chequeTransitionsFrom("NORMAL", "IN_HAND").at(-1)?.to).toBe("ENDORSED");
  expect(findChequeTransition("NORMAL", "BOUNCED", "RETURNED")).toMatchObject({
    entry: null,
    openItem: "REQUIRE_BOUNCED_SETTLED",
  });
  expect(findChequeTransition("GUARANTEE", "IN_HAND", "DEPOSITED")).toBeNull();
});

test("what leaves one heading of the books was put there before", () => {
  const holds: Record<string, string> = {
    IN_HAND: "NOTES_RECEIVABLE",
    DEPOSITED: "NOTES_IN_COLLECTION",
    BOUNCED: "BOUNCED_CHEQUES",
    ENDORSED: "AP_TRADE",
  };
  for (const { from, entry } of RECEIVED_CHEQUE_TRANSITIONS)
    if (entry) expect(entry.credit).toBe(holds[from]);
  // An issued cheque that bounces makes no entry, so its amount is still in NOTES_PAYABLE when it
  // is later paid or cancelled.
  for (const { entry } of ISSUED_CHEQUE_TRANSITIONS) if (entry) expect(entry.debit).toBe("NOTES_PAYABLE");
});

test("due dates and register numbers", () => {
  expect([
    chequeDueDateExtendable("GUARANTEE", "IN_HAND"),
    chequeDueDateExtendable("NORMAL", "DEPOSITED"),
    chequeDueDateExtendable("NORMAL", "BOUNCED"),
    chequeDueDateExtendable("NORMAL", "BOUNCED", "ISSUED"),
  ]).toEqual([true, false, false, true]);
  // Only the first id passes: the second has 15 digits, the third has Persian digits, and the
  // fourth reaches 16 characters only with its hyphen.
  const ids = ["1234567890123456", "123456789012345", "۱۲۳۴۵۶۷۸۹۰۱۲۳۴۵۶", "12345678-0123456"];
  expect(ids.map((id) => SAYAD_ID_PATTERN.test(id))).toEqual([true, false, false, false]);
});
