import { useCallback, useMemo } from "react";
import { useLivePrices } from "@/money/live-prices";
import { useMoneyDisplay } from "@/money/money-display";
import { usePriceFormatter } from "@/money/price-formatter";
import { CATALOGUE_LIMIT, type SaleProduct, usePOSProducts } from "@/records/products/sale-catalogue";
import { ErrorState } from "@/ui/list/error-state";
import { useBackToTop } from "@/ui/list/use-back-to-top";
import { useDebouncedValue } from "@/ui/use-debounced-value";
import { saleProductPriceLabel } from "../sale-product";
import { useSellFlowStore } from "../store";
import { SaleCatalogList } from "./sale-catalog-list";
import { useProductPick } from "./use-product-pick";

type CatalogueTabProps = {
  branchId: number;
  search: string;
  onIncrement: (variantId: number) => void;
  onDecrement: (variantId: number) => void;
  bottomInset: number;
};

export function CatalogueTab({ branchId, ...list }: CatalogueTabProps) {
  const search = useDebouncedValue(list.search.trim());
  const filters = search ? { branchId, search, limit: SEARCH_LIMIT } : { branchId };
  const catalogue = usePOSProducts(filters, { keepPreviousResults: true });
  // In a browser, a new search is paused while offline, and `data` may still hold the previous results, so show an
  // error instead.
  const isCutOff = catalogue.fetchStatus === "paused" && (catalogue.isPending || catalogue.isPlaceholderData);
  const products = (!isCutOff && catalogue.data) || NO_PRODUCTS;
  const listRef = useBackToTop<SaleProduct>(search, catalogue.isPlaceholderData);
  const items = useSellFlowStore((sale) => sale.items);
  const quantities = useMemo(
    () => new Map(items.map(({ variantId, quantity }) => [variantId, quantity])),
    [items],
  );
  const onAdd = useProductPick(branchId);
  const { formatPrice } = usePriceFormatter();
  const priceLabel = useSalePriceLabel();
  return (
    <SaleCatalogList
      {...list}
      listRef={listRef}
      searched={search}
      products={products}
      isLimitReached={products.length >= (filters.limit ?? CATALOGUE_LIMIT)}
      isLoading={catalogue.isPending && !isCutOff}
      quantities={quantities}
      formatPrice={formatPrice}
      priceLabel={priceLabel}
      onAdd={onAdd}
      failure={
        catalogue.isError || isCutOff ? (
          <ErrorState
            title="خطا در بارگذاری کالاها"
            error={catalogue.error}
            onRetry={() => void catalogue.refetch()}
          />
        ) : undefined
      }
    />
  );
}

const NO_PRODUCTS: SaleProduct[] = [];
/** Kept low, because each pause in typing sends a request, and every product includes the stock of all branches. */
const SEARCH_LIMIT = 50;

export function useSalePriceLabel() {
  const { overview } = useLivePrices();
  const { businessCurrencyCode } = usePriceFormatter();
  const { format } = useMoneyDisplay();
  return useCallback(
    (product: SaleProduct) => saleProductPriceLabel(product, businessCurrencyCode, overview, format),
    [businessCurrencyCode, overview, format],
  );
}
