/*
 * Turns an order into a flat list of labelled rows for display. The rows are first written as a
 * table in which a value may be missing; small helpers supply the longer texts, and a last step
 * drops the rows that stayed empty. Amounts pass through the formatter given by the caller, so the
 * currency is not handled here.
 */
import type { MoneyValue } from "@/domain/accounting/records";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { formatJalali } from "@/domain/dates/format-jalali";
import {
  addressText,
  dayInstant,
  FULFILMENT_LABELS,
  INVOICE_TIMING_LABELS,
  isPositive,
} from "@/domain/orders/online-order";
import type { OnlineOrderDetail } from "@/domain/orders/online-order-records";
import { faNumber } from "@/domain/text/fa-number";
import { isolateLtr } from "@/domain/text/persian";

/** Formats an amount in the order's currency. */
export type OrderMoney = (amount: MoneyValue) => string;

/**
 * The falsy members allow parts written as `condition && text`; both `joinedByDots` and
 * `orderFacts` leave them out.
 */
type Words = string | null | undefined | false;

/**
 * "a", null and "b" give "a · b". If nothing is left the result is an empty string, which in turn
 * drops the row in `orderFacts`.
 */
export const joinedByDots = (...parts: Words[]) => parts.filter(Boolean).join(" · ");

export const dayText = (day: string | null | undefined) => formatJalali(dayInstant(day));

/** The facts about an order as a whole, as labelled rows. Facts without a value are left out or shown as "—". */
export function orderFacts(order: OnlineOrderDetail, money: OrderMoney) {
  const { party, buyer, fulfilment, invoice, advancesHeld } = order;
  // The rows appear in this order. `||` also skips an empty name, so the party's name gives way to
  // the buyer's and then to "—".
  const facts: [label: string, value: Words, isCode?: boolean][] = [
    ["مشتری", party?.displayName || buyer?.name || "—"],
    ["موبایل", party?.mobile || buyer?.phone, true],
    ["تاریخ سفارش", dayText(order.orderDate) || "—"],
    [
      "ارسال",
      joinedByDots(
        FULFILMENT_LABELS[fulfilment as keyof typeof FULFILMENT_LABELS] ?? fulfilment,
        order.shippingMethod?.name,
      ),
    ],
    ["روش پرداخت", joinedByDots(order.paymentMethod?.name || "—", order.cashOnDelivery && "پرداخت در محل")],
    ["صدور فاکتور", INVOICE_TIMING_LABELS[order.invoiceTiming] ?? order.invoiceTiming],
    ["نشانی تحویل", deliveryAddress(order)],
    ["توضیحات مشتری", order.customerNote],
    ["یادداشت داخلی", order.document?.note],
    ["فاکتور", invoice && invoiceText(invoice, money)],
    ["پول نگه‌داشتهٔ سفارش", isPositive(advancesHeld) && money(advancesHeld)],
    ["علت لغو", order.cancelReason],
    ["پیگیری پرداخت ناتمام", followUpText(order)],
  ];
  // An empty array adds nothing to the result, so a row without a value disappears, while "—"
  // counts as a value and keeps its row.
  return facts.flatMap(([label, value, isCode]) => (value ? { label, value, isCode } : []));
}

function deliveryAddress({ shippingAddress }: OnlineOrderDetail): Words {
  if (!shippingAddress) return null;
  const { recipientName, phone } = shippingAddress;
  // An address without text still shows "—", so that the recipient and phone are not left standing
  // alone. A phone of only spaces is left out.
  return joinedByDots(
    addressText(shippingAddress) || "—",
    recipientName?.trim(),
    phone?.trim() && isolateLtr(phone),
  );
}

function invoiceText({ number, due }: NonNullable<OnlineOrderDetail["invoice"]>, money: OrderMoney): string {
  // `== null` matches null and undefined but not 0. Number 12 with 500 due gives the numbered
  // name, a dot and the remainder; with nothing due, the name stands alone.
  const name = number == null ? "فاکتور" : `فاکتور ${toPersianNumber(number)}`;
  return joinedByDots(name, isPositive(due) && `مانده ${money(due)}`);
}

function followUpText({ followUp }: OnlineOrderDetail): Words {
  if (!followUp) return null;
  // Recovery is checked before dismissal, so an order that was paid and hidden shows as paid.
  // Otherwise the reminders are counted, and a count of 0 is shown too.
  if (followUp.recoveredAt) return "پس از یادآوری پرداخت شد";
  if (followUp.dismissedAt) return "پنهان‌شده";
  return `${faNumber(followUp.reminderCount)} یادآوری`;
}
