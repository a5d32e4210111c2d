import { collectableAmount, OPEN_BALANCE_TOLERANCE } from "@/domain/orders/open-balance";

/** What a sheet proposes to take: all that is owed. */
export function proposedAmount(remaining: number): number {
  return remaining > OPEN_BALANCE_TOLERANCE ? Math.round(remaining) : 0;
}

/** Of the money that a customer hands over, only what is owed goes onto the document. */
export function splitPayment(entered: number, remaining: number) {
  const amount = collectableAmount(entered, remaining);
  return {
    amount,
    /** Belongs to the customer. */
    excess: Math.max(0, entered - Math.ceil(remaining)),
    isShort: amount < remaining - OPEN_BALANCE_TOLERANCE,
  };
}
