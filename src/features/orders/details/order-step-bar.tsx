import { OPEN_BALANCE_LABELS } from "@/domain/orders/open-balance";
import type { OrderStatus } from "@/domain/orders/status";
import { faNumber } from "@/domain/text/fa-number";
import { OrderActionBar } from "@/ui/order-action-bar";
import { SETTLE_FIRST } from "./primary-action";
import type { OrderWork } from "./use-order-work";

const FINAL_LABELS: Partial<Record<OrderStatus, string>> = {
  DRAFT: "پیش‌نویس در انتظار پرداخت مشتری است",
  COMPLETED: "این سفارش تکمیل شده است",
  CANCELLED: "این سفارش لغو شده است",
};

type OrderStepBarProps = { work: OrderWork; onMeasure: (height: number) => void };

export function OrderStepBar({ work, onMeasure }: OrderStepBarProps) {
  const { view, primary, status, payment } = work;
  const { order, total, owed, state, isHeld, formatPrice } = view;
  const count = faNumber(order.items.length);
  const ready = isHeld ? OPEN_BALANCE_LABELS.readyForPickup : undefined;
  return (
    <OrderActionBar
      label={primary?.label}
      metaLine={`${count} قلم · مبلغ کل ${formatPrice(total)}`}
      terminalLabel={FINAL_LABELS[order.status] ?? (owed && state === "NONE" ? SETTLE_FIRST : ready)}
      onPress={primary?.run}
      // Until a payment is recorded nobody knows what is left to pay.
      isSaving={status.isSaving || payment.isSaving}
      isSuccess={status.isSuccess}
      onMeasure={onMeasure}
    />
  );
}
