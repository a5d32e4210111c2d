/*
 * Shows one of three summaries next to the add button: a hint for an empty document, the money
 * total with the counts below it, or the counts alone. The item count is checked first, so an
 * empty document shows the hint even if a total is passed.
 */
import Plus from "lucide-react-native/icons/plus";
import { View } from "react-native";
import { faNumber } from "@/domain/text/fa-number";
import { PriceText } from "@/money/price-text";
import { AppButton } from "@/ui/app-button";
import { BottomBar } from "@/ui/bottom-bar";
import { withImpact } from "@/ui/haptic";
import { Text } from "@/ui/text";
import { useKeyboardHeight } from "@/ui/use-keyboard-height";

type InventoryDocumentStickyBarProps = {
  itemCount: number;
  totalQuantity: number;
  /**
   * Null means that there is no money total to show. A total of 0 is still shown as a price.
   */
  purchaseTotal: number | null;
  formatPrice: (amount: number) => string;
  onAdd: () => void;
  disabled?: boolean;
};

/** The document's totals and the button to add products, below the form. Hidden while the keyboard is open. */
export function InventoryDocumentStickyBar(props: InventoryDocumentStickyBarProps) {
  const { itemCount, totalQuantity, purchaseTotal, formatPrice, onAdd, disabled = false } = props;
  // Stays above the early return, because hooks must run on every render, also while the bar is
  // hidden.
  const isTyping = useKeyboardHeight() > 0;
  if (isTyping) return null;
  const count = `${faNumber(itemCount)} قلم · تعداد کل ${faNumber(totalQuantity)}`;
  return (
    <BottomBar className="flex-row-reverse items-center gap-4">
      <View className="min-w-0 flex-1">
        {itemCount === 0 ? (
          <Text numberOfLines={1} className="text-[13px] text-muted-foreground">
            هنوز کالایی اضافه نشده
          </Text>
        ) : purchaseTotal !== null ? (
          <>
            <PriceText className="text-[16px]">{formatPrice(purchaseTotal)}</PriceText>
            <Text numberOfLines={1} className="text-[12px] text-muted-foreground">
              {count}
            </Text>
          </>
        ) : (
          <Text numberOfLines={1} className="font-medium">
            {count}
          </Text>
        )}
      </View>
      <AppButton
        size="lg"
        icon={Plus}
        label="افزودن کالا"
        accessibilityLabel="افزودن کالا به سند"
        disabled={disabled}
        onPress={withImpact(onAdd)}
      />
    </BottomBar>
  );
}
