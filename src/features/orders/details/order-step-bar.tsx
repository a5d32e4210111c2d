import { OPEN_BALANCE_LABELS } from "@/domain/orders/open-balance";
import type { OrderStatus } from "@/domain/orders/status";
import { faNumber } from "@/domain/text/fa-number";
import { OrderActionBar } from "@/ui/order-action-bar";
import { SETTLE_FIRST } from "./primary-action";
import type { OrderView } from "./use-order-view";
import type { OrderWork } from "./use-order-work";

const FINAL_LABELS: Partial<Record<OrderStatus, string>> = {
  DRAFT: "پیش‌نویس در انتظار پرداخت مشتری است",
  COMPLETED: "این سفارش تکمیل شده است",
  CANCELLED: "این سفارش لغو شده است",
};

/** The text for users without a next step: the order's final state, what it is waiting for, or who has to continue. */
function reasonToWait({ order, isRestInReview, state, owed, isHeld, may }: OrderView) {
  if (isRestInReview && !may("payments.review_receipts"))
    return "رسید پرداخت مشتری منتظر بررسی همکاری است که دسترسی آن را دارد";
  const final = FINAL_LABELS[order.status];
  if (final) return final;
  if (state === "AWAITING_APPROVAL") return undefined;
  if (owed) return SETTLE_FIRST;
  if (isHeld) return OPEN_BALANCE_LABELS.readyForPickup;
  return may("orders.process")
    ? undefined
    : "گام بعدی این سفارش با همکاری است که دسترسی «پیشبرد سفارش‌ها» دارد";
}

type OrderStepBarProps = { work: OrderWork; onMeasure: (height: number) => void };

export function OrderStepBar({ work, onMeasure }: OrderStepBarProps) {
  const { view, primary, status, payment, collection } = work;
  const { order, total, formatPrice } = view;
  const count = faNumber(order.items.length);
  return (
    <OrderActionBar
      label={primary?.label}
      metaLine={`${count} قلم · مبلغ کل ${formatPrice(total)}`}
      terminalLabel={reasonToWait(view)}
      onPress={primary?.run}
      // The button is also blocked while a payment is being recorded, because its amount does not reflect it yet.
      isSaving={status.isSaving || payment.isSaving || collection.isStarting}
      isSuccess={status.isSuccess}
      onMeasure={onMeasure}
    />
  );
}
