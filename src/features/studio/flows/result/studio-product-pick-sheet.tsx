import { Image } from "expo-image";
import PackagePlus from "lucide-react-native/icons/package-plus";
import { useState } from "react";
import { ActivityIndicator, Pressable, StyleSheet, View } from "react-native";
import { Icon } from "@/ui/icon";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import type { StudioCatalogProduct } from "../../catalog-products";
import { StudioSheet } from "../../studio-sheet";
import { useStudioCatalogSearch } from "../../use-catalog-search";

type StudioProductPickSheetProps = {
  visible: boolean;
  onClose: () => void;
  /** The sheet stays open until the caller closes it. */
  onPick: (product: StudioCatalogProduct) => void;
  /** The product that is being given the picture. */
  busyProductId: number | null;
};

/** Finds the product whose photos a finished picture is to join. */
export function StudioProductPickSheet({ visible, onClose, ...choice }: StudioProductPickSheetProps) {
  const [search, setSearch] = useState("");
  const products = useStudioCatalogSearch(search, visible);
  return (
    <StudioSheet visible={visible} onClose={onClose} title="افزودن به عکس‌های محصول">
      <SheetInput
        accessibilityLabel="جستجوی محصول"
        placeholder="نام، کد یا بارکد محصول"
        value={search}
        onChangeText={setSearch}
        returnKeyType="search"
        style={SEARCH}
      />
      <FoundProducts {...choice} products={products} isSearching={search.trim() !== ""} />
    </StudioSheet>
  );
}

const SEARCH = { minHeight: 46 };

type FoundProductsProps = Pick<StudioProductPickSheetProps, "onPick" | "busyProductId"> & {
  products: ReturnType<typeof useStudioCatalogSearch>;
  isSearching: boolean;
};

function FoundProducts({ products, isSearching, onPick, busyProductId }: FoundProductsProps) {
  const { colors } = useTheme();
  if (products.isError) {
    return (
      <Pressable
        accessibilityRole="button"
        onPress={() => void products.refetch()}
        className="py-3 active:opacity-60"
      >
        <Text className="font-medium text-accent">دریافت محصولات ناموفق بود؛ تلاش دوباره</Text>
      </Pressable>
    );
  }
  if (!products.data) return <ActivityIndicator className="py-6" color={colors.accent} />;
  if (products.data.length === 0) {
    return (
      <Text className="py-6 text-center text-muted-foreground">
        {isSearching ? "محصولی با این نام پیدا نشد." : "هنوز محصولی ثبت نشده است."}
      </Text>
    );
  }
  return (
    <View>
      {products.data.map((product) => (
        <ProductRow
          key={product.id}
          product={product}
          disabled={busyProductId !== null}
          isBusy={busyProductId === product.id}
          onPress={() => onPick(product)}
        />
      ))}
    </View>
  );
}

type ProductRowProps = {
  product: StudioCatalogProduct;
  disabled: boolean;
  isBusy: boolean;
  onPress: () => void;
};

function ProductRow({ product: { name, primaryImage }, disabled, isBusy, onPress }: ProductRowProps) {
  const { colors } = useTheme();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={`افزودن به ${name}`}
      aria-busy={isBusy}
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
          <Icon as={PackagePlus} size={18} color="mutedForeground" />
        )}
      </View>
      <View className="flex-1">
        <Text numberOfLines={2} className="font-medium">
          {name}
        </Text>
        {primaryImage ? null : (
          <Text className="text-[12px] text-muted-foreground">بدون عکس؛ این تصویر عکس اصلی می‌شود</Text>
        )}
      </View>
      {isBusy ? <ActivityIndicator size="small" color={colors.accent} /> : null}
    </Pressable>
  );
}
