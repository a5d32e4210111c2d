/*
 * Draws a read-only card with the product's picture, name and barcode, and a hint that depends on
 * whether there is a picture.
 */
import Barcode from "lucide-react-native/icons/barcode";
import Package from "lucide-react-native/icons/package";
import { View } from "react-native";
import { CachedProductImage } from "@/records/products/cached-product-image";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import type { ProductEnrichment } from "./api";

/**
 * The names match `ProductEnrichment`, so the review page can spread a whole enrichment into the
 * card. `images` must be a list, though it may be empty, because the card takes its first entry.
 */
type EnrichedProductCardProps = Pick<ProductEnrichment, "productName" | "barcode" | "images">;

/** Shows the current product, so that the user can compare the proposals with it. */
export function EnrichedProductCard({ productName, barcode, images: [image] }: EnrichedProductCardProps) {
  // With an empty list `image` is undefined: an icon takes the picture's place, and the hint says
  // that the proposals rest on name and barcode alone. A missing barcode removes its whole row.
  return (
    <View className="flex-row-reverse gap-3 rounded-2xl border border-border bg-surface p-3">
      <View className="size-28 items-center justify-center overflow-hidden rounded-xl bg-accent-soft">
        {image ? (
          <CachedProductImage uri={image.url} thumbnailUri={image.thumbnailUrl} />
        ) : (
          <Icon as={Package} size={ICON_SIZE.xl} color="accentSoftForeground" />
        )}
      </View>
      <View className="min-w-0 flex-1 gap-1">
        <Text className="font-medium">{productName}</Text>
        {barcode ? (
          <View className="flex-row-reverse items-center gap-1.5">
            <Icon as={Barcode} size={ICON_SIZE.sm} color="mutedForeground" />
            <Text className="font-num text-[12px] text-muted-foreground">{barcode}</Text>
          </View>
        ) : null}
        <Text className="text-[12px] text-muted-foreground">
          {image
            ? "عکس را با پیشنهادها مقایسه کنید؛ اگر کالا اشتباه تشخیص داده شده، پیشنهاد را رد کنید."
            : "این کالا عکس ندارد؛ پیشنهادها فقط از نام و بارکد ساخته شده‌اند."}
        </Text>
      </View>
    </View>
  );
}
