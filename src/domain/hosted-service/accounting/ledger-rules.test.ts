/*
 * Checks the accounting rules on small literal inputs, from due dates and trial balances to bank
 * matching, approval thresholds and fiscal years. The expected results are written out as numbers,
 * so a change in rounding or in a limit shows up here. Errors are compared by message, including
 * the name and value of the rejected amount, so rewording a message breaks these tests too.
 */
import { isOverApprovalThreshold, parseApprovalThresholds } from "@/domain/accounting/approval-thresholds";
import { fiscalYearBounds, pickCurrentFiscalYear } from "@/domain/accounting/fiscal-years";
import { bankMatchScore, bankReferencesMatch, reconciliationIdentity } from "./bank-matching";
import { bankStatementPresetAliases } from "./bank-statement";
import { creditLimitCheck, rasDate, trialBalanceColumns, trialBalanceRow } from "./ledger-rules";

test("the average due day weighs the amounts", () => {
  const on = (day: string, amount: number) => ({ amount, dueDate: `2025-01-${day}T20:00:00Z` });
  // The second item is due 30 days after the first and has 300 of the 400: 30 * 300 / 400 = 22.5
  // days, rounded to 23, which leads from 1 to 24 January. The time of day is dropped.
  expect(rasDate([on("01", 100), on("31", 300)])?.toISOString()).toBe("2025-01-24T00:00:00.000Z");
  // With a total of 0 there are no weights to divide by, so there is no average date.
  expect(rasDate([on("01", 0)])).toBeNull();
  expect(() => rasDate([on("01", -1)])).toThrow("amount must be >= 0, received -1");
});

test("a trial balance nets the balances but not the turnover", () => {
  // The opening nets to 500 - 800 = -300, a credit of 300. The closing is -300 + 1000 - 200 = 500,
  // a debit. The 9 of prior turnover changes neither, because the opening balance already includes
  // it.
  const amounts = {
    openingDebit: 500,
    openingCredit: 800,
    periodDebit: 1000,
    periodCredit: 200,
    priorDebit: 9,
  };
  const closing = { closingDebit: 500, closingCredit: 0 };
  const period = { periodDebit: 1000, periodCredit: 200, ...closing };
  const opening = { openingDebit: 0, openingCredit: 300, ...period };
  expect([2, 4, 6, 8].map((columns) => trialBalanceRow({ ...amounts, columns }))).toEqual([
    closing,
    period,
    opening,
    { priorDebit: 9, priorCredit: 0, ...opening },
  ]);
  // `toEqual` ignores the order of keys in the rows above, but not the order of an array. The way
  // `opening` is built therefore fixes the order of the columns: opening, period, closing.
  expect(trialBalanceColumns(6).map(({ key }) => key)).toEqual(Object.keys(opening));
});

// Reaching the limit exactly is still within it. `available` leaves out the new credit, so the
// first row has 100 - 80 = 20, and a negative balance adds to it: 100 + 20 = 120.
test.each([
  [
    { balance: 80, newCredit: 30, creditLimit: 100 },
    { status: "EXCEEDED", projected: 110, excess: 10, available: 20 },
  ],
  [
    { balance: 70, newCredit: 30, creditLimit: 100 },
    { status: "WITHIN", projected: 100, excess: 0, available: 30 },
  ],
  [
    { balance: -20, newCredit: 50, creditLimit: 100 },
    { status: "WITHIN", projected: 30, excess: 0, available: 120 },
  ],
  [
    { balance: 5, newCredit: 5, creditLimit: null },
    { status: "NO_LIMIT", projected: 10, excess: 0, available: null },
  ],
])("credit of %j", (input, result) => {
  expect(creditLimitCheck(input)).toEqual(result);
});

test("the bank's reference and the shop's name the same transfer", () => {
  // The first pair becomes "45678" on both sides. In the second, "txab12cd99" contains "ab12cd".
  // Equal references of three characters are too short to count, and null becomes an empty text,
  // which is too short as well.
  for (const [a, b, match] of [
    ["0045-678", "۴۵۶۷۸", true],
    ["TX-AB12CD99", "ab12cd", true],
    ["123", "123", false],
    [null, "12345", false],
  ] as const) {
    expect(bankReferencesMatch(a, b)).toBe(match);
  }
  const score = (dayDiff: number, referenceMatch: boolean, windowDays = 3) =>
    bankMatchScore({ amountEqual: true, dayDiff, windowDays, referenceMatch });
  // With a window of 3 the date part is 25 * (1 - days / 4), rounded: 25, 19, 13 and 6 for 0 to 3
  // days. Amount and reference add 40 and 35, and the sign of the day difference does not matter.
  // Day 4 is outside the window, so even a matching reference scores 0.
  expect([0, 1, -2, 3, 4].map((days) => score(days, true))).toEqual([100, 94, 88, 81, 0]);
  expect([0, 1, 2, 3].map((days) => score(days, false))).toEqual([65, 59, 53, 46]);
  // A window of 0 accepts the same day with the full date part and nothing else.
  expect([score(0, false, 0), score(1, true, 0)]).toEqual([65, 0]);
  expect(bankStatementPresetAliases("melli").debit.slice(0, 2)).toEqual(["مبلغ برداشت (ریال)", "بدهکار"]);
  expect(bankStatementPresetAliases("other").time).toContain("زمان");
});

test("a reconciled account has no difference left", () => {
  const none = {
    ledgerUnmatchedDebit: 0,
    ledgerUnmatchedCredit: 50,
    statementUnmatchedDebit: 150,
    statementUnmatchedCredit: 0,
    statementIgnoredDebit: 0,
    statementIgnoredCredit: 0,
  };
  // The statement comes to 1000 - 50 = 950 and the ledger to 900 - 150 = 750, so `difference` is
  // 200.
  expect(reconciliationIdentity({ ...none, statementBalance: 1000, ledgerBalance: 900 })).toEqual({
    adjustedStatementBalance: 950,
    adjustedLedgerBalance: 750,
    difference: 200,
  });
  expect(() => reconciliationIdentity({ ...none, statementBalance: 1, ledgerBalance: 10.5 })).toThrow(
    "ledgerBalance must be a safe integer, received 10.5",
  );
});

test("amounts from the threshold on need approval", () => {
  const thresholds = parseApprovalThresholds({ PAYMENT: 1000.9, EXPENSE: "250", PURCHASE: 0, OTHER: 5 });
  // The fraction of 1000.9 is cut off. The text "250", the 0 and the key `OTHER` leave no entry.
  expect(thresholds).toEqual({ PAYMENT: 1000 });
  expect([999, 1000].map((amount) => isOverApprovalThreshold(thresholds, "PAYMENT", amount))).toEqual([
    false,
    true,
  ]);
  // A kind without a threshold needs no approval, however large the amount.
  expect(isOverApprovalThreshold(thresholds, "TRANSFER", 1e9)).toBe(false);
  for (const stored of [null, [1], "PAYMENT"]) expect(parseApprovalThresholds(stored)).toEqual({});
});

test("the fiscal year that runs today", () => {
  const year = (name: string, from: string, to: string, isCurrent = false) => ({
    name,
    status: "OPEN",
    startDate: from,
    endDate: to,
    isCurrent,
  });
  // These are instants, not plain dates: 20:30 UTC is midnight in Tehran, so the year starts on 20
  // March there although the UTC date is still the 19th.
  const y1403 = year("1403", "2024-03-19T20:30:00Z", "2025-03-20T20:29:59Z");
  const y1404 = year("1404", "2025-03-21", "2026-03-20");
  expect(fiscalYearBounds(y1403)).toEqual({ from: "2024-03-20", to: "2025-03-20" });
  // The last day still belongs to its year. A day later the next year is picked, or null if there
  // is none.
  expect(pickCurrentFiscalYear([y1403, y1404], "2025-03-20")).toBe(y1403);
  expect(pickCurrentFiscalYear([y1403, y1404], "2025-03-21")).toBe(y1404);
  expect(pickCurrentFiscalYear([y1403], "2025-03-21")).toBeNull();
  const marked = { ...y1403, isCurrent: true };
  // The mark `isCurrent` wins over the dates and over the position in the list.
  expect(pickCurrentFiscalYear([y1404, marked], "2025-03-21")).toBe(marked);
});
