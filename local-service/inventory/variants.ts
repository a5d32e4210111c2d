/*
 * Answers two read-only catalogue queries: a variant search and a list of stock that is running
 * out. Both flatten products into smaller rows, filter them and shape the rest for the response.
 * The search yields one row per variant, while the stock list yields one per variant and branch.
 */
import { matches } from "@/domain/text/search";
import { codesOf } from "../catalog/products";
import { catalogOf, type Product, type Variant } from "../catalog/records";
import { type Ctx, can, type Feature } from "../context";
import { variantPictureUrl } from "../files";
import { currencyOf } from "../money";
import { ok } from "../reply";
import { isLow } from "./stock";

/**
 * The barcode falls back to the system's own one when no primary barcode is set. The picture sits
 * under the product, and the variant's own asset list stays empty.
 */
const showHit = (c: Ctx, product: Product, variant: Variant) => ({
  id: variant.id,
  sku: variant.sku,
  barcode: variant.primaryBarcode ?? variant.systemBarcode,
  aliasBarcodes: variant.aliasBarcodes,
  attributes: variant.attributes.map(({ key, value }) => ({ key: key.displayName, value })),
  product: {
    id: product.id,
    name: product.name,
    assets: product.picture ? [{ type: "IMAGE", url: variantPictureUrl(c, product, variant) }] : [],
  },
  assets: [],
  infiniteInventory: variant.infiniteInventory,
  inventory: variant.stock.map(({ branchId, quantity }) => ({ branchId, quantity })),
  prices: variant.prices.map(({ price, discountPercent, currencyId }) => ({
    price,
    discountPercent,
    currency: { code: currencyOf(c.var, currencyId).code },
  })),
});

/** Searches for product variants, by words or by one or more exact codes. Also lists low stock. */
export const variantSearch: Feature = (app) => {
  app.get("/v0/products/variants/search", can("products.view", "inventory.view"), (c) => {
    const { query, mode, limit, activeOnly } = c.req.query();
    // Codes are compared in lower case on both sides, so "AB1,cd2" finds variants with the code
    // ab1 or CD2. Only the exact mode uses this list.
    const codes = query?.toLowerCase().split(",") ?? [];
    const found = catalogOf(c.var)
      .products.flatMap((product) => product.variants.map((variant) => ({ product, variant })))
      .filter(({ product, variant }) => !activeOnly || (product.active && variant.active))
      .filter(({ product, variant }) =>
        mode === "exact"
          ? codesOf(variant).some((code) => codes.includes(code.toLowerCase()))
          : matches(query, product.name, ...variant.attributes.map((one) => one.value), ...codesOf(variant)),
      );
    // A limit that is missing, zero or not a number becomes 20.
    return ok(
      c,
      found.slice(0, Number(limit) || 20).map(({ product, variant }) => showHit(c, product, variant)),
    );
  });

  app.get("/v0/inventory/low-stock", can("inventory.view"), (c) => {
    // Without a usable branch id this is null, and the filter below then keeps the rows of all
    // branches.
    const wanted = Number(c.req.query("branchId")) || null;
    const { products, branches } = catalogOf(c.var);
    // A variant that is low in two branches gives two rows, so the row id joins both ids, such as
    // 12-3. The reserved quantity is derived from the stock: 3 in stock shows 1 reserved, and 2
    // shows none.
    const rows = products.flatMap((product) =>
      product.variants.flatMap((variant) =>
        variant.stock
          .filter((one) => product.active && isLow(one) && (!wanted || one.branchId === wanted))
          .map(({ branchId, quantity, minStock }) => ({
            id: `${variant.id}-${branchId}`,
            variantId: variant.id,
            quantity,
            reservedQuantity: quantity > 2 ? 1 : 0,
            minStock,
            variant: {
              isDefault: variant.isDefault,
              sku: variant.sku,
              product: { id: product.id, name: product.name },
            },
            branch: { name: branches.find((one) => one.id === branchId)?.name },
          })),
      ),
    );
    return ok(c, rows);
  });
};
