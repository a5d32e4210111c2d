import Ban from "lucide-react-native/icons/ban";
import Check from "lucide-react-native/icons/check";
import ChevronLeft from "lucide-react-native/icons/chevron-left";
import HandCoins from "lucide-react-native/icons/hand-coins";
import Package from "lucide-react-native/icons/package";
import Receipt from "lucide-react-native/icons/receipt";
import RefreshCw from "lucide-react-native/icons/refresh-cw";
import Search from "lucide-react-native/icons/search";
import Store from "lucide-react-native/icons/store";
import Truck from "lucide-react-native/icons/truck";
import X from "lucide-react-native/icons/x";
import { Pressable, View } from "react-native";
import { MOVE_TEXT } from "@/domain/orders/online-order";
import { cn } from "@/ui/cn";
import { haptic } from "@/ui/haptic";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";
import { DepositSheetShell } from "../money-sheet/deposit-sheet-shell";
import type { OnlineOrderTask } from "./order-tasks";
import type { StepSheet } from "./use-step-submit";

const TASKS: Record<OnlineOrderTask, { label: string; icon: IconComponent; isDestructive?: boolean }> = {
  reissue: { label: MOVE_TEXT.reissue.action, icon: Receipt },
  accept: { label: MOVE_TEXT.accept.action, icon: Check },
  prepare: { label: MOVE_TEXT.prepare.action, icon: Package },
  ship: { label: MOVE_TEXT.ship.action, icon: Truck },
  deliver: { label: MOVE_TEXT.deliver.action, icon: Check },
  pickUp: { label: MOVE_TEXT.pickUp.action, icon: Store },
  reserve: { label: "رزرو دوبارهٔ کالا", icon: RefreshCw },
  verifyPayment: { label: "بررسی پرداخت درگاه", icon: Search },
  collect: { label: "ثبت وصول پیک", icon: HandCoins },
  approveInstallment: { label: "تأیید خرید اقساطی", icon: Check },
  rejectInstallment: { label: "رد درخواست اقساطی", icon: X, isDestructive: true },
  cancel: { label: "رد و لغو سفارش", icon: Ban, isDestructive: true },
};

type MoreActionsSheetProps = StepSheet & {
  tasks: readonly OnlineOrderTask[];
  onSelect: (task: OnlineOrderTask) => void;
};

export function MoreActionsSheet({ tasks, onSelect, ...sheet }: MoreActionsSheetProps) {
  return (
    <DepositSheetShell {...sheet} title="کارهای دیگر سفارش">
      <View className="rounded-2xl border border-border bg-surface px-4 py-1">
        {tasks.map((task, index) => (
          <View key={task}>
            {index > 0 ? <View className="h-px bg-separator" /> : null}
            <TaskRow {...TASKS[task]} onPress={() => onSelect(task)} />
          </View>
        ))}
      </View>
    </DepositSheetShell>
  );
}

type TaskRowProps = (typeof TASKS)[OnlineOrderTask] & { onPress: () => void };

function TaskRow({ label, icon, isDestructive = false, onPress }: TaskRowProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      onPress={() => {
        haptic.selection();
        onPress();
      }}
      className="min-h-14 flex-row-reverse items-center gap-3 active:opacity-70"
    >
      <Icon as={icon} color={isDestructive ? "dangerText" : "accent"} />
      <Text className={cn("flex-1 font-medium", isDestructive && "text-danger-text")}>{label}</Text>
      <Icon as={ChevronLeft} size={ICON_SIZE.sm} color="mutedForeground" />
    </Pressable>
  );
}
