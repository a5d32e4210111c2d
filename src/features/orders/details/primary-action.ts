import type { PermissionKey } from "@/domain/access/permission-records";
import { DEPOSIT_LABELS } from "@/domain/orders/deposit-labels";
import { INSTALLMENT_SALE_LABELS } from "@/domain/orders/installment";
import { OPEN_BALANCE_LABELS } from "@/domain/orders/open-balance";
import type { OrderDetail } from "@/domain/orders/records";
import {
  type OrderStatus,
  orderStatusTransitions,
  type ReturnStatus,
  returnStatusTransitions,
} from "@/domain/orders/status";
import type { OrderPosition } from "./order-position";

type ActingView = Pick<
  OrderPosition,
  "pendingReceipt" | "isRestInReview" | "owed" | "state" | "isDepositOrder" | "isHeld" | "remainingAmount"
> & {
  order: Pick<OrderDetail, "status" | "salesInvoiceId">;
  formatPrice: (amount?: number) => string;
  may: (...keys: PermissionKey[]) => boolean;
};

const RIGHTS: Partial<Record<OrderStatus, PermissionKey[]>> = {
  CANCELLED: ["orders.cancel"],
  SHIPPED: ["orders.shipping", "orders.process"],
  COMPLETED: ["orders.shipping", "orders.process"],
};

/** The statuses to which this user may change the order. */
export function allowedMoves({
  order,
  state,
  owed,
  isHeld,
  may,
}: Pick<ActingView, "order" | "state" | "owed" | "isHeld" | "may">) {
  return (orderStatusTransitions[order.status] ?? []).filter(
    (status) =>
      // A paid order that is held for pickup needs an invoice, which a mere change of status would not issue.
      (status === "CANCELLED" || owed || !isHeld) &&
      may(...(RIGHTS[status] ?? ["orders.process" as const])) &&
      // Cancelling an order that awaits approval of its installments also rejects the buyer's request for them.
      (status !== "CANCELLED" || state !== "AWAITING_APPROVAL" || may("installments.manage")),
  );
}

export const isRefusal = (status: ReturnStatus) => status === "CANCELLED" || status === "DECLINED";

/**
 * The next statuses of a return. If its order is cancelled, the products are already back in stock and the money is
 * settled separately, so the return can only be cancelled or declined.
 */
export const returnMoves = (order: Pick<OrderDetail, "status">, status: ReturnStatus) =>
  (returnStatusTransitions[status] ?? []).filter((next) => order.status !== "CANCELLED" || isRefusal(next));

export const SETTLE_FIRST = "ابتدا مانده سفارش را تسویه کنید";

export type PrimaryStep =
  "review-receipt" | "collect" | "approve-installments" | "confirm" | "hand-over" | "ship" | "complete";

/** The next step for the main button of the order screen, or null if there is none for this user. */
export function choosePrimaryAction(view: ActingView): { step: PrimaryStep; label: string } | null {
  const { order, pendingReceipt, owed, state, isDepositOrder, remainingAmount, formatPrice, may } = view;
  const { status } = order;
  const isOpenCredit = status === "COMPLETED" && owed && state === "NONE" && Boolean(order.salesInvoiceId);
  if (status === "DRAFT" || status === "CANCELLED" || (status === "COMPLETED" && !isOpenCredit)) return null;

  if (pendingReceipt && may("payments.review_receipts"))
    return { step: "review-receipt", label: `بررسی رسید ${formatPrice(pendingReceipt.amount)}` };
  if (state === "AWAITING_APPROVAL") {
    return may("installments.manage")
      ? { step: "approve-installments", label: INSTALLMENT_SALE_LABELS.approve }
      : null;
  }
  if (owed && may("payments.record")) {
    // If the money were collected here as well, it would count twice once the receipts are accepted.
    if (view.isRestInReview) return null;
    const label = isOpenCredit || isDepositOrder ? DEPOSIT_LABELS.collectRemaining : "دریافت وجه";
    return { step: "collect", label: `${label} ${formatPrice(remainingAmount)}` };
  }
  if (status === "PENDING" && !owed && may("orders.process"))
    return { step: "confirm", label: "تایید سفارش" };
  if (view.isHeld) {
    return !owed && may("orders.create") && may("payments.record")
      ? { step: "hand-over", label: OPEN_BALANCE_LABELS.complete }
      : null;
  }
  if (!may("orders.shipping", "orders.process")) return null;
  if (status === "CONFIRMED") return { step: "ship", label: "ثبت ارسال" };
  return status === "SHIPPED" && !owed ? { step: "complete", label: "تکمیل سفارش" } : null;
}
