import { calculatePaymentSettlement } from "@/domain/orders/calculator";
import { isDepositOverdue, isInPersonOrder, orderDepositHoldings } from "@/domain/orders/deposit";
import { orderInstallmentStatus } from "@/domain/orders/instalment";
import type { OrderDetail } from "@/domain/orders/records";
import { settledPayments } from "@/domain/orders/status";

export type OrderPosition = ReturnType<typeof orderPosition>;

/** Where an order stands: what was paid of it, what is owed, and in which way it is being paid. */
export function orderPosition(order: OrderDetail, now?: Date) {
  const total = order.total ?? 0;
  const settlement = calculatePaymentSettlement(total, settledPayments(order.payments));
  const { paidAmount, remainingAmount, isSettled, isOverpaid } = settlement;
  const instalment = orderInstallmentStatus(order, {
    // Money that was paid on top does not hold an order up.
    isSettled: isSettled || isOverpaid,
    remaining: remainingAmount,
  });
  const isInPerson = isInPersonOrder(order);
  const isDepositOrder =
    instalment.state === "NONE" &&
    (order.status === "PENDING" || order.status === "CONFIRMED") &&
    isInPerson &&
    paidAmount > 0 &&
    instalment.owed;
  return {
    total,
    ...settlement,
    isCovered: isSettled || isOverpaid,
    ...instalment,
    isInPerson,
    isDepositOrder,
    depositOverdue: isDepositOrder && isDepositOverdue(order.depositDueDate, now),
    depositHoldings: orderDepositHoldings(order.payments),
    pendingReceipt: order.paymentReceipts?.find(({ status }) => status === "PENDING_REVIEW") ?? null,
  };
}

/** Whether the settlement would be complete with this payment too. */
export function settlementWith(order: OrderDetail, amount: number) {
  const payments = [...settledPayments(order.payments), { amount, direction: "IN", status: "SUCCEEDED" }];
  return calculatePaymentSettlement(order.total ?? 0, payments);
}
