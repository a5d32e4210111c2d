import { useCallback } from "react";
import { saleSlot } from "@/features/orders/command-keys";
import { haptic } from "@/ui/haptic";
import { Toast } from "@/ui/toast";
import { isUnderWay } from "../command-under-way";
import { useSellFlowStore } from "../store";

/** Takes a line out of the cart, and back in while the notice shows. */
export function useLineRemoval(branchId: number) {
  return useCallback(
    (variantId: number) => {
      const { removeItem, lastSale } = useSellFlowStore.getState();
      const removed = removeItem(variantId);
      if (!removed) return;
      haptic.warning();
      Toast.show({
        type: "info",
        text1: "کالا حذف شد",
        text2: removed.item.name,
        action: {
          label: "بازگرداندن",
          onPress: () => {
            const sale = useSellFlowStore.getState();
            // The next customer's cart is another one, and what is being recorded takes nothing more.
            const isSold = sale.lastSale !== lastSale || isUnderWay(saleSlot(sale.draftBusinessId));
            if (sale.branchId === branchId && !isSold) sale.restoreItem(removed.item, removed.index);
          },
        },
      });
    },
    [branchId],
  );
}
