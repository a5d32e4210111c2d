/*
 * Shows one product as a checkbox row with its thumbnail and name. The row keeps no tick state:
 * the parent passes `isTicked` and changes it in answer to `onPress`. A product without a primary
 * image is faded and can't be pressed, since a batch needs that image as its input.
 */
import { Image } from "expo-image";
import Check from "lucide-react-native/icons/check";
import Package from "lucide-react-native/icons/package";
import { Pressable, View } from "react-native";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import type { StudioCatalogProduct } from "../catalog-products";

type ProductTickRowProps = { product: StudioCatalogProduct; isTicked: boolean; onPress: () => void };

/**
 * List rows can be reused for another product while scrolling. The `recyclingKey` changes with the
 * asset, which makes expo-image clear the previous picture instead of showing it until the new one
 * loads. The inner tick box is plain decoration; role and checked state sit on the whole row, so a
 * screen reader meets one control.
 */
export function ProductTickRow({ product: { name, primaryImage }, isTicked, onPress }: ProductTickRowProps) {
  return (
    <Pressable
      accessibilityRole="checkbox"
      accessibilityLabel={name}
      aria-checked={isTicked}
      aria-disabled={!primaryImage}
      disabled={!primaryImage}
      onPress={onPress}
      className={cn(
        "flex-row-reverse items-center gap-3 px-4 py-2.5 active:opacity-70",
        !primaryImage && "opacity-50",
      )}
    >
      <View
        className={cn(
          "h-6 w-6 items-center justify-center rounded-lg border",
          isTicked ? "border-accent bg-accent" : "border-muted-foreground bg-surface",
        )}
      >
        {isTicked ? <Icon as={Check} size={ICON_SIZE.sm} color="accentForeground" strokeWidth={2.5} /> : null}
      </View>
      <View className="h-12 w-12 items-center justify-center overflow-hidden rounded-xl bg-surface-secondary">
        {primaryImage ? (
          <Image
            source={{ uri: primaryImage.thumbnailUrl }}
            style={THUMBNAIL}
            contentFit="cover"
            cachePolicy="memory-disk"
            recyclingKey={primaryImage.assetId}
            accessibilityIgnoresInvertColors
          />
        ) : (
          <Icon as={Package} color="mutedForeground" />
        )}
      </View>
      <View className="min-w-0 flex-1">
        <Text numberOfLines={2}>{name}</Text>
        {primaryImage ? null : <Text className="text-[12px]">بدون عکس</Text>}
      </View>
    </Pressable>
  );
}

/**
 * Kept outside the component so that each render passes the same style object.
 */
const THUMBNAIL = { width: 48, height: 48 };
