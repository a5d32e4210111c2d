/*
 * Checks the text fields of exchanged documents and converts them to bigints, money, rates and
 * dates, and back. `integerCodec` is the shared base: amounts, thousandths and device numbers give
 * it their text rules, a range test and a pair of read and write functions. The text patterns
 * admit one spelling per number, without leading zeros or trailing decimal zeros. Refinements can
 * run on text that a pattern has already refused, so the helpers they call return null for
 * malformed text instead of throwing.
 */
import { z } from "zod";
import {
  AMOUNT_MAX,
  amountToString,
  HUNDRED_PERCENT,
  parseScaled,
  QUANTITY_MAX,
  quantityToString,
} from "../money/amount";
import { isCurrencyCode, isMoney, type Money, money } from "../money/currency";
import {
  type ExchangeRate,
  exchangeRate,
  isFixedPair,
  RATE_SCALE,
  ratePairIs,
  rateValueToString,
} from "../money/rate";
import { convertEnglishToPersian } from "../text/digits";

// Schemas for the fields of the documents that the server exchanges with tills and with this app. All rules of a field
// are checked, so that all problems are reported together; only valid text is converted to a value.

type Path = (string | number)[];

/** Makes a check across several fields run only if the object has no other issues, so that every value is valid. */
export const whenValid = { when: ({ issues }: { issues: unknown[] }) => issues.length === 0 };

/**
 * Zod's own `code` has to be "custom" for such an issue, so the contract's code travels in
 * `params`. The path is relative to the object being refined.
 */
export function contractIssue(
  context: z.RefinementCtx,
  code: string,
  message: string,
  path: Path = [],
): void {
  context.addIssue({ code: "custom", message, path, params: { code } });
}

/** For a field that may be null or missing. A missing field is read as null. */
export const orNull = <Schema extends z.ZodType>(schema: Schema) => schema.nullable().default(null as never);

const within = (minimum: bigint, maximum: bigint) => (value: bigint) => value >= minimum && value <= maximum;

/**
 * `wire` must refuse whatever `read` cannot handle, because `BigInt` throws on malformed text.
 * `accepts` repeats the range for values that did not come from text.
 */
type IntegerRules = {
  wire: z.ZodString;
  accepts: (value: bigint) => boolean;
  invalid: string;
  read: (text: string) => bigint;
  write: (value: bigint) => string;
};

/** The range is only checked when a value is encoded, because decoded text has already passed the rules in `wire`. */
const integerCodec = ({ wire, accepts, invalid, read, write }: IntegerRules) =>
  z.codec(wire, z.bigint(invalid), {
    decode: read,
    // Pushing the issue makes the encoding fail, but `write` still runs, so it receives values
    // outside the range too.
    encode: (value, { issues }) => {
      if (!accepts(value)) issues.push({ code: "custom", message: invalid, input: value });
      return write(value);
    },
  });

// Amounts in minor units

const AMOUNT_TOO_LONG = "مبلغ از سقف قابل ذخیره بیشتر است.";
const AMOUNT_NOT_WHOLE = "مبلغ باید عدد صحیحی از کوچک‌ترین واحد ارز باشد.";

/**
 * The pattern keeps `BigInt` from throwing on text such as "abc" and from parsing very long input.
 * The limit of 40 digits is wider than the fields allow, so their own rules decide on length.
 */
const readInteger = (text: string) => (/^-?\d{1,40}$/.test(text) ? BigInt(text) : null);

const amountCodec = (wire: z.ZodString, minimum: bigint) =>
  integerCodec({
    wire,
    accepts: within(minimum, AMOUNT_MAX),
    invalid: AMOUNT_NOT_WHOLE,
    read: BigInt,
    write: amountToString,
  });

/**
 * Malformed text is read as -1n, which is below both minimums in use, so "abc" gets the `tooSmall`
 * message as well as the one for the pattern.
 */
const unsignedAmount = (minimum: bigint, tooSmall: string) =>
  amountCodec(
    z
      .string()
      .regex(
        /^(0|[1-9]\d*)$/,
        "مبلغ باید عدد صحیحی از کوچک‌ترین واحد ارز سند (متن، بدون اعشار و جداکننده) باشد.",
      )
      .max(20, AMOUNT_TOO_LONG)
      .refine((text) => (readInteger(text) ?? -1n) >= minimum, tooSmall),
    minimum,
  );

export const amountValue = unsignedAmount(0n, "مبلغ نامعتبر است.");
export const positiveAmountValue = unsignedAmount(1n, "مبلغ باید بیشتر از صفر باشد.");
/**
 * The minus sign does not count towards the 20 digits. The pattern refuses "-0", because a minus
 * must be followed by a digit from 1 to 9.
 */
export const signedAmountValue = amountCodec(
  z
    .string()
    .regex(/^(0|-?[1-9]\d*)$/, AMOUNT_NOT_WHOLE)
    .refine((text) => text.replace("-", "").length <= 20, AMOUNT_TOO_LONG),
  -AMOUNT_MAX,
);

// Quantities and percents in thousandths

const UNSIGNED_DECIMAL = /^(0|[1-9]\d*)(\.\d{0,2}[1-9])?$/;
const SIGNED_DECIMAL = /^-?(0|[1-9]\d*)(\.\d{0,2}[1-9])?$/;
const QUANTITY_GRAMMAR = "مقدار باید متن اعشاری با حداکثر سه رقم اعشار و بدون صفر انتهایی باشد.";
const INVALID_QUANTITY = "مقدار نامعتبر است.";

/**
 * Turns "2.5" into 2500n. This pattern is looser than the grammars above and also takes "2.50", so
 * it does not replace them.
 */
const readThousandths = (text: string) =>
  /^-?\d{1,24}(\.\d{1,3})?$/.test(text) ? parseScaled(text, 3, false, false) : null;

type ThousandthsRules = {
  grammar: [RegExp, string];
  accepts: (value: bigint) => boolean;
  outOfRange: string;
  invalid: string;
};

const thousandths = ({ grammar, accepts, outOfRange, invalid }: ThousandthsRules) =>
  integerCodec({
    wire: z
      .string()
      .regex(...grammar)
      .refine((text) => {
        const value = readThousandths(text);
        // `SIGNED_DECIMAL` lets "-0" through and its value is within range, so it needs its own
        // test; otherwise zero would have two spellings.
        return value !== null && accepts(value) && text !== "-0";
      }, outOfRange),
    accepts,
    invalid,
    // The fallback satisfies the type: text that gives null has already failed the refinement, so
    // it is not decoded.
    read: (text) => readThousandths(text) ?? 0n,
    write: quantityToString,
  });

/**
 * The smallest quantity accepted is "0.001", which is 1n.
 */
export const positiveQuantity = thousandths({
  grammar: [UNSIGNED_DECIMAL, QUANTITY_GRAMMAR],
  accepts: within(1n, QUANTITY_MAX),
  outOfRange: "مقدار باید بیشتر از صفر باشد.",
  invalid: INVALID_QUANTITY,
});
export const nonNegativeQuantity = thousandths({
  grammar: [UNSIGNED_DECIMAL, QUANTITY_GRAMMAR],
  accepts: within(0n, QUANTITY_MAX),
  outOfRange: INVALID_QUANTITY,
  invalid: INVALID_QUANTITY,
});
export const signedQuantity = thousandths({
  grammar: [SIGNED_DECIMAL, QUANTITY_GRAMMAR],
  accepts: within(-QUANTITY_MAX, QUANTITY_MAX),
  outOfRange: INVALID_QUANTITY,
  invalid: INVALID_QUANTITY,
});
export const percentValue = thousandths({
  grammar: [UNSIGNED_DECIMAL, "درصد باید متن اعشاری با حداکثر سه رقم اعشار و بدون صفر انتهایی باشد."],
  accepts: within(0n, HUNDRED_PERCENT),
  outOfRange: "درصد باید بین ۰ تا ۱۰۰ باشد.",
  invalid: "درصد نامعتبر است.",
});

/** Kept as text, because a unit cost may have up to four decimals, whatever its currency. */
export const unitCostText = z
  .string()
  .regex(
    /^(0|[1-9]\d{0,15})(\.\d{0,3}[1-9])?$/,
    "بهای واحد باید متن اعشاری نامنفی با حداکثر چهار رقم اعشار و بدون صفر انتهایی باشد.",
  );

// Currencies and rates

export const currencyCodeValue = z
  .string()
  .regex(/^[A-Z]{3}$/, "کد ارز باید سه حرف بزرگ لاتین باشد (مثل IRR، TMN، USD).");

/**
 * Extra keys are refused when decoding. Encoding copies just the two known keys, so other
 * properties of the value are not sent.
 */
export const moneyValue = z.codec(
  z.strictObject({ amount: signedAmountValue, currency: currencyCodeValue }),
  z.custom<Money>(isMoney, "مبلغ باید مقدار و ارز داشته باشد."),
  {
    decode: ({ amount, currency }) => money(amount, currency),
    encode: ({ amount, currency }) => ({ amount, currency }),
  },
);

/**
 * The fallback to an empty object makes null and undefined fail the test instead of throwing in
 * the destructuring.
 */
const isExchangeRate = (value: unknown) => {
  const { from, to, value: units } = (value ?? {}) as Partial<ExchangeRate>;
  return isCurrencyCode(from) && isCurrencyCode(to) && typeof units === "bigint" && units >= RATE_SCALE;
};

/**
 * A rate below 1 is refused, so the pair has to be written in the other direction: 0.5 from one
 * currency to another becomes 2 the other way round.
 */
export const exchangeRateValue = z.codec(
  z
    .object({
      from: currencyCodeValue,
      to: currencyCodeValue,
      value: z
        .string()
        .regex(
          /^[1-9]\d{0,13}(\.\d{0,9}[1-9])?$/,
          "نرخ باید عددی دست‌کم ۱ با حداکثر ده رقم اعشار، بدون صفر اضافه، باشد.",
        ),
    })
    .superRefine(({ from, to }, context) => {
      // The two refusals exclude each other, so a pair gets at most one issue, placed on `to`.
      const refuse = (message: string) => contractIssue(context, "DOCUMENT_EXCHANGE_RATE", message, ["to"]);
      if (from === to) refuse("دو سوی نرخ یک ارز است.");
      else if (isFixedPair(from, to)) {
        refuse("تومان و ریال نرخ ثابت ۱۰ دارند و سند برایشان نرخ نمی‌آورد.");
      }
    }, whenValid),
  z.custom<ExchangeRate>(isExchangeRate, "نرخ تبدیل نامعتبر است."),
  {
    decode: ({ from, to, value }) => exchangeRate(from, to, value),
    encode: ({ from, to, value }) => ({ from, to, value: rateValueToString(value) }),
  },
);

export { ratePairIs as rateRelates };

/** The rate of a document must have the document's own currency on one side. */
export function checkDocumentRate(
  context: z.RefinementCtx,
  currency: string,
  rate: ExchangeRate | null,
  path: Path = [],
): void {
  // A missing rate is accepted, and the direction does not matter: for a document in IRR, USD→IRR
  // and IRR→USD pass, but USD→EUR is refused.
  if (!rate || rate.from === currency || rate.to === currency) return;
  const message = `نرخ ${rate.from}→${rate.to} به ارز سند (${currency}) نمی‌رسد.`;
  contractIssue(context, "DOCUMENT_EXCHANGE_RATE", message, path);
}

// Ids and numbers

export const uuidV7Id = z
  .string()
  .regex(
    /^[0-9a-f]{8}-[0-9a-f]{4}-7[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/,
    "شناسه باید UUIDv7 متعارف (حروف کوچک) باشد.",
  );
/**
 * Takes a UUID of any version, unlike `uuidV7Id`. Upper case is refused, so equal ids are also
 * equal as text.
 */
export const uuidRef = z
  .string()
  .regex(
    /^[0-9a-f]{8}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{12}$/,
    "شناسه باید UUID متعارف (حروف کوچک) باشد.",
  );
export const opaqueRef = z
  .string()
  .regex(/^[0-9A-Za-z_-]{1,64}$/, "شناسه باید ۱ تا ۶۴ نویسهٔ لاتین، رقم، - یا _ باشد.");
/**
 * The maximum is the largest signed 32-bit integer.
 */
export const intId = z.int().min(1).max(2_147_483_647);

/**
 * The largest signed 64-bit integer, 9223372036854775807.
 */
const DEVICE_NUMBER_MAX = 2n ** 63n - 1n;

export const deviceNumberValue = integerCodec({
  wire: z
    .string()
    .regex(/^[1-9]\d{0,18}$/, "شمارهٔ دستگاه باید عدد صحیح مثبت (متن) باشد.")
    .refine((text) => {
      // The pattern allows 19 digits, and some numbers of that length, such as
      // 9999999999999999999, exceed the maximum.
      const value = readInteger(text);
      return value !== null && value <= DEVICE_NUMBER_MAX;
    }, "شمارهٔ دستگاه از سقف BigInt بیشتر است."),
  accepts: within(1n, DEVICE_NUMBER_MAX),
  invalid: "شمارهٔ دستگاه نامعتبر است.",
  read: BigInt,
  write: String,
});

// Times and text

const INVALID_INSTANT = "زمان نامعتبر است.";

/** `Date.parse` alone is not enough, because some JavaScript engines read 30 February as a day in March. */
function isCanonicalInstant(text: string): boolean {
  // Prints the parsed time again and compares: 30 February read as a day in March gives a
  // different text. The NaN test must come first, because `toISOString` throws on an invalid date.
  const time = Date.parse(text);
  return !Number.isNaN(time) && new Date(time).toISOString() === text;
}

/**
 * Comparing text works here because the pattern guarantees a four-digit year at the start:
 * "1899-12-31" sorts before "1900", and "1900-01-01" after it.
 */
export const isRealDate = (text: string) =>
  /^\d{4}-\d{2}-\d{2}$/.test(text) && text >= "1900" && isCanonicalInstant(`${text}T00:00:00.000Z`);

/** Kept as text, because dates in this format can be compared with <, > and ===. */
export const businessDate = z
  .string()
  .refine(isRealDate, "تاریخ کسب‌وکار باید به شکل YYYY-MM-DD و معتبر باشد.");

/**
 * Milliseconds and Z are required because `toISOString` writes them, and `isCanonicalInstant`
 * needs an exact match.
 */
export const instant = z.codec(
  z
    .string()
    .regex(/^\d{4}-\d{2}-\d{2}T\d{2}:\d{2}:\d{2}\.\d{3}Z$/, "زمان باید به شکل ISO با میلی‌ثانیه و Z باشد.")
    .refine(isCanonicalInstant, INVALID_INSTANT),
  z.date(INVALID_INSTANT),
  { decode: (text) => new Date(text), encode: (time) => time.toISOString() },
);

/**
 * Outer spaces are refused, not trimmed, so accepted text is stored as it was sent. The length
 * counts UTF-16 units, so an emoji can take two or more.
 */
export const text = (maximum: number) =>
  z
    .string()
    .max(maximum, `متن حداکثر ${convertEnglishToPersian(String(maximum))} نویسه است.`)
    .refine(
      (value) => value !== "" && value === value.trim(),
      "متن نباید خالی باشد یا با فاصله شروع یا تمام شود.",
    );
