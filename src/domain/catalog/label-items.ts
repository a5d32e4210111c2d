import { getEffectiveUnitPrice } from "../money/business-currency";
import { comparePersian } from "../text/persian";
import type { BarcodeSymbology } from "./barcode";
import type { ProductRecord, ProductVariantRecord } from "./product-record";

/** The data from which the server renders a label. */
export type LabelItem = {
  variantId: number;
  productName: string;
  variantLine: string | null;
  sku: string | null;
  location: string | null;
  barcode: { value: string; symbology: BarcodeSymbology } | null;
  basePrice: number;
  finalPrice: number;
  discountPercent: number | null;
  priceId: number | null;
  currencyCode: string;
  copies: number;
  /** Null if the stock is not tracked or not known. */
  stockQuantity: number | null;
};

/** Why a label is left out. */
export type LabelIssue = {
  code: "NO_PRICE" | "NO_BUSINESS_CURRENCY_PRICE";
  variantId: number | null;
  message: string;
};

export type LabelOptions = {
  currencyCode: string;
  symbology: BarcodeSymbology;
  copies?: number;
  copiesByVariantId?: Record<number, number>;
  /** The branch whose stock and storage locations are used; if missing, those of all branches. */
  locationBranchId?: number | null;
};

export type LabelBuild = { items: LabelItem[]; issues: LabelIssue[] };

type LabelledProduct = Pick<ProductRecord, "name" | "variants">;

/** Builds a label for each printable variant or, with the granularity "product", for each product. */
export function buildLabelItems(
  products: readonly LabelledProduct[],
  options: LabelOptions & { granularity?: "variant" | "product" },
): LabelBuild {
  const build: LabelBuild = { items: [], issues: [] };
  for (const product of products) {
    const printable = selectPrintableVariants(product);
    if (printable.length === 0) {
      build.issues.push(noPrice(null, `«${product.name}» هیچ تنوع فعالی ندارد.`));
    }
    const primary = options.granularity === "product" ? selectPrimaryVariant(product) : null;
    for (const variant of primary ? [primary] : printable) {
      const stocked = primary ? printable : [variant];
      const item = buildItem(product, variant, stocked, options);
      if (item) build.items.push(item);
      else build.issues.push(priceIssue(product, variant, options, "قیمت"));
    }
  }
  return build;
}

/** Builds labels for the chosen variants, even if they are inactive. */
export function buildLabelItemsForVariants(
  products: readonly LabelledProduct[],
  rows: readonly { variantId: number; copies?: number }[],
  options: LabelOptions,
): LabelBuild {
  const known = new Map(
    products.flatMap((product) =>
      (product.variants ?? []).map((variant) => [variant.id, { product, variant }] as const),
    ),
  );
  const build: LabelBuild = { items: [], issues: [] };
  for (const { variantId, copies } of rows) {
    const found = known.get(variantId);
    if (!found) {
      const message = "کالای این ردیف در فهرست کالاها پیدا نشد و چاپ نمی‌شود.";
      build.issues.push(noPrice(variantId, message));
      continue;
    }
    const { product, variant } = found;
    const item = buildItem(product, variant, [variant], {
      ...options,
      copies: copies ?? options.copies,
      copiesByVariantId: undefined,
    });
    if (item) build.items.push(item);
    else build.issues.push(priceIssue(product, variant, options, "قیمت فروش"));
  }
  return build;
}

function buildItem(
  product: LabelledProduct,
  variant: ProductVariantRecord,
  stocked: ProductVariantRecord[],
  options: LabelOptions,
): LabelItem | null {
  const price = resolvePrice(variant, options.currencyCode);
  if (!price) return null;
  const code = resolveVariantBarcode(variant);
  return {
    variantId: variant.id,
    productName: product.name,
    variantLine: resolveVariantLine(variant, selectPrintableVariants(product).length),
    sku: variant.sku?.trim() || null,
    location: resolveVariantLocation(variant, options.locationBranchId),
    barcode: code === null ? null : { value: code, symbology: options.symbology },
    ...price,
    copies: wholeCopies(options.copiesByVariantId?.[variant.id] ?? options.copies ?? 1),
    stockQuantity: sumOrNull(stocked.map((one) => resolveVariantStock(one, options.locationBranchId))),
  };
}

/** Returns the active variants. If all are inactive, returns only the default variant, or else the first one. */
export function selectPrintableVariants(product: LabelledProduct): ProductVariantRecord[] {
  const variants = product.variants ?? [];
  const active = variants.filter((variant) => variant.active !== false);
  return active.length > 0 ? active : defaultOf(variants);
}

/** Returns the variant whose label is printed for the whole product: one with a price, if possible. */
export function selectPrimaryVariant(product: LabelledProduct): ProductVariantRecord | null {
  const printable = selectPrintableVariants(product);
  const priced = printable.filter((variant) => variant.prices?.length);
  return defaultOf(priced.length > 0 ? priced : printable)[0] ?? null;
}

const defaultOf = (variants: ProductVariantRecord[]) => {
  const chosen = variants.find((variant) => variant.isDefault) ?? variants[0];
  return chosen ? [chosen] : [];
};

/** Returns the text that distinguishes a variant from the product's other variants; null if there is none. */
export function resolveVariantLine(variant: ProductVariantRecord, printableCount: number): string | null {
  const attributes = formatVariantAttributes(variant);
  if (attributes !== null) return attributes;
  return printableCount > 1 ? variant.sku?.trim() || null : null;
}

export function formatVariantAttributes(variant: ProductVariantRecord): string | null {
  const attributes = (variant.attributes ?? []).map(({ key, value }) => ({
    label: key.displayName || key.name,
    value,
  }));
  if (attributes.length === 0) return null;
  return attributes
    .sort((one, other) => comparePersian(one.label, other.label))
    .map(({ label, value }) => `${label}: ${value}`)
    .join(" • ");
}

export function resolveVariantBarcode(variant: ProductVariantRecord): string | null {
  const { primaryBarcode, barcode, systemBarcode, aliasBarcodes } = variant;
  const codes = [primaryBarcode, barcode, systemBarcode, ...(aliasBarcodes ?? [])];
  return codes.map((code) => code?.trim()).find(Boolean) ?? null;
}

/**
 * Returns the price in the wanted currency, else the first active price in another currency, such as gold or dollars,
 * because labels never show converted prices. Returns null if there is neither.
 */
export function resolvePrice(variant: ProductVariantRecord, currencyCode: string) {
  const wanted = currencyCode.toUpperCase();
  const prices = variant.prices ?? [];
  const active = prices.filter((price) => price.active !== false);
  // An inactive price may have been replaced by an active one, so it is only used if no price is active.
  const inWanted = (active.length > 0 ? active : prices).find(
    ({ currency }) => currency?.code?.toUpperCase() === wanted,
  );
  const row = inWanted ?? active.find(({ currency }) => currency?.code);
  if (!row) return null;
  const basePrice = leadingNumber(row.price);
  const discountPercent = leadingNumber(row.discountPercent);
  return {
    basePrice,
    finalPrice: getEffectiveUnitPrice(basePrice, discountPercent),
    discountPercent: discountPercent > 0 ? discountPercent : null,
    priceId: typeof row.id === "number" ? row.id : null,
    currencyCode: inWanted ? currencyCode : (row.currency?.code ?? currencyCode),
  };
}

export function resolveVariantStock(variant: ProductVariantRecord, branchId?: number | null): number | null {
  if (variant.infiniteInventory || !variant.inventories) return null;
  const total = variant.inventories
    .filter((row) => branchId == null || (row.branchId ?? row.branch?.id) === branchId)
    .reduce((sum, row) => sum + leadingNumber(row.quantity), 0);
  return Math.max(0, Math.floor(total));
}

export function resolveVariantLocation(
  variant: ProductVariantRecord,
  branchId?: number | null,
): string | null {
  const locations = (variant.storageLocations ?? []).filter(
    (location) => location.active !== false && (branchId == null || location.branchId === branchId),
  );
  return (locations.find((location) => location.isPrimary) ?? locations[0])?.fullCode ?? null;
}

function priceIssue(
  product: LabelledProduct,
  variant: ProductVariantRecord,
  { currencyCode }: LabelOptions,
  missing: string,
): LabelIssue {
  if (!variant.prices?.length) return noPrice(variant.id, `«${product.name}» ${missing} ندارد و چاپ نمی‌شود.`);
  return {
    code: "NO_BUSINESS_CURRENCY_PRICE",
    variantId: variant.id,
    message: `«${product.name}» قیمتی به واحد ${currencyCode} ندارد و چاپ نمی‌شود.`,
  };
}

const noPrice = (variantId: number | null, message: string): LabelIssue => ({
  code: "NO_PRICE",
  variantId,
  message,
});

const wholeCopies = (copies: number) => (Number.isFinite(copies) ? Math.max(1, Math.floor(copies)) : 1);

const sumOrNull = (counts: (number | null)[]) =>
  counts.reduce((sum, count) => (sum === null || count === null ? null : sum + count), 0);

function leadingNumber(value: unknown): number {
  const number = typeof value === "string" ? Number.parseFloat(value) : value;
  return typeof number === "number" && Number.isFinite(number) ? number : 0;
}
