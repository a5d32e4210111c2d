// Lists of options, such as the filters of the order list, show the entries in the sequence given here.

export const orderStatusLabels = {
  DRAFT: "پیش‌نویس",
  PENDING: "در انتظار",
  CONFIRMED: "تایید شده",
  SHIPPED: "ارسال شده",
  COMPLETED: "تکمیل شده",
  CANCELLED: "لغو شده",
} as const;

export const paymentStatusLabels = {
  PENDING: "در انتظار پرداخت",
  PAID: "پرداخت شده",
  FAILED: "ناموفق",
  REFUNDED: "بازگشت وجه",
} as const;

export const returnStatusLabels = {
  REQUESTED: "درخواست مرجوعی",
  IN_PROGRESS: "در حال بررسی",
  INSPECTION_COMPLETE: "بازرسی تکمیل شد",
  RETURNED: "مرجوعی انجام شد",
  CANCELLED: "لغو شد",
  DECLINED: "رد شد",
} as const;

export const orderChannelLabels = { in_person: "حضوری", online: "آنلاین" } as const;

export const paymentReceiptStatusLabels = {
  PENDING_REVIEW: "در انتظار بررسی",
  ACCEPTED: "تایید شده",
  REJECTED: "رد شده",
} as const;

/** Returns the label of a code, the code itself if this app version has no label for it, or "—" if it is empty. */
export const statusLabel = (labels: Readonly<Partial<Record<string, string>>>, code?: string | null) =>
  (code && (labels[code] ?? code)) || "—";

export type OrderStatus = keyof typeof orderStatusLabels;
export type OrderPaymentStatus = keyof typeof paymentStatusLabels;
export type ReturnStatus = keyof typeof returnStatusLabels;
export type OrderChannel = keyof typeof orderChannelLabels;
export type PaymentReceiptStatus = keyof typeof paymentReceiptStatusLabels;

/** A cancelled order does not show "payment pending", because no payment is expected any more. */
export const showsPaymentStatus = (status: OrderStatus, payment: OrderPaymentStatus = "PENDING") =>
  status !== "CANCELLED" || payment !== "PENDING";

/** An order may skip a status, but never returns to an earlier one. */
export const orderStatusTransitions: Readonly<Record<OrderStatus, readonly OrderStatus[]>> = {
  DRAFT: [],
  PENDING: ["CONFIRMED", "SHIPPED", "COMPLETED", "CANCELLED"],
  CONFIRMED: ["SHIPPED", "COMPLETED", "CANCELLED"],
  SHIPPED: ["COMPLETED", "CANCELLED"],
  COMPLETED: [],
  CANCELLED: [],
};

export const returnStatusTransitions: Readonly<Record<ReturnStatus, readonly ReturnStatus[]>> = {
  REQUESTED: ["IN_PROGRESS", "DECLINED", "CANCELLED"],
  IN_PROGRESS: ["INSPECTION_COMPLETE", "CANCELLED"],
  INSPECTION_COMPLETE: ["RETURNED"],
  RETURNED: [],
  CANCELLED: [],
  DECLINED: [],
};

export const ORDER_ATTENTION_QUEUES = ["awaiting_acceptance", "to_ship", "to_collect"] as const;
export type OrderAttentionQueue = (typeof ORDER_ATTENTION_QUEUES)[number];

export function isOrderAttentionQueue(value: unknown): value is OrderAttentionQueue {
  return ORDER_ATTENTION_QUEUES.some((queue) => queue === value);
}

/** Returns the payments and refunds that succeeded. Very old ones have no status, and count as succeeded. */
export function settledPayments<P extends { status?: string | null }>(
  payments: readonly P[] | null | undefined,
): P[] {
  return (payments ?? []).filter(({ status }) => (status ?? "SUCCEEDED") === "SUCCEEDED");
}
