/*
 * Does money arithmetic on bigint, so that no step passes through binary fractions. Text and
 * numbers enter through the parse functions, which share `parseScaled`; products and sums of
 * amounts are checked by `amount` before they are returned; the string functions write values out
 * again. The three value types are all plain bigint, so the compiler cannot tell an amount from a
 * quantity or a percentage, and callers must keep the scales apart.
 */
import { convertEnglishToPersian } from "../text/digits";
import { MoneyError } from "./money-error";
import { normalizeNumberText, powerOfTen, readDecimal } from "./number-text";

/** A signed count of minor units of some currency. */
export type Amount = bigint;
/** A signed count of thousandths of a unit. */
export type Quantity = bigint;
/** A count of thousandths of a percentage point. */
export type Percent = bigint;

/**
 * Twenty digits, counted in minor units whatever the currency's precision.
 */
export const AMOUNT_MAX = 99_999_999_999_999_999_999n;
export const AMOUNT_ZERO = 0n;
export const QUANTITY_SCALE = 1000n;
/**
 * Eighteen digits, the last three of them decimals: 999999999999999.999 units.
 */
export const QUANTITY_MAX = 999_999_999_999_999_999n;
export const PERCENT_SCALE = 1000n;
export const HUNDRED_PERCENT = 100n * PERCENT_SCALE;

const THOUSANDTHS = 3;

const absolute = (value: bigint) => (value < 0n ? -value : value);

export function divRoundHalfUp(numerator: bigint, divisor: bigint): bigint {
  if (divisor === 0n) throw new RangeError("division by zero");
  // Moves the divisor's sign to the numerator, so that `d` is positive and `n` alone carries the
  // sign of the result.
  const n = divisor < 0n ? -numerator : numerator;
  const d = absolute(divisor);
  const quotient = n / d;
  // Bigint division cuts toward zero and the remainder takes the sign of `n`. For -5 / 2 the
  // quotient is -2 and the absolute remainder 1, which reaches the half and gives -3.
  const remainder = absolute(n % d);
  if (2n * remainder < d) return quotient;
  // The sign comes from `n` because the quotient may be 0: -1 / 2 must give -1.
  return n < 0n ? quotient - 1n : quotient + 1n;
}

/**
 * Reads a number and multiplies it by 10^scale: "1.5" with scale 2 is 150n. Returns null if the value is not a number,
 * or if the result is not a whole number and `round` is false.
 */
export function parseScaled(
  value: unknown,
  scale: number,
  round = false,
  dropGrouping = true,
): bigint | null {
  // A bigint counts as whole units, so 5n with scale 2 is 500n.
  if (typeof value === "bigint") return value * powerOfTen(scale);
  // `Number.isFinite` does not convert its argument, so null, undefined and objects also end here,
  // before `String` could make text of them.
  if (typeof value !== "string" && !Number.isFinite(value)) return null;

  const decimal = readDecimal(normalizeNumberText(String(value), dropGrouping));
  if (!decimal) return null;
  if (decimal.decimals <= scale) return decimal.digits * powerOfTen(scale - decimal.decimals);

  const excess = powerOfTen(decimal.decimals - scale);
  if (round) return divRoundHalfUp(decimal.digits, excess);
  // With scale 0, "1234.00" is 123400 / 100 and gives 1234n, while "12.5" leaves a remainder and
  // gives null.
  return decimal.digits % excess === 0n ? decimal.digits / excess : null;
}

export const isStorable = (value: bigint) => absolute(value) <= AMOUNT_MAX;

export function amount(value: bigint): Amount {
  if (!isStorable(value)) {
    throw new MoneyError("MONEY_OUT_OF_RANGE", "مبلغ از سقف قابل ذخیره بیشتر است.");
  }
  return value;
}

export function parseAmount(value: unknown): Amount {
  // Above 2^53 - 1 a number may already have lost digits, so larger amounts must come as text or
  // bigint. Fractions are caught here too.
  const isUnsafe = typeof value === "number" && !Number.isSafeInteger(value);
  const parsed = isUnsafe ? null : parseScaled(value, 0);
  if (parsed === null) {
    throw new MoneyError("MONEY_INVALID_AMOUNT", "مبلغ باید عدد صحیحی از کوچک‌ترین واحد ارز باشد.");
  }
  return amount(parsed);
}

/** Checks a quantity that is already in thousandths. For text and numbers in units, like "1.5", use `parseQuantity`. */
export function quantityFromThousandths(value: unknown): Quantity {
  // The type check also catches the null that `readThousandths` returns, so `parseQuantity` needs
  // no check of its own. Negative quantities are allowed.
  if (typeof value !== "bigint" || absolute(value) > QUANTITY_MAX) {
    throw new MoneyError(
      "MONEY_INVALID_QUANTITY",
      "مقدار باید عددی با حداکثر سه رقم اعشار و در بازهٔ Decimal(18,3) باشد.",
    );
  }
  return value;
}

export function parseQuantity(value: unknown): Quantity {
  return quantityFromThousandths(readThousandths(value, false));
}

export function parsePercent(value: unknown, { round = false } = {}): Percent {
  // Rounding comes before the range check, so 100.0004 passes with `round` and is refused without
  // it.
  const percent = readThousandths(value, round);
  if (percent === null || percent < 0n || percent > HUNDRED_PERCENT) {
    throw new MoneyError("MONEY_INVALID_PERCENT", "درصد باید بین ۰ تا ۱۰۰ و با حداکثر سه رقم اعشار باشد.");
  }
  return percent;
}

/** Returns null for invalid values, including a bigint, which could mean either units or thousandths. */
function readThousandths(value: unknown, round: boolean): bigint | null {
  return typeof value === "bigint" ? null : parseScaled(value, THOUSANDTHS, round, false);
}

export const percentOf = (value: Amount, percent: Percent): Amount =>
  amount(divRoundHalfUp(value * percent, HUNDRED_PERCENT));

/**
 * A price of 333 times 1.5 is 333 × 1500 / 1000 = 499.5, which becomes 500. The limit applies to
 * the rounded result, not to the product before it.
 */
export const multiplyQuantity = (value: Amount, quantity: Quantity): Amount =>
  amount(divRoundHalfUp(value * quantity, QUANTITY_SCALE));

/** Returns the list price minus the base discount. `basePercent` may have any number of decimals, unlike `Percent`. */
export function effectiveUnitPrice(listPrice: Amount, basePercent?: string | number | bigint | null): Amount {
  if (basePercent === undefined || basePercent === null || basePercent === "") return listPrice;
  if (typeof basePercent === "bigint") {
    throw new MoneyError("MONEY_INVALID_PERCENT", "درصد تخفیف پایه باید متن اعشاری باشد.");
  }
  const percent = readDecimal(normalizeNumberText(String(basePercent), false));
  if (!percent) throw new MoneyError("MONEY_INVALID_PERCENT", "درصد تخفیف پایه نامعتبر است.");

  // Puts 100 percent on the scale of the given text: "33.333" is 33333 out of 100000, so no
  // decimals are lost.
  const hundred = 100n * powerOfTen(percent.decimals);
  const discount = minAmount(maxAmount(percent.digits, 0n), hundred);
  // Rounds the remaining price, not the discount: 5 less 50 percent is 2.5 and becomes 3, while
  // taking off a rounded discount of 3 would leave 2.
  return amount(divRoundHalfUp(listPrice * (hundred - discount), hundred));
}

export const minAmount = (a: Amount, b: Amount): Amount => (a < b ? a : b);
export const maxAmount = (a: Amount, b: Amount): Amount => (a > b ? a : b);
export const sumAmounts = (values: readonly Amount[]): Amount =>
  amount(values.reduce((sum, value) => sum + value, 0n));

export const amountToString = (value: Amount) => value.toString();

export function scaledToString(value: bigint, scale: number): string {
  // The padding leaves at least one digit before the point: -5 with scale 3 becomes "0005" and
  // then "-0.005".
  const digits = absolute(value)
    .toString()
    .padStart(scale + 1, "0");
  const whole = digits.slice(0, digits.length - scale);
  // Counts from the start, because with scale 0 `slice(-scale)` would return the whole text.
  const fraction = digits.slice(digits.length - scale).replace(/0+$/, "");
  return (value < 0n ? "-" : "") + whole + (fraction && `.${fraction}`);
}

export const quantityToString = (quantity: Quantity) => scaledToString(quantity, THOUSANDTHS);
export const percentToString = (percent: Percent) => scaledToString(percent, THOUSANDTHS);

type AmountFormat = { digits?: "fa" | "latin"; fixed?: boolean; group?: boolean };

export function formatAmount(
  value: Amount,
  precision: number,
  { digits = "fa", fixed = false, group = true }: AmountFormat = {},
): string {
  const isPersian = digits === "fa";
  const [whole, fraction = ""] = scaledToString(absolute(value), precision).split(".");
  const grouped = group ? whole.replace(/\B(?=(\d{3})+$)/g, isPersian ? "٬" : ",") : whole;
  // `scaledToString` drops trailing zeros, so `fixed` has to put them back.
  const decimals = fixed ? fraction.padEnd(precision, "0") : fraction;
  const sign = value < 0n ? (isPersian ? "−" : "-") : "";
  const text = sign + grouped + (decimals && (isPersian ? "٫" : ".") + decimals);
  // Digits are converted last, since `\d` in the grouping pattern matches only Latin digits.
  return isPersian ? convertEnglishToPersian(text) : text;
}

/**
 * The same functions under rial names; they neither convert nor check a currency.
 */
export {
  AMOUNT_MAX as RIAL_MAX,
  AMOUNT_ZERO as RIAL_ZERO,
  amount as rial,
  amountToString as rialToString,
  maxAmount as maxRial,
  minAmount as minRial,
  parseAmount as parseRial,
  sumAmounts as sumRials,
};
