import { type Body, Refusal, textOf } from "../reply";
import type { Place } from "../shop";
import { catalogOf, nextId, type Product, systemCode, type Variant } from "./records";

const SALE_KINDS = ["BOTH", "IN_PERSON_ONLY", "ONLINE_ONLY"] as const;

/** A product with its variants as the form sends them; without any it has one, from its own price and code. */
export function newProduct(place: Place, body: Body): Product {
  const { branches, products, units } = catalogOf(place);
  const variants = products.flatMap((one) => one.variants);
  const codes = new Set(variants.flatMap((one) => [one.primaryBarcode, ...one.aliasBarcodes]));
  const firstId = Math.max(nextId(variants), 1000);
  const firstPriceId = Math.max(nextId(variants.flatMap((one) => one.prices)), 1000);
  const drafts =
    Array.isArray(body.variants) && body.variants.length > 0 ? (body.variants as Body[]) : [body];

  const made = drafts.map((draft, index): Variant => {
    const id = firstId + index;
    const price = draft.price ?? body.price;
    const primaryBarcode = textOf(draft.barcode) || null;
    if (primaryBarcode && codes.has(primaryBarcode))
      throw new Refusal("BARCODE_TAKEN", "این بارکد برای کالای دیگری ثبت شده است", 409);
    const attributes = Object.entries((draft.attributes ?? {}) as Record<string, string>);
    return {
      id,
      isDefault: index === 0,
      active: draft.active !== false,
      saleKind: SALE_KINDS.find((one) => one === (draft.saleKind ?? body.saleKind)) ?? "BOTH",
      infiniteInventory: (draft.infiniteInventory ?? body.infiniteInventory) === true,
      sku: `P-${id}`,
      systemBarcode: systemCode(place.business.id, id),
      primaryBarcode,
      aliasBarcodes: Array.isArray(draft.aliasBarcodes) ? draft.aliasBarcodes.map(String) : [],
      attributes: attributes.map(([name, value], keyIndex) => {
        const keyId = keyIndex + 1;
        return { id: id * 10 + keyId, keyId, key: { id: keyId, name, displayName: name }, value };
      }),
      prices:
        typeof price === "number"
          ? [
              {
                id: firstPriceId + index,
                price,
                discountPercent: Number(draft.discountPercent ?? body.discountPercent) || null,
                active: true,
                currencyId: Number(body.currencyId) || 1,
              },
            ]
          : [],
      stock: branches.map((branch) => ({ branchId: branch.id, quantity: 0, minStock: null })),
    };
  });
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
    variants: made,
  };
}
