/** Usually a number, but the server may also send a decimal string. */
type Amount = number | string;

export type ProductPriceRow = {
  id?: number;
  price: Amount;
  discountPercent?: Amount | null;
  active?: boolean | null;
  currency?: { id: number; code: string; symbol?: string | null } | null;
};

/** The stored file of a picture. */
export type ProductAssetFile = {
  id?: string;
  url?: string | null;
  objectAddress?: string | null;
  thumbnailUrls?: string[] | null;
  thumbnails?: string[] | null;
  thumbUrl?: string | null;
  squareUrl?: string | null;
  tags?: string[] | null;
};

export type ProductAssetLink = {
  assetId: string;
  imageType: "PRODUCT" | "BANNER" | "SLIDER" | "OTHER";
  imageTitle?: string | null;
  isActive: boolean;
  sortOrder: number;
  asset?: ProductAssetFile | null;
};

export type SaleKind = "BOTH" | "IN_PERSON_ONLY" | "ONLINE_ONLY";

export type VariantAttribute = {
  id: number;
  keyId: number;
  key: { id: number; name: string; displayName?: string | null };
  value: string;
};

export type VariantInventoryRow = { branchId?: number; branch?: { id: number } | null; quantity: Amount };

export type VariantStorageLocation = {
  locationId: number;
  branchId: number;
  fullCode: string;
  title?: string | null;
  isPrimary?: boolean;
  active?: boolean;
};

export type ProductVariantRecord = {
  id: number;
  isDefault?: boolean;
  /** A missing value counts as active. */
  active?: boolean;
  saleKind?: SaleKind;
  infiniteInventory?: boolean;
  prices?: ProductPriceRow[];
  /** The barcode that the service generated for the variant. */
  systemBarcode?: string | null;
  primaryBarcode?: string | null;
  barcode?: string | null;
  aliasBarcodes?: string[] | null;
  barcodes?: { kind: string; code: string }[] | null;
  sku?: string | null;
  attributes?: VariantAttribute[];
  assets?: { assetId: string; type?: string }[];
  inventories?: VariantInventoryRow[];
  storageLocations?: VariantStorageLocation[];
};

/** A product as the server sends it. Fields that no screen uses are kept, but not listed here. */
export type ProductRecord = {
  id: number;
  name: string;
  description?: string | null;
  active?: boolean;
  infiniteInventory?: boolean;
  taxCategoryId?: number | null;
  nationalId?: string | null;
  nationalIdType?: string | null;
  presetId?: number | null;
  presetDetached?: boolean | null;
  prices?: ProductPriceRow[];
  barcode?: string | null;
  barcodes?: { value: string }[];
  /** `amount` is the price in the business currency, or null if the server does not know it. */
  catalogPrice?: { price: number; currency: { code: string }; amount: number | null } | null;
  categories?: { id: number; name: string }[];
  unit?: { id: number; typeLabel?: string; baseUnitLabel?: string } | null;
  assets?: ProductAssetLink[];
  imageUrl?: string | null;
  specs?: { label: string; value: string }[];
  variants?: ProductVariantRecord[];
};

export type NormalizedPrice = {
  price: Amount;
  discountPercent: Amount | null;
  active: boolean | null;
  currency: { id: number; code: string; symbol: string };
};

export type NormalizedProduct = Omit<ProductRecord, "prices" | "barcode" | "barcodes"> & {
  prices: NormalizedPrice[];
  /** The product's main barcode: never the generated `systemBarcode`, unless that was chosen as the primary one. */
  barcode: string | null;
  barcodes: { value: string }[];
};

export function defaultVariantOf(product: Pick<ProductRecord, "variants">): ProductVariantRecord | undefined {
  return product.variants?.find((variant) => variant.isDefault) ?? product.variants?.[0];
}

/** Collects the prices and barcodes, which the server may send with the product or with its default variant. */
export function normalizeProduct(product: ProductRecord): NormalizedProduct {
  const variant = defaultVariantOf(product);
  const systemCode = trimmed(variant?.systemBarcode);
  const primaryCode =
    trimmed(variant?.primaryBarcode) ||
    [variant?.barcode, product.barcode].map(trimmed).find((code) => code && code !== systemCode);
  const furtherCodes = [
    ...(variant?.aliasBarcodes ?? []),
    ...(variant?.barcodes ?? []).filter(({ kind }) => kind === "ALIAS").map(({ code }) => code),
    ...(product.barcodes ?? []).map(({ value }) => value),
  ]
    .map(trimmed)
    .filter((code) => code && code !== primaryCode && code !== systemCode);
  const codes = new Set(primaryCode ? [primaryCode, ...furtherCodes] : furtherCodes);

  return {
    ...product,
    prices: (product.prices?.length ? product.prices : (variant?.prices ?? [])).flatMap(normalizePrice),
    barcode: primaryCode || null,
    barcodes: [...codes].map((value) => ({ value })),
  };
}

function normalizePrice({ price, discountPercent, active, currency }: ProductPriceRow): NormalizedPrice[] {
  // A price without a currency is meaningless.
  if (!currency) return [];
  const { id, code, symbol } = currency;
  return [
    {
      price,
      discountPercent: discountPercent ?? null,
      active: active ?? null,
      currency: { id, code, symbol: symbol || code },
    },
  ];
}

const trimmed = (text: unknown) => (typeof text === "string" ? text.trim() : "");
