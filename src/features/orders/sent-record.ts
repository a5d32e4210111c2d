import { asRecord } from "@/core/errors";
import { orNull as orElseNull, text } from "@/core/http/shape";
import { toFiniteNumber } from "@/domain/orders/finite-number";
import type {
  CurrencyFields,
  OrderUserRef,
  OrderVariantRef,
  PaymentMethodRef,
} from "@/domain/orders/records";

// The service sends loosely typed orders: numbers may be strings, and optional fields may be missing or null.

export type Sent = Readonly<Record<string, unknown>>;

/** Copied values are trusted, not checked. Their type is `never`, because it can be assigned to a field of any type. */
type Copied<Name extends string> = Record<Name, never>;

export function asSent<Name extends string>(sent: Sent, ...names: Name[]): Copied<Name> {
  return Object.fromEntries(names.map((name) => [name, sent[name]])) as Copied<Name>;
}

export function orNull<Name extends string>(sent: Sent, ...names: Name[]): Copied<Name> {
  return Object.fromEntries(names.map((name) => [name, sent[name] ?? null])) as Copied<Name>;
}

/** Empty when the order has no number. */
export const orderNumberOf = ({ orderNumber }: Sent): string => orElseNull(text)(orderNumber) ?? "";

export function numberOf(value: unknown): number | undefined {
  const number = toFiniteNumber(value ?? Number.NaN, Number.NaN);
  return Number.isNaN(number) ? undefined : number;
}

export function numbersOf<Name extends string>(
  sent: Sent,
  ...names: Name[]
): Record<Name, number | undefined> {
  return Object.fromEntries(names.map((name) => [name, numberOf(sent[name])])) as Record<Name, number>;
}

export function recordsOf(value: unknown): Sent[] {
  return Array.isArray(value) ? value.map(asRecord).filter((record) => record !== undefined) : [];
}

/** Converts a date, with or without a time, to an ISO string in UTC. Null if it is missing or cannot be read. */
export function instantOf(value: unknown): string | null {
  const moment = new Date(typeof value === "string" ? value : Number.NaN);
  return Number.isNaN(moment.getTime()) ? null : moment.toISOString();
}

export function currencyOf(sent: Sent): CurrencyFields {
  const currency = asRecord(sent.currency) ?? {};
  const id = sent.currencyId ?? currency.id;
  return {
    currencyId: typeof id === "number" && Number.isFinite(id) ? id : undefined,
    currencyCode: orNull(currency, "code").code,
    currencySymbol: orNull(currency, "symbol").symbol,
  };
}

export function personOf(value: unknown): OrderUserRef | null {
  const person = asRecord(value);
  return person ? { ...asSent(person, "id", "firstName"), ...orNull(person, "lastName", "mobile") } : null;
}

export function methodOf(value: unknown): PaymentMethodRef | null {
  const method = asRecord(value);
  return method ? asSent(method, "id", "name", "type") : null;
}

export function variantNamesOf(value: unknown): OrderVariantRef | null {
  const variant = asRecord(value);
  if (!variant) return null;
  const product = asRecord(variant.product);
  return { ...orNull(variant, "sku", "barcode"), product: product ? asSent(product, "name") : null };
}

/** Returns 1 if the revision number is missing or invalid: the order then counts as never revised. */
export function revisionOf(sent: Sent): number {
  const revision = numberOf(sent.revisionNo) ?? 1;
  return Number.isSafeInteger(revision) && revision > 1 ? revision : 1;
}
