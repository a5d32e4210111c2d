/*
 * Serves what the product form needs besides the product record itself, from stock, variants and
 * their prices to specs and tax categories. Handlers look up live catalog objects and change them
 * in place, so there is no separate save step. After a change to which variants exist or are
 * active, `settleVariants` decides whether the product itself or its variants are sold.
 */
import { type Ctx, can, type Feature } from "../context";
import { type Body, bodyOf, invalid, notFound, ok, Refusal, textOf } from "../reply";
import { records } from "../shop";
import { attributesOf, newVariant, refuseTakenCode } from "./new-product";
import { allVariants, catalogOf, changePrice, nextId, settleVariants, type Variant } from "./records";

/** What the product form reads besides the catalog: the tax categories and the setting for manufacturer inventory. */
const formRecordsOf = records("product-form", () => ({
  manufacturerInventory: true,
  taxCategories: [
    {
      id: 1,
      title: "کالای مشمول ارزش افزوده",
      code: "VAT-10",
      isExempt: false,
      requiresNationalId: false,
      rates: [
        { status: "EXPIRED", ratePercent: "9" },
        { status: "ACTIVE", ratePercent: "10" },
      ],
    },
    {
      id: 2,
      title: "صنایع دستی",
      code: "CRAFT",
      isExempt: true,
      requiresNationalId: false,
      rates: [],
    },
    {
      id: 3,
      title: "لوازم خانگی برقی",
      code: "HOME-E",
      isExempt: false,
      requiresNationalId: true,
      rates: [{ status: "ACTIVE", ratePercent: 10 }],
    },
  ],
}));

/**
 * Also finds a product's `base`, so its barcode and price can be edited by variant id. An id that
 * isn't a number matches nothing.
 */
const findVariant = (c: Ctx, id: number) => allVariants(c.var).find(({ variant }) => variant.id === id);
const findProduct = (c: Ctx) => catalogOf(c.var).products.find((one) => one.id === Number(c.req.param("id")));

/**
 * Returns the variant's own row, not a copy, so that callers can write to it. A branch without a
 * row gets one with quantity 0, which is added to the variant even if the caller only reads.
 */
function stockRow({ stock }: Variant, branchId: number) {
  const row = stock.find((one) => one.branchId === branchId) ?? { branchId, quantity: 0, minStock: null };
  if (!stock.includes(row)) stock.push(row);
  return row;
}

/** Returns the variant with the given id; without a variant id, the product's first variant. */
function targetOf(c: Ctx, { variantId, productId }: Body): Variant {
  const product = catalogOf(c.var).products.find((one) => one.id === Number(productId));
  // A given `variantId` decides alone; if it is unknown, there is no fallback to the product.
  const variant = variantId ? findVariant(c, Number(variantId))?.variant : product?.variants[0];
  if (!variant) throw new Refusal("NOT_FOUND", "کالا پیدا نشد", 404);
  return variant;
}

const stockOfProducts: Feature = (app) => {
  app.get("/v0/inventory/product/:id", can("products.view", "inventory.view"), (c) => {
    const product = findProduct(c);
    if (!product) return notFound(c, "محصول");
    const branchId = Number(c.req.query("branchId"));
    const inventories = product.variants.map((variant) => ({
      ...stockRow(variant, branchId),
      variantId: variant.id,
      maxStock: null,
      variant: { isDefault: variant.isDefault },
    }));
    const totalQuantity = inventories.reduce((sum, one) => sum + one.quantity, 0);
    return ok(c, { inventories, summary: { totalQuantity } });
  });

  app.post("/v0/inventory/adjust", can("inventory.stock_adjust"), async (c) => {
    const { branchId, action, items } = await bodyOf(c);
    if (!catalogOf(c.var).branches.some((one) => one.id === branchId)) return notFound(c, "شعبه");
    // All new quantities are worked out before any is written, so a refusal for one item leaves
    // the quantities of the others unchanged.
    const changes = (items as Body[]).map((item) => {
      const row = stockRow(targetOf(c, item), Number(branchId));
      // Any action other than "increase" subtracts. With 3 in stock, removing 5 gives -2 and is
      // refused.
      const quantity = row.quantity + (action === "increase" ? 1 : -1) * Number(item.quantity);
      if (quantity < 0) throw new Refusal("NOT_ENOUGH_STOCK", "موجودی شعبه کمتر از این مقدار است", 409);
      return { row, quantity };
    });
    // Rounds to three decimals to drop floating-point residue: 0.1 + 0.2 is stored as 0.3.
    for (const { row, quantity } of changes) row.quantity = Math.round(quantity * 1000) / 1000;
    return ok(c, null, "موجودی ثبت شد");
  });

  app.post("/v0/inventory/limits", can("inventory.limits"), async (c) => {
    const body = await bodyOf(c);
    const row = stockRow(targetOf(c, body), Number(body.branchId));
    // A limit that isn't sent stays as it is; null removes it.
    if ("minStock" in body) row.minStock = body.minStock === null ? null : Number(body.minStock);
    return ok(c, null, "حد موجودی ثبت شد");
  });
};

const variantsOfProducts: Feature = (app) => {
  app.post("/v0/products/:id/variants", can("products.edit"), async (c) => {
    const product = findProduct(c);
    if (!product) return notFound(c, "محصول");
    const variant = newVariant(c.var, await bodyOf(c), false);
    product.variants.push(variant);
    // An active new variant moves the product's own variant into `base`, so this must follow the
    // push.
    settleVariants(product);
    return ok(c, variant, "تنوع ثبت شد", 201);
  });

  app.patch("/v0/products/:id/variants/availability", can("products.edit"), async (c) => {
    const { variants } = await bodyOf(c);
    for (const { id, active, saleKind } of variants as Body[]) {
      const variant = findVariant(c, Number(id))?.variant;
      if (!variant) return notFound(c, "تنوع");
      if (typeof active === "boolean") variant.active = active;
      if (saleKind) variant.saleKind = saleKind as Variant["saleKind"];
    }
    // Must come after the loop, when the `active` flags have their final values. Switching off the
    // last active variant puts `base` back on sale.
    const product = findProduct(c);
    if (product) settleVariants(product);
    return ok(c, null);
  });

  app.patch("/v0/products/variants/:id", can("products.edit"), async (c) => {
    const variant = findVariant(c, Number(c.req.param("id")))?.variant;
    if (!variant) return notFound(c, "تنوع");
    const body = await bodyOf(c);
    const code = textOf(body.primaryBarcode);
    // Runs before any field is changed, so that a taken code leaves the variant untouched.
    if (code) refuseTakenCode(c.var, code, variant.id);
    // A blank code clears the barcode, while a body without the field keeps it.
    if ("primaryBarcode" in body) variant.primaryBarcode = code || null;
    if (Array.isArray(body.aliasBarcodes)) variant.aliasBarcodes = body.aliasBarcodes.map(String);
    if (Array.isArray(body.imageAssetIds)) variant.imageAssetIds = body.imageAssetIds.map(String);
    if (body.saleKind) variant.saleKind = body.saleKind as Variant["saleKind"];
    if (typeof body.infiniteInventory === "boolean") variant.infiniteInventory = body.infiniteInventory;
    if (body.attributes) variant.attributes = attributesOf(c.var, body.attributes);
    return ok(c, variant);
  });

  app.put("/v0/products/variants/:id/price", can("pricing.edit", "pricing.discount"), async (c) => {
    const variant = findVariant(c, Number(c.req.param("id")))?.variant;
    if (!variant) return notFound(c, "تنوع");
    const { currencyId, price, discountPercent, replaceCurrency } = await bodyOf(c);
    const held = variant.prices.find((one) => one.currencyId === currencyId);
    // A discount can be changed alone only if there is already a price in this currency.
    if (price === undefined && !held) return invalid(c, "این کالا قیمت ندارد");
    const row = held ?? {
      id: nextId(allVariants(c.var).flatMap((one) => one.variant.prices)),
      price: 0,
      discountPercent: null,
      active: true,
      currencyId: Number(currencyId),
    };
    // Fields that weren't sent are left out, because `changePrice` would write an undefined value
    // over the old one. A discount of 0 becomes null.
    changePrice(c.var, row, {
      ...(price === undefined ? {} : { price: Number(price) }),
      ...(discountPercent === undefined ? {} : { discountPercent: Number(discountPercent) || null }),
    });
    const others = replaceCurrency ? [] : variant.prices.filter((one) => one !== row);
    // The edited row goes first. As `catalogPrice` takes the first active price of the first
    // variant, the currency edited last there is the one shown for the product. With
    // `replaceCurrency`, the other currencies are dropped.
    variant.prices = [row, ...others];
    return ok(c, row);
  });
};

const specsOfProducts: Feature = (app) => {
  app.get("/v0/products/spec-definitions", can("products.view"), (c) => {
    // Repeats are kept here because `countOf` counts them; the Set below removes them from the
    // list.
    const labels = catalogOf(c.var).products.flatMap((one) => one.specs.map((spec) => spec.label));
    // Ids are positions, and the fixed labels come first, so they have ids 1 to 5 in every shop.
    // The suggestions below rely on this with their ids 1, 2 and 4.
    const known = [...new Set(["ساخت", "جنس", "وزن", "ابعاد", "گارانتی", ...labels])];
    const countOf = (label: string) => labels.filter((one) => one === label).length;
    return ok(
      c,
      known.map((label, index) => ({ id: index + 1, label, usageCount: countOf(label) })),
    );
  });

  app.get("/v0/products/spec-suggestions", can("products.view"), (c) => {
    const hasCategories = Boolean(c.req.query("categoryIds"));
    const fromCategories = ["جنس", "ابعاد"].map((label, index) => ({
      definitionId: index ? 4 : 2,
      label,
      origin: "template",
    }));
    const fromHistory = { definitionId: 1, label: "ساخت", origin: "history" };
    return ok(c, [...(hasCategories ? fromCategories : []), fromHistory]);
  });

  // An unknown product gives an empty list here, not a not-found reply.
  app.get("/v0/products/:id/specs", can("products.view"), (c) => ok(c, findProduct(c)?.specs ?? []));

  app.put("/v0/products/:id/specs", can("products.edit"), async (c) => {
    const product = findProduct(c);
    if (!product) return notFound(c, "محصول");
    product.specs = (await bodyOf(c)).specs as typeof product.specs;
    return ok(c, product.specs);
  });
};

/** Must be registered before `products`, whose `/v0/products/:id` also matches paths like "spec-definitions". */
export const productForm: Feature = (app, shop) => {
  for (const register of [stockOfProducts, variantsOfProducts, specsOfProducts]) register(app, shop);

  app.get("/v0/taxes/categories", (c) => ok(c, formRecordsOf(c.var).taxCategories));

  app.get("/v0/settings/manufacturer-inventory", (c) =>
    ok(c, { enabled: formRecordsOf(c.var).manufacturerInventory }),
  );

  app.put("/v0/settings/manufacturer-inventory", can("settings.inventory"), async (c) => {
    const { enabled } = await bodyOf(c);
    if (typeof enabled !== "boolean") return invalid(c, "مقدار معتبر نیست");
    formRecordsOf(c.var).manufacturerInventory = enabled;
    return ok(c, { enabled });
  });
};
