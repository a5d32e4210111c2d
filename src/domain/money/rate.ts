import { allocateLargestRemainder } from "./allocate";
import { type Amount, amount, divRoundHalfUp, parseScaled, scaledToString } from "./amount";
import { type CurrencyTable, currencyCode, type Money, money } from "./currency";
import { invalidInput, MoneyError } from "./money-error";
import { powerOfTen } from "./number-text";

/** One unit of `from`, the stronger currency, is worth `value` / RATE_SCALE units of `to`, which is at least 1. */
export type ExchangeRate = { readonly from: string; readonly to: string; readonly value: bigint };

export const RATE_DECIMALS = 10;
export const RATE_SCALE = powerOfTen(RATE_DECIMALS);
export const RATE_MAX = powerOfTen(24) - 1n;
export const TOMAN_RIAL_RATE: ExchangeRate = Object.freeze({
  from: "TMN",
  to: "IRR",
  value: 10n * RATE_SCALE,
});

const invalidRate = (message: string) => new MoneyError("MONEY_INVALID_RATE", message);

export function parseRateValue(value: string | number | bigint): bigint {
  const parsed = typeof value === "bigint" ? null : parseScaled(value, RATE_DECIMALS, false, false);
  if (parsed === null || parsed > RATE_MAX) {
    throw invalidRate("نرخ تبدیل باید عددی با حداکثر ده رقم اعشار باشد.");
  }
  if (parsed < RATE_SCALE) {
    throw invalidRate("نرخ تبدیل از ارز قوی‌تر به ضعیف‌تر گفته می‌شود و کمتر از ۱ نیست.");
  }
  return parsed;
}

export const rateValueToString = (value: bigint) => scaledToString(value, RATE_DECIMALS);

type CurrencyPair = Pick<ExchangeRate, "from" | "to">;

export const ratePairIs = ({ from, to }: CurrencyPair, a: string, b: string) =>
  (from === a && to === b) || (from === b && to === a);

export const isFixedPair = (a: string, b: string) => ratePairIs(TOMAN_RIAL_RATE, a, b);

/** `value` is in units if it is text or a number, but already scaled by `RATE_SCALE` if it is a bigint. */
export function exchangeRate(from: string, to: string, value: string | number | bigint): ExchangeRate {
  currencyCode(from);
  currencyCode(to);
  if (from === to) throw invalidRate("دو سوی نرخ تبدیل یک ارز است.");

  const scaled = typeof value === "bigint" ? value : parseRateValue(value);
  if (scaled < RATE_SCALE || scaled > RATE_MAX) {
    throw invalidRate("نرخ تبدیل باید دست‌کم ۱ و در بازهٔ Decimal(24,10) باشد.");
  }
  if (isFixedPair(from, to) && (from !== TOMAN_RIAL_RATE.from || scaled !== TOMAN_RIAL_RATE.value)) {
    throw invalidRate("تومان و ریال نرخ ثابت دارند: ۱ تومان = ۱۰ ریال.");
  }
  return Object.freeze({ from, to, value: scaled });
}

export function convert(
  source: Money,
  rate: ExchangeRate | null | undefined,
  target: string,
  currencies: CurrencyTable,
): Money {
  currencyCode(target);
  if (source.currency === target) {
    if (rate) throw invalidRate("تبدیل به همان ارز نرخ ندارد.");
    return money(source.amount, target);
  }

  const used = rate ?? (isFixedPair(source.currency, target) ? TOMAN_RIAL_RATE : null);
  if (!used) {
    throw new MoneyError("MONEY_RATE_MISSING", `نرخ تبدیل ${source.currency} به ${target} داده نشده است.`);
  }
  if (!ratePairIs(used, source.currency, target)) {
    throw invalidRate(`نرخ ${used.from}→${used.to} برای تبدیل ${source.currency} به ${target} نیست.`);
  }

  const sourceUnit = powerOfTen(currencies.precision(source.currency));
  const targetUnit = powerOfTen(currencies.precision(target));
  const [times, over] = used.from === source.currency ? [used.value, RATE_SCALE] : [RATE_SCALE, used.value];
  return money(divRoundHalfUp(source.amount * times * targetUnit, over * sourceUnit), target);
}

/**
 * Converts a total and its `sides`. The parts of each side add up to the total. The converted total is split again in
 * the same proportions, because converting each part separately could leave the sides unbalanced by rounding.
 */
export function convertTotalAndSplit(
  total: Money,
  sides: readonly (readonly Amount[])[],
  rate: ExchangeRate | null | undefined,
  target: string,
  currencies: CurrencyTable,
): { total: Money; sides: Amount[][] } {
  if (total.amount < 0n) throw invalidInput("مبلغ کل برای تبدیل نمی‌تواند منفی باشد.");
  for (const [index, side] of sides.entries()) {
    if (side.some((part) => typeof part !== "bigint" || part < 0n)) {
      throw invalidInput("سهم‌های تبدیل باید مبلغ نامنفی باشند.");
    }
    if (side.reduce((sum, part) => sum + part, 0n) !== total.amount) {
      throw invalidInput(`جمع سوی ${index + 1} با مبلغ کل نمی‌خواند؛ تبدیل تراز نمی‌ماند.`);
    }
  }

  const converted = convert(total, rate, target, currencies);
  return {
    total: converted,
    sides: sides.map((side) => allocateLargestRemainder(converted.amount, side).map(amount)),
  };
}

/** Throws if a rate is not between the document's currency and a foreign one, or if one currency has two rates. */
export function checkPriceRates(documentCurrency: string, rates: readonly ExchangeRate[]): void {
  const seen = new Set<string>();
  for (const { from, to } of rates) {
    if (from !== documentCurrency && to !== documentCurrency) {
      throw invalidRate(`نرخ ${from}→${to} به ارز سند (${documentCurrency}) نمی‌رسد.`);
    }
    if (isFixedPair(from, to)) throw invalidRate("تومان و ریال نرخ ثابت دارند و نرخ نمی‌خواهند.");
    const foreign = from === documentCurrency ? to : from;
    if (seen.has(foreign)) throw invalidRate(`برای ارز ${foreign} بیش از یک نرخ آمده است.`);
    seen.add(foreign);
  }
}

/** Returns the rate between the two currencies, or null if none is needed. Throws if `rates` does not contain it. */
export function priceRateFor(
  priceCurrency: string,
  documentCurrency: string,
  rates: readonly ExchangeRate[],
): ExchangeRate | null {
  if (priceCurrency === documentCurrency || isFixedPair(priceCurrency, documentCurrency)) return null;
  const rate = rates.find((candidate) => ratePairIs(candidate, priceCurrency, documentCurrency));
  if (!rate) throw new MoneyError("MONEY_RATE_MISSING", `سند برای قیمت‌های ${priceCurrency} نرخ ندارد.`);
  return rate;
}

export function convertPrice(
  price: Money,
  documentCurrency: string,
  rates: readonly ExchangeRate[],
  currencies: CurrencyTable,
): Money {
  checkPriceRates(documentCurrency, rates);
  return convert(price, priceRateFor(price.currency, documentCurrency, rates), documentCurrency, currencies);
}
