import { useCallback, useMemo } from "react";
import { useLivePrices } from "@/money/live-prices";
import { useMoneyDisplay } from "@/money/money-display";
import { usePriceFormatter } from "@/money/price-formatter";
import { type SaleProduct, usePOSProducts } from "@/records/products/sale-catalogue";
import { ErrorState } from "@/ui/list/error-state";
import { useDebouncedValue } from "@/ui/use-debounced-value";
import { saleProductPriceLabel } from "../sale-product";
import { useSellFlowStore } from "../store";
import { SaleCatalogList } from "./sale-catalog-list";
import { useProductPick } from "./use-product-pick";

type CatalogueTabProps = {
  branchId: number;
  search: string;
  onSearchChange: (text: string) => void;
  onSearchFocusChange: (isFocused: boolean) => void;
  onSearchSubmit: (text: string) => void;
  onIncrement: (variantId: number) => void;
  onDecrement: (variantId: number) => void;
  bottomInset: number;
};

export function CatalogueTab({ branchId, ...list }: CatalogueTabProps) {
  const search = useDebouncedValue(list.search.trim());
  const catalogue = usePOSProducts({ branchId, search: search || undefined }, { keepPreviousResults: true });
  // Without a connection a new search waits, under the rows of the former one.
  const isCutOff = catalogue.fetchStatus === "paused" && (catalogue.isPending || catalogue.isPlaceholderData);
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
      products={(!isCutOff && catalogue.data) || NO_PRODUCTS}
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

export function useSalePriceLabel() {
  const { overview } = useLivePrices();
  const { businessCurrencyCode } = usePriceFormatter();
  const { format } = useMoneyDisplay();
  return useCallback(
    (product: SaleProduct) => saleProductPriceLabel(product, businessCurrencyCode, overview, format),
    [businessCurrencyCode, overview, format],
  );
}
