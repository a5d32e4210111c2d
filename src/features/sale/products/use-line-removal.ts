import { useCallback } from "react";
import { haptic } from "@/ui/haptic";
import { useToast } from "@/ui/toast";
import { useSellFlowStore } from "../store";

/** Takes a line out of the cart, and back in while the notice shows. */
export function useLineRemoval(branchId: number) {
  const toast = useToast();
  return useCallback(
    (variantId: number) => {
      const removed = useSellFlowStore.getState().removeItem(variantId);
      if (!removed) return;
      haptic.warning();
      toast.show({
        type: "info",
        text1: "کالا حذف شد",
        text2: removed.item.name,
        action: {
          label: "بازگرداندن",
          onPress: () => {
            const sale = useSellFlowStore.getState();
            if (sale.branchId === branchId) sale.restoreItem(removed.item, removed.index);
          },
        },
      });
    },
    [branchId, toast],
  );
}
