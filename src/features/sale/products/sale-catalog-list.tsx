import { FlashList } from "@shopify/flash-list";
import { useRouter } from "expo-router";
import PackagePlus from "lucide-react-native/icons/package-plus";
import Search from "lucide-react-native/icons/search";
import { type ReactElement, useEffect } from "react";
import { ActivityIndicator, StyleSheet, TextInput, View } from "react-native";
import { useRouteAccess } from "@/core/access/permission-checks";
import type { SaleProduct } from "@/records/products/sale-catalogue";
import { useSelectionColorProps } from "@/ui/form/form-control";
import { Icon } from "@/ui/icon";
import { EmptyState } from "@/ui/list/empty-state";
import { Text } from "@/ui/text";
import { FONT } from "@/ui/theme/fonts";
import { useTheme } from "@/ui/theme/use-theme";
import { SaleProductRow, type SaleProductRowProps } from "./sale-product-row";

type SaleCatalogListProps = Omit<SaleProductRowProps, "product" | "quantity"> & {
  products: readonly SaleProduct[];
  isLoading: boolean;
  search: string;
  onSearchChange: (text: string) => void;
  onSearchFocusChange: (isFocused: boolean) => void;
  onSearchSubmit?: (text: string) => void;
  /** Of each variant in the cart. */
  quantities: ReadonlyMap<number, number>;
  /** Height kept free under the last row. */
  bottomInset?: number;
  /** In place of an empty list that could not be loaded. */
  failure?: ReactElement;
};

/** What the shop sells, to be searched and put into the cart. */
export function SaleCatalogList({
  products,
  isLoading,
  search,
  onSearchChange,
  onSearchFocusChange,
  onSearchSubmit,
  quantities,
  bottomInset = 0,
  failure,
  ...row
}: SaleCatalogListProps) {
  const { colors } = useTheme();
  return (
    <View className="flex-1">
      <SearchField
        value={search}
        onChangeText={onSearchChange}
        onFocusChange={onSearchFocusChange}
        onSubmit={onSearchSubmit}
      />
      {isLoading && products.length === 0 ? (
        <View className="flex-1 items-center justify-center" style={{ paddingBottom: bottomInset }}>
          <ActivityIndicator color={colors.accent} />
        </View>
      ) : (
        <FlashList
          data={products as SaleProduct[]}
          extraData={quantities}
          keyExtractor={({ id }) => String(id)}
          renderItem={({ item }) => (
            <SaleProductRow {...row} product={item} quantity={quantities.get(item.id) ?? 0} />
          )}
          ItemSeparatorComponent={RowDivider}
          ListEmptyComponent={failure ?? <NoProducts isSearching={search.trim() !== ""} />}
          contentContainerStyle={{ paddingBottom: bottomInset + 12 }}
          keyboardShouldPersistTaps="handled"
          keyboardDismissMode="on-drag"
        />
      )}
    </View>
  );
}

function NoProducts({ isSearching }: { isSearching: boolean }) {
  const router = useRouter();
  const { canOpen } = useRouteAccess();
  if (isSearching) return <Text className="py-12 text-center text-muted-foreground">محصولی یافت نشد</Text>;
  return (
    <EmptyState
      icon={PackagePlus}
      title="هنوز محصولی ندارید"
      actionLabel={canOpen("product/index") ? "افزودن محصول" : undefined}
      onAction={() => router.push("/product")}
    />
  );
}

type SearchFieldProps = {
  value: string;
  onChangeText: (text: string) => void;
  onFocusChange: (isFocused: boolean) => void;
  onSubmit?: (text: string) => void;
};

function SearchField({ value, onChangeText, onFocusChange, onSubmit }: SearchFieldProps) {
  const { colors } = useTheme();
  const selectionColors = useSelectionColorProps();
  // A field that leaves the screen with the focus tells nobody that it lost it.
  useEffect(() => () => onFocusChange(false), [onFocusChange]);
  return (
    <View className="mx-4 mb-1 h-12 flex-row-reverse items-center gap-2.5 rounded-xl border border-border bg-surface px-3">
      <Icon as={Search} color="mutedForeground" />
      <TextInput
        value={value}
        onChangeText={onChangeText}
        onFocus={() => onFocusChange(true)}
        onBlur={() => onFocusChange(false)}
        onSubmitEditing={({ nativeEvent }) => onSubmit?.(nativeEvent.text)}
        placeholder="جستجوی نام کالا، کد یا بارکد"
        placeholderTextColor={colors.mutedForeground}
        accessibilityLabel="جستجوی محصول"
        returnKeyType="search"
        clearButtonMode="while-editing"
        {...selectionColors}
        style={[styles.searchInput, { color: colors.foreground }]}
      />
    </View>
  );
}

const RowDivider = () => <View className="mx-4 h-px bg-separator" />;

const styles = StyleSheet.create({
  searchInput: {
    flex: 1,
    height: "100%",
    padding: 0,
    fontFamily: FONT.regular,
    fontSize: 14,
    textAlign: "right",
    writingDirection: "rtl",
    outlineStyle: "solid",
    outlineWidth: 0,
  },
});
