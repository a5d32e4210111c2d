import { type RefObject, useRef } from "react";
import { Share, type View } from "react-native";
import { useBusinessStore } from "@/core/session/business-store";
import { useVariantAttributes } from "@/features/inventory/variant-lookup";
import { useMoneyDisplay } from "@/money/money-display";
import { haptic } from "@/ui/haptic";
import { receiptText } from "./receipt-text";
import { sharePicture } from "./share-picture";
import type { OrderView } from "./use-order-view";

/** With more items, messengers would shrink the long picture until its prices are unreadable. */
const MOST_GOODS_IN_PICTURE = 20;

/**
 * Returns a function that shares the receipt as a picture, or as text if that fails or the picture would be too long.
 * `host` is the ref for the view that is captured.
 */
export function useReceiptSharing(view: OrderView) {
  const host: RefObject<View | null> = useRef<View>(null);
  const { labelOf } = useMoneyDisplay();
  const attributes = useVariantAttributes(view.order.items.map(({ variant }) => variant));
  const shopName = useBusinessStore((state) => state.currentBusiness?.name);

  const shareReceiptText = () =>
    Share.share({ message: receiptText(view, attributes, labelOf(view.order.currencyCode), shopName) }).then(
      haptic.success,
      () => {
        // Show no error, because browsers also reject when the user closes the share sheet, or if they have none.
      },
    );
  const shareReceiptImage = async () => {
    const fits = view.order.items.length <= MOST_GOODS_IN_PICTURE;
    const isShared = fits && (await sharePicture(host, "اشتراک‌گذاری رسید").catch(() => false));
    if (isShared) haptic.success();
    else await shareReceiptText();
  };
  return { host, shareReceiptImage: () => void shareReceiptImage() };
}
