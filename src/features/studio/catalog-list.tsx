/*
 * Displays the result of a catalog search and the rows in it. `CatalogList` turns the query's
 * state into a retry link, a spinner, an empty text or the products, and leaves drawing a product
 * to its caller. `CatalogRow` is a pressable row that can serve for that; it keeps no state, so
 * the caller decides when it is disabled or busy.
 */
import { Image } from "expo-image";
import Package from "lucide-react-native/icons/package";
import { ActivityIndicator, Pressable, StyleSheet, View } from "react-native";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { TextLink } from "@/ui/text-link";
import { useTheme } from "@/ui/theme/use-theme";
import type { StudioCatalogProduct } from "./catalog-products";
import type { useStudioCatalogSearch } from "./use-catalog-search";

type CatalogListProps = {
  products: ReturnType<typeof useStudioCatalogSearch>;
  emptyText: string;
  /** Left out if a `FlatList` renders the products and uses this component only as its `ListEmptyComponent`. */
  children?: (product: StudioCatalogProduct) => React.ReactElement;
};

/**
 * Renders each product with `children`. Shows a spinner while the products are loading, a retry link if loading failed,
 * and `emptyText` if there are no products.
 */
export function CatalogList({ products, emptyText, children }: CatalogListProps) {
  const { colors } = useTheme();
  // Must come before the check for missing data: a failed first load has no data either and would
  // otherwise show the spinner instead of the retry link.
  if (products.isLoadingError) {
    return (
      <TextLink label="دریافت محصولات ناموفق بود؛ تلاش دوباره" onPress={() => void products.refetch()} />
    );
  }
  if (!products.data) return <ActivityIndicator className="py-6" color={colors.accent} />;
  if (products.data.length === 0) {
    return <Text className="px-5 py-6 text-center text-muted-foreground">{emptyText}</Text>;
  }
  // `children` is handed straight to `map`, so the element it returns must carry its own `key`.
  return children ? <View>{products.data.map(children)}</View> : null;
}

type CatalogRowProps = {
  product: StudioCatalogProduct;
  /**
   * Read by screen readers in place of the texts inside the row.
   */
  label: string;
  /** Shown below the name of a product without a photo. */
  noPhotoText: string;
  disabled: boolean;
  /**
   * Only adds the spinner and `aria-busy`. It does not block presses, so set `disabled` as well if
   * the row must not be pressed again.
   */
  isBusy?: boolean;
  onPress: () => void;
};

/**
 * A product without a photo gets a package icon and `noPhotoText`, but stays pressable unless
 * `disabled` is set.
 */
export function CatalogRow({
  product: { name, primaryImage },
  label,
  noPhotoText,
  disabled,
  isBusy = false,
  onPress,
}: CatalogRowProps) {
  const { colors } = useTheme();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      aria-busy={isBusy}
      aria-disabled={disabled}
      disabled={disabled}
      onPress={onPress}
      className="min-h-16 flex-row-reverse items-center gap-3 py-2 active:opacity-60"
      style={{ borderBottomWidth: StyleSheet.hairlineWidth, borderBottomColor: colors.border }}
    >
      <View className="h-12 w-12 items-center justify-center overflow-hidden rounded-[10px] bg-surface-tertiary">
        {primaryImage ? (
          <Image
            source={{ uri: primaryImage.thumbnailUrl }}
            style={StyleSheet.absoluteFill}
            contentFit="cover"
            cachePolicy="memory-disk"
            accessibilityIgnoresInvertColors
          />
        ) : (
          <Icon as={Package} color="mutedForeground" />
        )}
      </View>
      <View className="flex-1">
        <Text numberOfLines={2} className="font-medium">
          {name}
        </Text>
        {primaryImage ? null : <Text className="text-[12px] text-muted-foreground">{noPhotoText}</Text>}
      </View>
      {isBusy ? <ActivityIndicator size="small" color={colors.accent} /> : null}
    </Pressable>
  );
}
