import { saleSlot } from "@/features/orders/command-keys";
import type { ToastRequest } from "@/ui/toast";
import { isUnderWay } from "./command-under-way";
import { holdsMoreThanGoods, type RemovedLine, useSellFlowStore } from "./store";

const sale = () => useSellFlowStore.getState();

/** Whether removing the line also cleared a customer, payments or similar details. */
export const clearedSaleDetails = ({ emptied }: RemovedLine) =>
  emptied !== null && holdsMoreThanGoods(emptied);

/** The toast after the removal of a line, with a button that restores the line and what was cleared with it. */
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
        // After a completed sale, the cart belongs to the next customer. While a sale is being recorded, the cart must
        // not change.
        const isSold = now.lastSale !== lastSale || isUnderWay(saleSlot(draftBusinessId));
        const mayReturn = isSameCart && !isSold;
        if (mayReturn) now.restoreItem(removed);
        return mayReturn;
      },
    },
  } satisfies ToastRequest;
}
