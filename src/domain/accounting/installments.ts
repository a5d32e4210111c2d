import { AccountingError } from "./accounting-error";
import type { InstallmentIntervalUnit, InstallmentProfitType } from "./codes";
import { addInterval, type DateInput } from "./utc-days";
import { requireNonNegative, requirePositive, requireRate, roundDivide, toInteger } from "./whole-numbers";

export const INSTALLMENT_DAYS_PER_MONTH = 30;

export interface InstallmentTerm {
  count: number;
  intervalUnit?: InstallmentIntervalUnit;
  intervalValue?: number;
}

export interface InstallmentProfitInput extends InstallmentTerm {
  financedAmount: number;
  profitType: InstallmentProfitType;
  /** A percentage, or the profit's amount if `profitType` is FIXED_AMOUNT. */
  profitValue?: number | null;
}

export interface InstallmentScheduleInput {
  saleAmount: number;
  downPayment?: number;
  count: number;
  intervalUnit: InstallmentIntervalUnit;
  intervalValue?: number;
  firstDueDate: DateInput;
  profitType: InstallmentProfitType;
  profitValue?: number | null;
  /** All installments but the last are rounded to a multiple of this amount. */
  rounding?: number;
}

export interface InstallmentRow {
  seq: number;
  dueDate: Date;
  principal: number;
  profit: number;
  amount: number;
}

export interface InstallmentSchedule {
  financedAmount: number;
  profitAmount: number;
  totalAmount: number;
  installments: InstallmentRow[];
}

/** Returns the plan's length in months, as an unreduced fraction. */
export function installmentTermMonths({ count, intervalUnit = "MONTH", intervalValue = 1 }: InstallmentTerm) {
  const units = count * intervalValue;
  if (intervalUnit === "MONTH") return { numerator: units, denominator: 1 };
  return {
    numerator: intervalUnit === "WEEK" ? units * 7 : units,
    denominator: INSTALLMENT_DAYS_PER_MONTH,
  };
}

export function installmentProfit(input: InstallmentProfitInput): number {
  const { financedAmount, profitType, profitValue } = input;
  requireNonNegative("financedAmount", financedAmount);
  requirePositive("count", input.count);
  if (input.intervalValue !== undefined) requirePositive("intervalValue", input.intervalValue);
  if (profitType === "NONE") return 0;
  if (profitValue == null) throw planInvalid("مقدار سود وارد نشده است.", { profitType });
  requireRate("profitValue", profitValue);

  // One division at the end, so that exact halves round the same way in the app and on the service.
  if (profitType === "PERCENT_TOTAL") return toInteger((financedAmount * profitValue) / 100);
  if (profitType === "PERCENT_MONTHLY") {
    const { numerator, denominator } = installmentTermMonths(input);
    return toInteger((financedAmount * profitValue * numerator) / (100 * denominator));
  }
  requireNonNegative("profitValue", profitValue);
  return profitValue;
}

export function installmentSchedule(input: InstallmentScheduleInput): InstallmentSchedule {
  const { saleAmount, downPayment = 0, count, intervalUnit, intervalValue = 1, rounding = 1000 } = input;
  requireNonNegative("saleAmount", saleAmount);
  requireNonNegative("downPayment", downPayment);
  requirePositive("rounding", rounding);
  if (!isPositiveInteger(count)) throw planInvalid("تعداد اقساط باید حداقل ۱ باشد.", { count });
  if (!isPositiveInteger(intervalValue))
    throw planInvalid("فاصلهٔ اقساط باید حداقل ۱ باشد.", { intervalValue });
  if (downPayment > saleAmount)
    throw planInvalid("پیش‌پرداخت نمی‌تواند از مبلغ فروش بیشتر باشد.", { saleAmount, downPayment });
  const firstDueDate = new Date(input.firstDueDate);
  if (Number.isNaN(firstDueDate.getTime())) throw planInvalid("تاریخ اولین قسط معتبر نیست.");

  const financedAmount = saleAmount - downPayment;
  const profitAmount = installmentProfit({ ...input, financedAmount, intervalValue });
  const totalAmount = financedAmount + profitAmount;
  if (totalAmount <= 0) throw planInvalid("مبلغ اقساطی باید بزرگ‌تر از صفر باشد.", { financedAmount });

  const amounts = installmentAmounts(totalAmount, count, rounding);
  const profits = splitInstallmentProfit(profitAmount, amounts);
  const installments = amounts.map((amount, i) => ({
    seq: i + 1,
    // Counted from the first due date, because counting from the previous one would lose the 31st after a short month.
    dueDate: addInterval(firstDueDate, intervalUnit, i * intervalValue),
    principal: amount - profits[i],
    profit: profits[i],
    amount,
  }));
  return { financedAmount, profitAmount, totalAmount, installments };
}

/** Splits the total into equal rounded installments. The last one takes the rest. */
function installmentAmounts(totalAmount: number, count: number, rounding: number): number[] {
  if (count === 1) return [totalAmount];
  const regular = Math.max(roundDivide(totalAmount, count * rounding) * rounding, rounding);
  const last = totalAmount - regular * (count - 1);
  if (last <= 0)
    throw planInvalid("گردکردن برای این مبلغ و تعداد قسط بیش از حد بزرگ است.", {
      totalAmount,
      count,
      rounding,
    });
  return [...Array<number>(count - 1).fill(regular), last];
}

/**
 * Splits the profit in proportion to the amounts. Units left over by rounding down go to the largest remainders.
 * Uses BigInt, because the products can exceed the integers that a number holds exactly.
 */
export function splitInstallmentProfit(profitAmount: number, amounts: readonly number[]): number[] {
  requireNonNegative("profitAmount", profitAmount);
  amounts.forEach((amount, i) => {
    requireNonNegative(`amounts[${i}]`, amount);
  });
  const profit = BigInt(profitAmount);
  const total = amounts.reduce((sum, amount) => sum + BigInt(amount), 0n);
  if (profit > total)
    throw new RangeError(`profitAmount ${profitAmount} exceeds the installments' total ${total}`);
  if (profit === 0n) return amounts.map(() => 0);

  const shares = amounts.map((amount) => Number((profit * BigInt(amount)) / total));
  const remainders = amounts.map((amount) => (profit * BigInt(amount)) % total);
  const left = profitAmount - shares.reduce((sum, share) => sum + share, 0);
  const byRemainder = remainders
    .map((_, i) => i)
    .sort((a, b) => Number(remainders[b] > remainders[a]) - Number(remainders[b] < remainders[a]));
  for (const i of byRemainder.slice(0, left)) shares[i] += 1;
  return shares;
}

function isPositiveInteger(value: number): boolean {
  return Number.isSafeInteger(value) && value >= 1;
}

function planInvalid(message: string, details?: Record<string, unknown>): AccountingError {
  return new AccountingError("PLAN_INVALID", message, details);
}
