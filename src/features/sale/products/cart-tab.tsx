import { useState } from "react";
import { View } from "react-native";
import { usePermissions } from "@/core/access/permission-checks";
import { usePriceFormatter } from "@/money/price-formatter";
import { ConfirmDialog } from "@/ui/confirm-dialog";
import { TextLink } from "@/ui/text-link";
import { useKeyboardHeight } from "@/ui/use-keyboard-height";
import { useSharedSalePricing } from "../sale-pricing-context";
import { useSellFlowStore } from "../store";
import { SaleCartList } from "./sale-cart-list";

type CartTabProps = {
  onRemove: (variantId: number) => void;
  onCode: (code: string) => void;
  onClear: () => void;
  bottomInset: number;
};

export function CartTab({ onRemove, onCode, onClear, bottomInset }: CartTabProps) {
  const items = useSellFlowStore((sale) => sale.items);
  const setQuantity = useSellFlowStore((sale) => sale.setQuantity);
  const setUnitPrice = useSellFlowStore((sale) => sale.setUnitPrice);
  const isExchange = useSellFlowStore((sale) => sale.exchange !== null);
  // True if a submission got no reply and may have been recorded. False once the seller has been told that it was
  // recorded (`isRecorded`).
  const isInDoubt = useSellFlowStore((sale) => sale.unanswered !== null && !sale.unanswered.isRecorded);
  const { resolvedLines } = useSharedSalePricing();
  const { formatPrice } = usePriceFormatter();
  const { unknown, can } = usePermissions();
  const [isAsking, setIsAsking] = useState(false);
  const keyboardHeight = useKeyboardHeight();
  return (
    // The list ends above the keyboard, so that the system scrolls the line being edited into view.
    <View className="flex-1" style={{ marginBottom: keyboardHeight }}>
      <SaleCartList
        items={items}
        formatPrice={formatPrice}
        resolvedLines={resolvedLines}
        onChangeQuantity={setQuantity}
        onChangePrice={setUnitPrice}
        onRemove={onRemove}
        onCode={onCode}
        // In an exchange, new products are always sold at the price that the service sets.
        priceEditable={!isExchange && (unknown || can("pricing.edit"))}
        bottomInset={bottomInset}
        listHeader={
          items.length > 0 ? (
            <View className="flex-row">
              <TextLink
                tone="plain"
                label="پاک کردن سفارش"
                onPress={() => setIsAsking(true)}
                className="min-h-10 px-1"
              />
            </View>
          ) : null
        }
      />
      <ConfirmDialog
        open={isAsking}
        onOpenChange={setIsAsking}
        title="سفارش پاک شود؟"
        description={`کالاها، مشتری و بقیهٔ اطلاعات این سفارش پاک ${isExchange ? "و تعویض لغو " : ""}می‌شود.${
          isInDoubt ? " شاید این فروش ثبت شده باشد؛ اول «سفارشات» را ببینید." : ""
        }`}
        confirmLabel="پاک شود"
        cancelLabel="انصراف"
        confirmTone="danger"
        onConfirm={onClear}
      />
    </View>
  );
}
