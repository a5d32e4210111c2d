import { returnCursor } from "@/ui/form/hand-scanner";
import { haptic } from "@/ui/haptic";
import { Toast } from "@/ui/toast";
import { clearedSaleDetails, removalNotice } from "../removal-notice";
import { useSellFlowStore } from "../store";

/** Who has tapped "−" once too often puts the good in again at once. */
const SLIP_MS = 3000;
/** The last removal, if a customer, payments or the like went with it. */
let slip: { variantId: number; at: number; undo: () => boolean } | null = null;

/** Takes a line out of the cart, and back in while the notice shows. */
export function removeLine(variantId: number): void {
  const removed = useSellFlowStore.getState().removeItem(variantId);
  if (!removed) return;
  haptic.warning();
  // A browser gave the cursor to the pressed button, which has gone.
  returnCursor();
  const notice = removalNotice(removed);
  const id = Toast.show(notice);
  const undo = () => {
    Toast.hide(id);
    return notice.action.onPress();
  };
  // Of many, all would come back for one. After a sale without an answer, what came back would count as that sale.
  const isSlip = clearedSaleDetails(removed) && removed.item.quantity <= 1 && !removed.emptied?.unanswered;
  slip = isSlip ? { variantId, at: Date.now(), undo } : null;
}

/** Whether the good was taken out by a slip, and is back with all that went along. */
export function undoSlip(variantId: number): boolean {
  const last = slip;
  slip = null;
  return last?.variantId === variantId && Date.now() - last.at < SLIP_MS && last.undo();
}
