/*
 * Turns the loose body of a product form into complete catalog records. `newProduct` calls
 * `newVariant` once for the product itself and once for each variant sent; that in turn checks the
 * barcode, resolves attribute names to keys and derives ids from the catalog. The caller has to
 * add the result to the catalog.
 */
import { type Body, Refusal, textOf } from "../reply";
import type { Place } from "../shop";
import {
  allVariants,
  catalogOf,
  nextId,
  type Price,
  type Product,
  systemCode,
  type Variant,
} from "./records";
import { variantWordsOf } from "./variants";

const SALE_KINDS = ["BOTH", "IN_PERSON_ONLY", "ONLINE_ONLY"] as const;

/** The lowest id that `newVariant` assigns to a variant or price. Ids in the usual sample shop are lower. */
const FIRST_ID = 1000;

/** Builds a new variant from the fields that the product form sends. */
export function newVariant(place: Place, body: Body, isDefault: boolean, offset = 0): Variant {
  const { branches } = catalogOf(place);
  const known = allVariants(place).map((one) => one.variant);
  // Variants of one form are all built before any of them is in the catalog, so `nextId` gives
  // each the same number and `offset` keeps them apart. With 305 as the highest id, the product
  // itself gets 1000 and its first two variants get 1001 and 1002.
  const id = Math.max(nextId(known), FIRST_ID) + offset;
  const priceId = Math.max(nextId(known.flatMap((one) => one.prices)), FIRST_ID) + offset;
  const primaryBarcode = textOf(body.barcode) || null;
  if (primaryBarcode) refuseTakenCode(place, primaryBarcode);
  // Without a numeric price the variant has no price row at all, which differs from a price of 0.
  const prices: Price[] =
    typeof body.price === "number"
      ? [
          {
            id: priceId,
            price: body.price,
            discountPercent: Number(body.discountPercent) || null,
            active: true,
            currencyId: Number(body.currencyId) || 1,
          },
        ]
      : [];
  return {
    id,
    isDefault,
    active: body.active !== false,
    saleKind: SALE_KINDS.find((one) => one === body.saleKind) ?? "BOTH",
    infiniteInventory: body.infiniteInventory === true,
    sku: `P-${id}`,
    systemBarcode: systemCode(place.business.id, id),
    primaryBarcode,
    aliasBarcodes: Array.isArray(body.aliasBarcodes) ? body.aliasBarcodes.map(String) : [],
    attributes: attributesOf(place, body.attributes),
    prices,
    stock: branches.map((branch) => ({ branchId: branch.id, quantity: 0, minStock: null })),
    imageAssetIds: Array.isArray(body.imageAssetIds) ? body.imageAssetIds.map(String) : [],
  };
}

/**
 * Throws if another variant has the code as its primary or alias barcode. `ownId` lets a variant
 * keep its own code when it is saved again.
 */
export function refuseTakenCode(place: Place, code: string, ownId?: number) {
  const isTaken = allVariants(place).some(
    ({ variant }) =>
      variant.id !== ownId && [variant.primaryBarcode, ...variant.aliasBarcodes].includes(code),
  );
  if (isTaken) throw new Refusal("BARCODE_TAKEN", "این بارکد برای کالای دیگری ثبت شده است", 409);
}

export function attributesOf(place: Place, attributes: unknown): Variant["attributes"] {
  const { keys } = variantWordsOf(place);
  return Object.entries((attributes ?? {}) as Record<string, string>).map(([name, value]) => {
    const known = keys.find((one) => one.name === name);
    const key = known ?? { id: nextId(keys), name, displayName: name };
    // The key must be added before the next name is handled, since `nextId` reads the same list.
    if (!known) keys.push(key);
    return { keyId: key.id, key, value };
  });
}

/**
 * Builds a product with the variants that the form sends. Without variants, the product itself is sold. The caller sets
 * the name and other details.
 */
export function newProduct(place: Place, body: Body): Product {
  const { products, units } = catalogOf(place);
  const drafts = Array.isArray(body.variants) ? (body.variants as Body[]) : [];
  // Needed even if variants were sent, because it then becomes the inactive `base`.
  const own = newVariant(place, { ...body, attributes: null, imageAssetIds: [] }, true);
  // Variants inherit the product's currency unless they name their own. Offsets start at 1 because
  // `own` uses 0.
  const variants = drafts.map((draft, index) =>
    newVariant(place, { currencyId: body.currencyId, ...draft }, false, index + 1),
  );
  return {
    id: nextId(products),
    name: "",
    description: null,
    active: true,
    categoryIds: [],
    unitId: units[0].id,
    taxCategoryId: null,
    nationalId: null,
    nationalIdType: null,
    picture: null,
    images: [],
    specs: [],
    variants: variants.length > 0 ? variants : [own],
    base: variants.length > 0 ? { ...own, active: false } : undefined,
  };
}
