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

/** Where an order stands: what was paid of it, what is owed, and in which way it is being paid. */
export function orderPosition(order: OrderDetail, now?: Date) {
  // What cannot be read is no number: it is shown as unknown, and asks for nothing.
  const total = order.total ?? Number.NaN;
  const settlement = settlementOf(total, paymentsOf(order));
  const { paidAmount, remainingAmount, isSettled, isOverpaid } = settlement;
  const { owed, ...installment } = orderInstallmentStatus(order, {
    // Money that was paid on top does not hold an order up.
    isSettled: isSettled || isOverpaid,
    remaining: remainingAmount,
  });
  // The service knows what has come back: what it calls paid or refunded asks for no money, whatever the payments
  // come to.
  const isClosed = order.paymentStatus === "PAID" || order.paymentStatus === "REFUNDED";
  const isOwed = owed && !isClosed && order.status !== "CANCELLED";
  const isInPerson = isInPersonOrder(order);
  const isDepositOrder =
    installment.state === "NONE" &&
    (order.status === "PENDING" || order.status === "CONFIRMED") &&
    isInPerson &&
    // A recipient without an address waits for a parcel, on account.
    (order.depositDueDate !== null || order.shipments.length === 0) &&
    paidAmount > 0 &&
    isOwed;
  const pendingReceipts = order.paymentReceipts?.filter(({ status }) => status === "PENDING_REVIEW") ?? [];
  return {
    total,
    ...settlement,
    isClosed,
    isCovered: !Number.isNaN(total) && (isSettled || isOverpaid),
    ...installment,
    owed: isOwed,
    isTaxInPrices: isTaxInPrices(order),
    isInPerson,
    isDepositOrder,
    /** Its goods are kept for the buyer. Handing them over issues the invoice and takes them out of stock. */
    isHeld:
      installment.state === "NONE" &&
      order.status === "CONFIRMED" &&
      isInPerson &&
      order.depositDueDate !== null,
    depositOverdue: isDepositOrder && isDepositOverdue(order.depositDueDate, now),
    depositHoldings: orderDepositHoldings(order.payments),
    pendingReceipt: pendingReceipts[0] ?? null,
    /** The customer has sent receipts for all that is owed, and they wait to be checked. */
    isRestInReview: isOwed && (sumOf(pendingReceipts.map(({ amount }) => amount)) ?? 0) >= remainingAmount,
  };
}

/** Whether the settlement would be complete with this payment too. */
export function settlementWith(order: OrderDetail, amount: number) {
  const payments = [...paymentsOf(order), { amount, direction: "IN", status: "SUCCEEDED" }];
  return settlementOf(order.total ?? Number.NaN, payments);
}

/** What was refunded for returned goods is not owed again. */
const paymentsOf = (order: OrderDetail) =>
  settledPayments(order.payments).filter(
    ({ direction, saleReturnId }) => direction !== "OUT" || saleReturnId === null,
  );

const settlementOf = (total: number, payments: readonly SettlementPayment[]) =>
  calculatePaymentSettlement(Number.isNaN(total) ? sumPaymentAmounts(payments) : total, payments);

/** Whether the rows above the total come to it without the tax. */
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
