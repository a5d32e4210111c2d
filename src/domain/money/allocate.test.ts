/*
 * Tests the exact split of bigint totals with fixed examples, a sweep over many totals that checks
 * general rules, and inputs that must be refused.
 */
import { allocateLargestRemainder, allocateMoney } from "./allocate";
import { money } from "./currency";

// In the second row, 10 over 1 and 2 is cut to 3 and 6 with remainders 1 and 2, so the spare unit
// goes to the second share.
test.each([
  [100n, [1n, 1n, 1n], [34n, 33n, 33n]],
  [10n, [1n, 2n], [3n, 7n]],
  [7n, [2n, 0n, 5n], [2n, 0n, 5n]],
  [0n, [0n, 0n], [0n, 0n]],
  [0n, [], []],
])("splits %p over %p", (total, weights, shares) => {
  expect(allocateLargestRemainder(total, weights)).toEqual(shares);
});

test("shares always add up, and each lies beside its exact part", () => {
  for (let total = 1n; total < 400n; total += 7n) {
    const weights = Array.from({ length: 9 }, (_, index) => (total * BigInt(index * index + 3)) % 101n);
    const weightSum = weights.reduce((sum, weight) => sum + weight, 0n);
    const shares = allocateLargestRemainder(total, weights);
    expect(shares.reduce((sum, share) => sum + share, 0n)).toBe(total);
    for (const [index, share] of shares.entries()) {
      const floor = (total * weights[index]) / weightSum;
      // Rounding down and handing out single units leaves a share at its floor or one above.
      expect([floor, floor + 1n]).toContain(share);
    }
  }
});

test("refuses what cannot be split", () => {
  expect(() => allocateLargestRemainder(5n, [0n, 0n])).toThrow(
    expect.objectContaining({ code: "MONEY_ALLOCATION_IMPOSSIBLE" }),
  );
  expect(() => allocateLargestRemainder(-1n, [1n])).toThrow(RangeError);
  expect(() => allocateLargestRemainder(1n, [2n, -1n])).toThrow(RangeError);
  // The message counts weights from 1, so the first weight is named, not index 0.
  expect(() => allocateMoney(money(10n, "IRR"), [money(5n, "TMN")])).toThrow(/^وزن 1 به ارز TMN/);
});
