/*
 * Reads amounts in major units, chooses the currency they are shown in and formats them with a
 * label. Unreadable input becomes null early on, so a missing price can be told apart from 0.
 * Conversion here is limited to what needs no exchange rate, and a null result tells the caller
 * that a rate is required.
 */
import { faNumber, platformNumber } from "../text/fa-number";
import { toBoundaryDecimal } from "./boundary";
import { FIXED_PRECISIONS, isCurrencyPrecision, normalizeCurrencyCode } from "./currency";
import { isFixedPair } from "./rate";

/** An amount in major units, as used on screens and in responses. */
export type MajorAmount = number | string | null | undefined;

/**
 * A null `symbol` means that the code serves as the label; a null `precision` means that the
 * number of decimals is not known.
 */
export type DisplayCurrency = { code: string; symbol: string | null; precision: number | null };

export type CurrencyRecord = {
  id?: number;
  code?: string | null;
  symbol?: string | null;
  precision?: number | null;
};

/** Shown for a missing price, which must not look like a price of 0. */
export const NO_PRICE_TEXT = "—";
export const NO_BREAK_SPACE = "\u00A0";
const DECIMALS_OF_UNKNOWN_CURRENCY = 2;

/**
 * Blank text is caught first because `Number("")` is 0, which would turn a missing price into a
 * free one.
 */
export function readNumber(value: unknown): number | null {
  if (value === null || value === undefined || (typeof value === "string" && !value.trim())) return null;
  const number = Number(value);
  // Text that `Number` cannot read, such as "1,234" or Persian digits, gives null, and so does
  // Infinity.
  return Number.isFinite(number) ? number : null;
}

export function formatNumber(value: number, locale: string, minimum: number, maximum: number): string {
  // `faNumber` takes no minimum, so a format that must pad with zeros goes to `platformNumber`
  // even for Persian.
  return minimum === 0 && locale === "fa-IR"
    ? faNumber(value, maximum)
    : platformNumber(value, locale, minimum, maximum);
}

/**
 * `||` lets a blank symbol fall back to the code: " " with "eur" gives "EUR". Without either, the
 * label is empty.
 */
export const currencyDisplayLabel = ({ code, symbol }: Pick<CurrencyRecord, "code" | "symbol">) =>
  symbol?.trim() || normalizeCurrencyCode(code);

export function displayCurrencyPrecision({
  code,
  precision,
}: Pick<CurrencyRecord, "code" | "precision">): number | null {
  const normalized = normalizeCurrencyCode(code);
  // The fixed precision wins over the one in the record; an invalid precision in a record counts
  // as unknown.
  if (Object.hasOwn(FIXED_PRECISIONS, normalized)) return FIXED_PRECISIONS[normalized];
  return isCurrencyPrecision(precision) ? precision : null;
}

type CurrencyReference = {
  currencyId?: number | null;
  currencyCode?: string | null;
  currencies?: readonly CurrencyRecord[] | null;
  business: DisplayCurrency;
};

export function resolveDisplayCurrency(reference: CurrencyReference): DisplayCurrency {
  const { currencyId, currencies, business } = reference;
  const code = normalizeCurrencyCode(reference.currencyCode);
  // The id is tried first, and the code only if no record has that id. Ids of 0 or less mean that
  // none is set.
  const match =
    (currencyId && currencyId > 0 && currencies?.find(({ id }) => id === currencyId)) ||
    (code && currencies?.find((currency) => normalizeCurrencyCode(currency.code) === code));
  if (match) {
    return {
      code: normalizeCurrencyCode(match.code),
      symbol: match.symbol ?? null,
      precision: match.precision ?? null,
    };
  }
  if (!code || code === normalizeCurrencyCode(business.code)) return business;
  // An unlisted code is kept, so that the amount is not labelled with the business currency.
  return { code, symbol: null, precision: null };
}

export type CurrencyFormatOptions = {
  locale?: string;
  withLabel?: boolean;
  fallback?: string;
  separator?: string;
  minimumFractionDigits?: number;
  maximumFractionDigits?: number;
};

export function formatCurrencyAmount(
  value: MajorAmount,
  currency: Partial<DisplayCurrency>,
  options: CurrencyFormatOptions = {},
): string {
  const {
    locale = "fa-IR",
    withLabel = true,
    fallback = NO_PRICE_TEXT,
    separator = NO_BREAK_SPACE,
  } = options;
  const number = readNumber(value);
  if (number === null) return fallback;

  const precision = displayCurrencyPrecision(currency);
  // `??` lets an explicit 0 in the options win over the precision. For an unknown precision the
  // range is 0 to 2 decimals, so 12.3456 is shown with two, as 12.35.
  const minimum = options.minimumFractionDigits ?? precision ?? 0;
  const maximum = options.maximumFractionDigits ?? precision ?? DECIMALS_OF_UNKNOWN_CURRENCY;
  const text = formatNumber(number, locale, minimum, maximum);
  const label = withLabel && currencyDisplayLabel(currency);
  // Without a label the separator is dropped too, so no space trails the number.
  return label ? text + separator + label : text;
}

/**
 * A missing code counts as the same currency as the other one, in line with
 * `convertAmountWithoutRate`, which then returns the number as it is.
 */
export function convertsWithoutRate(from?: string | null, to?: string | null): boolean {
  const [a, b] = [normalizeCurrencyCode(from), normalizeCurrencyCode(to)];
  return !a || !b || a === b || isFixedPair(a, b);
}

/** Converts an amount. Returns null if it is not a number or if the conversion needs an exchange rate. */
export function convertAmountWithoutRate(
  value: MajorAmount,
  fromCode?: string | null,
  toCode?: string | null,
  { rounding = "halfUp" }: { rounding?: "halfUp" | "exact" } = {},
): number | null {
  const number = readNumber(value);
  if (number === null) return null;
  const to = normalizeCurrencyCode(toCode);
  // An amount without a source currency is taken to be in the target currency.
  const from = normalizeCurrencyCode(fromCode) || to;
  if (!to || from === to) return number;
  if (!isFixedPair(from, to)) return null;
  // By default the result is rounded to the decimals of the target: 15 rials are 1.5 tomans and
  // become 2. With "exact" the 1.5 is kept.
  const options = rounding === "halfUp" ? { decimals: FIXED_PRECISIONS[to], rounding } : {};
  return Number(toBoundaryDecimal(number, from, to, options));
}

/** Whether at least one of a product's prices can be charged without an exchange rate. True if it has no prices. */
export const hasSellablePrice = (
  priceCurrencies: readonly (string | null | undefined)[],
  businessCurrency?: string | null,
) =>
  priceCurrencies.length === 0 || priceCurrencies.some((code) => convertsWithoutRate(code, businessCurrency));
