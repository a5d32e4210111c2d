import { formatJalaliLabel } from "@/domain/dates/finance-labels";
import { DEPOSIT_LABELS } from "@/domain/orders/deposit-labels";
import { OPEN_BALANCE_LABELS } from "@/domain/orders/open-balance";
import { formatOrderNumber } from "@/domain/orders/order-number";
import type { OrderDetail } from "@/domain/orders/records";
import {
  orderStatusLabels,
  paymentStatusLabels,
  showsPaymentStatus,
  statusLabel,
} from "@/domain/orders/status";
import { faNumber, PLUS } from "@/domain/text/fa-number";
import { amountInWords } from "@/domain/text/words";
import { orderDateTime } from "../order-dates";
import { productCode } from "../product-code";
import type { OrderView } from "./use-order-view";

type ReceiptView = Pick<
  OrderView,
  "order" | "total" | "paidAmount" | "remainingAmount" | "owed" | "isHeld" | "formatPrice" | "isTaxInPrices"
>;

/** The attributes of each variant, such as "سفید، M", by variant id. */
type Attributes = Record<number, string | undefined>;

export const statusLine = ({ status, paymentStatus = "PENDING" }: OrderDetail) =>
  [
    statusLabel(orderStatusLabels, status),
    ...(showsPaymentStatus(status, paymentStatus) ? [statusLabel(paymentStatusLabels, paymentStatus)] : []),
  ].join(" · ");

/** Adds the codes to items with the same name, such as a red and a green pot, which could look like a double charge. */
export function receiptItems({ items }: Pick<OrderDetail, "items">, attributes: Attributes) {
  const named = items.map((item) => ({ ...item, name: item.variant?.product?.name || "محصول" }));
  return named.map((item) => {
    const kind = item.variant ? attributes[item.variant.id] : undefined;
    const hasNamesake = named.some((other) => other !== item && other.name === item.name);
    return { ...item, kind: hasNamesake ? productCode(item.variant, kind) : kind };
  });
}

/** The rows between the subtotal and the total: discount, shipping, tax and adjustments, without those that are 0. */
export function receiptSteps(view: Pick<ReceiptView, "order" | "isTaxInPrices" | "formatPrice">) {
  const { order, isTaxInPrices, formatPrice } = view;
  const { discountTotal = 0, shippingCost = 0, taxAmount = 0, adjustments } = order;
  const added = (amount: number, sign = "") => ({ amount, value: sign + formatPrice(amount), isOff: false });
  const taken = (amount: number) => ({ amount, value: formatPrice(-amount), isOff: true });
  return [
    { key: "discount", label: "تخفیف", ...taken(discountTotal) },
    { key: "shipping", label: "هزینه ارسال", ...added(shippingCost) },
    { key: "tax", label: "مالیات", ...added(isTaxInPrices ? 0 : taxAmount) },
    ...adjustments.map(({ id, name, amount, direction }) => ({
      key: id,
      label: name,
      ...(direction === "DEDUCTION" ? taken(amount) : added(amount, PLUS)),
    })),
  ].filter(({ amount }) => amount > 0);
}

/**
 * Returns the day by which the rest must be paid, or the paid products picked up, with its label. Returns null if there
 * is no such day. The day is the date in Iran, whatever the phone's time zone.
 */
export function receiptDueDate({ order, owed, isHeld }: Pick<ReceiptView, "order" | "owed" | "isHeld">) {
  const day = (owed || isHeld) && formatJalaliLabel(order.depositDueDate);
  return day ? { label: owed ? DEPOSIT_LABELS.dueDate : OPEN_BALANCE_LABELS.dueDate, day } : null;
}

/** The order's receipt as a text message, for when it cannot be shared as a picture. */
export function receiptText(
  view: ReceiptView,
  attributes: Attributes,
  currencyLabel: string,
  shopName = "",
): string {
  const { order, total, paidAmount, remainingAmount, owed, isTaxInPrices, formatPrice } = view;
  const words = amountInWords(total, currencyLabel);
  const due = receiptDueDate(view);
  const shipment = order.shipments[0];
  const provider = shipment?.trackingProvider ? ` (${shipment.trackingProvider})` : "";
  return [
    ...(shopName.trim() ? [shopName.trim()] : []),
    `رسید سفارش ${formatOrderNumber(order.orderNumber, "fa")}`,
    `تاریخ: ${orderDateTime(order.createdAt)}`,
    `وضعیت: ${statusLine(order)}`,
    "",
    ...receiptItems(order, attributes).map(({ name, kind, quantity, unitPrice, subtotal }) => {
      const count = `${faNumber(quantity)} × ${formatPrice(unitPrice)}`;
      // If the name is in Latin letters, the right-to-left marks around it keep the line, quantity and price in order.
      return `\u200f• ${kind ? `${name}، ${kind}` : name}\u200f (${count}) = ${formatPrice(subtotal)}`;
    }),
    "",
    `جمع اقلام: ${formatPrice(order.subtotal)}`,
    ...receiptSteps(view).map(({ label, value }) => `${label}: ${value}`),
    `مبلغ کل: ${formatPrice(total)}`,
    ...(words ? [`(${words})`] : []),
    ...(isTaxInPrices ? [`شامل ${formatPrice(order.taxAmount)} مالیات`] : []),
    ...(paidAmount > 0 ? [`پرداخت‌شده: ${formatPrice(paidAmount)}`] : []),
    ...(owed ? [`مانده: ${formatPrice(remainingAmount)}`] : []),
    ...(due ? [`${due.label}: ${due.day}`] : []),
    ...(shipment?.trackingCode ? ["", `کد رهگیری: ${shipment.trackingCode}${provider}`] : []),
  ].join("\n");
}
