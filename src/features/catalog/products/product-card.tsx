/*
 * Shows a product as a card in a list, with its thumbnail, name, one note and price. The list
 * passes in `priceOf`, so the hooks behind the price texts run once for the list and not in each
 * card. A converted price has the original foreign price below it.
 */
import Barcode from "lucide-react-native/icons/barcode";
import Folder from "lucide-react-native/icons/folder";
import ImageIcon from "lucide-react-native/icons/image";
import { memo } from "react";
import { View } from "react-native";
import type { NormalizedProduct } from "@/domain/catalog/product-record";
import { PriceText } from "@/money/price-text";
import { CachedProductImage } from "@/records/products/cached-product-image";
import { getProductThumbnailUrl } from "@/records/products/thumbnail";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { CardNote, RecordCard } from "@/ui/list/record-card";
import { Text } from "@/ui/text";
import type { useCardPrice } from "./card-price";

type ProductCardProps = {
  product: NormalizedProduct;
  priceOf: ReturnType<typeof useCardPrice>;
  onPress: (product: NormalizedProduct) => void;
};

/**
 * `memo` skips the render only while all three props keep their identity, so the parent has to
 * pass a stable `priceOf` and `onPress`. `onPress` receives the product, which lets one function
 * serve all cards.
 */
export const ProductCard = memo(function ProductCard({ product, priceOf, onPress }: ProductCardProps) {
  // Only the first category is shown. Without its name the barcode takes its place, and without
  // both an empty view keeps the price at the far end of the row.
  const category = product.categories?.[0]?.name;
  const price = product.catalogPrice && priceOf(product.catalogPrice);
  return (
    <RecordCard tile={<Thumbnail product={product} />} title={product.name} onPress={() => onPress(product)}>
      <View className="flex-row-reverse flex-wrap items-center justify-between gap-x-3">
        {category ? (
          <CardNote icon={Folder} text={category} />
        ) : product.barcode ? (
          <CardNote icon={Barcode} text={product.barcode} />
        ) : (
          <View />
        )}
        {price ? (
          <View className="shrink-0">
            <PriceText className="text-left">{price.text}</PriceText>
            {price.original ? (
              <Text className="font-num text-[11px] text-left text-muted-foreground">{price.original}</Text>
            ) : null}
          </View>
        ) : null}
      </View>
    </RecordCard>
  );
});

/**
 * The key changes with the product, because a list that recycles its rows can give a mounted
 * thumbnail another product.
 */
function Thumbnail({ product }: { product: NormalizedProduct }) {
  const uri = getProductThumbnailUrl(product);
  return (
    <View className="size-[60px] items-center justify-center overflow-hidden rounded-xl bg-surface-tertiary">
      {uri ? (
        <CachedProductImage uri={uri} recyclingKey={String(product.id)} />
      ) : (
        <Icon as={ImageIcon} size={ICON_SIZE.lg} color="mutedForeground" />
      )}
    </View>
  );
}
