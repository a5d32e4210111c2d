/*
 * Shows one order line as a controlled card that keeps no quantity of its own. The stepper and the
 * typed field both report through `onChangeQuantity`, and the card changes only when the parent
 * passes the new `quantity` back. The bottom row multiplies that quantity by the unit price.
 */
import { View } from "react-native";
import type { OrderReturnInfoLine } from "@/domain/orders/records";
import { faNumber } from "@/domain/text/fa-number";
import { productCode } from "@/features/orders/product-code";
import { NumericField } from "@/money/numeric-field";
import { usePriceFormatter } from "@/money/price-formatter";
import { Text } from "@/ui/text";
import { FONT } from "@/ui/theme/fonts";
import { QuantityStepper } from "../kit/quantity-stepper";
import { productNameOf } from "./returned-lines";
import { Row } from "./row";

type ReturnLineCardProps = {
  item: OrderReturnInfoLine;
  /** The variant's attributes, such as "سفید، M"; undefined while they are loading or if they are unknown. */
  attributes?: string;
  /**
   * 0 if nothing of this line is returned. The draft has no entry for such a line, so the form
   * passes 0.
   */
  quantity: number;
  /**
   * Gets the raw number, such as 2.3 - 1 = 1.2999999999999998. The caller must round and limit it,
   * which the form does with `withQuantity`.
   */
  onChangeQuantity: (quantity: number) => void;
};

/** A line of the order, with a field for the quantity to return. */
export function ReturnLineCard({ item, attributes, quantity, onChangeQuantity }: ReturnLineCardProps) {
  // `unitPrice` is the price before the invoice's deductions, so the card can show more than the
  // refund: at a price of 100 and a refundable amount of 90, two units show 200 but count as 180.
  const { unitPrice, returnableQuantity, currencyCode } = item;
  const { formatPrice } = usePriceFormatter();
  const code = productCode(item.variant, attributes);
  const name = productNameOf(item) ?? "محصول بدون نام";
  return (
    <View className="gap-3 rounded-2xl border border-border bg-surface p-4">
      <View className="flex-row-reverse items-center gap-3">
        <View className="min-w-0 flex-1">
          <Text numberOfLines={2} className="font-medium">
            {name}
          </Text>
          {code ? <Text className="text-[12px] text-muted-foreground">{code}</Text> : null}
          <Text className="font-num text-[12px] text-muted-foreground">
            {`قابل مرجوعی: ${faNumber(returnableQuantity)}`}
          </Text>
        </View>
        <QuantityStepper
          quantity={quantity}
          min={0}
          max={returnableQuantity}
          onDecrement={() => onChangeQuantity(quantity - 1)}
          onIncrement={() => onChangeQuantity(quantity + 1)}
        >
          <NumericField
            accessibilityLabel={`تعداد مرجوعی ${name}`}
            value={quantity}
            onChangeValue={onChangeQuantity}
            max={returnableQuantity}
            mode="decimal"
            maxDecimals={3}
            placeholder="۰"
            textAlign="center"
            style={QUANTITY}
          />
        </QuantityStepper>
      </View>
      <View className="h-px bg-separator" />
      <Row
        label={`قیمت واحد: ${formatPrice(unitPrice, currencyCode)}`}
        value={formatPrice(quantity * unitPrice, currencyCode)}
      />
    </View>
  );
}

const QUANTITY = { width: 44, height: "100%", fontFamily: FONT.numMedium, fontSize: 14 } as const;
