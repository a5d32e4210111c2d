/*
 * Converts money between currencies for a target of rial or toman, or passes it on if source and
 * target are the same. `routeBetween` chooses between no conversion, the fixed factor between
 * toman and rial, and an exchange rate to the business currency, and checks what the chosen route
 * needs. `convertFraction` then follows the route on a bigint fraction, and any rounding happens
 * once at the end, so the steps between add no error. Unless told otherwise, only the exchange
 * rate route rounds.
 */
import { divRoundHalfUp, scaledToString } from "./amount";
import { type CurrencyTable, currencyCode, type Money, money } from "./currency";
import { MoneyError } from "./money-error";
import { powerOfTen, readDecimal } from "./number-text";
import { type ExchangeRate, isFixedPair, RATE_SCALE, ratePairIs, TOMAN_RIAL_RATE } from "./rate";

/**
 * "exact" refuses a result that does not fit the decimals, "halfUp" rounds halves away from zero,
 * and "truncate" cuts toward zero.
 */
export type BoundaryRounding = "exact" | "halfUp" | "truncate";
export type BoundaryOptions = {
  /** The business currency. Only needed, with `baseRate` and `currencies`, if the source is neither rial nor toman. */
  base?: string | null;
  /** The exchange rate between the source and `base`, in either direction. */
  baseRate?: ExchangeRate | null;
  currencies?: CurrencyTable | null;
  /**
   * Read only by `toBoundaryDecimal`; `toBoundaryCurrency` produces whole units.
   */
  decimals?: number;
  rounding?: BoundaryRounding;
};

type Fraction = { numerator: bigint; denominator: bigint };
/**
 * Carries the options that a conversion by rate needs, so later steps can use them without
 * checking for null again.
 */
type Route =
  | { kind: "same" }
  | { kind: "fixed" }
  | { kind: "viaBase"; base: string; rate: ExchangeRate; currencies: CurrencyTable };

export const hasFixedRialRelation = (code: string) =>
  code === TOMAN_RIAL_RATE.from || code === TOMAN_RIAL_RATE.to;

/** Converts money to whole rials or tomans, for systems that accept nothing else. */
export function toBoundaryCurrency(source: Money, target: string, options: BoundaryOptions = {}): Money {
  currencyCode(target);
  const route = routeBetween(source.currency, target, options);
  if (route.kind === "same") return money(source.amount, target);

  // Amounts in rial and toman count whole units. For other sources the minor units are scaled down
  // first: 1234 with precision 2 becomes 1234/100.
  const precision = route.kind === "viaBase" ? route.currencies.precision(source.currency) : 0;
  const value = { numerator: source.amount, denominator: powerOfTen(precision) };
  const converted = convertFraction(value, source.currency, target, route);
  const rounding = options.rounding ?? defaultRounding(route);
  return money(roundFraction(converted, 0, rounding, source.currency, target), target);
}

/**
 * Like `toBoundaryCurrency`, but for a value in major units. Without `decimals`, the result is exact, or has the
 * target's precision if an exchange rate was needed.
 */
export function toBoundaryDecimal(
  value: string | number | bigint,
  source: string,
  target: string,
  options: BoundaryOptions = {},
): string {
  currencyCode(source);
  currencyCode(target);
  const route = routeBetween(source, target, options);
  const converted = convertFraction(readFraction(value), source, target, route);
  // The table's precision applies only on the rate route, where the quotient may have no finite
  // decimal form.
  const decimals =
    options.decimals ?? (route.kind === "viaBase" ? route.currencies.precision(target) : undefined);
  if (decimals === undefined) return exactText(converted);
  const rounding = options.rounding ?? defaultRounding(route);
  return scaledToString(roundFraction(converted, decimals, rounding, source, target), decimals);
}

const defaultRounding = (route: Route): BoundaryRounding => (route.kind === "viaBase" ? "halfUp" : "exact");

function routeBetween(source: string, target: string, options: BoundaryOptions): Route {
  // Comes before the check of the target, so equal currencies pass even if they have no fixed
  // relation to the rial.
  if (source === target) return { kind: "same" };
  if (isFixedPair(source, target)) return { kind: "fixed" };
  if (!hasFixedRialRelation(target)) {
    throw new MoneyError(
      "BOUNDARY_CURRENCY_UNSUPPORTED",
      `ارز ${target} نسبت ثابتی با ریال ندارد و مبلغ ${source} در این مرز به آن تبدیل نمی‌شود.`,
    );
  }

  const { base, baseRate: rate, currencies } = options;
  // The exchange rate leads only as far as the base, and the last step knows only the toman and
  // rial factor, so the base must be one of these two.
  if (!base || !hasFixedRialRelation(base)) {
    throw new MoneyError(
      "BOUNDARY_CURRENCY_UNSUPPORTED",
      `ارز پایهٔ کسب‌وکار${base ? ` (${base})` : ""} نسبت ثابتی با ریال ندارد؛ مبلغ ${source} در این مرز پذیرفته نمی‌شود.`,
    );
  }
  if (!rate) {
    throw new MoneyError("MONEY_RATE_MISSING", `نرخ ${source} به ارز پایه (${base}) داده نشده است.`);
  }
  if (!ratePairIs(rate, source, base)) {
    throw new MoneyError(
      "MONEY_INVALID_RATE",
      `نرخ ${rate.from}→${rate.to} برای تبدیل ${source} به ${base} نیست.`,
    );
  }
  // Needed by both callers: one reads the source's precision from this table, the other the
  // target's as its default number of decimals.
  if (!currencies) {
    throw new MoneyError("MONEY_INVALID_INPUT", `دقت ارز ${source} برای تبدیل در مرز لازم است.`);
  }
  return { kind: "viaBase", base, rate, currencies };
}

function convertFraction(value: Fraction, source: string, target: string, route: Route): Fraction {
  if (route.kind === "same") return value;
  if (route.kind === "fixed") return betweenTomanAndRial(value, source);
  // With toman as base and rial as target, the rate first turns the source into toman and the
  // fixed factor then gives rials. If the base is the target, the second step falls away.
  const inBase = multiply(value, rateFactor(source, route.rate));
  return route.base === target ? inBase : betweenTomanAndRial(inBase, route.base);
}

const multiply = (a: Fraction, b: Fraction): Fraction => ({
  numerator: a.numerator * b.numerator,
  denominator: a.denominator * b.denominator,
});

/**
 * `rate.value` is scaled by `RATE_SCALE`. For a rate quoted from the base to the source the
 * fraction is turned over, which stays exact where a divided rate might need rounding.
 */
const rateFactor = (source: string, rate: ExchangeRate): Fraction =>
  rate.from === source
    ? { numerator: rate.value, denominator: RATE_SCALE }
    : { numerator: RATE_SCALE, denominator: rate.value };

/**
 * Must come out whole, because bigint division would silently drop a fraction.
 */
const RIALS_IN_A_TOMAN = TOMAN_RIAL_RATE.value / RATE_SCALE;

/**
 * Anything but toman is treated as rial, so callers must pass one of the two.
 */
const betweenTomanAndRial = (value: Fraction, source: string): Fraction =>
  source === TOMAN_RIAL_RATE.from
    ? { ...value, numerator: value.numerator * RIALS_IN_A_TOMAN }
    : { ...value, denominator: value.denominator * RIALS_IN_A_TOMAN };

function roundFraction(
  value: Fraction,
  decimals: number,
  rounding: BoundaryRounding,
  source: string,
  target: string,
): bigint {
  const numerator = value.numerator * powerOfTen(decimals);
  if (rounding === "halfUp") return divRoundHalfUp(numerator, value.denominator);
  // 125/100 with one decimal is 1250 / 100 and leaves 50, so "exact" refuses it; with two decimals
  // it gives 125.
  if (rounding === "exact" && numerator % value.denominator !== 0n) {
    const shown = `مبلغ ${exactText(value)} ${target}`;
    throw new MoneyError(
      "BOUNDARY_INEXACT",
      source === target
        ? `${shown} بیش از ${decimals} رقم اعشار دارد.`
        : `${shown} (از ${source}) عدد صحیحی از واحد ${target} نیست و گرد نمی‌شود.`,
    );
  }
  // Bigint division cuts toward zero, which is what "truncate" asks for. In "exact" mode no
  // remainder is left at this point.
  return numerator / value.denominator;
}

/** Returns decimal text if the denominator is a power of ten, else the fraction itself, such as "1/3". */
function exactText({ numerator, denominator }: Fraction): string {
  // The number of zeros is the scale: 1234/100 has two and is written "12.34".
  const divisor = denominator.toString();
  return /^10*$/.test(divisor) ? scaledToString(numerator, divisor.length - 1) : `${numerator}/${divisor}`;
}

function readFraction(value: string | number | bigint): Fraction {
  // A bigint is taken as major units here, unlike the minor units in `Money`.
  if (typeof value === "bigint") return { numerator: value, denominator: 1n };
  if (typeof value === "number" && !Number.isFinite(value)) {
    throw new MoneyError("MONEY_INVALID_AMOUNT", "مبلغ باید عدد باشد.");
  }
  // Split off the exponent that `String` writes for very large and very small numbers. Text input must not have one.
  const [digits, exponent = "0"] =
    typeof value === "number" ? String(value).split("e") : [String(value).trim()];
  const decimal = readDecimal(digits);
  if (!decimal) throw new MoneyError("MONEY_INVALID_AMOUNT", "مبلغ باید عددی ده‌دهی باشد.");

  // 1.5e-7 has one decimal less an exponent of -7, so 8, and becomes 15 / 10^8. For 1e+21 the
  // count is -21, and the digits are multiplied by 10^21 instead.
  const decimals = decimal.decimals - Number(exponent);
  return decimals >= 0
    ? { numerator: decimal.digits, denominator: powerOfTen(decimals) }
    : { numerator: decimal.digits * powerOfTen(-decimals), denominator: 1n };
}
