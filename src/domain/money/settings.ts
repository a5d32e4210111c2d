/*
 * Reads the stored currency and rate settings, and applies them to exchange rates and prices.
 * Parsing is lenient: unreadable text gives no setting or an empty list, and a bad field of a rate
 * policy falls back to its default. Calculation is strict and throws on values it cannot use,
 * except in `tryLiveUnitPrice`, which turns such errors into null. Rates and prices leave as
 * decimal text and are calculated as scaled `bigint` values, so no floating-point error enters
 * them.
 */
import { divRoundHalfUp, parseScaled } from "./amount";
import { currencyTable, isCurrencyCode, majorToMinor, minorToMajor, money } from "./currency";
import { MoneyError } from "./money-error";
import {
  convert,
  type ExchangeRate,
  exchangeRate,
  isFixedPair,
  parseRateValue,
  RATE_SCALE,
  rateValueToString,
} from "./rate";

export const CURRENCY_SETTINGS_KEY = "currency_settings";
export const RATE_SETTINGS_KEY = "rate_settings";

export type StoredCurrencySetting = {
  businessCurrencyId?: number;
  businessCurrencyCode?: string;
  /**
   * Null is a stored value and is kept, whereas a missing symbol leaves the key out altogether.
   */
  businessCurrencySymbol?: string | null;
};

type Fields = Readonly<Record<string, unknown>>;

/**
 * Returns undefined for missing, empty or malformed text and for JSON that is not an object. An
 * array gets through, but it has none of the named fields, so callers find nothing in it.
 */
function parseObject(text: string | null | undefined): Fields | undefined {
  if (!text) return undefined;
  try {
    const value: unknown = JSON.parse(text);
    return typeof value === "object" && value !== null ? (value as Fields) : undefined;
  } catch {
    return undefined;
  }
}

/** Older settings store the business currency under the second or third prefix. */
const CURRENCY_PREFIXES = ["businessCurrency", "displayCurrency", "baseCurrency"];

function firstField<T>(
  fields: Fields,
  suffix: string,
  accepts: (value: unknown) => value is T,
): T | undefined {
  // A value of the wrong type is skipped and the next prefix is tried. Each suffix is looked up
  // separately, so the id and the code may come from different prefixes.
  return CURRENCY_PREFIXES.map((prefix) => fields[prefix + suffix]).find(accepts);
}

const isNumber = (value: unknown): value is number => typeof value === "number";
const isText = (value: unknown): value is string => typeof value === "string";
const isTextOrNull = (value: unknown): value is string | null => value === null || isText(value);

export function parseCurrencySettingsValue(text?: string | null): StoredCurrencySetting | undefined {
  const fields = parseObject(text);
  if (!fields) return undefined;
  const id = firstField(fields, "Id", isNumber);
  const code = firstField(fields, "Code", isText);
  const symbol = firstField(fields, "Symbol", isTextOrNull);
  // This check comes after a value has been chosen, so an id of 0 rejects the whole setting and
  // does not fall through to the next prefix.
  if (id !== undefined && !(Number.isInteger(id) && id > 0)) return undefined;
  if (code !== undefined && code.length !== 3) return undefined;
  // Spreading `false` adds nothing, so fields that were not found are absent from the result and
  // not present as undefined.
  return {
    ...(id !== undefined && { businessCurrencyId: id }),
    ...(code !== undefined && { businessCurrencyCode: code }),
    ...(symbol !== undefined && { businessCurrencySymbol: symbol }),
  };
}

export const RATE_PROVIDER_KEYS = ["tabangohar", "navasan", "tabloo"] as const;
export type RateProviderKey = (typeof RATE_PROVIDER_KEYS)[number];
export type RateSourceChoice = "auto" | "manual" | RateProviderKey;
/**
 * Typed by `RateProviderKey`, so adding a provider key without a label does not compile.
 */
export const RATE_PROVIDER_LABELS: Readonly<Record<RateProviderKey, string>> = Object.freeze({
  tabangohar: "تابان گوهر",
  navasan: "نوسان",
  tabloo: "تابلو (tgju)",
});

/** The currencies in which reference rates are quoted. */
export const RATE_TARGET_CODES = ["TMN", "IRR"] as const;
export type RateTargetCode = (typeof RATE_TARGET_CODES)[number];

export const isRateSourceChoice = (value: unknown): value is RateSourceChoice =>
  ["auto", "manual", ...RATE_PROVIDER_KEYS].some((choice) => choice === value);
/**
 * Uses `some` because `includes` on this typed list would not accept an `unknown` value.
 */
export const isRateTargetCode = (value: unknown): value is RateTargetCode =>
  RATE_TARGET_CODES.some((code) => code === value);

/** A business's settings for the exchange rate of one foreign currency. */
export type RatePairPolicy = {
  from: string;
  enabled: boolean;
  source: RateSourceChoice;
  /** The percentage by which the rate is raised or, if negative, lowered, as decimal text. */
  adjustPercent: string;
  /** The rate is rounded to a multiple of this many units of the business currency; "0" means no rounding. */
  roundTo: string;
  staleAfterMinutes: number;
  /**
   * Null if no valid limit is stored.
   */
  blockSaleAfterMinutes: number | null;
  quoteHoldMinutes: number;
};
export type RateSettings = { pairs: RatePairPolicy[]; showOnSite: boolean };

/**
 * Accepts plain digits with an optional minus sign and fraction. A plus sign, grouping marks,
 * exponents and non-Latin digits are refused.
 */
const SIGNED_DECIMAL = /^-?\d+(\.\d+)?$/;
/**
 * Applies in both directions, so an adjustment may run from -50 to 50 inclusive.
 */
const MAX_ADJUST_PERCENT = 50;
const MAX_RATE_AGE_MINUTES = 30 * 24 * 60;
const MAX_QUOTE_HOLD_MINUTES = 120;

/**
 * One toman is ten rials, so both defaults stand for the same step in value.
 */
export const defaultRateRoundTo = (businessCurrency: string) =>
  businessCurrency === "IRR" ? "10000" : "1000";

export const defaultRatePolicy = (from: string, businessCurrency: string): RatePairPolicy => ({
  from,
  enabled: true,
  source: "auto",
  adjustPercent: "0",
  roundTo: defaultRateRoundTo(businessCurrency),
  staleAfterMinutes: 60,
  blockSaleAfterMinutes: null,
  quoteHoldMinutes: 10,
});

/** Replaces invalid fields with their defaults, but returns null if `from` is not the code of a foreign currency. */
export function parseRatePairPolicy(element: unknown, businessCurrency: string): RatePairPolicy | null {
  // Arrays need their own test because `typeof` reports them as objects too.
  if (typeof element !== "object" || element === null || Array.isArray(element)) return null;
  const stored = element as Fields;
  // Normalised before any check, because `parseRateSettingsValue` finds duplicates by comparing
  // this code.
  const from = trimmedText(stored.from).toUpperCase();
  // Toman and rial are the currencies that rates are quoted in, so neither can be the foreign side
  // of a pair.
  if (!isCurrencyCode(from) || isRateTargetCode(from)) return null;

  const defaults = defaultRatePolicy(from, businessCurrency);
  const adjustPercent = trimmedText(stored.adjustPercent);
  const roundTo = trimmedText(stored.roundTo);
  // Both bounds are inclusive and numeric text such as "60" is not accepted. The fallback has its
  // own type so that `blockSaleAfterMinutes` can fall back to null.
  const minutes = <T>(value: unknown, maximum: number, otherwise: T) =>
    isNumber(value) && Number.isInteger(value) && value >= 1 && value <= maximum ? value : otherwise;
  return {
    from,
    enabled: typeof stored.enabled === "boolean" ? stored.enabled : defaults.enabled,
    source: isRateSourceChoice(stored.source) ? stored.source : defaults.source,
    adjustPercent: isAllowedAdjustment(adjustPercent) ? adjustPercent : defaults.adjustPercent,
    roundTo: /^\d+$/.test(roundTo) ? roundTo : defaults.roundTo,
    staleAfterMinutes: minutes(stored.staleAfterMinutes, MAX_RATE_AGE_MINUTES, defaults.staleAfterMinutes),
    blockSaleAfterMinutes: minutes(stored.blockSaleAfterMinutes, MAX_RATE_AGE_MINUTES, null),
    quoteHoldMinutes: minutes(stored.quoteHoldMinutes, MAX_QUOTE_HOLD_MINUTES, defaults.quoteHoldMinutes),
  };
}

/**
 * Anything that is not text becomes an empty string, which the later checks refuse. An
 * `adjustPercent` stored as the number 2 therefore also gets the default.
 */
const trimmedText = (value: unknown) => (isText(value) ? value.trim() : "");
/**
 * The conversion to a floating-point number serves only the limit check, and the policy keeps the
 * original text.
 */
const isAllowedAdjustment = (text: string) =>
  SIGNED_DECIMAL.test(text) && Math.abs(Number(text)) <= MAX_ADJUST_PERCENT;

export function parseRateSettingsValue(
  text: string | null | undefined,
  businessCurrency: string,
): RateSettings {
  const stored = parseObject(text);
  const pairs = new Map<string, RatePairPolicy>();
  for (const element of Array.isArray(stored?.pairs) ? stored.pairs : []) {
    const policy = parseRatePairPolicy(element, businessCurrency);
    // The first valid policy wins and the map keeps the stored order. An invalid entry does not
    // reserve its currency, so a later valid one still counts.
    if (policy && !pairs.has(policy.from)) pairs.set(policy.from, policy);
  }
  // Only the boolean `true` turns this on, so the text "true" does not.
  return { pairs: [...pairs.values()], showOnSite: stored?.showOnSite === true };
}

/**
 * Compares codes exactly, so `from` must already be in upper case. A currency without a stored
 * policy gets the default one, which is enabled.
 */
export const ratePolicyFor = (settings: RateSettings, from: string, businessCurrency: string) =>
  settings.pairs.find((pair) => pair.from === from) ?? defaultRatePolicy(from, businessCurrency);

const ADJUST_DECIMALS = 6;
/**
 * This is 100 percent with `ADJUST_DECIMALS` decimal places, so the two constants must change
 * together. An adjustment of 2% is 2,000,000, which makes the factor 102,000,000 / 100,000,000.
 */
const WHOLE_RATE = 100_000_000n;

/**
 * Adjusts first and rounds afterwards, so the result is a multiple of the step unless the lower
 * limit of 1 applies. For 582.5 with 2% and a step of 10, that is 594.15 and then 590.
 */
export function applyRatePolicy(
  rateValue: string,
  { adjustPercent, roundTo }: Pick<RatePairPolicy, "adjustPercent" | "roundTo">,
): string {
  const rate = parseRateValue(rateValue);
  // An empty adjustment counts as zero, while other text that is not a plain decimal is refused.
  const adjustment = SIGNED_DECIMAL.test(adjustPercent || "0")
    ? parseScaled(adjustPercent || "0", ADJUST_DECIMALS, true, false)
    : null;
  if (adjustment === null) {
    throw new MoneyError("MONEY_INVALID_RATE", `مقدار «${adjustPercent}» عدد نیست.`);
  }
  const adjusted = divRoundHalfUp(rate * (WHOLE_RATE + adjustment), WHOLE_RATE);
  // `roundTo` must be whole-number text, as `parseRatePairPolicy` ensures, because `BigInt` throws
  // on text such as "1.5".
  const step = BigInt(roundTo) * RATE_SCALE;
  const rounded = step > 0n ? divRoundHalfUp(adjusted, step) * step : adjusted;
  // Rounding to a large step can give zero, which would make every converted price zero, so the
  // result is at least one whole unit.
  return rateValueToString(rounded < RATE_SCALE ? RATE_SCALE : rounded);
}

/** Providers quote in tomans. For a business that uses rials, multiplies the rate by 10. */
export const quoteInBusinessCurrency = (rateValue: string, businessCurrency: string) =>
  businessCurrency === "IRR" ? rateValueToString(parseRateValue(rateValue) * 10n) : rateValue;

export type ReferenceRate = { from: string; to: string; value: string | number; observedAt: string };

export const referenceExchangeRate = ({ from, to, value }: Omit<ReferenceRate, "observedAt">): ExchangeRate =>
  exchangeRate(from, to, value);

/**
 * The value passes through `referenceExchangeRate` first, so a number and its text form come out
 * in the same notation. `observedAt` is left out.
 */
export function referencePriceRateJSON(reference: ReferenceRate) {
  const { from, to, value } = referenceExchangeRate(reference);
  return { from, to, value: rateValueToString(value) };
}

/**
 * Going to minor units and back does the rounding: 12.345 with precision 2 becomes 1235 minor
 * units and then 12.35.
 */
export const priceAtCurrencyPrecision = (price: string | number, precision: number) =>
  minorToMajor(majorToMinor(price, precision, { round: true }), precision);

export type LivePriceInput = {
  price: string | number;
  priceCurrency: string;
  priceCurrencyPrecision: number;
  rate: ReferenceRate;
  targetPrecision: number;
};

/** Converts a price in a foreign currency. The result is in major units of the rate's `to` currency. */
export function liveUnitPrice(input: LivePriceInput): string {
  const { price, priceCurrency, priceCurrencyPrecision, rate, targetPrecision } = input;
  const { from, to } = rate;
  // A rate works in one direction only, so the price must be in the currency the rate converts
  // from.
  if (priceCurrency !== from) {
    throw new MoneyError("MONEY_INVALID_RATE", `نرخ ${from}→${to} برای قیمت ${priceCurrency} نیست.`);
  }
  if (isFixedPair(from, to)) throw new MoneyError("MONEY_INVALID_RATE", "تومان و ریال نرخ ثابت دارند.");

  // The conversion works in minor units, so it needs the number of decimals on both sides.
  const currencies = currencyTable([
    { code: priceCurrency, precision: priceCurrencyPrecision },
    { code: to, precision: targetPrecision },
  ]);
  // Extra decimals are rounded before the conversion, so the rate is applied to an amount that
  // exists in the price's own currency.
  const minor = majorToMinor(price, priceCurrencyPrecision, { round: true });
  // For 1.25 dollars at 582.5 this converts 125 minor units to 728.125, which is 728 when the
  // target has no decimals.
  const converted = convert(money(minor, priceCurrency), referenceExchangeRate(rate), to, currencies);
  return minorToMajor(converted.amount, targetPrecision);
}

type Incomplete<T> = { [K in keyof T]?: T[K] | null };

/** Like `liveUnitPrice`, but returns null if a value is missing or the price cannot be converted. */
export function tryLiveUnitPrice(input: Incomplete<LivePriceInput>): string | null {
  const { price, priceCurrency, priceCurrencyPrecision, rate, targetPrecision } = input;
  // The numbers are compared with null because 0 is a valid price and a valid precision. An empty
  // currency code counts as missing.
  if (price == null || !priceCurrency || priceCurrencyPrecision == null || !rate || targetPrecision == null) {
    return null;
  }
  // Every error counts as "no price", including malformed text such as "1,25" and a rate for
  // another currency.
  try {
    return liveUnitPrice({ price, priceCurrency, priceCurrencyPrecision, rate, targetPrecision });
  } catch {
    return null;
  }
}

/**
 * Dates differ in milliseconds. Ages are rounded down to whole minutes, so 119,999 milliseconds
 * count as 1, and a time in the future counts as 0.
 */
const MINUTE = 60_000;

/** Returns NaN if `observedAt` is not a valid date. */
export const rateAgeMinutes = ({ observedAt }: Pick<ReferenceRate, "observedAt">, now = new Date()) =>
  Math.max(0, Math.floor((now.getTime() - Date.parse(observedAt)) / MINUTE));
