import { sumOf } from "@/domain/money/reckon";
import {
  calculatePaymentSettlement,
  type SettlementPayment,
  sumPaymentAmounts,
} from "@/domain/orders/calculator";
import { isDepositOverdue, isInPersonOrder, orderDepositHoldings } from "@/domain/orders/deposit";
import { orderInstallmentStatus } from "@/domain/orders/installment";
import type { OrderDetail } from "@/domain/orders/records";
import { settledPayments } from "@/domain/orders/status";

export type OrderPosition = ReturnType<typeof orderPosition>;

/** Where an order stands: what was paid, what is still owed, and whether it has a deposit or installments. */
export function orderPosition(order: OrderDetail, now?: Date) {
  // An unreadable total becomes NaN, so that it is shown as unknown and nothing counts as owed.
  const total = order.total ?? Number.NaN;
  const settlement = settlementOf(total, paymentsOf(order));
  const { paidAmount, remainingAmount, isSettled, isOverpaid } = settlement;
  const { owed, ...installment } = orderInstallmentStatus(order, {
    // `isSettled` is false for an overpaid order, but such an order can be fulfilled, too.
    isSettled: isSettled || isOverpaid,
    remaining: remainingAmount,
  });
  // The payment status from the service takes returned products into account. If the status is "PAID" or "REFUNDED",
  // nothing is owed, whatever the payments add up to.
  const isPaymentClosed = order.paymentStatus === "PAID" || order.paymentStatus === "REFUNDED";
  const isOwed = owed && !isPaymentClosed && order.status !== "CANCELLED";
  const isInPerson = isInPersonOrder(order);
  const isDepositOrder =
    installment.state === "NONE" &&
    (order.status === "PENDING" || order.status === "CONFIRMED") &&
    isInPerson &&
    // `isInPerson` is also true if there is a shipment without an address. Such an order is not a deposit order if it
    // has no due date: it was sold on credit and still has to be shipped.
    (order.depositDueDate !== null || order.shipments.length === 0) &&
    paidAmount > 0 &&
    isOwed;
  const pendingReceipts = order.paymentReceipts?.filter(({ status }) => status === "PENDING_REVIEW") ?? [];
  const pendingAmount = sumOf(pendingReceipts.map(({ amount }) => amount)) ?? Number.NaN;
  return {
    total,
    ...settlement,
    isPaymentClosed,
    ...installment,
    owed: isOwed,
    isTaxInPrices: isTaxInPrices(order),
    isInPerson,
    isDepositOrder,
    /** The products are reserved for the buyer. Handing them over issues the invoice and reduces the stock. */
    isHeld:
      installment.state === "NONE" &&
      order.status === "CONFIRMED" &&
      isInPerson &&
      order.depositDueDate !== null,
    depositOverdue: isDepositOrder && isDepositOverdue(order.depositDueDate, now),
    depositHoldings: orderDepositHoldings(order.payments),
    pendingReceipt: pendingReceipts[0] ?? null,
    /** The sum of all receipts that staff have not reviewed yet. NaN if an amount is missing. */
    pendingAmount,
    /** The customer has sent receipts that cover everything still owed, and staff have not reviewed them yet. */
    isRestInReview: isOwed && pendingAmount >= remainingAmount,
  };
}

/** The order's settlement as it would be with one more payment of this amount. */
export function settlementWith(order: OrderDetail, amount: number) {
  const payments = [...paymentsOf(order), { amount, direction: "IN", status: "SUCCEEDED" }];
  return settlementOf(order.total ?? Number.NaN, payments);
}

/** The successful payments and refunds, except refunds for returned products, which do not increase the debt. */
const paymentsOf = (order: OrderDetail) =>
  settledPayments(order.payments).filter(
    ({ direction, saleReturnId }) => direction !== "OUT" || saleReturnId === null,
  );

function settlementOf(total: number, payments: readonly SettlementPayment[]) {
  const isKnown = !Number.isNaN(total);
  const settlement = calculatePaymentSettlement(isKnown ? total : sumPaymentAmounts(payments), payments);
  return { ...settlement, isCovered: isKnown && !settlement.isUnderpaid };
}

/** Whether the prices already include the tax, so that the other amounts add up to the total without adding the tax. */
function isTaxInPrices({
  total = 0,
  subtotal = 0,
  discountTotal = 0,
  shippingCost = 0,
  ...order
}: OrderDetail) {
  const { taxAmount = 0, adjustments } = order;
  const net = adjustments.reduce(
    (sum, { direction, amount }) => sum + (direction === "DEDUCTION" ? -amount : amount),
    subtotal - discountTotal + shippingCost,
  );
  return taxAmount > 0 && Math.abs(total - net) < taxAmount / 2;
}
