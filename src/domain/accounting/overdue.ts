/*
 * Calculates late fees, early settlements and the age of a debt. The functions keep no state:
 * `lateFee` takes a number of days that the caller has already counted, while `agingBucket` counts
 * them itself through `daysOverdue`.
 */
import type { AgingBucketCode, LateFeeType } from "./codes";
import { type DateInput, daysBetweenUtc } from "./utc-days";
import { requireInteger, requireNonNegative, requireRate, toInteger } from "./whole-numbers";

export interface LateFeePolicy {
  type: LateFeeType;
  /** Percent per day or amount per day, depending on `type`. */
  value?: number;
  graceDays?: number;
  cap?: number | null;
}

export function lateFee(input: { amount: number; daysLate: number; policy: LateFeePolicy }): number {
  const { amount, daysLate, policy } = input;
  const { type, value = 0, graceDays = 0, cap } = policy;
  requireNonNegative("amount", amount);
  requireInteger("daysLate", daysLate);
  requireNonNegative("graceDays", graceDays);
  // Grace days are deducted, not just waited out: 10 days late with 3 of grace are charged as 7.
  // At 0.5 percent per day on 1,000,000, that makes 35,000.
  const days = daysLate - graceDays;
  if (type === "NONE" || days <= 0) return 0;

  requireRate("policy.value", value);
  if (type !== "PERCENT_PER_DAY") requireNonNegative("policy.value", value);
  const fee = type === "PERCENT_PER_DAY" ? toInteger((amount * value * days) / 100) : value * days;
  // Only a missing cap means no limit; a cap of 0 reduces the fee to 0.
  if (cap == null) return fee;
  requireNonNegative("policy.cap", cap);
  return Math.min(fee, cap);
}

/** Returns the amount that settles a plan early if `discountRate` percent of the remaining profit is waived. */
export function earlySettlementDue(input: {
  remainingPrincipal: number;
  remainingProfit: number;
  discountRate: number;
}): { due: number; recognizedProfit: number; waivedProfit: number } {
  const { remainingPrincipal, remainingProfit, discountRate } = input;
  requireNonNegative("remainingPrincipal", remainingPrincipal);
  requireNonNegative("remainingProfit", remainingProfit);
  requireRate("discountRate", discountRate);
  if (discountRate > 100) throw new RangeError(`discountRate must be <= 100, received ${discountRate}`);
  // Only this part is rounded, and the waived part is the difference, so the two always add up to
  // the remaining profit. With a principal of 5,000, a profit of 1,000 and a rate of 30, 700 is
  // recognized, 300 waived and 5,700 due.
  const recognizedProfit = toInteger((remainingProfit * (100 - discountRate)) / 100);
  return {
    due: remainingPrincipal + recognizedProfit,
    recognizedProfit,
    waivedProfit: remainingProfit - recognizedProfit,
  };
}

/** Negative before the due day, 0 on it. */
export function daysOverdue(dueDate: DateInput, asOf: DateInput): number {
  return daysBetweenUtc(dueDate, asOf);
}

/**
 * Upper limits are inclusive: day 30 is still `D1_30`, day 31 is `D31_60`, and the due day itself
 * is `CURRENT`.
 */
export function agingBucket(dueDate: DateInput, asOf: DateInput): AgingBucketCode {
  const days = daysOverdue(dueDate, asOf);
  if (days <= 0) return "CURRENT";
  if (days <= 30) return "D1_30";
  if (days <= 60) return "D31_60";
  return days <= 90 ? "D61_90" : "D90_PLUS";
}
