import { type RefObject, useRef } from "react";
import { Share, type View } from "react-native";
import { useMoneyDisplay } from "@/money/money-display";
import { haptic } from "@/ui/haptic";
import { receiptText } from "./receipt-text";
import { sharePicture } from "./share-picture";
import type { OrderView } from "./use-order-view";

/** Sends the receipt as a picture, or as text where that fails. */
export function useReceiptSharing(view: OrderView): { host: RefObject<View | null>; share: () => void } {
  const host = useRef<View>(null);
  const { labelOf } = useMoneyDisplay();
  const share = async () => {
    const isShared = await sharePicture(host, "اشتراک‌گذاری رسید").catch(() => false);
    if (!isShared) await Share.share({ message: receiptText(view, labelOf(view.order.currencyCode)) });
    haptic.success();
  };
  return {
    host,
    share: () => {
      // The user has closed the share sheet, or there is none.
      share().catch(() => {});
    },
  };
}
