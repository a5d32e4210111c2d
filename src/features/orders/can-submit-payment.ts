type TypedPayment = {
  methodId: number;
  amount: number;
  /** The text in the amount field is not a valid amount. */
  amountInvalid?: boolean;
  /** A step of the sale's card payment is in progress, such as charging or cancelling. */
  locked?: boolean;
  /** The sale is being paid on a card terminal, and takes no other payment meanwhile. */
  frozen?: boolean;
};

export function canSubmitPayment({ methodId, amount, amountInvalid, locked, frozen }: TypedPayment): boolean {
  return methodId > 0 && Number.isFinite(amount) && amount > 0 && !amountInvalid && !locked && !frozen;
}
