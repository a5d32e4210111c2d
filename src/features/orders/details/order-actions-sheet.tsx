import ChevronLeft from "lucide-react-native/icons/chevron-left";
import CircleCheck from "lucide-react-native/icons/circle-check";
import CircleX from "lucide-react-native/icons/circle-x";
import Clock from "lucide-react-native/icons/clock";
import CornerDownLeft from "lucide-react-native/icons/corner-down-left";
import Flag from "lucide-react-native/icons/flag";
import Package from "lucide-react-native/icons/package";
import Receipt from "lucide-react-native/icons/receipt";
import Share2 from "lucide-react-native/icons/share-2";
import { View } from "react-native";
import { type OrderStatus, orderStatusLabels } from "@/domain/orders/status";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { cn } from "@/ui/cn";
import { haptic } from "@/ui/haptic";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";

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
  /** Enough was paid for the order to go on. */
  isSettled: boolean;
  onSelect: (status: OrderStatus) => void;
  returnEligible: boolean;
  onReturn: () => void;
  onShare: () => void;
  onCreateInvoice?: () => void;
  isCreatingInvoice?: boolean;
};

/** All that can be done with an order. Whoever opens it closes it. */
export function OrderActionsSheet(props: OrderActionsSheetProps) {
  const { isOpen, onOpenChange, transitions, isSettled, isCreatingInvoice = false } = props;
  return (
    <AppSheet isOpen={isOpen} onClose={() => onOpenChange(false)} title="عملیات سفارش">
      <View>
        {transitions.map((status) => {
          const isLocked = !isSettled && NEEDS_SETTLEMENT.includes(status);
          return (
            <ActionRow
              key={status}
              icon={STATUS_ICONS[status]}
              label={orderStatusLabels[status]}
              isDestructive={status === "CANCELLED"}
              disabled={isLocked}
              hint={isLocked ? "ابتدا مانده سفارش را تسویه کنید" : undefined}
              onPress={() => props.onSelect(status)}
            />
          );
        })}
        {props.returnEligible ? (
          <ActionRow icon={CornerDownLeft} label="ثبت مرجوعی" onPress={props.onReturn} />
        ) : null}
        {props.onCreateInvoice ? (
          <ActionRow
            icon={Receipt}
            label="صدور فاکتور"
            disabled={isCreatingInvoice}
            hint={isCreatingInvoice ? "در حال ساخت پیش‌نویس فاکتور…" : undefined}
            onPress={props.onCreateInvoice}
          />
        ) : null}
        <ActionRow icon={Share2} label="اشتراک‌گذاری رسید" onPress={props.onShare} />
      </View>
    </AppSheet>
  );
}

type ActionRowProps = {
  icon: IconComponent;
  label: string;
  hint?: string;
  isDestructive?: boolean;
  disabled?: boolean;
  onPress: () => void;
};

function ActionRow({ icon, label, hint, isDestructive = false, disabled = false, onPress }: ActionRowProps) {
  const { colors } = useTheme();
  const tint = isDestructive ? colors.danger : colors.accent;
  return (
    <AnimatedPressable
      accessibilityRole="button"
      accessibilityLabel={label}
      disabled={disabled}
      onPress={() => {
        haptic.selection();
        onPress();
      }}
      className="min-h-14 flex-row-reverse items-center gap-3 py-2"
      style={disabled && { opacity: 0.5 }}
    >
      <View
        className="size-10 items-center justify-center rounded-xl"
        style={{ backgroundColor: `${tint}18` }}
      >
        <Icon as={icon} color={tint} />
      </View>
      <View className="min-w-0 flex-1">
        <Text className={cn("font-medium", isDestructive && "text-danger-text")}>{label}</Text>
        {hint ? <Text className="text-[12px] text-muted-foreground">{hint}</Text> : null}
      </View>
      {disabled ? null : <Icon as={ChevronLeft} size={ICON_SIZE.sm} color="mutedForeground" />}
    </AnimatedPressable>
  );
}
