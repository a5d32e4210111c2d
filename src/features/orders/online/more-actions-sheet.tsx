/*
 * Lists further tasks for an order as rows in a sheet. The caller decides which tasks are offered
 * and in what order; `TASKS` only supplies the look of each one, and a press hands the task back
 * through `onSelect`.
 */
import Ban from "lucide-react-native/icons/ban";
import Check from "lucide-react-native/icons/check";
import HandCoins from "lucide-react-native/icons/hand-coins";
import Package from "lucide-react-native/icons/package";
import Receipt from "lucide-react-native/icons/receipt";
import RefreshCw from "lucide-react-native/icons/refresh-cw";
import Search from "lucide-react-native/icons/search";
import Store from "lucide-react-native/icons/store";
import Truck from "lucide-react-native/icons/truck";
import X from "lucide-react-native/icons/x";
import { MOVE_TEXT } from "@/domain/orders/online-order";
import { withSelection } from "@/ui/haptic";
import type { IconComponent } from "@/ui/icon";
import { ActionRows } from "@/ui/sheet/action-rows";
import { DepositSheetShell } from "../money-sheet/deposit-sheet-shell";
import type { OnlineOrderTask } from "./order-tasks";
import type { StepSheet } from "./use-step-submit";

/**
 * The `Record` type demands an entry for each task, so adding one to `OnlineOrderTask` without a
 * label and icon here fails type checking. Tasks that are also moves take their label from
 * `MOVE_TEXT`, which keeps the wording the same wherever that text is used.
 */
const TASKS: Record<OnlineOrderTask, { label: string; icon: IconComponent; destructive?: boolean }> = {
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
  rejectInstallment: { label: "رد درخواست اقساطی", icon: X, destructive: true },
  cancel: { label: "رد و لغو سفارش", icon: Ban, destructive: true },
};

type MoreActionsSheetProps = StepSheet & {
  tasks: readonly OnlineOrderTask[];
  onSelect: (task: OnlineOrderTask) => void;
};

/**
 * Carries out no task and does not close the sheet itself, so both are left to `onSelect`. The
 * remaining props go to the shell unchanged.
 */
export function MoreActionsSheet({ tasks, onSelect, ...sheet }: MoreActionsSheetProps) {
  return (
    <DepositSheetShell {...sheet} title="کارهای دیگر سفارش">
      <ActionRows
        rows={tasks.map((task) => ({ ...TASKS[task], onPress: withSelection(() => onSelect(task)) }))}
      />
    </DepositSheetShell>
  );
}
