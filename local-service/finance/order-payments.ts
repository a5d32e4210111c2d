import type { TreasuryVoucher } from "@/domain/accounting/document-records";
import { settle } from "../orders/create";
import { ordersOf, type Payment } from "../orders/records";
import { olderSalesOf } from "../sample/older-sales";
import type { Place } from "../shop";
import { booksOf } from "./records";
import { markBooked } from "./sample-sales";

const METHOD_IDS: Record<string, number> = { CASH: 1, CARD_TERMINAL: 2 };
const BY_BANK = 3;

/**
 * Adds a payment to each order that the voucher has paid, in full or in part, so that the customer is not asked for the
 * money again. For a reversed voucher, `direction` is "OUT": the orders get a refund instead and count as unpaid.
 */
export function payOrders(place: Place, voucher: TreasuryVoucher, direction: Payment["direction"]) {
  const orders = [...ordersOf(place), ...olderSalesOf(place)];
  for (const { id, amount } of voucher.allocations ?? []) {
    const item = booksOf(place).openItems.find((one) => id === `${voucher.id}-${one.id}`);
    const order = orders.find((one) => item?.documentId === `order-${one.id}`);
    if (!order) continue;
    order.payments.push({
      id: order.id * 100 + order.payments.length,
      paymentMethodId: METHOD_IDS[voucher.lines[0].method] ?? BY_BANK,
      amount: Number(amount),
      createdAt: new Date().toISOString(),
      status: "SUCCEEDED",
      direction,
      type: "SALE",
    });
    markBooked(order);
    if (direction === "IN") settle(order);
    else Object.assign(order, { paymentStatus: "PENDING", paidAt: null });
  }
}
