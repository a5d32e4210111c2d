import Pencil from "lucide-react-native/icons/pencil";
import X from "lucide-react-native/icons/x";
import { memo, useRef, useState } from "react";
import { Pressable, View } from "react-native";
import { nameParts } from "@/domain/catalog/name-parts";
import { NumericField } from "@/money/numeric-field";
import { PriceText } from "@/money/price-text";
import { ProductThumbnail } from "@/records/products/product-thumbnail";
import { closeKeyboard } from "@/ui/form/hand-scanner";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { CoverAfterClose } from "@/ui/second-tap-cover";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/text";
import { FONT } from "@/ui/theme/fonts";
import { QuantityStepper } from "../kit/quantity-stepper";
import type { CartLine } from "../sale";
import { LinePriceEditor } from "./line-price-editor";

export type OrderItemCardProps = {
  item: CartLine;
  onChangeQuantity: (variantId: number, quantity: number) => void;
  onChangePrice: (variantId: number, price: number) => void;
  onRemove: (variantId: number) => void;
  /** Called with the barcode that a hand scanner types into the quantity or price field. */
  onCode: (code: string) => void;
  formatPrice: (amount: number) => string;
  priceEditable: boolean;
  getVariantTitle: (item: CartLine) => string;
  /** The price for the customer's group, or null if none applies. */
  groupPrice: { unitPrice: number; groupName: string | null } | null;
  /** For a foreign price: the service's conversion (null until known), and a note that shows the foreign price. */
  ratedPrice: { unitPrice: number | null; note: string } | null;
  /** A warning that the branch has too little stock for this line, or null to show none. */
  stockWarning: string | null;
  /** Called with the price field after its layout, so that the list can scroll it into view. */
  onShowPrice: (field: View | null) => void;
};

/** A line of the cart. */
export const OrderItemCard = memo(function OrderItemCard(props: OrderItemCardProps) {
  const { item, onChangeQuantity, onChangePrice, onRemove, priceEditable } = props;
  const { variantId, name, quantity } = item;
  const { title, variant } = nameParts(name);
  const [isPricing, setIsPricing] = useState(false);
  const priceField = useRef<View>(null);
  const togglePricing = () => {
    // Otherwise, a focused quantity would get the digits of the price. Do not focus the price field instead: sellers
    // usually touch it before they type, and a touch on a focused field deselects its number.
    closeKeyboard();
    setIsPricing(!isPricing);
  };
  const changeQuantity = (wanted: number) => {
    // 0 means that the user is still typing, e.g. has emptied the field or begun with "0.", so keep the old quantity.
    if (wanted > 0) onChangeQuantity(variantId, wanted);
  };
  return (
    <View className="gap-3 rounded-2xl border border-border bg-surface p-3">
      <View className="flex-row-reverse items-start gap-3">
        <ProductThumbnail uri={item.imageUrl} className="size-12" />
        <View className="min-w-0 flex-1">
          <Text numberOfLines={2} className="font-medium">
            {title}
          </Text>
          {variant ? <Text className="text-[12px]">{variant}</Text> : null}
          <Text numberOfLines={1} className="text-[12px] text-muted-foreground">
            {props.getVariantTitle(item)}
          </Text>
          {props.stockWarning ? (
            <Text className="text-[12px] text-warning-text">{props.stockWarning}</Text>
          ) : null}
        </View>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={`حذف ${name}`}
          onPress={() => onRemove(variantId)}
          className="-m-1.5 size-10 items-center justify-center active:opacity-60"
        >
          <Icon as={X} size={ICON_SIZE.sm} color="mutedForeground" />
        </Pressable>
      </View>
      <View className="flex-row-reverse items-center justify-between gap-3">
        <LinePrice {...props} onPress={priceEditable ? togglePricing : undefined} />
        <QuantityStepper
          quantity={quantity}
          onIncrement={() => changeQuantity(quantity + 1)}
          onDecrement={() => (quantity > 1 ? changeQuantity(Math.max(1, quantity - 1)) : onRemove(variantId))}
        >
          <NumericField
            accessibilityLabel={`تعداد ${name}`}
            value={quantity}
            onChangeValue={changeQuantity}
            onCode={props.onCode}
            mode="decimal"
            maxDecimals={3}
            textAlign="center"
            adjustsFontSizeToFit
            style={QUANTITY}
          />
        </QuantityStepper>
      </View>
      {/* Saving a price closes the keyboard, and other buttons move under the finger. */}
      <CoverAfterClose isOpen={isPricing} />
      {isPricing && priceEditable ? (
        <View ref={priceField} onLayout={() => props.onShowPrice(priceField.current)}>
          <LinePriceEditor
            name={name}
            price={shownPrice(props)}
            onSave={(price) => onChangePrice(variantId, price)}
            onClose={() => setIsPricing(false)}
            onCode={props.onCode}
          />
        </View>
      ) : shownPrice(props) === 0 ? (
        <Text className="text-[12px] text-warning-text">
          {priceEditable ? "قیمت ندارد؛ روی مبلغ بزنید و آن را بنویسید" : "قیمت ندارد"}
        </Text>
      ) : null}
    </View>
  );
});

type PriceSources = Pick<OrderItemCardProps, "item" | "groupPrice" | "ratedPrice">;

const shownPrice = ({ item, groupPrice, ratedPrice }: PriceSources) =>
  groupPrice?.unitPrice ?? ratedPrice?.unitPrice ?? item.unitPrice;

function priceNote({ item, groupPrice, ratedPrice }: PriceSources): string | null {
  if (item.priceEdited) return "قیمت دستی";
  if (groupPrice) return groupPrice.groupName ? `قیمت گروه «${groupPrice.groupName}»` : "قیمت گروه مشتری";
  return ratedPrice?.note ?? null;
}

function LinePrice({ onPress, ...props }: OrderItemCardProps & { onPress?: () => void }) {
  const note = priceNote(props);
  const price = props.formatPrice(shownPrice(props));
  return (
    <Pressable
      accessibilityRole={onPress ? "button" : undefined}
      accessibilityLabel={onPress && `تغییر قیمت ${props.item.name}`}
      accessibilityValue={onPress && spokenValue("", price, note)}
      disabled={!onPress}
      onPress={onPress}
      className="min-h-10 min-w-0 shrink justify-center active:opacity-60"
    >
      <View className="flex-row-reverse items-center gap-1.5">
        <PriceText className="shrink">{price}</PriceText>
        {onPress ? <Icon as={Pencil} size={ICON_SIZE.xs} color="mutedForeground" /> : null}
      </View>
      {note ? (
        <Text numberOfLines={1} className="font-num text-[12px] text-accent">
          {note}
        </Text>
      ) : null}
    </Pressable>
  );
}

const QUANTITY = { width: 40, height: "100%", fontFamily: FONT.numMedium, fontSize: 14 } as const;
