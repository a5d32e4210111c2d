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

/**
 * Returns functions that format and convert amounts. The target currency is that of the surrounding `MoneyScope`, else
 * the business currency. A price whose conversion would need an exchange rate is displayed in its own currency.
 */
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
    // Until the business currency is known, amounts are neither converted to the assumed one nor labelled with it.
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
      /**
       * Returns null if the amount is not a number, if the conversion needs an exchange rate, or if the amount is in
       * another currency while the business currency is not known yet.
       */
      convertAmount: (amount: MajorAmount, currencyCode?: string | null) =>
        isForeign(currencyCode)
          ? null
          : convertAmountWithoutRate(amount, currencyCode ?? businessCurrencyCode, businessCurrencyCode),
    };
  }, [businessCurrencyCode, ownSymbol, moneyReady, currencies]);
}
