import type { OnlineOrderDetail } from "@/domain/orders/online-order-records";
import { useOpening } from "@/ui/sheet/use-opening";
import { OnlineOrderApproveInstallmentSheet } from "./online-order-approve-installment-sheet";
import { OnlineOrderCancelSheet } from "./online-order-cancel-sheet";
import { OnlineOrderCollectionSheet } from "./online-order-collection-sheet";
import { OnlineOrderMoveSheet } from "./online-order-move-sheet";
import type { OnlineOrderTask } from "./order-tasks";
import type { OnlineOrderPermissions } from "./permissions";

/** The task that the user has chosen. It is kept, with `isOpen` false, while its sheet slides away. */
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
          // Closes if the order was cancelled meanwhile, by a colleague or by a request whose reply was lost: its money
          // has already been assigned.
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
