import { saleSlot } from "@/features/orders/command-keys";
import type { ToastRequest } from "@/ui/toast";
import { isUnderWay } from "./command-under-way";
import { holdsMoreThanGoods, type RemovedLine, useSellFlowStore } from "./store";

const sale = () => useSellFlowStore.getState();

/** Whether a customer, payments or the like went with it. */
export const clearedSaleDetails = ({ emptied }: RemovedLine) =>
  emptied !== null && holdsMoreThanGoods(emptied);

/** Offers what was just removed again. */
export function removalNotice(removed: RemovedLine) {
  const { draftBusinessId, branchId, lastSale } = sale();
  const isMoreLost = clearedSaleDetails(removed);
  return {
    type: "info",
    text1: "کالا حذف شد",
    text2: isMoreLost ? "مشتری و پرداخت‌ها هم پاک شد" : removed.item.name,
    duration: isMoreLost ? 10_000 : undefined,
    action: {
      label: "بازگرداندن",
      onPress: () => {
        const now = sale();
        const isSameCart = now.draftBusinessId === draftBusinessId && now.branchId === branchId;
        // The next customer's cart is another one, and what is being recorded takes nothing more.
        const isSold = now.lastSale !== lastSale || isUnderWay(saleSlot(draftBusinessId));
        const mayReturn = isSameCart && !isSold;
        if (mayReturn) now.restoreItem(removed);
        return mayReturn;
      },
    },
  } satisfies ToastRequest;
}
