/*
 * Turns an order into the list of steps that a timeline draws, in display order. A missing order
 * gives an empty list, a cancelled one gives placement and cancellation, and other orders give
 * five steps. The two settlement flags have separate jobs: `isSettled` only lets the payment step
 * show a date, while `settledForFulfilment` decides whether that step is done and whether
 * confirmation may come next.
 */
import type { OrderDetail } from "@/domain/orders/records";
import { orderDate, orderDateTime } from "../order-dates";

export type OrderTimelineNode = {
  key: "placed" | "paid" | "confirmed" | "shipped" | "completed" | "cancelled";
  label: string;
  timestamp?: string;
  state: "done" | "current" | "upcoming" | "cancelled";
};

type TimelineOrder = Pick<
  OrderDetail,
  "status" | "createdAt" | "updatedAt" | "paidAt" | "installmentApprovedAt"
> & { shipments: readonly { shippedAt: string | null }[] };

/** The steps of an order. The state of each is determined separately, so two of them can be "current". */
export function buildOrderTimelineNodes(
  order: TimelineOrder | null | undefined,
  isSettled: boolean,
  settledForFulfilment: boolean,
): OrderTimelineNode[] {
  if (!order) return [];
  const { status, installmentApprovedAt } = order;
  const placed: OrderTimelineNode = {
    key: "placed",
    label: status === "DRAFT" ? "ایجاد پیش‌نویس" : "ثبت سفارش",
    timestamp: orderDateTime(order.createdAt),
    state: "done",
  };
  if (status === "CANCELLED") return [placed, { key: "cancelled", label: "لغو سفارش", state: "cancelled" }];

  // Each flag includes the later statuses, so these lines must keep their order. A completed order
  // also counts as shipped and confirmed, and a shipped one as confirmed.
  const isCompleted = status === "COMPLETED";
  const isShipped = isCompleted || status === "SHIPPED";
  const isConfirmed = isShipped || status === "CONFIRMED";
  // Done wins over next. A confirmed order that is not settled for fulfilment has both "paid" and
  // "shipped" as current, with "confirmed" done between them.
  const stateOf = (isDone: boolean, isNext: boolean) => (isDone ? "done" : isNext ? "current" : "upcoming");
  return [
    placed,
    {
      key: "paid",
      label: installmentApprovedAt ? "تأیید قرارداد اقساطی" : "تسویه پرداخت",
      timestamp:
        installmentApprovedAt || isSettled ? orderDate(installmentApprovedAt ?? order.paidAt) : undefined,
      state: stateOf(settledForFulfilment, true),
    },
    { key: "confirmed", label: "تایید سفارش", state: stateOf(isConfirmed, settledForFulfilment) },
    {
      key: "shipped",
      label: "ارسال",
      timestamp: isShipped ? orderDate(order.shipments[0]?.shippedAt) : undefined,
      state: stateOf(isShipped, status === "CONFIRMED"),
    },
    {
      key: "completed",
      label: "تکمیل سفارش",
      timestamp: isCompleted ? orderDate(order.updatedAt) : undefined,
      state: stateOf(isCompleted, status === "SHIPPED"),
    },
  ];
}
