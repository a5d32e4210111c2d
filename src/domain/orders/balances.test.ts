/*
 * Checks the rules for money still owed on an order or held as its deposit. Open-balance rows are
 * tested for the actions, texts and days they give, and payment rows for the money and credit they
 * leave behind. The remaining cases cover due days, the split of a deposit and the names shown for
 * customers and payments. Most amounts sit right at a rounding edge, so a small change of
 * tolerance fails a test.
 */
import {
  creditPaymentCap,
  customerDisplayName,
  depositDueDayFromDays,
  depositOrderBalance,
  isCalendarDay,
  isDepositOverdue,
  isDepositSplitBalanced,
  isInPersonOrder,
  orderDepositHoldings,
  paymentRowLabel,
} from "./deposit";
import {
  apiDay,
  collectableAmount,
  completeElsewhereNote,
  OPEN_BALANCE_LABELS,
  type OpenBalanceRow,
  openBalanceActions,
  openBalanceDocumentLabel,
  unrecordedAmount,
  withApiDays,
} from "./open-balance";

/**
 * A half-paid row of 100 without `depositOrder` details. Each case spreads its own changes over
 * it, so a field that a case doesn't name keeps the value given here.
 */
const row = (changes: Partial<OpenBalanceRow>): OpenBalanceRow => ({
  key: "k",
  kind: "DEPOSIT_ORDER",
  id: 1,
  party: { customerId: 5 },
  branchId: 2,
  total: 100,
  paid: 50,
  remaining: 50,
  dueDate: null,
  isOverdue: false,
  ...changes,
});
const depositOrder = (completeAt: "ANYWHERE" | "TILL") => ({ completeAt, salesOrderId: 1, lines: [] });

// A remaining 0.5 counts as settled, so `addDeposit` and `collect` disappear, though a deposit
// order can still be completed or cancelled. A contract offers its plan even with nothing left to
// pay.
test.each([
  ["a deposit order", { depositOrder: depositOrder("ANYWHERE") }, ["complete", "cancel", "addDeposit"]],
  ["a settled one", { depositOrder: depositOrder("ANYWHERE"), remaining: 0.5 }, ["complete", "cancel"]],
  ["one of a till", { depositOrder: depositOrder("TILL") }, []],
  ["a credit invoice", { kind: "CREDIT_INVOICE" as const }, ["collect"]],
  ["a settled credit invoice", { kind: "CREDIT_INVOICE" as const, remaining: 0.5 }, []],
  ["a contract", { kind: "INSTALLMENT" as const, remaining: 0 }, ["openPlan"]],
])("what can be done with %s", (_, changes, actions) => {
  // The names are compared as a list, so the order of the keys that `openBalanceActions` returns
  // matters too.
  const offered = Object.entries(openBalanceActions(row(changes))).filter(([, isOffered]) => isOffered);
  expect(offered.map(([action]) => action)).toEqual(actions);
});

test("texts and days of an open balance", () => {
  expect(completeElsewhereNote(row({ depositOrder: depositOrder("TILL") }))).toBe(
    OPEN_BALANCE_LABELS.completeAtTill,
  );
  expect(completeElsewhereNote(row({}))).toBeNull();
  expect(openBalanceDocumentLabel(row({ kind: "CREDIT_INVOICE", number: "#57" }))).toBe("فاکتور نسیه ۵۷");
  // A time after the day is cut off, and a `Date` becomes its day. An invalid date, another
  // notation or a plain number gives null.
  expect(["2024-05-01T10:00", new Date(0), new Date(Number.NaN), "1/5/2024", 5].map(apiDay)).toEqual([
    "2024-05-01",
    "1970-01-01",
    null,
    null,
    null,
  ]);
  // An unreadable `dueDate` becomes null, but an unreadable `date` keeps its text.
  expect(withApiDays({ date: "soon", dueDate: "soon" })).toEqual({ date: "soon", dueDate: null });
});

test("no more is booked than is owed, and what was not booked is told", () => {
  expect([collectableAmount(50, 100.2), collectableAmount(150, 100.2), collectableAmount(-5, 100)]).toEqual([
    50, 101, 0,
  ]);
  expect([unrecordedAmount(100, "99.6"), unrecordedAmount(100, 90), unrecordedAmount(100, "x")]).toEqual([
    0, 10, 0,
  ]);
});

const paid = { status: "SUCCEEDED", direction: "IN", amount: 1000, paymentMethod: { type: "CASH" } };
/**
 * The spread keeps the CASH method of `paid`, so these rows also show that the snapshot type
 * decides that they concern customer credit.
 */
const toCredit = { ...paid, direction: "OUT", amount: 300, paymentMethodTypeSnapshot: "CUSTOMER_CREDIT" };

// A refund to credit lowers the money held: 1000 - 300 = 700. An applied deposit going out of
// customer credit instead raises the credit held, and an incoming payment of a sale return adds
// nothing.
test("what a deposit order holds", () => {
  expect(orderDepositHoldings([paid, { ...toCredit, type: "DEPOSIT_REFUND" }])).toEqual({
    money: 700,
    credit: 0,
  });
  expect(
    orderDepositHoldings([
      { ...toCredit, type: "DEPOSIT_APPLY" },
      { ...paid, saleReturnId: 4 },
    ]),
  ).toEqual({
    money: 0,
    credit: 300,
  });
  // Money going out with nothing held gives 0, not -1000.
  expect(orderDepositHoldings([{ ...paid, direction: "OUT" }])).toEqual({ money: 0, credit: 0 });
  const refund = { ...paid, direction: "OUT", amount: 900, saleReturnId: 4 };
  expect(orderDepositHoldings([paid, refund])).toEqual({ money: 100, credit: 0 });
  const spent = { ...toCredit, type: "DEPOSIT_APPLY", amount: 2000 };
  // The refund of 900 finds no money to take from, so it lowers the credit: 2000 - 900 = 1100.
  expect(orderDepositHoldings([spent, refund])).toEqual({ money: 0, credit: 1100 });
  // The unreadable amount and the row without status and direction add nothing. Paying 1000 on 900
  // leaves 0 remaining, not -100.
  expect(depositOrderBalance(900, [paid, { ...paid, amount: "abc" }, { amount: 5 }])).toEqual({
    paid: 1000,
    remaining: 0,
  });
});

// The parts may miss the 1000 by half a unit either way: 400 + 300 + 299.5 is 0.5 short and
// passes, while 299.4 leaves 0.6 and fails.
test.each([
  [299.5, true],
  [299.4, false],
  [300.5, true],
])("a split that forfeits %d of 1000", (forfeit, balanced) => {
  expect(isDepositSplitBalanced({ money: 1000, refund: 400, toCredit: 300, forfeit })).toBe(balanced);
});

test("credit is spent in whole units, never more than there is", () => {
  expect(creditPaymentCap({ balance: 150.7, alreadyUsed: 0, remaining: 200 })).toBe(150);
  expect(creditPaymentCap({ balance: 100, alreadyUsed: 120, remaining: 200 })).toBe(0);
});

test("due days", () => {
  // January 31 plus 30 days is March 1, because February 2024 has 29 days.
  expect(depositDueDayFromDays(30, new Date(2024, 0, 31))).toBe("2024-03-01");
  // The day must exist and be written with leading zeros and no time, so February 29 passes in
  // 2024 but not in 2023.
  expect(["2024-02-29", "2023-02-29", "2024-2-9", "2024-02-09T00:00", 5].map(isCalendarDay)).toEqual([
    true,
    false,
    false,
    false,
    false,
  ]);
  const now = new Date("2024-05-01T00:00:00Z");
  // A deposit is not overdue on its due day itself, nor when the day is empty or unreadable.
  expect(["2024-04-30", "2024-05-01", "", "soon"].map((due) => isDepositOverdue(due, now))).toEqual([
    true,
    false,
    false,
    false,
  ]);
});

// No customer at all and a customer without details get different names. A blank first name is
// skipped, so the mobile number is shown.
test("names of customers and payments", () => {
  expect(
    [null, {}, { lastName: "رضایی" }, { firstName: " ", mobile: "0912" }].map(customerDisplayName),
  ).toEqual(["مشتری متفرقه", "مشتری", "رضایی", "0912"]);
  expect(
    [
      { type: "CHARGE", paymentMethodTypeSnapshot: "CUSTOMER_CREDIT" },
      { type: "REFUND" },
      { type: "DEPOSIT_REFUND", paymentMethod: { type: "CUSTOMER_CREDIT" } },
      { type: null, paymentMethod: { name: " نقد " } },
    ].map(paymentRowLabel),
  ).toEqual(["اعتبار مشتری", "بازگشت وجه · روش نامشخص", "انتقال به اعتبار مشتری", "نقد"]);
  expect([isInPersonOrder({}), isInPersonOrder({ shipments: [{ shippingCity: "شیراز" }] })]).toEqual([
    true,
    false,
  ]);
});
