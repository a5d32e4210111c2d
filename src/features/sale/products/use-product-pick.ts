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
import { undoMistakenRemoval } from "./remove-line";

/** Returns a function that adds a product to the cart. `branchId` is the branch whose products are displayed. */
export function useProductPick(branchId: number) {
  const { overview } = useLivePrices();
  const { businessCurrencyCode } = usePriceFormatter();

  return useCallback(
    (product: SaleProduct) => {
      const sale = useSellFlowStore.getState();
      // The store ignores changes during a card-terminal checkout, so there must be no success sound. And after a
      // branch switch, a product of the previous branch must not be added.
      if (sale.terminalWorkflowId !== null || sale.branchId !== branchId) return;
      if (isSellableForSale(product, businessCurrencyCode, overview)) {
        feedback.captured();
        if (!undoMistakenRemoval(product.id))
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
