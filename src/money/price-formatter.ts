import { useMemo } from "react";
import { useProductData } from "@/core/product-data-store";
import {
  DEFAULT_BUSINESS_CURRENCY_CODE,
  type ShowPriceOptions,
  showPrice,
} from "@/domain/money/business-currency";
import { convertAmountWithoutRate, type MajorAmount } from "@/domain/money/format";
import { useKnownCurrencySettings } from "./currency-settings";

type PriceFormat = Pick<
  ShowPriceOptions,
  "locale" | "minimumFractionDigits" | "maximumFractionDigits" | "withSymbol" | "fallback"
>;

/** Prices in the business currency, for screens that hold plain numbers. */
export function usePriceFormatter() {
  const { settings, ready: moneyReady } = useKnownCurrencySettings();
  const { currencies } = useProductData();
  const businessCurrencyCode = settings?.businessCurrencyCode ?? DEFAULT_BUSINESS_CURRENCY_CODE;
  const ownSymbol = settings && "businessCurrencySymbol" in settings ? settings.businessCurrencySymbol : null;

  return useMemo(() => {
    const listed = currencies.find(({ code }) => code === businessCurrencyCode);
    const businessCurrencySymbol = ownSymbol || (listed?.symbol ?? businessCurrencyCode);
    return {
      businessCurrencyCode,
      businessCurrencySymbol,
      moneyReady,
      formatPrice: (amount: MajorAmount, currencyCode?: string | null, format: PriceFormat = {}) =>
        showPrice({
          ...format,
          amount,
          fromCurrencyCode: currencyCode ?? businessCurrencyCode,
          businessCurrencyCode,
          businessCurrencySymbol,
          currencies,
        }),
      /** Null when the amount needs a rate, or is no number. */
      convertAmount: (amount: MajorAmount, currencyCode?: string | null) =>
        convertAmountWithoutRate(amount, currencyCode ?? businessCurrencyCode, businessCurrencyCode),
    };
  }, [businessCurrencyCode, ownSymbol, moneyReady, currencies]);
}
