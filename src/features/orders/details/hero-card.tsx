import CalendarDays from "lucide-react-native/icons/calendar-days";
import CheckCheck from "lucide-react-native/icons/check-check";
import Circle from "lucide-react-native/icons/circle";
import CircleAlert from "lucide-react-native/icons/circle-alert";
import CircleCheck from "lucide-react-native/icons/circle-check";
import CircleX from "lucide-react-native/icons/circle-x";
import Clock from "lucide-react-native/icons/clock";
import Copy from "lucide-react-native/icons/copy";
import HandCoins from "lucide-react-native/icons/hand-coins";
import Hourglass from "lucide-react-native/icons/hourglass";
import Package from "lucide-react-native/icons/package";
import PenLine from "lucide-react-native/icons/pen-line";
import TriangleAlert from "lucide-react-native/icons/triangle-alert";
import Undo2 from "lucide-react-native/icons/undo-2";
import Wallet from "lucide-react-native/icons/wallet";
import { Pressable, View } from "react-native";
import { DEPOSIT_LABELS } from "@/domain/orders/deposit-labels";
import { INSTALLMENT_ORDER_STATE_LABELS, type InstallmentOrderState } from "@/domain/orders/installment";
import { formatOrderNumber, normalizeOrderNumber } from "@/domain/orders/order-number";
import {
  type OrderPaymentStatus,
  type OrderStatus,
  orderStatusLabels,
  paymentStatusLabels,
  showsPaymentStatus,
  statusLabel,
} from "@/domain/orders/status";
import { faNumber } from "@/domain/text/fa-number";
import { Icon, type IconComponent } from "@/ui/icon";
import { type ChipTone, StatusChip } from "@/ui/list/status-chip";
import { SectionCard } from "@/ui/section-card";
import { Text } from "@/ui/text";
import { orderDateTime } from "../order-dates";
import { orderStatusTone, paymentStatusTone } from "../order-status-tone";
import { copyText } from "./copy-text";
import type { OrderView } from "./use-order-view";

const STATUS_ICONS: Record<OrderStatus, IconComponent> = {
  DRAFT: Circle,
  PENDING: Clock,
  CONFIRMED: CircleCheck,
  SHIPPED: Package,
  COMPLETED: CheckCheck,
  CANCELLED: CircleX,
};

type Look = { tone: ChipTone; icon: IconComponent };

const PAYMENT_ICONS: Record<OrderPaymentStatus, IconComponent> = {
  PAID: Wallet,
  PENDING: Clock,
  REFUNDED: Undo2,
  FAILED: CircleAlert,
};

const INSTALLMENT_LOOKS: Record<Exclude<InstallmentOrderState, "NONE">, Look> = {
  APPROVED: { tone: "accent", icon: CalendarDays },
  AWAITING_APPROVAL: { tone: "warning", icon: Hourglass },
  REJECTED: { tone: "muted", icon: CircleX },
};

/** The order's number, date and revision, and the states of the order, its payment, deposit and installments. */
export function HeroCard({ view }: { view: OrderView }) {
  const { order, state } = view;
  const { revisionNo, revisionReason } = order;
  const isRevised = revisionNo > 1;
  return (
    <SectionCard>
      <View className="flex-row-reverse items-center justify-between gap-3">
        <View className="shrink">
          <Text accessibilityRole="header" className="font-num-bold text-[17px]">
            {`سفارش ${formatOrderNumber(order.orderNumber, "fa")}`}
          </Text>
          <Text className="font-num text-[12px] text-muted-foreground">{orderDateTime(order.createdAt)}</Text>
        </View>
        {order.orderNumber ? <CopyButton orderNumber={order.orderNumber} /> : null}
      </View>
      <View className="flex-row-reverse flex-wrap gap-2">
        <StatusChip
          tone={orderStatusTone(order.status)}
          icon={STATUS_ICONS[order.status] ?? Circle}
          label={statusLabel(orderStatusLabels, order.status)}
        />
        {showsPaymentStatus(order.status, order.paymentStatus) ? (
          <PaymentChip status={order.paymentStatus} />
        ) : null}
        {view.isDepositOrder ? <DepositChip isOverdue={view.depositOverdue} /> : null}
        {state === "NONE" ? null : (
          <StatusChip {...INSTALLMENT_LOOKS[state]} label={INSTALLMENT_ORDER_STATE_LABELS[state]} />
        )}
        {isRevised ? (
          <StatusChip tone="muted" icon={PenLine} label={`ویرایش‌شده · نسخهٔ ${faNumber(revisionNo)}`} />
        ) : null}
      </View>
      {isRevised && revisionReason ? (
        <Text maxFontSizeMultiplier={1.3} className="text-[12px] text-muted-foreground">
          {`دلیل ویرایش: ${revisionReason}`}
        </Text>
      ) : null}
    </SectionCard>
  );
}

function PaymentChip({ status = "PENDING" }: { status?: OrderPaymentStatus }) {
  return (
    <StatusChip
      tone={paymentStatusTone(status)}
      icon={PAYMENT_ICONS[status] ?? Circle}
      label={statusLabel(paymentStatusLabels, status)}
    />
  );
}

const DepositChip = ({ isOverdue }: { isOverdue: boolean }) =>
  isOverdue ? (
    <StatusChip tone="warning" icon={TriangleAlert} label={DEPOSIT_LABELS.overdue} />
  ) : (
    <StatusChip tone="accent" icon={HandCoins} label={DEPOSIT_LABELS.deposit} />
  );

function CopyButton({ orderNumber }: { orderNumber: string }) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel="کپی شماره سفارش"
      onPress={() => copyText(normalizeOrderNumber(orderNumber), "شماره سفارش کپی شد")}
      className="-m-2.5 size-10 items-center justify-center active:opacity-60"
    >
      <Icon as={Copy} color="mutedForeground" />
    </Pressable>
  );
}
