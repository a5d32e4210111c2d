import { clampNonNegative } from "./calculator";
import { toFiniteNumber } from "./finite-number";

// For building requests: the `read…` functions return undefined for an unusable value, and `withoutAbsent` then omits
// the field. But `readAmount` reads null and empty text as 0.

export type LooseNumber = number | string | null;
export type LooseText = string | null;
export type ConvertAmount = (amount: number) => number;

export function readId(value: unknown): number | undefined {
  const id = Math.trunc(toFiniteNumber(value, 0));
  return id > 0 ? id : undefined;
}

export function readText(value: unknown): string | undefined {
  return (typeof value === "string" && value.trim()) || undefined;
}

export function readAmount(value: unknown, convert?: ConvertAmount): number | undefined {
  const amount = toFiniteNumber(value, Number.NaN);
  if (Number.isNaN(amount)) return undefined;
  const converted = convert ? toFiniteNumber(convert(amount), Number.NaN) : amount;
  return Number.isNaN(converted) ? undefined : clampNonNegative(converted);
}

export function withoutAbsent<T extends object>(record: T): T {
  return Object.fromEntries(Object.entries(record).filter(([, value]) => value !== undefined)) as T;
}
