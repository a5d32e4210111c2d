import { haptic } from "@/ui/haptic";
import { Toast } from "@/ui/toast";
import { removalNotice } from "../removal-notice";
import { useSellFlowStore } from "../store";

/** Takes a line out of the cart, and back in while the notice shows. */
export function removeLine(variantId: number): void {
  const removed = useSellFlowStore.getState().removeItem(variantId);
  if (!removed) return;
  haptic.warning();
  Toast.show(removalNotice(removed));
}
