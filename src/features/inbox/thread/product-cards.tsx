import { Image } from "expo-image";
import Package from "lucide-react-native/icons/package";
import { View } from "react-native";
import type { ProductCard } from "@/domain/inbox/records";
import { faNumber } from "@/domain/text/fa-number";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { SideScroll } from "@/ui/side-scroll";
import { Text } from "@/ui/text";
import { amountText, priceText } from "../amount-text";
import { OpenLink } from "./open-link";

/** The card of a product that was sent to the customer. */
export function ProductCardView({ card, width }: { card: ProductCard; width: number }) {
  const { imageUrl, title, variantLabel, price, originalPrice, discountPercent, inStock, url } = card;
  return (
    <View className="overflow-hidden rounded-2xl border border-border bg-surface" style={{ width }}>
      <View className="h-40 items-center justify-center bg-surface-tertiary">
        {imageUrl ? (
          <Image source={{ uri: imageUrl }} contentFit="cover" recyclingKey={imageUrl} style={FILL} />
        ) : (
          <Icon as={Package} size={ICON_SIZE.xl} color="mutedForeground" />
        )}
      </View>
      <View className="gap-1.5 p-3">
        <Text numberOfLines={2} className="font-bold">
          {title}
        </Text>
        {variantLabel ? (
          <Text numberOfLines={1} className="text-[12px] text-muted-foreground">
            {variantLabel}
          </Text>
        ) : null}
        <View className="flex-row-reverse flex-wrap items-center gap-x-2 gap-y-1">
          <Text className="font-num-bold text-[14px]">{priceText(price)}</Text>
          {originalPrice ? (
            <Text className="font-num text-[12px] text-muted-foreground line-through">
              {amountText(originalPrice)}
            </Text>
          ) : null}
          {discountPercent ? (
            <View className="rounded-full bg-accent-soft px-2">
              <Text className="font-num-medium text-[11px] text-accent-soft-foreground">
                {`٪${faNumber(discountPercent)} تخفیف`}
              </Text>
            </View>
          ) : null}
        </View>
        <Text className={inStock ? "text-[12px] text-muted-foreground" : "text-[12px] text-warning-text"}>
          {inStock ? "موجود" : "ناموجود"}
        </Text>
        {url ? <OpenLink url={url} label="صفحهٔ محصول در فروشگاه" /> : null}
      </View>
    </View>
  );
}

const FILL = { width: "100%", height: "100%" } as const;
const WIDEST = 240;

/** A row of product cards that starts at the right and scrolls horizontally. */
export function ProductCardsRow({ cards, width }: { cards: readonly ProductCard[]; width: number }) {
  return (
    <View style={{ width }}>
      <SideScroll gap={8} inset={0}>
        {cards.map((card) => (
          <ProductCardView
            key={`${card.productId}-${card.variantId}`}
            card={card}
            width={Math.min(0.8 * width, WIDEST)}
          />
        ))}
      </SideScroll>
    </View>
  );
}
