import { collectableAmount, OPEN_BALANCE_TOLERANCE } from "@/domain/orders/open-balance";

/** The amount that a sheet suggests: the full balance, rounded to whole units, or 0 if it counts as settled. */
export function proposedAmount(remaining: number): number {
  return remaining > OPEN_BALANCE_TOLERANCE ? Math.round(remaining) : 0;
}

/** Splits the money from a customer into the `amount` to record, at most the balance rounded up, and the `excess`. */
export function splitPayment(entered: number, remaining: number) {
  const amount = collectableAmount(entered, remaining);
  return {
    amount,
    /** The money beyond the balance, which belongs to the customer and is not recorded. */
    excess: Math.max(0, entered - Math.ceil(remaining)),
    isShort: amount < remaining - OPEN_BALANCE_TOLERANCE,
  };
}
