/*
 * Serves the product list and the routes that create, read, edit, delete and price a product.
 * Create and edit both go through `changedFields`, which merges the request into a full record;
 * for a new product that record comes from `newProduct`. The result is written onto the object in
 * the catalog, and `showProduct` builds the reply from it.
 */
import type { CatalogMissingField } from "@/domain/catalog/missing-fields";
import { matches } from "@/domain/text/search";
import { type Ctx, can, type Feature, holds, refusePermission } from "../context";
import { type Body, bodyOf, invalid, notFound, ok, textOf } from "../reply";
import { newProduct } from "./new-product";
import { showProduct } from "./product-view";
import {
  allVariants,
  catalogOf,
  changePrice,
  type ImageLink,
  nextId,
  type Product,
  type Variant,
} from "./records";

const lacks: Record<CatalogMissingField, (product: Product) => boolean> = {
  image: (product) => !product.picture && product.images.length === 0,
  category: (product) => product.categoryIds.length === 0,
  // A price on one variant is enough for the product to count as priced. Prices on `base` don't
  // count.
  price: (product) => product.variants.every((one) => one.prices.length === 0),
  description: (product) => !product.description,
  // System barcodes don't count here, since every variant has one.
  barcode: (product) => product.variants.every((one) => !one.primaryBarcode),
};

/** The name of a variant in sales: the product's name, then attributes such as colour and size in parentheses. */
export const soldNameOf = ({ name }: Product, { attributes }: Variant) =>
  attributes.length > 0 ? `${name} (${attributes.map((one) => one.value).join("، ")})` : name;

export const codesOf = (variant: Variant) =>
  [variant.primaryBarcode, variant.systemBarcode, ...variant.aliasBarcodes, variant.sku].filter(
    (code) => code !== null,
  );

/**
 * All filters must hold, and an absent one lets everything through. For categories, one shared id
 * is enough. An unknown name in `missing` has no test in `lacks`, so it matches no product.
 */
function isWanted(product: Product, filters: Record<string, string | undefined>) {
  // Splits "3,7" into [3, 7]. Undefined stays undefined, which `?? true` below treats as no
  // filter.
  const ids = (text: string | undefined) => text?.split(",").map(Number);
  const { missing, status, saleKinds } = filters;
  return (
    matches(filters.q, product.name, ...product.variants.flatMap(codesOf)) &&
    (!missing || lacks[missing as CatalogMissingField]?.(product)) &&
    (!status || product.active === (status === "active")) &&
    (!saleKinds || product.variants.some((one) => saleKinds.split(",").includes(one.saleKind))) &&
    (ids(filters.categoryIds)?.some((id) => product.categoryIds.includes(id)) ?? true) &&
    (ids(filters.unitIds)?.includes(product.unitId) ?? true)
  );
}

const findProduct = (c: Ctx) => catalogOf(c.var).products.find((one) => one.id === Number(c.req.param("id")));

/** Returns the product's photos with the new ones appended. Photos that it already has keep their place. */
export const withImages = ({ images }: Product, assetIds: string[]): ImageLink[] => [
  ...images,
  ...assetIds
    .filter((assetId) => !images.some((link) => link.assetId === assetId))
    .map((assetId, index) => ({
      assetId,
      imageType: "PRODUCT",
      imageTitle: null,
      isActive: true,
      sortOrder: images.length + index,
    })),
];

/** Returns the product with the changes of a request. Fields that the request leaves out keep their value. */
function changedFields(body: Body, old: Product): Product {
  // Tells a field that is absent, which keeps its value, from one that is blank, which becomes
  // null.
  const optionalText = (field: "description" | "nationalId" | "nationalIdType") =>
    field in body ? textOf(body[field]) || null : old[field];
  // Name and unit can't be cleared: a blank name or a unit of 0 keeps the old value. The tax
  // category can, as 0 or null there becomes null.
  return {
    ...old,
    name: textOf(body.name) || old.name,
    description: optionalText("description"),
    nationalId: optionalText("nationalId"),
    nationalIdType: optionalText("nationalIdType"),
    active: typeof body.active === "boolean" ? body.active : old.active,
    categoryIds: Array.isArray(body.categoryIds) ? body.categoryIds.map(Number) : old.categoryIds,
    unitId: Number(body.unitId) || old.unitId,
    taxCategoryId: "taxCategoryId" in body ? Number(body.taxCategoryId) || null : old.taxCategoryId,
    // `imageAssets` lists all images, including the sample drawing if it was kept, so `picture` must not add it again.
    ...(Array.isArray(body.imageAssets) ? { picture: null, images: body.imageAssets as ImageLink[] } : {}),
    ...(Array.isArray(body.appendImageAssetIds) ? { images: withImages(old, body.appendImageAssetIds) } : {}),
  };
}

/**
 * The fields that `products.content` alone may change. A request with any other field needs
 * `products.edit`.
 */
const CONTENT_FIELDS = ["description", "imageAssets", "imageAssetIds", "appendImageAssetIds"];

export const products: Feature = (app) => {
  app.get("/v0/products/page", can("products.view"), (c) => {
    const { limit, offset, ...filters } = c.req.query();
    const start = Number(offset) || 0;
    const found = catalogOf(c.var).products.filter((one) => isWanted(one, filters));
    // An absent or zero limit means 50. With 120 matches and an offset of 100, the page has 20
    // items while `total` stays 120.
    const items = found.slice(start, start + (Number(limit) || 50)).map((one) => showProduct(c, one));
    return ok(c, { items, total: found.length });
  });

  app.post("/v0/products", can("products.create"), async (c) => {
    const body = await bodyOf(c);
    if (!textOf(body.name)) return invalid(c, "نام محصول را وارد کنید");
    const product = newProduct(c.var, body);
    // The new product serves as the old state for `changedFields`, so its defaults fill what the
    // form left out. `Object.assign` returns the same object, so the `product` in the reply is the
    // one in the catalog. New products go to the front of the list.
    catalogOf(c.var).products.unshift(Object.assign(product, changedFields(body, product)));
    return ok(c, showProduct(c, product), "محصول ایجاد شد", 201);
  });

  app.get("/v0/products/:id", can("products.view"), (c) => {
    const product = findProduct(c);
    return product ? ok(c, showProduct(c, product)) : notFound(c, "محصول");
  });

  app.patch("/v0/products/:id", can("products.edit", "products.content"), async (c) => {
    const body = await bodyOf(c);
    // The route admits either permission, so the fields decide which one is needed. `every` is
    // true for an empty body, which thus counts as content.
    const isContent = Object.keys(body).every((field) => CONTENT_FIELDS.includes(field));
    if (!isContent && !holds(c, "products.edit")) return refusePermission(c);
    const product = findProduct(c);
    if (!product) return notFound(c, "محصول");
    return ok(c, showProduct(c, Object.assign(product, changedFields(body, product))), "محصول ویرایش شد");
  });

  app.delete("/v0/products/:id", can("products.delete"), (c) => {
    const { products } = catalogOf(c.var);
    const product = findProduct(c);
    if (!product) return notFound(c, "محصول");
    // Removes the product in place; a filtered copy would not reach the catalog's list.
    products.splice(products.indexOf(product), 1);
    return ok(c, null, "محصول حذف شد");
  });

  app.on(["POST", "PUT"], "/v0/products/:id/price", can("pricing.edit"), async (c) => {
    const body = await bodyOf(c);
    const { currencies } = catalogOf(c.var);
    const product = findProduct(c);
    // For a product sold in variants the price goes to `base`, and the variants keep their own
    // prices.
    const variant = product?.base ?? product?.variants[0];
    if (!variant) return notFound(c, "محصول");
    const [price, currencyId, percent] = [
      Number(body.price),
      Number(body.currencyId),
      Number(body.discountPercent ?? 0),
    ];
    // The negated comparison also refuses NaN, which a missing or non-numeric price becomes.
    if (!(price >= 0)) return invalid(c, "قیمت معتبر نیست");
    if (!(percent >= 0 && percent <= 100)) return invalid(c, "درصد تخفیف باید بین ۰ و ۱۰۰ باشد");
    if (!currencies.some((one) => one.id === currencyId)) return notFound(c, "واحد پول");
    const row = variant.prices.find((one) => one.currencyId === currencyId);
    // `active` is among the fields, so setting a price also switches an inactive one back on.
    const fields = { price, discountPercent: percent || null, currencyId, active: true };
    if (row) changePrice(c.var, row, fields);
    else
      variant.prices.push({
        ...fields,
        id: nextId(allVariants(c.var).flatMap((one) => one.variant.prices)),
      });
    return ok(c, fields, "قیمت ذخیره شد");
  });
};
