/*
 * Serves the point of sale with product search, lookup by scanned or typed code, and a price quote
 * for a cart. Search and lookup start from the same list of variants that may be sold in person
 * and show them in the same shape. The quote comes from `priceCart` and records nothing.
 */
import { getEffectiveUnitPrice } from "@/domain/money/business-currency";
import { matches } from "@/domain/text/search";
import { codesOf, soldNameOf } from "../catalog/products";
import { catalogOf, type Product, type Variant } from "../catalog/records";
import { type Ctx, can, type Feature, holds, refusePermission } from "../context";
import { variantPictureUrl } from "../files";
import { currencyOf } from "../money";
import { bodyOf, invalid, ok, textOf } from "../reply";
import { priceCart, salePriceOf } from "./pricing";

/**
 * Variants per answer when the request gives no usable `limit`.
 */
const PAGE = 200;

/**
 * `finalPrice` is the lowest active price in the shop's currency, or 0 if there is none, while
 * `prices` lists each price in its own currency, inactive ones included.
 */
function showSaleProduct(c: Ctx, product: Product, variant: Variant) {
  const { units } = catalogOf(c.var);
  // Sums the stock of the branches, whereas low stock is judged per branch. With 3 in one branch
  // (minimum 5) and 40 in another, 43 are available, yet `isLowStock` is true. A branch without a
  // minimum does not count as low.
  const available = variant.stock.reduce((sum, one) => sum + one.quantity, 0);
  return {
    id: variant.id,
    productId: product.id,
    name: soldNameOf(product, variant),
    sku: variant.sku,
    primaryBarcode: variant.primaryBarcode,
    systemBarcode: variant.systemBarcode,
    aliasBarcodes: variant.aliasBarcodes,
    imageUrl: variantPictureUrl(c, product, variant),
    variantAttributes: Object.fromEntries(variant.attributes.map((one) => [one.key.displayName, one.value])),
    unitBaseLabel: units.find((one) => one.id === product.unitId)?.baseUnitLabel ?? "عدد",
    finalPrice: salePriceOf(c.var, variant)?.amount ?? 0,
    prices: variant.prices.map(({ id, price, discountPercent, currencyId }) => ({
      id,
      effectivePrice: getEffectiveUnitPrice(price, discountPercent),
      currencyCode: currencyOf(c.var, currencyId).code,
    })),
    inventory: variant.stock.map(({ branchId, quantity, minStock }) => ({
      branchId,
      availableQuantity: quantity,
      minStock,
    })),
    infiniteInventory: variant.infiniteInventory,
    availableQuantity: available,
    hasStock: variant.infiniteInventory || available > 0,
    isLowStock: variant.stock.some((one) => one.minStock !== null && one.quantity <= one.minStock),
  };
}

/**
 * Gives one entry per variant, not per product. Inactive entries stay in, marked as such, because
 * the lookup reports them differently from unknown codes. A variant counts as active only if its
 * product is active too.
 */
const sellable = (c: Ctx) =>
  catalogOf(c.var).products.flatMap((product) =>
    product.variants
      .filter((variant) => variant.saleKind !== "ONLINE_ONLY")
      .map((variant) => ({ product, variant, isActive: product.active && variant.active })),
  );

export const pos: Feature = (app) => {
  app.get("/v0/pos/products", can("products.view", "orders.create"), (c) => {
    const { search, barcode, categoryId, active, offset, limit } = c.req.query();
    const start = Number(offset) || 0;
    // Inactive variants are listed only with `active=false`; otherwise only active ones are. The
    // page is cut after filtering, so `offset` counts matching variants.
    const products = sellable(c)
      .filter(
        ({ product, variant, isActive }) =>
          variant.prices.length > 0 &&
          isActive === (active !== "false") &&
          (!categoryId || product.categoryIds.includes(Number(categoryId))) &&
          (!barcode || codesOf(variant).includes(barcode)) &&
          matches(search, product.name, ...variant.attributes.map((one) => one.value), ...codesOf(variant)),
      )
      .slice(start, start + (Number(limit) || PAGE))
      .map(({ product, variant }) => showSaleProduct(c, product, variant));
    return ok(c, { products });
  });

  app.get("/v0/pos/products/lookup", can("products.view", "orders.create"), (c) => {
    const code = textOf(c.req.query("code"));
    if (!code) return invalid(c, "کد کالا خالی است");
    // One code may belong to several variants, so the matches are narrowed step by step, and the
    // first step that leaves nothing decides the answer: "not-found", "inactive" or "no-price".
    const found = sellable(c).filter(({ variant }) => codesOf(variant).includes(code));
    const [first] = found;
    if (!first) return ok(c, { status: "not-found" });
    const { id: productId, name } = first.product;
    const active = found.filter((one) => one.isActive);
    if (active.length === 0) return ok(c, { status: "inactive", productId, name });
    const priced = active.filter((one) => one.variant.prices.length > 0);
    if (priced.length === 0) return ok(c, { status: "no-price", productId, name });
    // Only active variants with a price are left here. If three match but one is inactive and one
    // has no price, the answer is "found", not "ambiguous".
    const products = priced.map(({ product, variant }) => showSaleProduct(c, product, variant));
    return products.length === 1
      ? ok(c, {
          status: "found",
          product: products[0],
          matchedBy: first.variant.sku === code ? "sku" : "barcode",
        })
      : ok(c, { status: "ambiguous", products });
  });

  app.post("/v0/discounts/validate", can("orders.create"), async (c) => {
    const cart = await bodyOf(c);
    // Checked before pricing, so that a cashier without this right does not even get a quote with
    // a manual discount.
    if (cart.manualDiscountType && !holds(c, "pricing.discount")) return refusePermission(c);
    // Takes out `shippingCost`, though `grandTotal` still includes it. The lines are reshaped
    // below, with the variant's id in place of the product and variant records.
    const { lines, shippingCost: _shippingCost, ...priced } = priceCart(c.var, cart, cart.customerId);
    return ok(c, {
      ...priced,
      itemDiscountTotal: 0,
      orderDiscountTotal: priced.discountTotal,
      shippingDiscountTotal: 0,
      taxCalculationMethod: "INCLUSIVE",
      hasMixedTaxRates: false,
      lines: lines.map(({ product: _product, variant, ...line }, index) => ({
        ...line,
        index,
        variantId: variant.id,
      })),
    });
  });
};
