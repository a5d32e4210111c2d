import { useProductData } from "@/core/product-data-store";
import { useKnownCurrencySettings } from "@/money/currency-settings";
import { usePriceFormatter } from "@/money/price-formatter";

const plain = (code: string) => code.trim().toUpperCase();

/**
 * Returns the id of the currency that applies to a price unless the user selects another: the business currency or, if
 * its id is unknown, the first currency in the list.
 */
export function useDefaultCurrencyId(): number | undefined {
  const { currencies } = useProductData();
  const { settings } = useKnownCurrencySettings();
  const { businessCurrencyCode } = usePriceFormatter();
  const listed = currencies.find(({ code }) => plain(code) === plain(businessCurrencyCode));
  const told = settings && "businessCurrencyId" in settings ? settings.businessCurrencyId : undefined;
  return listed?.id ?? told ?? currencies[0]?.id;
}
