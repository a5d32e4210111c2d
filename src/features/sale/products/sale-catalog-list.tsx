import { FlashList, type FlashListRef } from "@shopify/flash-list";
import { useRouter } from "expo-router";
import PackagePlus from "lucide-react-native/icons/package-plus";
import type { ReactElement, Ref } from "react";
import { ActivityIndicator, View } from "react-native";
import { useCan, useRouteAccess } from "@/core/access/permission-checks";
import { toProductSearchQuery, useProductPages } from "@/records/products/api";
import { OthersBySearch } from "@/records/products/others-by-search";
import type { SaleProduct } from "@/records/products/sale-catalogue";
import { listKeyboard } from "@/ui/form/hand-scanner";
import { EmptyState } from "@/ui/list/empty-state";
import { Text } from "@/ui/text";
import { TextLink } from "@/ui/text-link";
import { useTheme } from "@/ui/theme/use-theme";
import { SaleProductRow, type SaleProductRowProps } from "./sale-product-row";

type SaleCatalogListProps = Omit<SaleProductRowProps, "product" | "quantity"> & {
  listRef: Ref<FlashListRef<SaleProduct>>;
  products: readonly SaleProduct[];
  /** True if the list has reached its limit, so the shop may have more products. */
  isLimitReached: boolean;
  isLoading: boolean;
  /** The search text that the products are requested with. It lags behind `search`, the text in the field. */
  searched: string;
  search: string;
  /** Quantity in the cart, by variant id. */
  quantities: ReadonlyMap<number, number>;
  /** Height kept free under the last row. */
  bottomInset?: number;
  /** Shown instead of an empty list if loading has failed. */
  failure?: ReactElement;
};

/** The products of the shop, or those found by a search, to be added to the cart. */
export function SaleCatalogList({
  listRef,
  products,
  isLimitReached,
  isLoading,
  searched,
  search,
  quantities,
  bottomInset = 0,
  failure,
  ...row
}: SaleCatalogListProps) {
  const { colors } = useTheme();
  const canSeeProducts = useCan("products.view");
  const hasHits = searched !== "" && products.length > 0;
  return (
    <View className="flex-1">
      {isLoading && products.length === 0 ? (
        <View className="flex-1 items-center justify-center" style={{ paddingBottom: bottomInset }}>
          <ActivityIndicator color={colors.accent} />
        </View>
      ) : (
        <FlashList
          ref={listRef}
          data={products as SaleProduct[]}
          extraData={quantities}
          keyExtractor={({ id }) => String(id)}
          renderItem={({ item }) => (
            <SaleProductRow {...row} product={item} quantity={quantities.get(item.id) ?? 0} />
          )}
          ItemSeparatorComponent={RowDivider}
          ListFooterComponent={
            isLimitReached ? (
              <OthersBySearch />
            ) : hasHits && canSeeProducts ? (
              <UnpricedHits search={searched} />
            ) : null
          }
          ListEmptyComponent={failure ?? <NoProducts isSearching={search.trim() !== ""} />}
          // By default, FlashList keeps the visible rows in place when others are added above them. When the search
          // changes, the list must show its first rows instead.
          maintainVisibleContentPosition={{ disabled: true }}
          contentContainerStyle={{ paddingBottom: bottomInset + 12 }}
          {...listKeyboard()}
        />
      )}
    </View>
  );
}

function NoProducts({ isSearching }: { isSearching: boolean }) {
  if (!isSearching) return <NothingToSell />;
  return (
    <View className="items-center py-12">
      <Text className="text-center text-muted-foreground">محصولی یافت نشد</Text>
      <NotWithoutPrice />
    </View>
  );
}

/** Shown below the search results if other products match too, but cannot be sold because they have no price. */
function UnpricedHits({ search }: { search: string }) {
  const filters = { missing: "price", status: "active", ...toProductSearchQuery(search) } as const;
  const { data, isPlaceholderData } = useProductPages(filters);
  if (!data?.pages[0].total || isPlaceholderData) return null;
  return (
    <View className="items-center py-4">
      <NotWithoutPrice />
    </View>
  );
}

const NotWithoutPrice = () => (
  <>
    <Text className="text-[13px] text-center text-muted-foreground">کالای بدون قیمت فروخته نمی‌شود.</Text>
    <ToUnpriced />
  </>
);

function ToUnpriced() {
  const router = useRouter();
  const { canOpen } = useRouteAccess();
  return canOpen("product/index") ? (
    <TextLink
      label="کالاهای بدون قیمت"
      onPress={() => router.push({ pathname: "/manage", params: { type: "products", missing: "price" } })}
    />
  ) : null;
}

function NothingToSell() {
  const router = useRouter();
  const { canOpen } = useRouteAccess();
  const { data, isPending } = useProductPages({});
  if (isPending) return null;
  const hasProducts = data?.pages[0].total !== 0;
  return (
    <EmptyState
      icon={PackagePlus}
      title={hasProducts ? "کالای قیمت‌دار ندارید" : "هنوز محصولی ندارید"}
      message={hasProducts ? "کالای بدون قیمت فروخته نمی‌شود." : undefined}
      actionLabel={canOpen("product/index") ? "افزودن محصول" : undefined}
      onAction={() => router.push("/product")}
    >
      {hasProducts ? <ToUnpriced /> : null}
    </EmptyState>
  );
}

const RowDivider = () => <View className="mx-4 h-px bg-separator" />;
