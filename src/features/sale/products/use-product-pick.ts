import { useCallback } from "react";
import { AccessibilityInfo } from "react-native";
import { feedback } from "@/media/sound/sound";
import { useLivePrices } from "@/money/live-prices";
import { usePriceFormatter } from "@/money/price-formatter";
import type { SaleProduct } from "@/records/products/sale-catalogue";
import { haptic } from "@/ui/haptic";
import { Toast } from "@/ui/toast";
import { isSellableForSale, notSellableNotice, posProductToCartItem } from "../sale-product";
import { useSellFlowStore } from "../store";
import { undoSlip } from "./remove-line";

/** Puts products of the branch on show into the cart. */
export function useProductPick(branchId: number) {
  const { overview } = useLivePrices();
  const { businessCurrencyCode } = usePriceFormatter();

  return useCallback(
    (product: SaleProduct) => {
      const sale = useSellFlowStore.getState();
      // The store would drop the line in silence, after the sound of success.
      if (sale.terminalWorkflowId !== null || sale.branchId !== branchId) return;
      if (isSellableForSale(product, businessCurrencyCode, overview)) {
        feedback.captured();
        if (!undoSlip(product.id))
          sale.addItem(posProductToCartItem(product, businessCurrencyCode, overview));
        AccessibilityInfo.announceForAccessibility(`${product.name} اضافه شد`);
        return;
      }
      haptic.warning();
      Toast.show(
        overview
          ? { type: "error", text1: "قابل فروش نیست", text2: notSellableNotice(product) }
          : {
              type: "info",
              text1: "نرخ روز هنوز دریافت نشده",
              text2: "چند لحظه بعد دوباره امتحان کنید",
            },
      );
    },
    [branchId, businessCurrencyCode, overview],
  );
}
