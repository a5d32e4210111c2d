import CircleCheck from "lucide-react-native/icons/circle-check";
import CircleX from "lucide-react-native/icons/circle-x";
import Clock from "lucide-react-native/icons/clock";
import CornerDownLeft from "lucide-react-native/icons/corner-down-left";
import Flag from "lucide-react-native/icons/flag";
import Package from "lucide-react-native/icons/package";
import Receipt from "lucide-react-native/icons/receipt";
import Share2 from "lucide-react-native/icons/share-2";
import { type OrderStatus, orderStatusLabels } from "@/domain/orders/status";
import { withSelection } from "@/ui/haptic";
import type { IconComponent } from "@/ui/icon";
import { ActionRows } from "@/ui/sheet/action-rows";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { SETTLE_FIRST } from "./primary-action";

const STATUS_ICONS: Record<OrderStatus, IconComponent> = {
  DRAFT: Receipt,
  PENDING: Clock,
  CONFIRMED: CircleCheck,
  SHIPPED: Package,
  COMPLETED: Flag,
  CANCELLED: CircleX,
};
const NEEDS_SETTLEMENT: readonly OrderStatus[] = ["CONFIRMED", "SHIPPED", "COMPLETED"];

type OrderActionsSheetProps = {
  isOpen: boolean;
  onOpenChange: (isOpen: boolean) => void;
  transitions: readonly OrderStatus[];
  /** The order is paid, or its installment contract is approved, so it can be confirmed, shipped and completed. */
  isSettled: boolean;
  /** The order may be shipped before it is paid. */
  isSendable: boolean;
  onSelect: (status: OrderStatus) => void;
  returnEligible: boolean;
  /** Some of the order's products were returned. */
  hasReturned: boolean;
  onReturn: () => void;
  onShare: () => void;
  onCreateInvoice?: () => void;
  isCreatingInvoice?: boolean;
};

/** Lists the status changes and other actions for an order. The callbacks must close the sheet; a tap does not. */
export function OrderActionsSheet(props: OrderActionsSheetProps) {
  const { isOpen, onOpenChange, transitions, isSettled, isSendable, isCreatingInvoice = false } = props;
  return (
    <AppSheet isOpen={isOpen} onClose={() => onOpenChange(false)} title="عملیات سفارش">
      <ActionRows
        rows={[
          ...transitions.map((status) => {
            const isFree = isSettled || (isSendable && status === "SHIPPED");
            const isLocked = !isFree && NEEDS_SETTLEMENT.includes(status);
            return {
              icon: STATUS_ICONS[status],
              label: orderStatusLabels[status],
              destructive: status === "CANCELLED",
              disabled: isLocked,
              hint: isLocked ? SETTLE_FIRST : undefined,
              onPress: withSelection(() => props.onSelect(status)),
            };
          }),
          props.returnEligible && {
            icon: CornerDownLeft,
            label: "ثبت مرجوعی",
            onPress: withSelection(props.onReturn),
          },
          props.onCreateInvoice && {
            icon: Receipt,
            label: "صدور فاکتور",
            disabled: isCreatingInvoice,
            hint: isCreatingInvoice
              ? "در حال ساخت پیش‌نویس فاکتور…"
              : props.hasReturned
                ? "بخشی از کالا برگشته است؛ تعداد آن را در پیش‌نویس کم کنید"
                : undefined,
            onPress: withSelection(props.onCreateInvoice),
          },
          { icon: Share2, label: "اشتراک‌گذاری رسید", onPress: withSelection(props.onShare) },
        ]}
      />
    </AppSheet>
  );
}
