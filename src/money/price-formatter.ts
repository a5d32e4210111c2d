import { useMemo } from "react";
import { useProductData } from "@/core/product-data-store";
import {
  DEFAULT_BUSINESS_CURRENCY_CODE,
  type ShowPriceOptions,
  showPrice,
} from "@/domain/money/business-currency";
import {
  convertAmountWithoutRate,
  convertsWithoutRate,
  formatCurrencyAmount,
  type MajorAmount,
} from "@/domain/money/format";
import { useKnownCurrencySettings } from "./currency-settings";
import { useScopeCurrency } from "./money-scope";

type PriceFormat = Pick<
  ShowPriceOptions,
  "locale" | "minimumFractionDigits" | "maximumFractionDigits" | "withSymbol" | "fallback"
>;

/** Prices in the currency of the business, or of the screens around them, for screens that hold plain numbers. */
export function usePriceFormatter() {
  const { settings, ready: moneyReady } = useKnownCurrencySettings();
  const { currencies } = useProductData();
  const businessCode = settings?.businessCurrencyCode ?? DEFAULT_BUSINESS_CURRENCY_CODE;
  const businessCurrencyCode = useScopeCurrency() ?? businessCode;
  const ownSymbol = businessCurrencyCode === businessCode ? settings?.businessCurrencySymbol : null;

  return useMemo(() => {
    const currencyOf = (wanted: string) =>
      currencies.find(({ code }) => code === wanted) ?? { code: wanted, symbol: null, precision: null };
    const symbolOf = (wanted: string) => currencyOf(wanted).symbol ?? wanted;
    // Until the currency is known, an amount is neither converted to the presumed one nor bears its name.
    const businessCurrencySymbol = moneyReady ? ownSymbol || symbolOf(businessCurrencyCode) : "";
    const isForeign = (code?: string | null): code is string =>
      !moneyReady && Boolean(code) && code !== businessCurrencyCode;
    return {
      businessCurrencyCode,
      businessCurrencySymbol,
      moneyReady,
      formatPrice: (amount: MajorAmount, currencyCode?: string | null, format: PriceFormat = {}) =>
        currencyCode && !convertsWithoutRate(currencyCode, businessCurrencyCode)
          ? formatCurrencyAmount(amount, currencyOf(currencyCode), {
              ...format,
              withLabel: format.withSymbol,
            })
          : showPrice({
              ...format,
              amount,
              fromCurrencyCode: currencyCode ?? businessCurrencyCode,
              businessCurrencyCode: isForeign(currencyCode) ? currencyCode : businessCurrencyCode,
              businessCurrencySymbol: isForeign(currencyCode)
                ? symbolOf(currencyCode)
                : businessCurrencySymbol,
              currencies,
            }),
      /** Null when the amount needs a rate, or is no number. */
      convertAmount: (amount: MajorAmount, currencyCode?: string | null) =>
        isForeign(currencyCode)
          ? null
          : convertAmountWithoutRate(amount, currencyCode ?? businessCurrencyCode, businessCurrencyCode),
    };
  }, [businessCurrencyCode, ownSymbol, moneyReady, currencies]);
}
