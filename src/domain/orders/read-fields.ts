import { clampNonNegative } from "./calculator";
import { toFiniteNumber } from "./finite-number";

// These functions read the fields of a cart for a request. An unusable value is left out, never sent empty.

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
