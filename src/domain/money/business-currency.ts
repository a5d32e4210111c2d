/*
 * Turns loosely typed prices, discounts and currency references into plain numbers or display
 * text, in major units such as whole toman. Amounts and percentages go through `readNumber` first;
 * the calculations then count an unreadable value as 0, while `showPrice` returns its fallback
 * text. Conversions settle both currency codes before touching the amount, then use either the
 * fixed rial and toman relation or a table of rates. The order estimate builds on the same two
 * steps, line by line, and applies discount, tax and shipping to the sum in that order. The
 * arithmetic is floating point, and no state is kept between calls.
 */
import { normalizeCurrencyCode } from "./currency";
import {
  type CurrencyRecord,
  convertAmountWithoutRate,
  convertsWithoutRate,
  currencyDisplayLabel,
  formatNumber,
  type MajorAmount,
  NO_BREAK_SPACE,
  NO_PRICE_TEXT,
  readNumber,
} from "./format";

/** Assumed until the settings of the business are known. */
export const DEFAULT_BUSINESS_CURRENCY_CODE = "TMN";
/**
 * `as const` keeps the literal codes, so the type and the guard below both follow from this one
 * list.
 */
export const BUSINESS_CURRENCY_CODES = ["IRR", "TMN"] as const;
export const BUSINESS_CURRENCY_ONLY_MESSAGE =
  "واحد پول کسب‌وکار فعلاً فقط ریال یا تومان است؛ ارزهای دیگر را می‌توانید برای قیمت کالاها به کار ببرید.";

export type BusinessCurrencyCode = (typeof BUSINESS_CURRENCY_CODES)[number];
/**
 * Compares exactly: "tmn" or " TMN" is refused, so text from users has to be normalized first.
 */
export const isBusinessCurrencyCode = (code: unknown): code is BusinessCurrencyCode =>
  BUSINESS_CURRENCY_CODES.some((known) => known === code);

// Discounts on a product's price. Percentages here are numbers from 0 to 100, not thousandths like `Percent`.

const atLeastZero = (value: number) => Math.max(0, value);
/**
 * Expects a finite number, which `safeNumber` ensures; NaN would pass through both bounds.
 */
const clampPercent = (percent: number) => Math.min(100, atLeastZero(percent));
const safeNumber = (value: unknown) => readNumber(value) ?? 0;

/**
 * Brings any input into 0 to 100: 150 becomes 100, while -5, null and "abc" become 0.
 */
export const normalizeDiscountPercent = (value: MajorAmount) => clampPercent(safeNumber(value));

export const hasProductDiscount = (percent: MajorAmount) => normalizeDiscountPercent(percent) > 0;

/**
 * A negative or unreadable price counts as 0, and the percentage is clamped, so the result lies
 * between 0 and the price. For 1000 at 12.5 percent it is 1000 * 87.5 / 100 = 875; at 150 percent
 * it is 0.
 */
export function getEffectiveUnitPrice(price: MajorAmount, discountPercent: MajorAmount): number {
  const base = atLeastZero(safeNumber(price));
  const percent = normalizeDiscountPercent(discountPercent);
  // Without a discount the price is returned untouched, so it cannot pick up a rounding error from
  // the multiplication and division.
  return percent === 0 ? base : (base * (100 - percent)) / 100;
}

/**
 * The difference between the full and the reduced price: 1000 at 12.5 percent gives 1000 - 875 =
 * 125. The outer clamp matters for a negative price, where the difference itself would be
 * negative.
 */
export const discountAmountForPercent = (price: MajorAmount, percent: MajorAmount) =>
  atLeastZero(safeNumber(price) - getEffectiveUnitPrice(price, percent));

/**
 * The reverse of `discountAmountForPercent`: an amount of 50 on a price of 200 gives 25 percent. A
 * price of 0 or less yields 0, which also avoids a division by zero.
 */
export function discountPercentFromAmount(price: MajorAmount, discountAmount: MajorAmount): number {
  const base = safeNumber(price);
  return base > 0 ? clampPercent((safeNumber(discountAmount) / base) * 100) : 0;
}

/**
 * `unit` is compared with "percent" alone; any other value, null and undefined included, means
 * that `value` is an amount in the currency of `basePrice`.
 */
type BaseDiscount = { value: MajorAmount; unit?: string | null; basePrice?: MajorAmount };

/** Converts a typed discount, a percentage or an amount, to a percentage. `capped` means that it exceeded the price. */
export function resolveBaseDiscountPercent({ value, unit, basePrice }: BaseDiscount) {
  const discount = safeNumber(value);
  // `capped` is judged on the typed value before clamping: 150 gives 100 percent and true, while
  // exactly 100 gives false.
  if (unit === "percent") return { percent: clampPercent(discount), capped: discount > 100 };
  const base = safeNumber(basePrice);
  // An amount cannot be expressed as a share of a missing or zero price, so it counts as no
  // discount and is not reported as capped.
  if (base <= 0) return { percent: 0, capped: false };
  // An amount of 300 on a price of 200 would be 150 percent; it comes back as 100 with `capped`
  // true.
  return { percent: discountPercentFromAmount(base, discount), capped: discount > base };
}

export type CurrencyCodeMap = ReadonlyMap<number, string>;
/** `rates` says how many units of each currency one unit of `base` is worth. It must include `base` itself. */
export type CurrencyRates = { base: string; rates: Readonly<Record<string, number>> };

type CurrencyId = number | string | null;

/**
 * Records without a positive id or without a code are left out, so an id of 0 can stand for "no
 * currency" in later lookups. If an id occurs twice, the later record wins.
 */
export function buildCurrencyCodeMap(currencies?: readonly CurrencyRecord[] | null): CurrencyCodeMap {
  const codes = new Map<number, string>();
  // The check at run time also covers null and values that are not arrays, which then give an
  // empty map.
  for (const currency of Array.isArray(currencies) ? currencies : []) {
    const id = safeNumber(currency?.id);
    const code = normalizeCurrencyCode(currency?.code);
    if (id > 0 && code) codes.set(id, code);
  }
  return codes;
}

type CodeReference = {
  currencyId?: CurrencyId;
  currencyCode?: string | null;
  currencyCodeMap?: CurrencyCodeMap | null;
  fallbackCurrencyCode?: string | null;
};

/**
 * An explicit code beats the id, and the id beats the fallback. `||` is needed because normalizing
 * a missing code gives an empty string, which `??` would accept. The result is an empty string if
 * all three are missing.
 */
export const resolveCurrencyCode = (reference: CodeReference): string =>
  normalizeCurrencyCode(reference.currencyCode) ||
  normalizeCurrencyCode(reference.currencyCodeMap?.get(safeNumber(reference.currencyId))) ||
  normalizeCurrencyCode(reference.fallbackCurrencyCode);

type Conversion = {
  amount: MajorAmount;
  fromCurrencyCode?: string | null;
  toCurrencyCode: string;
  rates?: CurrencyRates | null;
};

/** Returns the amount unconverted if a needed rate is missing. Without `rates`, check `convertsWithoutRate` first. */
export function convertCurrencyAmount({
  amount,
  fromCurrencyCode,
  toCurrencyCode,
  rates,
}: Conversion): number {
  const number = safeNumber(amount);
  // Only the case is evened out here, not surrounding spaces, so codes should arrive trimmed, as
  // `resolveCurrencyCode` returns them.
  const to = toCurrencyCode.toUpperCase();
  // An amount without a source currency is taken to be in the target currency already, so it is
  // returned unchanged.
  const from = (fromCurrencyCode || toCurrencyCode).toUpperCase();
  if (from === to) return number;
  if (!rates) return convertAmountWithoutRate(number, from, to) ?? number;

  // A currency without an entry reads as 0 and is caught by the check below, before it can be used
  // as a divisor.
  const fromRate = safeNumber(rates.rates[from]);
  const toRate = safeNumber(rates.rates[to]);
  if (fromRate <= 0 || toRate <= 0) return number;
  // Goes through the base currency: dividing by the source's rate gives base units, multiplying by
  // the target's rate gives the target. With base USD and 600,000 IRR per unit, 2 USD become
  // 1,200,000 IRR, and 600,000 IRR become 1 USD.
  const inBase = from === rates.base ? number : number / fromRate;
  const converted = to === rates.base ? inBase : inBase * toRate;
  // A result too large for a number becomes Infinity; the unconverted amount is returned instead.
  return Number.isFinite(converted) ? converted : number;
}

type ConversionWithMap = Conversion & {
  fromCurrencyId?: CurrencyId;
  toCurrencyId?: CurrencyId;
  currencyCodeMap?: CurrencyCodeMap | null;
};

export function convertCurrencyAmountWithMap(conversion: ConversionWithMap): number {
  const { amount, currencyCodeMap, rates } = conversion;
  // The target is resolved first because it is also the fallback for the source: an amount whose
  // own currency is unknown counts as being in the target currency.
  const toCurrencyCode = resolveCurrencyCode({
    currencyCode: conversion.toCurrencyCode,
    currencyId: conversion.toCurrencyId,
    currencyCodeMap,
  });
  const fromCurrencyCode = resolveCurrencyCode({
    currencyCode: conversion.fromCurrencyCode,
    currencyId: conversion.fromCurrencyId,
    currencyCodeMap,
    fallbackCurrencyCode: toCurrencyCode,
  });
  return convertCurrencyAmount({ amount, fromCurrencyCode, toCurrencyCode, rates });
}

export type ShowPriceOptions = {
  amount: MajorAmount;
  fromCurrencyCode?: string | null;
  fromCurrencyId?: CurrencyId;
  businessCurrencyCode?: string | null;
  businessCurrencyId?: CurrencyId;
  businessCurrencySymbol?: string | null;
  currencyCodeMap?: CurrencyCodeMap | null;
  currencies?: readonly CurrencyRecord[] | null;
  rates?: CurrencyRates | null;
  locale?: string;
  minimumFractionDigits?: number;
  maximumFractionDigits?: number;
  withSymbol?: boolean;
  fallback?: string;
};

/** Formats a price in the business currency, or in its own currency if `rates` are needed to convert it but missing. */
export function showPrice(options: ShowPriceOptions): string {
  const { locale = "fa-IR", minimumFractionDigits = 0, maximumFractionDigits = 0 } = options;
  const { withSymbol = true, fallback = NO_PRICE_TEXT, rates, currencyCodeMap } = options;
  const number = readNumber(options.amount);
  // A missing or unreadable amount ends here, so it cannot be shown as a price of 0. A real 0 goes
  // on and is formatted.
  if (number === null) return fallback;

  const target = normalizeCurrencyCode(options.businessCurrencyCode) || DEFAULT_BUSINESS_CURRENCY_CODE;
  // A price without a known currency is assumed to be in the business currency.
  const source = resolveCurrencyCode({
    currencyCode: options.fromCurrencyCode,
    currencyId: options.fromCurrencyId,
    currencyCodeMap,
    fallbackCurrencyCode: target,
  });
  const isConvertible = Boolean(rates) || convertsWithoutRate(source, target);
  const shown = isConvertible
    ? convertCurrencyAmount({ amount: number, fromCurrencyCode: source, toCurrencyCode: target, rates })
    : number;
  const text = formatNumber(shown, locale, minimumFractionDigits, maximumFractionDigits);
  if (!withSymbol) return text;

  // The label follows the same decision as the number. Without rates and with IRR as target, 1500
  // TMN becomes 15,000 with the business symbol, whereas 20 USD stays 20 with the dollar's own
  // symbol.
  const symbol = isConvertible
    ? (options.businessCurrencySymbol ?? target)
    : currencyDisplayLabel({ code: source, symbol: symbolOf(source, options.currencies) });
  // An empty business symbol is kept by `??` and leaves the number bare; null or undefined is
  // replaced by the currency code.
  return symbol ? text + NO_BREAK_SPACE + symbol : text;
}

/**
 * Expects `code` in upper case, as `resolveCurrencyCode` returns it, because only the record's
 * code is converted here.
 */
const symbolOf = (code: string, currencies?: readonly CurrencyRecord[] | null) =>
  currencies?.find((currency) => currency.code?.toUpperCase() === code)?.symbol;

/**
 * `taxRate` is a percentage such as 9, not a share such as 0.09. An `orderDiscount` whose type is
 * not "percent" is an amount in the business currency.
 */
export type OrderTotalsInput = {
  items: readonly {
    quantity: MajorAmount;
    unitPrice: MajorAmount;
    currencyId?: CurrencyId;
    currencyCode?: string | null;
  }[];
  businessCurrencyCode?: string | null;
  businessCurrencyId?: CurrencyId;
  currencyCodeMap?: CurrencyCodeMap | null;
  rates?: CurrencyRates | null;
  orderDiscount?: { type: string; value: MajorAmount } | null;
  taxRate?: MajorAmount;
  taxInclusive?: boolean;
  shippingCost?: MajorAmount;
};

/**
 * `itemCount` and `subtotal` leave out the lines counted in `unconvertibleLines`, so the totals
 * are incomplete when that count is above 0. Discounts on single items are not worked out here,
 * which makes `discountTotal` equal to `orderDiscountTotal`.
 */
export type OrderTotals = {
  itemCount: number;
  subtotal: number;
  itemDiscountTotal: number;
  orderDiscountTotal: number;
  discountTotal: number;
  taxAmount: number;
  shippingCost: number;
  total: number;
  currencyCode: string;
  unconvertibleLines: number;
};

/** An estimate until the service has priced the order. The totals of documents come from `computeSalesTotals`. */
export function calculateOrderTotals(order: OrderTotalsInput): OrderTotals {
  const { currencyCodeMap, rates, taxInclusive = false } = order;
  const currencyCode = order.businessCurrencyCode?.trim() || DEFAULT_BUSINESS_CURRENCY_CODE;
  let itemCount = 0;
  let subtotal = 0;
  let unconvertibleLines = 0;
  for (const item of order.items) {
    const source = resolveCurrencyCode({
      currencyId: item.currencyId,
      currencyCode: item.currencyCode,
      currencyCodeMap,
      fallbackCurrencyCode: currencyCode,
    });
    // Adding an amount that needs a rate would count, say, 20 dollars as 20 rials. The line is
    // skipped and counted, so that a caller can tell that the estimate is partial.
    if (!rates && !convertsWithoutRate(source, currencyCode)) {
      unconvertibleLines += 1;
      continue;
    }
    const quantity = atLeastZero(safeNumber(item.quantity));
    const unitPrice = convertCurrencyAmount({
      amount: item.unitPrice,
      fromCurrencyCode: source,
      toCurrencyCode: currencyCode,
      rates,
    });
    // Sums quantities, not lines: one line with a quantity of 2 adds 2.
    itemCount += quantity;
    subtotal += unitPrice * quantity;
  }

  // The discount is limited by a subtotal of at least 0, since negative unit prices could push the
  // sum below that.
  const discountTotal = orderDiscountOf(atLeastZero(subtotal), order.orderDiscount);
  const taxable = atLeastZero(subtotal - discountTotal);
  const taxShare = atLeastZero(safeNumber(order.taxRate)) / 100;
  const shippingCost = atLeastZero(safeNumber(order.shippingCost));
  // Tax is charged after the discount and not on shipping. If prices include it, the tax is taken
  // out of them: 1000 at 25 percent contains 1000 - 1000 / 1.25 = 200. Otherwise it comes on top:
  // 1000 at 9 percent gives 90.
  const taxAmount = taxInclusive ? taxable - taxable / (1 + taxShare) : taxable * taxShare;
  // Tax already included in the prices is not added to the total again. With 1000 taxable, 90 tax
  // on top and 50 shipping, the total is 1140.
  return {
    itemCount,
    subtotal,
    itemDiscountTotal: 0,
    orderDiscountTotal: discountTotal,
    discountTotal,
    taxAmount,
    shippingCost,
    total: taxable + (taxInclusive ? 0 : taxAmount) + shippingCost,
    currencyCode,
    unconvertibleLines,
  };
}

/**
 * Expects a subtotal of at least 0 and returns at most that subtotal: on 1000, 150 percent gives
 * 1000 and a fixed 300 gives 300. A missing, zero or negative discount gives 0.
 */
function orderDiscountOf(subtotal: number, discount: OrderTotalsInput["orderDiscount"]): number {
  const value = safeNumber(discount?.value);
  if (!discount || value <= 0) return 0;
  return discount.type === "percent" ? (subtotal * clampPercent(value)) / 100 : Math.min(subtotal, value);
}
