import Plus from "lucide-react-native/icons/plus";
import { View } from "react-native";
import type { VariantSearchHit } from "@/features/inventory/variant-search";
import { useLivePrices } from "@/money/live-prices";
import { usePriceFormatter } from "@/money/price-formatter";
import { ProductThumbnail } from "@/records/products/product-thumbnail";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/icon";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/text";
import { TickBox } from "../sheets/tick-box";
import { isInStock, shopPrice, variantImage, variantLabel, variantTitle } from "./variant-texts";

type VariantRowProps = {
  variant: VariantSearchHit;
  mode: "cards" | "cart";
  isChosen: boolean;
  onPress: () => void;
};

export function VariantRow({ variant, mode, isChosen, onPress }: VariantRowProps) {
  const { formatPrice } = usePriceFormatter();
  const { liveOf } = useLivePrices();
  const title = variantTitle(variant);
  const label = variantLabel(variant);
  const price = shopPrice(variant, liveOf);
  const isCard = mode === "cards";
  const priceText = price ? formatPrice(price.amount, price.currencyCode) : "بدون قیمت";
  const soldOut = isInStock(variant) ? "" : "ناموجود";
  return (
    <AnimatedPressable
      accessibilityRole={isCard ? "checkbox" : "button"}
      accessibilityLabel={isCard ? title : `افزودن ${title} به سبد`}
      accessibilityValue={spokenValue("", label, priceText, soldOut)}
      aria-checked={isCard ? isChosen : undefined}
      onPress={onPress}
      className={cn(
        "flex-row-reverse items-center gap-3 rounded-2xl border bg-surface p-2.5",
        isChosen ? "border-accent" : "border-border",
      )}
    >
      <ProductThumbnail uri={variantImage(variant)} className="size-[52px]" />
      <View className="min-w-0 flex-1">
        <Text numberOfLines={2} className="font-medium">
          {title}
        </Text>
        {label ? (
          <Text numberOfLines={1} className="font-num text-[12px] text-muted-foreground">
            {label}
          </Text>
        ) : null}
        <Text numberOfLines={1} className="font-num text-[12px] text-muted-foreground">
          {[priceText, soldOut].filter(Boolean).join(" · ")}
        </Text>
      </View>
      {isCard ? <TickBox isOn={isChosen} /> : <Icon as={Plus} color="link" />}
    </AnimatedPressable>
  );
}
