import { Image } from "expo-image";
import Package from "lucide-react-native/icons/package";
import { useState } from "react";
import { ActivityIndicator, Pressable, StyleSheet, View } from "react-native";
import { AlertLine } from "@/ui/alert-line";
import { Icon } from "@/ui/icon";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { Text } from "@/ui/text";
import { TextLink } from "@/ui/text-link";
import { useTheme } from "@/ui/theme/use-theme";
import type { StudioCatalogProduct } from "../../../catalog-products";
import { StudioSheet } from "../../../studio-sheet";
import { useStudioCatalogSearch } from "../../../use-catalog-search";

type CatalogSheetProps = {
  visible: boolean;
  onClose: () => void;
  title: string;
  searchLabel: string;
  rowLabel?: (name: string) => string;
  /** What is said when nothing was found, and when there is no product at all. */
  emptyTexts: { search: string; catalog: string };
  /** A chosen product is being fetched. */
  isBusy: boolean;
  message: string;
  onPick: (productId: number) => void;
};

/** Finds a product of the catalog. It stays open until the choice has been carried out. */
export const CatalogSheet = ({ visible, onClose, title, ...choice }: CatalogSheetProps) => (
  <StudioSheet visible={visible} onClose={onClose} title={title}>
    <ProductChoice {...choice} />
  </StudioSheet>
);

type ProductChoiceProps = Omit<CatalogSheetProps, "visible" | "onClose" | "title">;

function ProductChoice({ searchLabel, message, ...choice }: ProductChoiceProps) {
  const [search, setSearch] = useState("");
  return (
    <>
      <SheetInput
        accessibilityLabel={searchLabel}
        placeholder="نام محصول"
        value={search}
        onChangeText={setSearch}
        returnKeyType="search"
      />
      <FoundProducts {...choice} search={search} />
      {message ? <AlertLine text={message} /> : null}
    </>
  );
}

type FoundProductsProps = Omit<ProductChoiceProps, "searchLabel" | "message"> & { search: string };

function FoundProducts({ search, emptyTexts, isBusy, onPick, rowLabel }: FoundProductsProps) {
  const { colors } = useTheme();
  const products = useStudioCatalogSearch(search);
  if (products.isError) {
    return (
      <TextLink label="دریافت محصولات ناموفق بود؛ تلاش دوباره" onPress={() => void products.refetch()} />
    );
  }
  return (
    <View>
      {!products.data || isBusy ? <ActivityIndicator className="py-4" color={colors.accent} /> : null}
      {products.data?.length === 0 ? (
        <Text className="py-6 text-center text-muted-foreground">
          {search.trim() ? emptyTexts.search : emptyTexts.catalog}
        </Text>
      ) : null}
      {products.data?.map((product) => (
        <ProductRow
          key={product.id}
          product={product}
          label={rowLabel?.(product.name) ?? product.name}
          disabled={isBusy}
          onPress={() => onPick(product.id)}
        />
      ))}
    </View>
  );
}

type ProductRowProps = {
  product: StudioCatalogProduct;
  label: string;
  disabled: boolean;
  onPress: () => void;
};

function ProductRow({ product: { name, primaryImage }, label, disabled, onPress }: ProductRowProps) {
  const { colors } = useTheme();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      aria-disabled={disabled}
      disabled={disabled}
      onPress={onPress}
      className="min-h-16 flex-row-reverse items-center gap-3 py-2 active:opacity-60"
      style={{ borderBottomWidth: StyleSheet.hairlineWidth, borderBottomColor: colors.divider }}
    >
      <View className="h-12 w-12 items-center justify-center overflow-hidden rounded-xl bg-surface-tertiary">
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
        {primaryImage ? null : <Text className="text-[12px] text-muted-foreground">بدون تصویر</Text>}
      </View>
    </Pressable>
  );
}
