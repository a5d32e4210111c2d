/*
 * Serves the attribute keys, their values and the presets built from them, and sets the price of a
 * single variant. All three lists come from one `variantWordsOf` record per place, and the
 * handlers mostly change those arrays directly, so a change shows in the next request. Variants
 * store their attributes as text while presets refer to ids; `valueIdOf` bridges the two. The bind
 * route ties a preset to products or categories, and the price route then writes both to the
 * variant and to the preset bound to its product.
 */
import type { Ctx, Feature } from "../context";
import { can } from "../context";
import { bodyOf, invalid, notFound, ok, refuse, textOf } from "../reply";
import { type Place, records } from "../shop";
import { catalogOf, nextId, type Variant } from "./records";

interface Preset {
  id: number;
  name: string;
  active: boolean;
  attributes: { attributeKeyId: number; attributeValueIds: number[]; ordered: number }[];
  combinationPrices: {
    /**
     * Pairs of key id and value id, such as `1:101|2:203`. The price route finds entries by exact
     * text, so the pairs must be in ascending order of key id.
     */
    combinationKey: string;
    price: number | null;
    discountPercent: number | null;
    currencyId: number | null;
  }[];
  /**
   * Several presets may share a category; resolve-preset then reports a conflict.
   */
  categoryIds: number[];
  /**
   * Binding a product here takes it off the other presets, so the price route can look for a
   * single owner.
   */
  productIds: number[];
}

/**
 * The position gives the id: "رنگ" is 1 and "اندازه" is 2. Reordering the list would detach the
 * products' `keyId` and the sample presets from their meaning, so add new names at the end.
 */
const KEYS = ["رنگ", "اندازه", "گنجایش", "وزن", "آسیاب", "نوع", "جنس"];
const COMMON_VALUES: Record<string, string[]> = {
  رنگ: ["سفید", "مشکی", "فیروزه‌ای"],
  اندازه: ["کوچک", "متوسط", "بزرگ"],
  جنس: ["سرامیک", "چوب گردو"],
};

/**
 * The attributes that variants differ by (colour, size, …), with their values and the presets made of them. At first,
 * the values are those of the sample products and a few common ones.
 */
export const variantWordsOf = records("variant-words", (place) => {
  const attributes = catalogOf(place).products.flatMap((one) =>
    one.variants.flatMap((own) => own.attributes),
  );
  const keys = KEYS.map((name, index) => ({ id: index + 1, name, displayName: name }));
  const values = keys.flatMap((key) => {
    const used = attributes.filter((one) => one.keyId === key.id).map((one) => one.value);
    return [...new Set([...(COMMON_VALUES[key.name] ?? []), ...used])].map((value, index) => ({
      id: key.id * 100 + index + 1,
      keyId: key.id,
      value,
      displayName: null,
    }));
  });
  // Takes the positions of the values within their keys, not their ids: `price(1, 3, 240000)`
  // prices `1:101|2:203`.
  const price = (colour: number, size: number, amount: number) => ({
    combinationKey: `1:${100 + colour}|2:${200 + size}`,
    price: amount,
    discountPercent: null,
    currencyId: 1,
  });
  // The value ids below rely on the order of `COMMON_VALUES`; 103 and 203, for example, are the
  // third colour and the third size.
  const presets: Preset[] = [
    {
      id: 1,
      name: "رنگ و اندازه سفال",
      active: true,
      attributes: [
        { attributeKeyId: 1, attributeValueIds: [101, 103], ordered: 0 },
        { attributeKeyId: 2, attributeValueIds: [201, 203], ordered: 1 },
      ],
      combinationPrices: [price(1, 1, 180000), price(1, 3, 240000), price(3, 1, 195000), price(3, 3, 260000)],
      categoryIds: [2],
      productIds: [],
    },
    {
      id: 2,
      name: "سه اندازه",
      active: true,
      attributes: [{ attributeKeyId: 2, attributeValueIds: [201, 202, 203], ordered: 0 }],
      combinationPrices: [],
      categoryIds: [],
      productIds: [],
    },
  ];
  return { keys, values, presets };
});

/** Returns the id of an attribute value. A value that the shop does not have yet is added. */
export function valueIdOf(place: Place, { keyId, value }: { keyId: number; value: string }) {
  const { values } = variantWordsOf(place);
  // The text must match exactly, and only within the same key, since two keys may have equal
  // values.
  const known = values.find((one) => one.keyId === keyId && one.value === value);
  if (known) return known.id;
  // The id is drawn from the list of all keys' values, so it need not follow the pattern of key id
  // times 100 that the initial values have.
  const id = nextId(values);
  values.push({ id, keyId, value, displayName: null });
  return id;
}

/**
 * Expands the stored ids into the key and value records for clients, without changing the preset.
 * An id that is not in the lists gives an undefined record instead of an error.
 */
function showPreset(c: Ctx, preset: Preset) {
  const { keys, values } = variantWordsOf(c.var);
  return {
    ...preset,
    attributes: preset.attributes.map(({ attributeKeyId, attributeValueIds, ordered }) => ({
      attributeKeyId,
      ordered,
      attributeKey: keys.find((key) => key.id === attributeKeyId),
      values: attributeValueIds.map((id) => ({
        attributeValueId: id,
        attributeValue: values.find((value) => value.id === id),
      })),
    })),
  };
}

/** Must be registered before `products`, whose `/v0/products/:id` also matches paths like "attribute-keys". */
export const variants: Feature = (app) => {
  app.get("/v0/products/attribute-keys", (c) => ok(c, variantWordsOf(c.var).keys));

  app.post("/v0/products/attribute-keys", can("products.attributes"), async (c) => {
    const { keys } = variantWordsOf(c.var);
    const body = await bodyOf(c);
    const name = textOf(body.name);
    if (!name) return invalid(c, "نام ویژگی را وارد کنید");
    if (keys.some((one) => one.name === name)) return refuse(c, 409, "DUPLICATE", "این ویژگی ثبت شده است");
    const key = { id: nextId(keys), name, displayName: textOf(body.displayName) || name };
    keys.push(key);
    return ok(c, key, "ویژگی ثبت شد", 201);
  });

  // A parameter that is not a number becomes NaN, which equals no id: listing values then gives an
  // empty list, and adding one answers "not found".
  const keyIdOf = (c: Ctx) => Number(c.req.param("keyId"));

  app.get("/v0/products/attribute-keys/:keyId/values", (c) =>
    ok(
      c,
      variantWordsOf(c.var).values.filter((one) => one.keyId === keyIdOf(c)),
    ),
  );

  app.post("/v0/products/attribute-keys/:keyId/values", can("products.attributes"), async (c) => {
    const { keys, values } = variantWordsOf(c.var);
    const keyId = keyIdOf(c);
    const value = textOf((await bodyOf(c)).value);
    if (!keys.some((one) => one.id === keyId)) return notFound(c, "ویژگی");
    if (!value) return invalid(c, "مقدار ویژگی را وارد کنید");
    // Only the pair of key and value must be unique; the same text may exist under another key.
    if (values.some((one) => one.keyId === keyId && one.value === value)) {
      return refuse(c, 409, "DUPLICATE", "این مقدار ثبت شده است");
    }
    const added = { id: nextId(values), keyId, value, displayName: null };
    values.push(added);
    return ok(c, added, "مقدار ثبت شد", 201);
  });

  app.get("/v0/products/variant-presets", (c) => {
    // Inactive presets are hidden unless the query has exactly `includeInactive=true`.
    const isWanted = (one: Preset) => one.active || c.req.query("includeInactive") === "true";
    return ok(
      c,
      variantWordsOf(c.var)
        .presets.filter(isWanted)
        .map((one) => showPreset(c, one)),
    );
  });

  app.post("/v0/products/variant-presets", can("pricing.edit", "products.attributes"), async (c) => {
    const { presets } = variantWordsOf(c.var);
    const body = await bodyOf(c);
    const name = textOf(body.name);
    if (!name || !Array.isArray(body.attributes)) return invalid(c, "نام و ویژگی‌های الگو را وارد کنید");
    if (presets.some((one) => one.name === name)) {
      return refuse(c, 409, "DUPLICATE", "الگویی با این نام ثبت شده است");
    }
    // A preset is active unless the body says `false` outright. It starts without categories and
    // products, which only the bind route adds.
    const preset: Preset = {
      id: nextId(presets),
      name,
      active: body.active !== false,
      attributes: body.attributes as Preset["attributes"],
      combinationPrices: (body.combinationPrices ?? []) as Preset["combinationPrices"],
      categoryIds: [],
      productIds: [],
    };
    presets.push(preset);
    return ok(c, { preset: showPreset(c, preset) }, "الگو ذخیره شد", 201);
  });

  app.post("/v0/products/variant-presets/:id/bind", can("pricing.edit"), async (c) => {
    const { presets } = variantWordsOf(c.var);
    const preset = presets.find((one) => one.id === Number(c.req.param("id")));
    if (!preset) return notFound(c, "الگو");
    const { scope, productId, categoryIds } = await bodyOf(c);
    // Categories are added to those already bound, and the set drops repeats: [2] with [2, 5]
    // gives [2, 5]. Other presets keep theirs.
    if (scope === "CATEGORY" && Array.isArray(categoryIds)) {
      preset.categoryIds = [...new Set([...preset.categoryIds, ...categoryIds.map(Number)])];
    } else if (scope === "MANUAL" && Number(productId) > 0) {
      // Removing the product from every preset, this one included, before the push keeps it in one
      // preset at most and prevents a double entry when it is bound again.
      for (const one of presets) one.productIds = one.productIds.filter((id) => id !== Number(productId));
      preset.productIds.push(Number(productId));
    } else return invalid(c, "محصول یا دسته‌های الگو را مشخص کنید");
    return ok(c, null, "الگو متصل شد");
  });

  app.get("/v0/products/resolve-preset", (c) => {
    // The query is a comma-separated list, so `2,5` becomes [2, 5]. One shared category is enough
    // for a preset to match.
    const ids = (c.req.query("categoryIds") ?? "").split(",").map(Number);
    const found = variantWordsOf(c.var)
      .presets.filter((one) => one.active && one.categoryIds.some((id) => ids.includes(id)))
      .map((one) => ({ preset: showPreset(c, one) }));
    // The shape depends on the number of matches: null for none, the preset itself for one, and a
    // list of candidates marked as a conflict for more.
    return ok(c, found.length > 1 ? { conflict: true, candidates: found } : (found[0] ?? null));
  });

  app.post("/v0/products/variants/:id/price/:target", can("pricing.edit"), async (c) => {
    const { products } = catalogOf(c.var);
    const { presets } = variantWordsOf(c.var);
    const product = products.find((one) => one.variants.some((own) => own.id === Number(c.req.param("id"))));
    const variant = product?.variants.find((own) => own.id === Number(c.req.param("id")));
    // May stay undefined: a detach works without a preset, while the other targets are refused
    // below.
    const preset = presets.find((one) => product && one.productIds.includes(product.id));
    if (!product || !variant) return notFound(c, "تنوع");
    const body = await bodyOf(c);
    const price = {
      price: Number(body.price ?? 0),
      discountPercent: Number(body.discountPercent) || null,
      currencyId: Number(body.currencyId) || 1,
    };
    // A request without a number as price, such as a plain detach, leaves the variant's own price
    // as it is.
    if (typeof body.price === "number") setPrice(variant, price);
    // Detaching only unties the product. The preset keeps its combination prices for its other
    // products.
    if (c.req.param("target") === "detach-product") {
      if (preset) preset.productIds = preset.productIds.filter((id) => id !== product.id);
      return ok(c, price);
    }
    if (!preset) return refuse(c, 409, "NO_PRESET", "این محصول به الگویی متصل نیست");
    // Builds the key in the form presets use. Attributes stored as size "بزرگ", then colour "سفید"
    // give the pairs [2, 203] and [1, 101], which sort into `1:101|2:203`. Without the numeric
    // sort, the same combination could get two keys. A value the shop lacks is added on the way by
    // `valueIdOf`.
    const combinationKey = variant.attributes
      .map((one) => [one.keyId, valueIdOf(c.var, one)])
      .sort(([a], [b]) => a - b)
      .map((pair) => pair.join(":"))
      .join("|");
    // Replaces the entry of this combination or adds the first one, so each save leaves just one
    // entry for the key.
    preset.combinationPrices = [
      ...preset.combinationPrices.filter((one) => one.combinationKey !== combinationKey),
      { combinationKey, ...price },
    ];
    return ok(c, price);
  });
};

/**
 * Keeps one row per currency: an existing row is updated and retains its id and active state. The
 * caller's object also carries `discountPercent`, which the type does not mention but both
 * branches copy, so the discount is saved along with the price.
 */
function setPrice(variant: Variant, price: Pick<Variant["prices"][number], "price" | "currencyId">) {
  const row = variant.prices.find((one) => one.currencyId === price.currencyId);
  if (row) Object.assign(row, price);
  else variant.prices.push({ id: variant.id * 10 + 9, discountPercent: null, active: true, ...price });
}
