import type { NormalizedPrice, ProductPriceRow } from "@/domain/catalog/product-record";
import type { ProductFieldAccess } from "./field-access";

export type PriceFigures = { price?: number; discountPercent?: number; currencyId?: number };

type PriceRow = NormalizedPrice | ProductPriceRow;

const codeOf = (text: string | undefined) => text?.trim().toUpperCase();

/**
 * A product can have one price per currency. Returns the active price in this currency, otherwise the first active
 * price, otherwise the first price.
 */
export function pickPriceRow<Row extends PriceRow>(
  rows: readonly Row[] | undefined,
  currencyCode?: string,
): Row | undefined {
  const active = rows?.filter((row) => row.active === true) ?? [];
  return active.find((row) => codeOf(row.currency?.code) === codeOf(currencyCode)) ?? active[0] ?? rows?.[0];
}

const finite = (value: unknown) => {
  const number = value === undefined ? Number.NaN : Number(value);
  return Number.isFinite(number) ? number : undefined;
};

export function priceFigures(row: PriceRow | undefined): PriceFigures | undefined {
  if (!row) return undefined;
  return {
    price: finite(row.price),
    discountPercent: finite(row.discountPercent ?? 0) ?? 0,
    currencyId: row.currency?.id,
  };
}

function isSameAmount(one: number | undefined, other: number | undefined): boolean {
  if (one === undefined || other === undefined) return one === other;
  return Math.abs(one - other) < 0.000001;
}

const isSameDiscount = (one: PriceFigures, other: PriceFigures | undefined) =>
  isSameAmount(one.discountPercent ?? 0, other?.discountPercent ?? 0);

/** Returns whether a save has to send the price and discount, and whether they replace those in another currency. */
export function planPriceSave(
  wanted: PriceFigures,
  saved: PriceFigures | undefined,
): { send: boolean; replaceCurrency: boolean } {
  const hasCurrency = wanted.currencyId !== undefined;
  if (!saved) {
    const hasFigures = wanted.price !== undefined || (wanted.discountPercent ?? 0) > 0;
    return { send: hasFigures && hasCurrency, replaceCurrency: false };
  }
  const replaceCurrency =
    hasCurrency && saved.currencyId !== undefined && wanted.currencyId !== saved.currencyId;
  const isChanged =
    replaceCurrency || !isSameAmount(wanted.price, saved.price) || !isSameDiscount(wanted, saved);
  return { send: isChanged && hasCurrency, replaceCurrency };
}

export type PriceWritePlan =
  { write?: undefined; error?: undefined } | { write: PriceFigures } | { error: string; write?: undefined };

/**
 * For users who may change the price or discount, but may not edit the whole product. Returns the changes to send, or
 * why they cannot be saved; an empty object if nothing has changed.
 */
export function planPriceWrite(
  wanted: PriceFigures,
  saved: PriceFigures | undefined,
  access: Pick<ProductFieldAccess, "price" | "discount">,
): PriceWritePlan {
  const hadPrice = saved?.price !== undefined;
  if (access.price && wanted.price === undefined && hadPrice) return { error: "قیمت فروش را وارد کنید" };
  const isPriceChanged =
    access.price && wanted.price !== undefined && !isSameAmount(wanted.price, saved?.price);
  const isDiscountChanged = access.discount && !isSameDiscount(wanted, saved);
  if (!isPriceChanged && !isDiscountChanged) return {};
  if (!isPriceChanged && !hadPrice) {
    return { error: "این کالا هنوز قیمت فروش ندارد؛ تخفیف روی قیمت گذاشته می‌شود." };
  }
  return {
    write: {
      ...(isPriceChanged ? { price: wanted.price } : {}),
      ...(isDiscountChanged ? { discountPercent: wanted.discountPercent ?? 0 } : {}),
    },
  };
}
