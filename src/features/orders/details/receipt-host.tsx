import type { Ref } from "react";
import { View } from "react-native";
import { useBusinessStore } from "@/core/session/business-store";
import { OrderReceiptCard, RECEIPT_WIDTH } from "./order-receipt-card";
import type { OrderView } from "./use-order-view";

/** Renders the order's receipt off-screen, so that it can be captured as a picture at any time. */
export function ReceiptHost({ view, ref }: { view: OrderView; ref: Ref<View> }) {
  const shopName = useBusinessStore((state) => state.currentBusiness?.name);
  return (
    <View
      ref={ref}
      collapsable={false}
      pointerEvents="none"
      aria-hidden
      importantForAccessibility="no-hide-descendants"
      style={OUT_OF_SIGHT}
    >
      <OrderReceiptCard {...view} shopName={shopName} />
    </View>
  );
}

const OUT_OF_SIGHT = {
  position: "absolute",
  top: 0,
  left: -(RECEIPT_WIDTH + 40),
  width: RECEIPT_WIDTH,
} as const;
