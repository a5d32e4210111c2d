/*
 * Pins the arithmetic of the accounting rules with small worked cases: rounding, month steps,
 * installment plans, profit splitting, late fees, early settlement and aging. It also covers how
 * typed party codes are read and the shape of an error response. The installment tests share one
 * base `plan` and override single fields of it, so a change to `plan` shifts their expected
 * numbers.
 */
import { partyCodeNumber } from "../hosted-service/accounting/party-code";
import { AccountingError } from "./accounting-error";
import { CHEQUE_STATUS_LABELS } from "./codes";
import { type InstallmentScheduleInput, installmentSchedule, splitInstallmentProfit } from "./installments";
import { agingBucket, earlySettlementDue, lateFee } from "./overdue";
import { addInterval } from "./utc-days";
import { roundDivide, roundTo, toInteger } from "./whole-numbers";

test("halves round away from zero", () => {
  // `toEqual` tells 0 from -0, so -0.2 has to become a plain zero.
  expect([toInteger(2.5), toInteger(-2.5), toInteger(-0.2)]).toEqual([3, -3, 0]);
  expect([roundDivide(5, 2), roundDivide(-7, 2), roundDivide(7, 3)]).toEqual([3, -4, 2]);
  expect([1499, 1500, -1499, -1500, -1501].map((amount) => roundTo(amount, 1000))).toEqual([
    1000, 2000, -1000, -2000, -2000,
  ]);
  // "up" and "down" follow the number line, not the size of the amount: -1200 goes up to -1000 and
  // down to -2000.
  expect([roundTo(1200, 1000, "up"), roundTo(-1200, 1000, "up"), roundTo(-1200, 1000, "down")]).toEqual([
    2000, -1000, -2000,
  ]);
  expect(() => toInteger(Number.NaN)).toThrow("cannot round a non-finite value: NaN");
});

// Covers a leap day moved by a year, a step backwards, and a step into a February of 29 days.
test("a month later is the last day of a shorter month", () => {
  const day = (date: string, months: number) => addInterval(date, "MONTH", months).toISOString().slice(0, 10);
  expect([day("2024-02-29", 12), day("2025-03-31", -1), day("2024-01-31", 1)]).toEqual([
    "2025-02-28",
    "2025-02-28",
    "2024-02-29",
  ]);
});

const plan: InstallmentScheduleInput = {
  saleAmount: 1000,
  downPayment: 200,
  count: 3,
  intervalUnit: "MONTH",
  firstDueDate: "2025-01-31",
  profitType: "NONE",
  rounding: 10,
};

// The profit is 2% of 800 for each of 3 months, so 48. 848 / 3 is about 282.67, which rounds to
// 280 in steps of 10, and the last row takes the remaining 288. The due date after 28 February is
// 31 March because steps count from the first date, not from the previous row.
test("a plan's due dates, and rows that add up to its totals", () => {
  const { installments, ...totals } = installmentSchedule({
    ...plan,
    profitType: "PERCENT_MONTHLY",
    profitValue: 2,
  });
  expect(totals).toEqual({ financedAmount: 800, profitAmount: 48, totalAmount: 848 });
  expect(
    installments.map((row) => [
      row.dueDate.toISOString().slice(0, 10),
      row.principal,
      row.profit,
      row.amount,
    ]),
  ).toEqual([
    ["2025-01-31", 264, 16, 280],
    ["2025-02-28", 264, 16, 280],
    ["2025-03-31", 272, 16, 288],
  ]);
});

// The last row absorbs the rounding: 800 / 3 rounds to 270 twice and leaves 260, and 250 / 2
// rounds to 100 and leaves 150. A single row takes the full total.
test.each([
  [{}, [270, 270, 260]],
  [{ saleAmount: 250, downPayment: 0, count: 2, rounding: 100 }, [100, 150]],
  [{ saleAmount: 987, downPayment: 0, count: 1, rounding: undefined }, [987]],
])("installments of %j", (changes, amounts) => {
  expect(installmentSchedule({ ...plan, ...changes }).installments.map((row) => row.amount)).toEqual(amounts);
});

// The case with both a zero count and too large a down payment fixes the order of the checks: the
// count is reported first. With `rounding` 1000, a row of about 267 would round to 0.
test.each([
  [{ downPayment: 1000 }, "مبلغ اقساطی باید بزرگ‌تر از صفر باشد."],
  [{ count: 0, downPayment: 2000 }, "تعداد اقساط باید حداقل ۱ باشد."],
  [{ downPayment: 2000 }, "پیش‌پرداخت نمی‌تواند از مبلغ فروش بیشتر باشد."],
  [{ firstDueDate: "soon" }, "تاریخ اولین قسط معتبر نیست."],
  [{ profitType: "FIXED_AMOUNT" as const }, "مقدار سود وارد نشده است."],
  [{ rounding: 1000 }, "گردکردن برای این مبلغ و تعداد قسط بیش از حد بزرگ است."],
])("a plan that cannot be built: %j", (changes, message) => {
  expect(() => installmentSchedule({ ...plan, ...changes })).toThrow(
    expect.objectContaining({ name: "AccountingError", code: "PLAN_INVALID", message }),
  );
});

// The exact shares of 5 are 1.5, 1.5 and 2, so only one of the halves may round up. The large
// amounts are safe integers, but their products are not, so multiplying them as plain numbers
// could lose units.
test("the profit is split without losing a unit", () => {
  expect(splitInstallmentProfit(5, [3, 3, 4])).toEqual([2, 1, 2]);
  const amounts = [3_000_000_000_000_001, 3_000_000_000_000_000, 7];
  const shares = splitInstallmentProfit(5_999_999_999_999_999, amounts);
  expect(shares.reduce((sum, share) => sum + share)).toBe(5_999_999_999_999_999);
  expect(() => splitInstallmentProfit(10, [1, 1, 1])).toThrow(
    "profitAmount 10 exceeds the installments' total 3",
  );
});

// Of 10 late days, 3 are grace, and 7 days at 0.1% of 1,000,000 make 7000, which the cap cuts to
// 5000. Half of the profit of 25 is 12.5: 13 is recognized and 12 waived, which still add up to
// 25. 1 April is exactly 90 days after the due date and stays in the lower bucket.
test("late fees, early settlement and aging", () => {
  const policy = { type: "PERCENT_PER_DAY", value: 0.1, graceDays: 3, cap: 5000 } as const;
  expect(lateFee({ amount: 1_000_000, daysLate: 10, policy })).toBe(5000);
  expect(lateFee({ amount: 1_000_000, daysLate: 10, policy: { ...policy, cap: null } })).toBe(7000);
  expect(lateFee({ amount: 1_000_000, daysLate: 3, policy })).toBe(0);
  expect(earlySettlementDue({ remainingPrincipal: 100, remainingProfit: 25, discountRate: 50 })).toEqual({
    due: 113,
    recognizedProfit: 13,
    waivedProfit: 12,
  });
  const due = "2025-01-01";
  expect(
    ["2025-01-01", "2025-01-02", "2025-04-01", "2025-04-02"].map((day) => agingBucket(due, day)),
  ).toEqual(["CURRENT", "D1_30", "D61_90", "D90_PLUS"]);
});

// Persian digits, leading zeros and outer spaces are accepted; zero, signs, fractions, inner
// spaces and ten-digit numbers give null.
test("party codes as people type them", () => {
  expect(["۰۰۱۲", " 42 ", 42].map(partyCodeNumber)).toEqual([12, 42, 42]);
  for (const wrong of ["0", "1000000000", "12a", "-5", "4.5", "1 2", "1".repeat(19), null])
    expect(partyCodeNumber(wrong)).toBeNull();
});

test("an error tells the service's envelope", () => {
  // The given text replaces the default message, and an error without details has no `details` in
  // its response.
  expect(new AccountingError("PLAN_INVALID", "نشد").toResponse()).toEqual({
    success: false,
    message: "نشد",
    error: "PLAN_INVALID",
  });
  expect(CHEQUE_STATUS_LABELS.PAID).toBe("پاس‌شده");
});
