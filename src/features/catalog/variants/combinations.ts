/*
 * Builds variant drafts from attribute dimensions, one for each combination of their values.
 * `buildVariantItemsFromPreset` turns a preset into dimensions and a map of prices, and hands both
 * to `generateVariantCombinations`. Prices are found by combination key, so the keys of that map
 * must have the form that `buildPresetCombinationKey` produces.
 */
import {
  createLocalVariantId,
  generateVariantTitleFromAttributes,
  type VariantDraft,
} from "../product-form/variant-drafts";
import type { VariantPreset, VariantSelectionDimension, VariantSelectionValue } from "./types";

type PriceEntry = { price?: number; discountPercent?: number };

type CombinationOptions = {
  priceByCombinationKey?: Map<string, PriceEntry>;
  active?: boolean;
  /**
   * The defaults apply per field, so a combination that has only its own price still gets the
   * default discount.
   */
  defaultPrice?: number;
  defaultDiscountPercent?: number;
};

/** Returns the server's key for a combination, made of attribute key ids and value ids, such as "1:7|3:12". */
export function buildPresetCombinationKey(
  pairs: { attributeKeyId: number; attributeValueId: number }[],
): string {
  // Sorting by key id makes the result independent of the order in which the dimensions are
  // displayed. The copy is needed because `sort` works in place.
  return [...pairs]
    .sort((a, b) => a.attributeKeyId - b.attributeKeyId)
    .map((pair) => `${pair.attributeKeyId}:${pair.attributeValueId}`)
    .join("|");
}

/**
 * Returns a variant for every combination that has one value of each key. Keys without values are left out. In the
 * result, the values of the first key change slowest.
 */
export function generateVariantCombinations(
  dimensions: VariantSelectionDimension[],
  options: CombinationOptions = {},
): VariantDraft[] {
  const filled = dimensions
    .map((dimension) => ({ dimension, values: dimension.values.filter((one) => one.value?.trim()) }))
    .filter(({ values }) => values.length > 0);
  // Without this return, `reduce` would give back its start value `[[]]`, and the result would be
  // one variant without attributes.
  if (filled.length === 0) return [];
  // Each step extends every list so far by every value. Two colours and three sizes grow from one
  // empty list to 2 lists of one pair, then to 6 lists of two.
  const combinations = filled.reduce<Pair[][]>(
    (built, { dimension, values }) =>
      built.flatMap((pairs) => values.map((value) => [...pairs, { dimension, value }])),
    [[]],
  );
  return combinations.map((pairs) => variantOf(pairs, options));
}

type Pair = { dimension: VariantSelectionDimension; value: VariantSelectionValue };

function variantOf(pairs: Pair[], options: CombinationOptions): VariantDraft {
  const attributes = pairs.map(({ dimension, value }) => ({
    keyId: dimension.attributeKeyId,
    keyName: dimension.attributeKeyName,
    keyDisplayName: dimension.attributeKeyDisplayName,
    valueId: value.attributeValueId,
    value: value.value.trim(),
  }));
  // Undefined if the combination has no entry. Below, `??` keeps a price of 0 from the entry and
  // does not replace it with the default.
  const priced = priceEntryOf(pairs, options.priceByCombinationKey);
  return {
    localId: createLocalVariantId(),
    title: generateVariantTitleFromAttributes(attributes),
    isAttributeBased: true,
    attributes,
    active: options.active ?? true,
    price: priced?.price ?? options.defaultPrice,
    discountPercent: priced?.discountPercent ?? options.defaultDiscountPercent,
    barcode: "",
    saleKind: "BOTH",
    imageAssetIds: [],
  };
}

function priceEntryOf(pairs: Pair[], prices: CombinationOptions["priceByCombinationKey"]) {
  if (!prices) return undefined;
  // Values without a numeric id are left out, which makes `ids` shorter than `pairs`.
  const ids = pairs.flatMap(({ dimension, value }) =>
    typeof value.attributeValueId === "number"
      ? [{ attributeKeyId: dimension.attributeKeyId, attributeValueId: value.attributeValueId }]
      : [],
  );
  // A key made from only some of the pairs would stand for another combination, so no price is
  // looked up unless every value has an id.
  return ids.length === pairs.length ? prices.get(buildPresetCombinationKey(ids)) : undefined;
}

export function buildVariantItemsFromPreset(preset: VariantPreset): VariantDraft[] {
  // This order decides the order of the variants and their titles' attributes. A missing `ordered`
  // counts as 0, and ties are settled by id. The copy keeps the preset itself unsorted.
  const dimensions = [...(preset.attributes ?? [])]
    .sort((a, b) => (a.ordered ?? 0) - (b.ordered ?? 0) || a.attributeKeyId - b.attributeKeyId)
    .map((attribute) => ({
      attributeKeyId: attribute.attributeKeyId,
      attributeKeyName: attribute.attributeKey.name,
      attributeKeyDisplayName: attribute.attributeKey.displayName,
      values: (attribute.values ?? []).map(({ attributeValueId, attributeValue }) => ({
        attributeValueId,
        value: attributeValue.value,
      })),
    }));
  // If a combination key occurs twice, the later entry wins, as `Map` overwrites.
  const priceByCombinationKey = new Map(
    (preset.combinationPrices ?? []).map((one) => [
      one.combinationKey,
      { price: finiteNumber(one.price), discountPercent: finiteNumber(one.discountPercent) },
    ]),
  );
  return generateVariantCombinations(dimensions, { priceByCombinationKey });
}

/**
 * Accepts numbers and numeric strings, so "1200" gives 1200. A blank string is not converted,
 * because `Number("")` is 0 and would pass for a price.
 */
function finiteNumber(value: unknown): number | undefined {
  const number = typeof value === "string" && value.trim() ? Number(value) : value;
  return typeof number === "number" && Number.isFinite(number) ? number : undefined;
}

/** Returns the currency of the preset's prices, or undefined if it has none. */
export function getPresetCurrencyId(preset: VariantPreset): number | undefined {
  // A combination without a price does not count, even if it names a currency. Of the others, the
  // first usable id is taken.
  const priced = preset.combinationPrices?.filter(({ price }) => finiteNumber(price) !== undefined);
  return priced?.map((one) => finiteId(one.currencyId)).find((id) => id !== undefined);
}

const finiteId = (id: unknown) => (typeof id === "number" && Number.isFinite(id) ? id : undefined);
