import { type Amount, amount } from "./amount";
import { amountIn, currencyCode, type Money, money } from "./currency";
import { MoneyError } from "./money-error";

/**
 * Splits a total in proportion to the weights into whole shares that add up to it exactly. The units
 * left over by rounding down go to the largest remainders, the earlier of two equal ones first.
 */
export function allocateLargestRemainder(total: bigint, weights: readonly bigint[]): bigint[] {
  if (total < 0n) throw new RangeError("allocation total must not be negative");
  let weightSum = 0n;
  for (const weight of weights) {
    if (weight < 0n) throw new RangeError("allocation weights must not be negative");
    weightSum += weight;
  }
  if (total === 0n) return weights.map(() => 0n);
  if (weightSum === 0n) {
    throw new MoneyError("MONEY_ALLOCATION_IMPOSSIBLE", "مبلغی برای تقسیم هست ولی ردیفی با مبلغ مثبت نیست.");
  }

  let left = total;
  const remainders: { index: number; remainder: bigint }[] = [];
  const shares = weights.map((weight, index) => {
    const product = total * weight;
    const share = product / weightSum;
    const remainder = product % weightSum;
    if (remainder > 0n) remainders.push({ index, remainder });
    left -= share;
    return share;
  });

  remainders.sort((a, b) =>
    a.remainder === b.remainder ? a.index - b.index : a.remainder > b.remainder ? -1 : 1,
  );
  for (const { index } of remainders.slice(0, Number(left))) shares[index] += 1n;
  return shares;
}

export function allocateMoney(total: Money, weights: readonly (Amount | Money)[]): Money[] {
  const currency = currencyCode(total.currency);
  const amounts = weights.map((weight, index) => amountIn(weight, currency, `وزن ${index + 1}`));
  return allocateLargestRemainder(amount(total.amount), amounts).map((share) => money(share, currency));
}
