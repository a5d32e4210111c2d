/*
 * Works out what a product costs in a sale, and answers related questions about its stock, codes
 * and title. A price that converts to the business currency without a rate wins over a foreign
 * one, which needs the day's rate from `overview`. Cart line, price label and sellability check
 * all go through `ratedSalePrice`, so with the same rates they pick the same foreign price.
 */
import {
  convertAmountWithoutRate,
  convertsWithoutRate,
  type MajorAmount,
  readNumber,
} from "@/domain/money/format";
import { foreignPriceNotSellableMessage } from "@/domain/money/rate-required";
import { faNumber } from "@/domain/text/fa-number";
import { isolateLtr } from "@/domain/text/persian";
import { type LivePrice, livePriceOf, type ReferenceRatesOverview } from "@/money/reference-rates";
import type { SalePriceRow, SaleProduct } from "@/records/products/sale-catalogue";
import type { CartLine } from "./sale";

type Overview = ReferenceRatesOverview | null | undefined;
type Priced = Pick<SaleProduct, "prices">;

/**
 * One such row is enough: with 10 USD and 2,000,000 TMN, a business that sells in TMN needs no
 * rate.
 */
const hasDirectPrice = ({ prices = [] }: Priced, businessCurrency: string) =>
  prices.some(({ currencyCode }) => convertsWithoutRate(currencyCode, businessCurrency));

/** Converts the product's foreign price at the day's rate. Null if there is no usable rate, or if none is needed. */
export function ratedSalePrice(
  product: Priced,
  businessCurrency: string,
  overview: Overview,
): (LivePrice & { row: SalePriceRow }) | null {
  if (!overview || !product.prices?.length || hasDirectPrice(product, businessCurrency)) return null;
  // The copy keeps `sort` from reordering the product's own array. The lowest id with a usable
  // rate wins, whatever order the rows arrive in.
  for (const row of [...product.prices].sort((a, b) => a.id - b.id)) {
    const live = livePriceOf(overview, row.effectivePrice, row.currencyCode);
    if (live) return { ...live, row };
  }
  return null;
}

/**
 * Does not refuse a product without a usable price: the line then gets `finalPrice` and the first
 * row's currency. Whether it may be sold is for `isSellableForSale` to tell.
 */
export function posProductToCartItem(
  product: SaleProduct,
  businessCurrency: string,
  overview: Overview,
): CartLine {
  const { prices = [] } = product;
  // The cheapest of these becomes the unit price. In a TMN business, 200 TMN and 1500 IRR give 200
  // and 150, so 150 is charged.
  const direct = prices
    .map((row) => convertAmountWithoutRate(row.effectivePrice, row.currencyCode, businessCurrency))
    .filter((amount) => amount !== null);
  const rated = direct.length > 0 ? null : ratedSalePrice(product, businessCurrency, overview);
  const isInBusinessCurrency = direct.length > 0 || rated !== null;
  return {
    variantId: product.id,
    productId: product.productId,
    name: product.name,
    sku: product.sku,
    barcode: product.primaryBarcode || product.systemBarcode || null,
    imageUrl: product.imageUrl,
    branchInventoryQuantity: product.availableQuantity,
    quantity: 1,
    unitPrice: direct.length > 0 ? Math.min(...direct) : (rated?.amount ?? product.finalPrice),
    currencyCode: isInBusinessCurrency ? businessCurrency : (prices[0]?.currencyCode ?? businessCurrency),
    priceEdited: false,
    ...(product.infiniteInventory && { infiniteInventory: true }),
    ...(rated && { referencePrice: { price: rated.price, currencyCode: rated.currency.code } }),
  };
}

/**
 * Returns a warning if the branch has too little stock for the cart line, else null. `listed` is the product with the
 * branch's current stock. If it is undefined, the stock at the time when the product was added to the cart counts.
 */
export function stockWarning(
  line: Pick<CartLine, "quantity" | "branchInventoryQuantity" | "infiniteInventory">,
  listed: Pick<SaleProduct, "availableQuantity" | "infiniteInventory"> | undefined,
): string | null {
  // Flag and stock come from the same source: if `listed` is given, the line's own flag is not
  // consulted.
  const { infiniteInventory } = listed ?? line;
  const stock = listed ? listed.availableQuantity : line.branchInventoryQuantity;
  if (infiniteInventory || line.quantity <= stock) return null;
  return stock > 0 ? `موجودی ${faNumber(stock)}` : "ناموجود";
}

/**
 * Without price rows, `finalPrice` applies, so the product is sellable. With foreign prices only,
 * it is not until `overview` has a usable rate.
 */
export function isSellableForSale(product: Priced, businessCurrency: string, overview?: Overview): boolean {
  return (
    !product.prices?.length ||
    hasDirectPrice(product, businessCurrency) ||
    ratedSalePrice(product, businessCurrency, overview) !== null
  );
}

export const notSellableNotice = ({ name }: Pick<SaleProduct, "name">) =>
  foreignPriceNotSellableMessage(name);

/** `reference` is the foreign price from which `main` was converted, or null if nothing was converted. */
export function saleProductPriceLabel(
  product: Pick<SaleProduct, "prices" | "finalPrice">,
  businessCurrency: string,
  overview: Overview,
  format: (amount: MajorAmount, currencyCode: string) => string,
): { main: string; reference: string | null } {
  const rated = ratedSalePrice(product, businessCurrency, overview);
  if (rated) {
    return {
      main: format(rated.amount, businessCurrency),
      reference: format(rated.price, rated.currency.code),
    };
  }
  const [first] = product.prices ?? [];
  if (!first || hasDirectPrice(product, businessCurrency))
    return { main: format(product.finalPrice, businessCurrency), reference: null };
  // Only foreign prices without a usable rate get here, and the first is shown in its own
  // currency.
  const amount = readNumber(first.effectivePrice) === null ? product.finalPrice : first.effectivePrice;
  return { main: format(amount, first.currencyCode), reference: null };
}

type Coded = Pick<SaleProduct, "primaryBarcode" | "systemBarcode" | "aliasBarcodes" | "sku">;

/**
 * The empty array makes `flatMap` drop missing and blank codes.
 */
export function productBarcodes({ primaryBarcode, systemBarcode, aliasBarcodes = [] }: Coded): string[] {
  return [primaryBarcode, systemBarcode, ...aliasBarcodes].flatMap((code) => code?.trim() || []);
}

/**
 * The SKU must match in case too. A blank code is turned away first, since a blank SKU would equal
 * it.
 */
export function matchesBarcode(product: Coded, code: string): boolean {
  const wanted = code.trim();
  return wanted !== "" && (productBarcodes(product).includes(wanted) || product.sku?.trim() === wanted);
}

/**
 * Takes the first text that is not blank, and falls back on the variant id, which each line has.
 */
export function variantTitle(line: Pick<CartLine, "variantTitle" | "sku" | "barcode" | "variantId">): string {
  const [title, sku, barcode] = [line.variantTitle, line.sku, line.barcode].map((text) => text?.trim());
  if (title) return title;
  if (sku) return `کد کالا: ${isolateLtr(sku)}`;
  return barcode ? `بارکد: ${isolateLtr(barcode)}` : `تنوع ${faNumber(line.variantId)}`;
}
