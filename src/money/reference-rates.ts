import { asRecord } from "@/core/errors";
import { toDate } from "@/domain/dates/finance-labels";
import { formatClock, formatJalali } from "@/domain/dates/format-jalali";
import { normalizeCurrencyCode } from "@/domain/money/currency";
import {
  convertsWithoutRate,
  formatCurrencyAmount,
  type MajorAmount,
  readNumber,
} from "@/domain/money/format";
import { tryLiveUnitPrice } from "@/domain/money/settings";

/** One unit of `from` is worth `value` units of `to`. */
export type ReferenceRate = {
  from: string;
  to: string;
  value: string;
  observedAt: string;
  isStale?: boolean;
  /** The name of the rate's source, as displayed to the user. */
  sourceLabel?: string;
};

export type RatedCurrency = {
  code: string;
  name: string;
  symbol: string | null;
  precision: number;
  type: string;
  policy: { enabled?: boolean } | null;
  rate: ReferenceRate | null;
};

export type RateProviderStatus = {
  key: string;
  name: string;
  enabled: boolean;
  healthy: boolean;
  lastSuccessAt: string | null;
};

/** The latest exchange rates of the foreign currencies in which products may be priced. */
export type ReferenceRatesOverview = {
  moduleActive: boolean;
  businessCurrency: { code: string; precision: number };
  currencies: RatedCurrency[];
  providers: RateProviderStatus[];
};

/** A `price` in a foreign `currency`, and the `amount` that it is worth in the business currency at the latest rate. */
export type LivePrice = { amount: number; price: number; currency: RatedCurrency; rate: ReferenceRate };

const isText = (value: unknown): value is string => typeof value === "string";
const isMoment = (value: unknown): value is string => isText(value) && !Number.isNaN(Date.parse(value));
const recordsIn = (value: unknown) =>
  Array.isArray(value) ? value.map(asRecord).filter((record) => record !== undefined) : [];

function readPrecision(value: unknown): number {
  const precision = readNumber(value) ?? 0;
  return Number.isInteger(precision) && precision >= 0 ? precision : 0;
}

export function readReferenceRatesOverview(payload: unknown): ReferenceRatesOverview | null {
  const overview = asRecord(payload);
  const business = asRecord(overview?.businessCurrency);
  if (!overview || !Array.isArray(overview.currencies) || !isText(business?.code) || !business.code.trim())
    return null;
  return {
    moduleActive: overview.moduleActive !== false,
    businessCurrency: {
      code: normalizeCurrencyCode(business.code),
      precision: readPrecision(business.precision),
    },
    currencies: recordsIn(overview.currencies).flatMap((currency) => readCurrency(currency) ?? []),
    providers: recordsIn(overview.providers).map(readProvider),
  };
}

function readCurrency(currency: Record<string, unknown>): RatedCurrency | null {
  const { code, name, symbol, type } = currency;
  if (!isText(code)) return null;
  return {
    code: normalizeCurrencyCode(code),
    name: isText(name) ? name : code,
    symbol: isText(symbol) ? symbol : null,
    precision: readPrecision(currency.precision),
    type: isText(type) ? type : "FIAT",
    policy: asRecord(currency.policy) ?? null,
    rate: readRate(currency.rate),
  };
}

function readRate(value: unknown): ReferenceRate | null {
  const rate = asRecord(value);
  const isValue = isText(rate?.value) || typeof rate?.value === "number";
  if (!isText(rate?.from) || !isText(rate.to) || !isValue || !isMoment(rate.observedAt)) return null;
  return { ...rate, from: rate.from, to: rate.to, value: String(rate.value), observedAt: rate.observedAt };
}

function readProvider(provider: Record<string, unknown>): RateProviderStatus {
  const key = isText(provider.key) ? provider.key : "";
  return {
    key,
    name: isText(provider.name) ? provider.name : key,
    enabled: provider.enabled === true,
    healthy: provider.healthy === true,
    lastSuccessAt: isMoment(provider.lastSuccessAt) ? provider.lastSuccessAt : null,
  };
}

type CurrencyWithRate = RatedCurrency & { rate: ReferenceRate };
const hasRate = (currency: RatedCurrency | undefined): currency is CurrencyWithRate =>
  Boolean(currency?.rate);

/**
 * Returns the currency if it is enabled and has a rate to the business currency, else null. Also returns null if no
 * rate is needed: for the business currency itself, and between rials and tomans, whose rate is fixed.
 */
export function ratedCurrencyOf(
  overview: ReferenceRatesOverview | null | undefined,
  currencyCode: string | null | undefined,
): CurrencyWithRate | null {
  const code = normalizeCurrencyCode(currencyCode);
  if (!overview || convertsWithoutRate(code, overview.businessCurrency.code)) return null;
  const currency = overview.currencies.find((one) => one.code === code);
  if (!hasRate(currency) || currency.policy?.enabled === false) return null;
  return currency.rate.to === overview.businessCurrency.code ? currency : null;
}

export function livePriceOf(
  overview: ReferenceRatesOverview | null | undefined,
  price: MajorAmount,
  currencyCode: string | null | undefined,
): LivePrice | null {
  const number = readNumber(price);
  const currency = ratedCurrencyOf(overview, currencyCode);
  if (number === null || number < 0 || !overview || !currency) return null;
  const { rate } = currency;
  const text = tryLiveUnitPrice({
    price: number,
    priceCurrency: currency.code,
    priceCurrencyPrecision: currency.precision,
    rate,
    targetPrecision: overview.businessCurrency.precision,
  });
  const amount = readNumber(text);
  return amount === null ? null : { amount, price: number, currency, rate };
}

/** Formats the time of a rate: "ساعت ۱۴:۰۵" if it is from today, else with the Jalali date in front. */
export function formatRateTime(text: string, now: Date = new Date()): string {
  const moment = toDate(text);
  if (!moment) return "";
  const time = `ساعت ${formatClock(moment)}`;
  return moment.toDateString() === now.toDateString()
    ? time
    : `${formatJalali(moment, { withYear: false })}، ${time}`;
}

export const formatRateValue = (rate: ReferenceRate, symbol: string | null, precision = 0) =>
  formatCurrencyAmount(rate.value, { code: rate.to, symbol, precision });

/** Returns the Persian name, else the code. For a commodity, returns its symbol, a unit such as "گرم طلا". */
export function ratedCurrencyTitle({ type, symbol, name, code }: RatedCurrency): string {
  if (type === "COMMODITY" && symbol) return symbol;
  return /[\u0600-\u06FF]/.test(name) ? name : code;
}
