/*
 * Draws the loaded products as a scrolling list of cards and asks for more as the user nears its
 * end. The products, paging and refresh state come from the parent, while this component adds the
 * price texts and opens a product when its card is pressed.
 */
import { FlashList } from "@shopify/flash-list";
import { useRouter } from "expo-router";
import { useCallback } from "react";
import { RefreshControl } from "react-native";
import { loadMore } from "@/core/load-more";
import type { NormalizedProduct } from "@/domain/catalog/product-record";
import type { ProductListFilters, useProductPages } from "@/records/products/api";
import type { ListRefresh } from "@/ui/list/list-states";
import { MoreRows } from "@/ui/list/more-rows";
import { LIST_PADDING, RowGap } from "@/ui/list/record-list";
import { useBackToTop } from "@/ui/list/use-back-to-top";
import { useCardPrice } from "./card-price";
import { ProductCard } from "./product-card";

type ProductRowsProps = {
  products: NormalizedProduct[];
  pages: ReturnType<typeof useProductPages>;
  filters: ProductListFilters;
  refresh: ListRefresh;
};

export function ProductRows({ products, pages, filters, refresh }: ProductRowsProps) {
  const router = useRouter();
  // Changes identity when a formatter or `liveOf` does, which makes the memoized cards render
  // their new prices.
  const priceOf = useCardPrice();
  // `isPlaceholderData` tells the hook that the rows on screen are not yet the result for
  // `filters`.
  const list = useBackToTop<NormalizedProduct>(filters, pages.isPlaceholderData);
  const open = useCallback((product: NormalizedProduct) => router.push(`/product/${product.id}`), [router]);

  // The threshold is a share of the visible height: with 800 visible, `loadMore` is called when
  // less than 400 is left below. "handled" lets a tap open a card while the keyboard is up,
  // instead of only closing the keyboard.
  return (
    <FlashList
      ref={list}
      data={products}
      keyExtractor={(product) => String(product.id)}
      renderItem={({ item }) => <ProductCard product={item} priceOf={priceOf} onPress={open} />}
      ItemSeparatorComponent={RowGap}
      ListFooterComponent={<MoreRows pages={pages} />}
      // If enabled, the list would keep its visible rows in place and add a new product above them, out of sight.
      maintainVisibleContentPosition={{ disabled: true }}
      onEndReachedThreshold={0.5}
      onEndReached={() => loadMore(pages)}
      contentContainerStyle={LIST_PADDING}
      keyboardShouldPersistTaps="handled"
      keyboardDismissMode="on-drag"
      refreshControl={<RefreshControl refreshing={refresh.isRefreshing} onRefresh={refresh.refresh} />}
    />
  );
}
