import { returnFocus } from "@/ui/form/hand-scanner";
import { haptic } from "@/ui/haptic";
import { ignoreNextTap } from "@/ui/second-tap-cover";
import { Toast } from "@/ui/toast";
import { clearedSaleDetails, removalNotice } from "../removal-notice";
import { useSellFlowStore } from "../store";

/** If a product is added again within this time, its removal counts as a mistake, i.e. one tap on "−" too many. */
const SLIP_MS = 3000;
/** The last removal, if it cleared the customer, payments etc. and adding the product again should restore them. */
let slip: { variantId: number; at: number; undo: () => boolean } | null = null;

/** Removes a line from the cart, and shows a toast that lets the user restore it. */
export function removeLine(variantId: number): void {
  ignoreNextTap();
  const removed = useSellFlowStore.getState().removeItem(variantId);
  if (!removed) return;
  haptic.warning();
  // In a browser, the focus was on the tapped button, which is gone. Without a focused field, scans are lost.
  returnFocus();
  const notice = removalNotice(removed);
  const id = Toast.show(notice);
  const undo = () => {
    Toast.hide(id);
    return notice.action.onPress();
  };
  // Adding one unit must not restore a line of several units. And after a submission without a reply, the
  // restored cart would count as the sale that was submitted.
  const isSlip = clearedSaleDetails(removed) && removed.item.quantity <= 1 && !removed.emptied?.unanswered;
  slip = isSlip ? { variantId, at: Date.now(), undo } : null;
}

/** If this product was just removed by mistake, restores it with all that was cleared, and returns true. */
export function undoMistakenRemoval(variantId: number): boolean {
  const last = slip;
  slip = null;
  return last?.variantId === variantId && Date.now() - last.at < SLIP_MS && last.undo();
}
