/*
 * Validates currency codes and precisions, and does exact arithmetic on bigint amounts that carry
 * their currency. Amounts in major units enter through a parser that scales them by the precision,
 * and leave as decimal text the same way back. Sums and differences are built by `money` again, so
 * each result passes the same range check as a new amount. Rial and toman keep their fixed
 * precision: building a unit that contradicts it throws, while looking a precision up ignores the
 * contradicting source.
 */
import { type Amount, amount, isStorable, parseScaled, scaledToString } from "./amount";
import { MoneyError } from "./money-error";

export type CurrencyUnit = { readonly code: string; readonly precision: number };
export type CurrencyTable = {
  precision: (code: string) => number;
  unit: (code: string) => CurrencyUnit;
  has: (code: string) => boolean;
};
/** An amount in minor units of its currency. */
export type Money = { readonly amount: Amount; readonly currency: string };

export const MAX_CURRENCY_PRECISION = 4;
/** Rial and toman have no decimals, whatever a list of currencies says. */
export const FIXED_PRECISIONS: Readonly<Record<string, number>> = Object.freeze({ IRR: 0, TMN: 0 });

const DEFAULT_LABEL = "مبلغ";

/**
 * Callers must compare the result with undefined, because a fixed precision of 0 is falsy too.
 */
const fixedPrecision = (code: string): number | undefined =>
  Object.hasOwn(FIXED_PRECISIONS, code) ? FIXED_PRECISIONS[code] : undefined;

/**
 * Checks the form only, so an unassigned code such as "ABC" passes, while "usd" does not.
 */
export const isCurrencyCode = (value: unknown): value is string =>
  typeof value === "string" && /^[A-Z]{3}$/.test(value);

export const isCurrencyPrecision = (value: unknown): value is number =>
  Number.isInteger(value) && (value as number) >= 0 && (value as number) <= MAX_CURRENCY_PRECISION;

/** Trims a code and converts it to upper case, so that codes from users and older records can be compared. */
export const normalizeCurrencyCode = (code?: string | null) => code?.trim().toUpperCase() ?? "";

/**
 * Does not normalize: lower case or spaces throw, so text from users goes through
 * `normalizeCurrencyCode` first.
 */
export function currencyCode(value: unknown): string {
  if (isCurrencyCode(value)) return value;
  throw new MoneyError("MONEY_INVALID_CURRENCY", "کد ارز باید سه حرف بزرگ لاتین باشد.");
}

/**
 * A precision that contradicts a fixed one is refused, not corrected: IRR with 2 throws. The
 * returned unit is frozen, so it can be shared.
 */
export function currencyUnit(code: string, precision: number): CurrencyUnit {
  currencyCode(code);
  if (!isCurrencyPrecision(precision)) {
    throw new MoneyError(
      "MONEY_INVALID_PRECISION",
      `دقت ارز ${code} باید عدد صحیحی از ۰ تا ${MAX_CURRENCY_PRECISION} باشد.`,
    );
  }
  const fixed = fixedPrecision(code);
  if (fixed !== undefined && precision !== fixed) {
    throw new MoneyError("MONEY_INVALID_PRECISION", `دقت ارز ${code} باید ${fixed} باشد.`);
  }
  return Object.freeze({ code, precision });
}

/**
 * The fixed currencies go in first and are therefore present even with an empty list. A code
 * listed twice keeps its last precision. `unit` and `precision` throw for an unknown code, while
 * `has` lets a caller ask first; lookups need the exact upper-case code.
 */
export function currencyTable(currencies: readonly CurrencyUnit[] = []): CurrencyTable {
  const units = new Map<string, CurrencyUnit>();
  for (const [code, precision] of Object.entries(FIXED_PRECISIONS)) {
    units.set(code, currencyUnit(code, precision));
  }
  for (const { code, precision } of currencies) units.set(code, currencyUnit(code, precision));

  const unit = (code: string) => {
    const found = units.get(code);
    if (!found) throw new MoneyError("MONEY_INVALID_CURRENCY", `ارز ${code} شناخته نیست.`);
    return found;
  };
  return { unit, precision: (code) => unit(code).precision, has: (code) => units.has(code) };
}

/**
 * A plain number applies to whichever code is asked for; the other forms are searched by code.
 */
type PrecisionSource =
  | number
  | readonly { code?: string | null; precision?: number | null }[]
  | Readonly<Record<string, number>>
  | ReadonlyMap<string, number>
  | null;

/** Returns a currency's number of decimals: 0 for rial and toman, otherwise from `source`. Undefined if unknown. */
export function currencyPrecision(
  code: string | null | undefined,
  source?: PrecisionSource,
): number | undefined {
  const wanted = normalizeCurrencyCode(code);
  if (!wanted) return undefined;
  // Looked up before the source, so IRR with a source of 2 still gives 0.
  const fixed = fixedPrecision(wanted);
  if (fixed !== undefined) return fixed;
  const candidate = precisionIn(source, wanted);
  // Unlike `currencyUnit`, an invalid precision such as 2.5 does not throw but counts as unknown.
  return isCurrencyPrecision(candidate) ? candidate : undefined;
}

/**
 * Returns whatever the source holds, unchecked; `currencyPrecision` validates it. Codes in an
 * array are normalized and the first match wins, but the keys of a map or record must already be
 * in upper case.
 */
function precisionIn(source: PrecisionSource | undefined, code: string): unknown {
  if (typeof source !== "object" || source === null) return source;
  if (Array.isArray(source))
    return source.find((entry) => normalizeCurrencyCode(entry?.code) === code)?.precision;
  if (source instanceof Map) return source.get(code);
  return Object.hasOwn(source, code) ? (source as Record<string, number>)[code] : undefined;
}

export function money(value: Amount, currency: string): Money {
  return Object.freeze({ amount: amount(value), currency: currencyCode(currency) });
}

/**
 * Tests the shape and the form of the code, not the range of the amount.
 */
export function isMoney(value: unknown): value is Money {
  if (typeof value !== "object" || value === null) return false;
  const { amount: minor, currency } = value as Partial<Money>;
  return typeof minor === "bigint" && isCurrencyCode(currency);
}

export function assertSameCurrency(expected: string, actual: string, label = DEFAULT_LABEL): void {
  if (expected === actual) return;
  throw new MoneyError("CURRENCY_MISMATCH", `${label} به ارز ${actual} است و با ارز ${expected} جمع نمی‌شود.`);
}

export function addMoney(a: Money, b: Money): Money {
  assertSameCurrency(a.currency, b.currency);
  return money(a.amount + b.amount, a.currency);
}

export function subtractMoney(a: Money, b: Money): Money {
  assertSameCurrency(a.currency, b.currency);
  return money(a.amount - b.amount, a.currency);
}

/**
 * Throws for two currencies instead of ordering them, since 100 rials and 5 tomans cannot be
 * compared by their bare numbers.
 */
export function compareMoney(a: Money, b: Money): -1 | 0 | 1 {
  assertSameCurrency(a.currency, b.currency);
  if (a.amount === b.amount) return 0;
  return a.amount < b.amount ? -1 : 1;
}

/** Returns an input's amount. Throws if it is in another currency; `label` names the input in the error message. */
export function amountIn(value: unknown, currency: string, label = DEFAULT_LABEL): Amount {
  // A bare bigint carries no currency, so it is taken to be in `currency` already; the caller
  // answers for that.
  if (typeof value === "bigint") return amount(value);
  if (!isMoney(value)) throw new MoneyError("MONEY_INVALID_INPUT", `${label} باید مبلغ باشد.`);
  assertSameCurrency(currency, value.currency, label);
  // `isMoney` does not look at the range, so the amount is checked here.
  return amount(value.amount);
}

/** A decimal number object from any library. Its `toString` must return plain decimal text. */
type DecimalLike = { toString(): string };

/**
 * Scales by the precision: "12.5" with 2 gives 1250. Surplus decimals are refused unless `round`
 * is set, in which case "12.345" gives 1235.
 */
export function majorToMinor(
  value: string | number | bigint | DecimalLike,
  precision: number,
  { round = false } = {},
): Amount {
  assertPrecision(precision);
  const source = typeof value === "object" && value !== null ? value.toString() : value;
  // The last argument turns off thousands separators, so "1,234" is refused here and cannot be
  // mistaken for a decimal.
  const minor = parseScaled(source, precision, round, false);
  // Unreadable input and a value too large to store lead to the same error.
  if (minor === null || !isStorable(minor)) {
    throw new MoneyError("MONEY_INVALID_AMOUNT", `مبلغ باید عددی با حداکثر ${precision} رقم اعشار باشد.`);
  }
  return minor;
}

/** Like `majorToMinor`, but for typed text: accepts thousands separators. */
export function parseMajorUnits(value: string | number | bigint, precision: number): Amount {
  assertPrecision(precision);
  const minor = parseScaled(value, precision);
  if (minor === null || !isStorable(minor)) {
    throw new MoneyError(
      "MONEY_INVALID_AMOUNT",
      precision === 0 ? "مبلغ این ارز اعشار ندارد." : `مبلغ این ارز حداکثر ${precision} رقم اعشار دارد.`,
    );
  }
  return minor;
}

/**
 * Undoes the scaling: with 2 decimals, 1250 gives "12.5" and 5 gives "0.05". The number of
 * decimals in the text varies, so this is no display format.
 */
export function minorToMajor(value: Amount, precision: number): string {
  assertPrecision(precision);
  return scaledToString(amount(value), precision);
}

/**
 * Checks the general range only. Without a code it cannot tell that rial needs 0, so callers must
 * pass the right precision for the currency.
 */
function assertPrecision(precision: number): void {
  if (!isCurrencyPrecision(precision)) {
    throw new MoneyError("MONEY_INVALID_PRECISION", "دقت ارز نامعتبر است.");
  }
}
