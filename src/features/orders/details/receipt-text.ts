import { formatJalali } from "@/domain/dates/format-jalali";
import { DEPOSIT_LABELS } from "@/domain/orders/deposit";
import { formatOrderNumber } from "@/domain/orders/order-number";
import type { OrderDetail } from "@/domain/orders/records";
import { orderStatusLabels, paymentStatusLabels, statusLabel } from "@/domain/orders/status";
import { faNumber } from "@/domain/text/fa-number";
import { amountInWords } from "@/domain/text/words";
import { orderDateTime } from "../order-dates";
import type { OrderView } from "./use-order-view";

type ReceiptView = Pick<
  OrderView,
  "order" | "total" | "paidAmount" | "remainingAmount" | "owed" | "formatPrice"
>;

export const statusLine = ({ status, paymentStatus = "PENDING" }: OrderDetail) =>
  `${statusLabel(orderStatusLabels, status)} · ${statusLabel(paymentStatusLabels, paymentStatus)}`;

/** The order's receipt as a message, for phones that cannot send its picture. */
export function receiptText(view: ReceiptView, currencyLabel: string): string {
  const { order, total, paidAmount, remainingAmount, owed, formatPrice } = view;
  const words = amountInWords(total, currencyLabel);
  const dueDate = owed && formatJalali(order.depositDueDate);
  const shipment = order.shipments[0];
  const provider = shipment?.trackingProvider ? ` (${shipment.trackingProvider})` : "";
  return [
    `رسید سفارش ${formatOrderNumber(order.orderNumber, "fa")}`,
    `تاریخ: ${orderDateTime(order.createdAt)}`,
    `وضعیت: ${statusLine(order)}`,
    "",
    ...order.items.map(({ variant, quantity, unitPrice, subtotal }) => {
      const count = `${faNumber(quantity)} × ${formatPrice(unitPrice)}`;
      return `• ${variant?.product?.name || "محصول"} (${count}) = ${formatPrice(subtotal)}`;
    }),
    "",
    `مبلغ کل: ${formatPrice(total)}`,
    ...(words ? [`(${words})`] : []),
    ...(paidAmount > 0 ? [`پرداخت‌شده: ${formatPrice(paidAmount)}`] : []),
    ...(owed ? [`مانده: ${formatPrice(remainingAmount)}`] : []),
    ...(dueDate ? [`${DEPOSIT_LABELS.dueDate}: ${dueDate}`] : []),
    ...(shipment?.trackingCode ? ["", `کد رهگیری: ${shipment.trackingCode}${provider}`] : []),
  ].join("\n");
}
