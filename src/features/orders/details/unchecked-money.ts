import type { OrderPosition } from "./order-position";

type Unchecked = Pick<OrderPosition, "pendingReceipt" | "pendingAmount">;

/** For the question whether to cancel the order. Undefined if no receipt from the customer is waiting for review. */
export const uncheckedMoney = (
  { pendingReceipt, pendingAmount }: Unchecked,
  formatPrice: (amount: number) => string,
) =>
  pendingReceipt
    ? `رسید ${formatPrice(pendingAmount)} مشتری هنوز بررسی نشده است؛ اگر پول رسیده است، باید به او برگردد.`
    : undefined;
