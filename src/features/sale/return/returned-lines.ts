import type { OrderDetail, OrderReturnInfo, OrderReturnInfoLine } from "@/domain/orders/records";
import { returnStatusTransitions } from "@/domain/orders/status";
import { orderPosition } from "@/features/orders/details/order-position";
import { roundToPrecision } from "@/money/money-display";
import type { ReturnFields } from "./return-draft";

export type ReturnedLine = { item: OrderReturnInfoLine; quantity: number };

const returnedLines = (
  items: readonly OrderReturnInfoLine[],
  quantities: ReturnFields["quantities"],
): ReturnedLine[] =>
  items.map((item) => ({ item, quantity: quantities[item.id] ?? 0 })).filter(({ quantity }) => quantity > 0);

const alreadyReturned = (items: readonly OrderReturnInfoLine[]): ReturnedLine[] =>
  items.map((item) => ({ item, quantity: item.returnedQuantity }));

/** What the customer was charged for these lines, after the invoice's discounts and deductions. */
const refundableAmount = (lines: readonly ReturnedLine[]): number =>
  roundToPrecision(
    lines.reduce(
      (sum, { item, quantity }) => sum + quantity * (item.refundableUnitAmount ?? item.unitPrice),
      0,
    ),
    4,
  );

/**
 * Calculates the refund for the selected items. An amount typed by the user replaces the calculated one. The price of a
 * weighed product may have fractions that cannot be paid, so the calculated amount is rounded to the currency's
 * `decimals`. It is the rounded total of all returns including this one, minus the rounded total of the earlier ones,
 * so that the refunds of partial returns add up to the refund of a full return.
 */
export function refundOf(
  items: readonly OrderReturnInfoLine[],
  { quantities, refundAmount }: Pick<ReturnFields, "quantities" | "refundAmount">,
  unpaid: number,
  decimals: number,
) {
  const lines = returnedLines(items, quantities);
  const before = alreadyReturned(items);
  const rounded = (goods: ReturnedLine[]) => roundToPrecision(refundableAmount(goods), decimals);
  const computed = roundToPrecision(rounded([...before, ...lines]) - rounded(before), decimals);
  const price = lines.reduce((sum, { item, quantity }) => sum + quantity * item.unitPrice, 0);
  const amount = refundAmount || computed;
  return {
    lines,
    computed,
    /** How much the invoice's discounts and deductions lowered the price of these lines. */
    deducted: roundToPrecision(price - refundableAmount(lines), decimals),
    amount,
    isTooMuch: lines.length > 0 && refundAmount > Math.ceil(computed),
    /** The refund minus what the customer still owes. At 0 or less, the customer gets no money. */
    payout: amount - unpaid,
  };
}

/** What the customer still owes for the items that they have kept. */
export function unpaidAmount({ total, paidAmount, items }: OrderReturnInfo, order?: OrderDetail): number {
  if (total === undefined || paidAmount === undefined) return 0;
  const back = alreadyReturned(items);
  // The service may record a completed return as a payment, which `paidAmount` then includes. In this case, the first
  // amount below is too low, because it subtracts the return twice, so the result of `openDebtOf` is used.
  const unpaid = Math.max(total - refundableAmount(back) - paidAmount, order ? openDebtOf(order) : 0);
  // The refund of each returned unit is rounded, so a difference of up to 1 per unit is not a debt.
  return unpaid > back.reduce((sum, { quantity }) => sum + quantity, 0) ? unpaid : 0;
}

/**
 * The order's open amount minus the refunds of unfinished returns. 0 if installments were requested for the order,
 * since the debt may be part of the installment contract.
 */
function openDebtOf(order: OrderDetail): number {
  const { state, remainingAmount } = orderPosition(order);
  if (state !== "NONE") return 0;
  return (order.returnRequests ?? [])
    .filter(({ status }) => returnStatusTransitions[status]?.length > 0)
    .reduce((owed, { refundAmount = 0 }) => owed - refundAmount, remainingAmount);
}

export const productNameOf = (item: OrderReturnInfoLine) => item.variant?.product?.name;

export function withQuantity(
  quantities: ReturnFields["quantities"],
  { id, returnableQuantity }: OrderReturnInfoLine,
  quantity: number,
): ReturnFields["quantities"] {
  const { [id]: _old, ...others } = quantities;
  // Without rounding, 2.3 - 1 would be 1.2999999999999998.
  const allowed = Math.min(Math.max(0, Number(quantity.toFixed(3))), returnableQuantity);
  return allowed > 0 ? { ...others, [id]: allowed } : others;
}

export function returnProblem(lines: readonly ReturnedLine[], refundAmount: number): string | null {
  if (lines.length === 0) return "حداقل یک قلم برای مرجوعی انتخاب کنید";
  if (refundAmount < 0) return "مبلغ مرجوعی نامعتبر است";
  const tooMany = lines.find(({ item, quantity }) => quantity > item.returnableQuantity);
  return tooMany
    ? `تعداد مرجوعی برای "${productNameOf(tooMany.item) ?? "محصول"}" بیشتر از حد مجاز است`
    : null;
}
