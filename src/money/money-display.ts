import { useMemo } from "react";
import { type CurrencyRecord, useProductData } from "@/core/product-data-store";
import { DEFAULT_BUSINESS_CURRENCY_CODE } from "@/domain/money/business-currency";
import { normalizeCurrencyCode } from "@/domain/money/currency";
import {
  type CurrencyFormatOptions,
  convertsWithoutRate,
  currencyDisplayLabel,
  type DisplayCurrency,
  displayCurrencyPrecision,
  formatCurrencyAmount,
  type MajorAmount,
  resolveDisplayCurrency,
} from "@/domain/money/format";
import { faNumber } from "@/domain/text/fa-number";
import type { MoneyTextProblem } from "@/domain/text/numeric-input";
import { useKnownCurrencySettings } from "./currency-settings";
import type { CurrencySettings } from "./currency-settings-store";
import { useScopeCurrency } from "./money-scope";

/**
 * The id or code of a currency. If missing, the currency of the surrounding `MoneyScope`, else the business currency.
 * An unknown id also means the business currency.
 */
export type CurrencyReference = number | string | null | undefined;

export type MoneyDisplay = {
  business: DisplayCurrency;
  currencies: readonly CurrencyRecord[];
  resolve: (reference?: CurrencyReference) => DisplayCurrency;
  labelOf: (reference?: CurrencyReference) => string;
  /** Null when the number of decimals is not known. */
  precisionOf: (reference?: CurrencyReference) => number | null;
  format: (amount: MajorAmount, reference?: CurrencyReference, options?: CurrencyFormatOptions) => string;
};

export function buildMoneyDisplay(
  settings: CurrencySettings | null,
  currencies: readonly CurrencyRecord[] = [],
  /** The currency of amounts without a `reference`. Null means the business currency. */
  scopeCurrency: string | null = null,
): MoneyDisplay {
  const {
    businessCurrencyCode,
    businessCurrencySymbol,
    businessCurrencyPrecision,
  }: Partial<CurrencySettings> = settings ?? {};
  const code = normalizeCurrencyCode(businessCurrencyCode) || DEFAULT_BUSINESS_CURRENCY_CODE;
  const listed = currencies.find((currency) => normalizeCurrencyCode(currency.code) === code);
  const business = {
    code,
    symbol: businessCurrencySymbol || listed?.symbol || null,
    precision: businessCurrencyPrecision ?? listed?.precision ?? null,
  };

  const resolve = (reference?: CurrencyReference) =>
    resolveDisplayCurrency({
      currencyId: typeof reference === "number" ? reference : null,
      currencyCode:
        typeof reference === "string" ? reference : typeof reference === "number" ? null : scopeCurrency,
      currencies,
      business,
    });
  // Without settings, the business currency is only assumed. Its label is left out, as a wrong one would make amounts
  // look ten times larger or smaller.
  const isPresumed = (currency: DisplayCurrency) => settings === null && currency.code === code;
  return {
    business,
    currencies,
    resolve,
    labelOf: (reference) => {
      const currency = resolve(reference);
      return isPresumed(currency) ? "" : currencyDisplayLabel(currency);
    },
    precisionOf: (reference) => displayCurrencyPrecision(resolve(reference)),
    format: (amount, reference, options) => {
      const currency = resolve(reference);
      return formatCurrencyAmount(amount, currency, { withLabel: !isPresumed(currency), ...options });
    },
  };
}

/** Returns functions that find a currency, its label and its number of decimals, and that format amounts. */
export function useMoneyDisplay(): MoneyDisplay & { ready: boolean } {
  const { settings, ready } = useKnownCurrencySettings();
  const { currencies } = useProductData();
  const scopeCurrency = useScopeCurrency();
  return useMemo(
    () => ({ ...buildMoneyDisplay(settings, currencies, scopeCurrency), ready }),
    [settings, currencies, scopeCurrency, ready],
  );
}

export const isSellableCurrency = (priceCurrencyCode?: string | null, businessCurrencyCode?: string | null) =>
  convertsWithoutRate(priceCurrencyCode, businessCurrencyCode);

export function roundToPrecision(value: number, precision = 0): number {
  const scale = 10 ** precision;
  return Number.isFinite(value) ? Math.round(value * scale) / scale : 0;
}

/** Explains to the user why the text typed into a money input is invalid. */
export function moneyRefusalMessage(problem: MoneyTextProblem, label: string, maxDecimals: number): string {
  if (problem === "invalid") return "مبلغ فقط رقم و جداکنندهٔ اعشار می‌پذیرد؛ نوشته را اصلاح کنید.";
  if (problem === "whole") return `${label} اعشار ندارد؛ مبلغ را بدون اعشار بنویسید.`;
  return `${label} حداکثر ${faNumber(maxDecimals)} رقم اعشار دارد.`;
}
