import type { OnlineOrderDetail } from "@/domain/orders/online-order-records";
import { useOpening } from "@/ui/sheet/use-opening";
import { OnlineOrderApproveInstallmentSheet } from "./online-order-approve-installment-sheet";
import { OnlineOrderCancelSheet } from "./online-order-cancel-sheet";
import { OnlineOrderCollectionSheet } from "./online-order-collection-sheet";
import { OnlineOrderMoveSheet } from "./online-order-move-sheet";
import type { OnlineOrderTask } from "./order-tasks";
import type { OnlineOrderPermissions } from "./permissions";

/** The last task that the user chose. Closing only sets `isOpen` to false, so that the task's sheet can slide away. */
export type OpenTask = { name: Exclude<OnlineOrderTask, "reserve" | "verifyPayment">; isOpen: boolean };

type TaskSheetProps = {
  task: OpenTask;
  onClose: (name: OpenTask["name"]) => void;
  order: OnlineOrderDetail;
  can: OnlineOrderPermissions;
};

export function TaskSheet({ task, onClose, order, can }: TaskSheetProps) {
  const { name, isOpen } = task;
  const opening = useOpening(isOpen);
  const sheet = {
    order,
    isOpen,
    onOpenChange: (open: boolean) => {
      if (!open) onClose(name);
    },
  };
  switch (name) {
    case "collect":
      return <OnlineOrderCollectionSheet key={opening} {...sheet} />;
    case "approveInstallment":
      return (
        <OnlineOrderApproveInstallmentSheet key={opening} {...sheet} canOverrideCredit={can.overrideCredit} />
      );
    case "cancel":
    case "rejectInstallment":
      return (
        <OnlineOrderCancelSheet
          key={opening}
          {...sheet}
          // Closes if the order was cancelled meanwhile, by a colleague or by a request whose reply was lost: the order
          // then has no money left to assign.
          isOpen={isOpen && order.status !== "CANCELLED"}
          mode={name}
          canRefund={can.refund}
        />
      );
    default:
      return (
        <OnlineOrderMoveSheet
          key={opening}
          {...sheet}
          move={name}
          canRecordPayments={can.recordPayments}
          canOverrideCredit={can.overrideCredit}
        />
      );
  }
}
