/*
 * Translates the input and the results of the sales calculation between bigint values and JSON, in
 * which `JSON.stringify` cannot write a bigint. Reading goes field by field, because each number
 * has its own scale: amount, quantity or percentage. Writing is one recursive walk that picks the
 * scale by the name of the field.
 */
import {
  amountToString,
  parseAmount,
  parsePercent,
  parseQuantity,
  percentToString,
  quantityToString,
} from "./amount";
import type { Money } from "./currency";
import type { LineReturn } from "./return-proration";
import { isGiven } from "./sales-totals-input";
import type {
  AdjustmentInput,
  AmountOrPercent,
  DiscountInput,
  SalesTotals,
  SalesTotalsInput,
  SalesTotalsLineInput,
} from "./sales-totals-types";

// JSON numbers cannot hold large integers exactly, so amounts, quantities and percentages are written as text.

/** `T` as JSON: every bigint becomes `Written`, and `Money` objects are not allowed. */
type Wire<T, Written> = T extends bigint
  ? Written
  : T extends Money
    ? never
    : T extends readonly (infer Element)[]
      ? Wire<Element, Written>[]
      : T extends object
        ? { [K in keyof T]: Wire<T[K], Written> }
        : T;

/**
 * Input may hold numbers as text or as JSON numbers, while results are written as text only.
 */
export type SalesTotalsInputJSON = Wire<SalesTotalsInput, string | number>;
export type SalesTotalsJSON = Wire<SalesTotals, string>;
export type LineReturnJSON = Wire<LineReturn, string>;

type InputJSON<T> = Wire<T, string | number>;

/** Only parses the numbers; `computeSalesTotals` checks everything else. */
export const salesTotalsInputFromJSON = (json: SalesTotalsInputJSON): SalesTotalsInput => ({
  currency: json.currency,
  taxPricing: json.taxPricing,
  lines: json.lines.map(readLine),
  discounts: (json.discounts ?? []).map(readDiscount),
  adjustments: (json.adjustments ?? []).map(readAdjustment),
  payableRounding: json.payableRounding ? { step: parseAmount(json.payableRounding.step) } : null,
});

/**
 * Keeps "not given" as null, which stays distinct from an amount of 0.
 */
const amountOrNull = (value: unknown) => (isGiven(value) ? parseAmount(value) : null);

const readAmountOrPercent = ({ amount, percent }: InputJSON<AmountOrPercent>): AmountOrPercent => ({
  amount: amountOrNull(amount),
  percent: isGiven(percent) ? parsePercent(percent) : null,
});

/**
 * `baseDiscountPercent` is copied as it stands, unlike `taxRate`, which is parsed into a scaled
 * percentage. Missing discounts become an empty list.
 */
const readLine = (line: InputJSON<SalesTotalsLineInput>): SalesTotalsLineInput => ({
  quantity: parseQuantity(line.quantity),
  listUnitPrice: parseAmount(line.listUnitPrice),
  baseDiscountPercent: line.baseDiscountPercent ?? null,
  unitPrice: amountOrNull(line.unitPrice),
  taxRate: parsePercent(line.taxRate),
  discounts: (line.discounts ?? []).map(readAmountOrPercent),
});

/**
 * The kind decides which fields are read, and properties not named here are dropped. Kinds other
 * than campaign and points carry an amount or a percentage.
 */
function readDiscount(discount: InputJSON<DiscountInput>): DiscountInput {
  const { kind, ref } = discount;
  switch (kind) {
    case "CAMPAIGN":
      return {
        kind,
        ref,
        lines: (discount.lines ?? []).map(({ line, amount }) => ({ line, amount: parseAmount(amount) })),
        invoice: amountOrNull(discount.invoice),
        cap: amountOrNull(discount.cap),
      };
    case "POINTS":
      return { kind, ref, amount: parseAmount(discount.amount) };
    default:
      return { kind, ref, ...readAmountOrPercent(discount) };
  }
}

const readAdjustment = (adjustment: InputJSON<AdjustmentInput>): AdjustmentInput => ({
  direction: adjustment.direction,
  ref: adjustment.ref,
  ...readAmountOrPercent(adjustment),
});

// Stored totals are compared with newly calculated ones, so each value must always be written in the same form.
export const salesTotalsToJSON = (totals: SalesTotals) => write(totals) as SalesTotalsJSON;
export const lineReturnToJSON = (line: LineReturn) => write(line) as LineReturnJSON;

/**
 * Fields not listed here are written as amounts. A new bigint field with another scale needs an
 * entry, or its value is written with the wrong number of decimals.
 */
const WRITERS: Readonly<Record<string, (value: bigint) => string>> = {
  quantity: quantityToString,
  taxRate: percentToString,
  percent: percentToString,
};

function write(value: unknown, field = ""): unknown {
  if (typeof value === "bigint") return (WRITERS[field] ?? amountToString)(value);
  // `ref` is returned untouched, so nothing inside it is converted, even if it is an object.
  if (typeof value !== "object" || value === null || field === "ref") return value;
  // Elements get no field name, so a bigint directly in an array is written as an amount; objects
  // in an array name their own fields again.
  if (Array.isArray(value)) return value.map((element) => write(element));
  const written: Record<string, unknown> = {};
  // Passes the key down as the field name, which is how a `quantity` deep inside a line still
  // finds its writer. The keys keep their order.
  for (const [key, part] of Object.entries(value)) written[key] = write(part, key);
  return written;
}
