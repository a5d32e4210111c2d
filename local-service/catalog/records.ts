/*
 * Defines the catalog's record types, fills a shop's catalog with sample data and holds the rules
 * for changing ids, prices and variants. `catalogOf` builds products from the category rows, with
 * `variantsOf` and `baseOf` deriving ids and barcodes by formula. Handlers change the lists from
 * `catalogOf` in place and use `nextId`, `changePrice` and `settleVariants` to keep the records
 * consistent.
 */
import { computeGs1CheckDigit, hashToDigits } from "@/domain/catalog/barcode";
import { MAIN_BRANCH, SECOND_BRANCH, sampleBranches } from "../sample/branches";
import { CATEGORY_ROWS, type ProductRow, UNITS } from "../sample/catalog-rows";
import { CURRENCIES } from "../sample/currencies";
import { type Place, records } from "../shop";

export interface Price {
  id: number;
  price: number;
  discountPercent: number | null;
  active: boolean;
  currencyId: number;
}

/**
 * A variant may lack a row for a branch until `stockRow` adds it. `quantity` can be fractional,
 * and a null `minStock` means that no limit is set.
 */
export interface Stock {
  branchId: number;
  quantity: number;
  minStock: number | null;
}

/**
 * Routes look up variants by id alone, without the product, so ids must be unique across the whole
 * catalog.
 */
export interface Variant {
  id: number;
  isDefault: boolean;
  active: boolean;
  saleKind: "BOTH" | "IN_PERSON_ONLY" | "ONLINE_ONLY";
  infiniteInventory: boolean;
  sku: string;
  systemBarcode: string;
  primaryBarcode: string | null;
  aliasBarcodes: string[];
  attributes: {
    keyId: number;
    key: { id: number; name: string; displayName: string };
    value: string;
  }[];
  prices: Price[];
  stock: Stock[];
  imageAssetIds?: string[];
}

export interface ImageLink {
  assetId: string;
  imageType: string;
  imageTitle: string | null;
  isActive: boolean;
  sortOrder: number;
}

export interface Product {
  id: number;
  name: string;
  description: string | null;
  active: boolean;
  categoryIds: number[];
  unitId: number;
  taxCategoryId: number | null;
  nationalId: string | null;
  nationalIdType: string | null;
  /** The name of a sample drawing, or null if the product has none. */
  picture: string | null;
  images: ImageLink[];
  specs: { label: string; value: string }[];
  variants: Variant[];
  /** Only set if the product is sold in variants. Holds the product's own price and barcode, and is never sold. */
  base?: Variant;
}

export interface Category {
  id: number;
  name: string;
  description: string | null;
  code: string | null;
  slug: string | null;
  active: boolean;
  parentId: number | null;
}

const LOW_STOCK_FROM = 5;
const MANY = 5000;

/** A retail barcode (EAN-13) as printed on products from Iran. */
const retailCode = (number: number) => withCheckDigit(`6264120${String(number).padStart(5, "0")}`);
const withCheckDigit = (digits: string) => digits + computeGs1CheckDigit(digits);

/** The barcode that the shop itself prints for products that come without one. */
export const systemCode = (businessId: string, variantId: number) =>
  withCheckDigit(`20${hashToDigits(businessId, 4)}${String(variantId).padStart(6, "0")}`);

/**
 * A key's id is its position here plus one, so reordering the list changes the ids. A name that
 * isn't listed gets 0.
 */
const attributeKeys = ["رنگ", "اندازه", "گنجایش", "وزن", "آسیاب", "نوع"];

/**
 * Builds the variants of one sample row. An id is the product id times ten plus the index, so
 * product 7 gets 70, 71 and so on. At most nine variants fit, because 79 is the id of its `base`.
 */
function variantsOf(row: ProductRow, productId: number, categoryCode: string, businessId: string): Variant[] {
  // A row without variants still yields one value, null, which becomes a single default variant
  // without attributes.
  const values = row.variants?.values ?? [null];
  return values.map((value, index) => {
    const id = productId * 10 + index;
    // A value is either a bare label, which takes the row's price, or a pair of a label and its
    // own price.
    const [label, price] = Array.isArray(value) ? value : [value, row.price];
    const keyId = attributeKeys.indexOf(row.variants?.key ?? "") + 1;
    const name = row.variants?.key ?? "";
    // Splits a branch's stock evenly, less one for every second variant and never below 0. For 10
    // pieces and three variants the shares are 3, 2 and 3.
    const share = (quantity: number) => Math.max(0, Math.round(quantity / values.length) - (index % 2));
    // The variant's id can double as the price id, since a sample variant has at most one price.
    // Row prices are in thousands unless the row names a currency.
    return {
      id,
      isDefault: index === 0,
      active: !row.inactive,
      saleKind: row.saleKind ?? "BOTH",
      infiniteInventory: row.infinite ?? false,
      sku: `${categoryCode}-${id}`,
      systemBarcode: systemCode(businessId, id),
      primaryBarcode: row.withoutCode ? null : retailCode(id),
      aliasBarcodes: [],
      attributes: label ? [{ keyId, key: { id: keyId, name, displayName: name }, value: label }] : [],
      prices:
        price === null
          ? []
          : [
              {
                id,
                price: row.currencyId ? price : price * 1000,
                discountPercent: row.discountPercent ?? null,
                active: true,
                currencyId: row.currencyId ?? 1,
              },
            ],
      stock: [MAIN_BRANCH, SECOND_BRANCH].map((branchId, branch) => ({
        branchId,
        quantity: values.length === 1 ? row.stock[branch] : share(row.stock[branch]),
        minStock: row.infinite ? null : LOW_STOCK_FROM,
      })),
    };
  });
}

/**
 * Builds the `base` of a row with variants. Without `variants`, `variantsOf` returns exactly one,
 * and `withoutCode` leaves its primary barcode null.
 */
function baseOf(row: ProductRow, productId: number, categoryCode: string, businessId: string): Variant {
  const [base] = variantsOf(
    { ...row, variants: undefined, withoutCode: true },
    productId,
    categoryCode,
    businessId,
  );
  const id = productId * 10 + 9;
  return {
    ...base,
    id,
    active: false,
    sku: `${categoryCode}-${id}`,
    systemBarcode: systemCode(businessId, id),
    stock: base.stock.map((one) => ({ ...one, quantity: 0, minStock: null })),
  };
}

function sampleProducts({ business }: Place): Product[] {
  const products = CATEGORY_ROWS.flatMap((category, categoryIndex) =>
    category.products.map((row, rowIndex): Product => {
      // Leaves room for six rows per category: category index 2 and row index 3 give 2 * 6 + 3 + 1
      // = 16. The copies below reverse this formula, so both must change together.
      const id = categoryIndex * 6 + rowIndex + 1;
      return {
        id,
        name: row.name,
        description: row.description ?? null,
        active: !row.inactive,
        categoryIds: row.infinite ? [] : [categoryIndex + 1],
        unitId: row.unitId ?? 1,
        taxCategoryId: null,
        nationalId: null,
        nationalIdType: null,
        picture: row.withoutPicture ? null : (row.picture ?? category.slug),
        images: [],
        specs: row.variants ? [] : [{ label: "ساخت", value: "ایران" }],
        variants: variantsOf(row, id, category.code, business.id),
        base: row.variants && baseOf(row, id, category.code, business.id),
      };
    }),
  );
  if (business.filled !== "many") return products;
  // Repeats the products until there are 5000. If there were 60, index 60 would start the second
  // round with the first product again, under id 61 and with a 2 in its name.
  return Array.from({ length: MANY }, (_, index) => {
    const id = index + 1;
    const product = products[index % products.length];
    const copy = Math.floor(index / products.length);
    // Recovers the source row from the id: for 16, 15 / 6 gives category index 2 and the remainder
    // gives row index 3. The row is needed to build variants with ids from the copy's own id.
    const category = CATEGORY_ROWS[Math.floor((product.id - 1) / 6)];
    const row = category.products[(product.id - 1) % 6];
    return copy === 0
      ? product
      : {
          ...product,
          id,
          name: `${product.name} مدل ${(copy + 1).toLocaleString("fa-IR")}`,
          variants: variantsOf(row, id, category.code, business.id),
        };
  });
}

/**
 * Ids are positions plus one, matching `categoryIds` in `sampleProducts`. A parent that isn't
 * found gives -1 + 1 = 0, which becomes null.
 */
const sampleCategories = (): Category[] =>
  CATEGORY_ROWS.map(({ name, slug, code, description, parent }, index) => ({
    id: index + 1,
    name,
    description,
    code,
    slug,
    active: true,
    parentId: CATEGORY_ROWS.findIndex((one) => one.name === parent) + 1 || null,
  }));

/** A shop's products, with their categories, units and currencies, and its branches and points of sale. */
export const catalogOf = records("catalog", (place) => {
  const isEmpty = place.business.filled === "empty";
  // Currencies and units are copied, so that a change to a catalog entry doesn't alter the shared
  // constants. An empty shop gets them too, as `newProduct` takes its default unit from the list.
  return {
    currencies: CURRENCIES.map((currency) => ({ ...currency })),
    units: UNITS.map((unit) => ({ ...unit })),
    categories: isEmpty ? [] : sampleCategories(),
    products: isEmpty ? [] : sampleProducts(place),
    ...sampleBranches(place),
  };
});

/** Every variant with its product, including each `base`. */
export const allVariants = (place: Place) =>
  catalogOf(place).products.flatMap((product) =>
    [...product.variants, ...(product.base ? [product.base] : [])].map((variant) => ({ product, variant })),
  );

/** Changes a price and gives it a new id, so that a cart with the old id is rejected. No-op if nothing changes. */
export function changePrice(place: Place, price: Price, change: Partial<Omit<Price, "id">>) {
  const isSame = Object.entries(change).every(([field, value]) => Reflect.get(price, field) === value);
  if (isSame) return;
  // Counts the prices of all products and of each `base`, so the new id is higher than any in the
  // catalog.
  const id = nextId(allVariants(place).flatMap(({ variant }) => variant.prices));
  Object.assign(price, change, { id });
}

/**
 * Must be called after a product's variants have changed. If any variant besides the product's own is active, only
 * those are sold, and the product's own becomes `base`. Otherwise `base` moves back into `variants` and is sold.
 */
export function settleVariants(product: Product) {
  // The product's own variant is the default one without attributes. If the default has
  // attributes, there is nothing to swap.
  const own = product.base ?? product.variants.find((one) => one.isDefault && one.attributes.length === 0);
  if (!own) return;
  const variants = product.variants.filter((one) => one !== own);
  const isVaried = variants.some((one) => one.active);
  if (isVaried === Boolean(product.base)) return;
  // If a product with only its own variant gets an active red one, its own becomes the inactive
  // `base` and `variants` is [red]. Once red is switched off, `base` is cleared and `variants` is
  // [own, red].
  own.active = !isVaried;
  product.base = isVaried ? own : undefined;
  product.variants = isVaried ? variants : [own, ...variants.map((one) => ({ ...one, isDefault: false }))];
}

export type Catalog = ReturnType<typeof catalogOf>;

/**
 * Gives 1 for an empty list. The number isn't reserved: two calls without an insert between them
 * return the same one.
 */
export const nextId = (list: { id: number }[]) =>
  list.reduce((highest, one) => Math.max(highest, one.id), 0) + 1;
