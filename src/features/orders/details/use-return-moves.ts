/*
 * Changes the status of an order's returns. A status in `FINAL` is held until `confirm` sends it,
 * while others are sent at once; both ways share one `submit`, so `isMoving` covers either.
 */
import type { ReturnStatus } from "@/domain/orders/status";
import { useSubmitOnce } from "@/ui/form/use-submit-once";
import { haptic } from "@/ui/haptic";
import { usePendingConfirmation } from "@/ui/use-pending-confirmation";
import { useUpdateReturnStatus } from "../order-writes";

type ReturnMove = { id: number; status: ReturnStatus };

/** Statuses that end a return. The user has to confirm them. */
const FINAL: readonly ReturnStatus[] = ["CANCELLED", "DECLINED", "RETURNED"];

export function useReturnMoves(orderId: number) {
  const update = useUpdateReturnStatus();
  const held = usePendingConfirmation<ReturnMove>();
  const { submit, isSubmitting } = useSubmitOnce(async (move: ReturnMove) => {
    // The mutation itself shows success and failure.
    await update.mutateAsync({ ...move, saleOrderId: orderId }).catch(() => {});
  });
  return {
    changeReturnStatus: (id: number, status: ReturnStatus) => {
      if (FINAL.includes(status)) return held.hold({ id, status });
      haptic.selection();
      void submit({ id, status });
    },
    held,
    // Does nothing if no move is held. The held move carries the id of its return, so the right
    // one changes if the order has several.
    confirm: () => {
      if (held.value) void submit(held.value);
    },
    isMoving: isSubmitting,
  };
}
