/*
 * Turns a product's variant drafts into the input for a new preset and saves a preset in two
 * steps. `buildVariantPresetInput` resolves each draft to key and value ids, collects the
 * combinations and refuses the whole set at the first problem. `saveVariantPresetDraft` creates
 * the preset and then binds it to categories. A caller that keeps the binding from `onCreated` can
 * resume at the second step.
 */
import type { VariantAttribute, VariantDraft } from "../product-form/variant-drafts";
import { buildPresetCombinationKey } from "./combinations";
import { isSavedKeyId, normalizeVariantSelectionValue as normalized } from "./selection";
import type { AttributeKey, AttributeValue, VariantPreset, VariantPresetInput } from "./types";

type PresetSource = {
  name: string;
  variants: VariantDraft[];
  keys: AttributeKey[];
  values: AttributeValue[];
  currencyId?: number;
  includePrice: boolean;
  includeDiscount: boolean;
};

type Pair = { attributeKeyId: number; attributeValueId: number };

/**
 * Marks messages for the user: a `Refusal` becomes an `error` result, while any other error is
 * thrown on to the caller.
 */
class Refusal extends Error {}

/** Returns the request body for a new preset, or the first reason why the preset cannot be saved. */
export function buildVariantPresetInput(
  source: PresetSource,
): { input: VariantPresetInput; error?: undefined } | { input?: undefined; error: string } {
  try {
    return { input: presetInput(source) };
  } catch (error) {
    if (error instanceof Refusal) return { error: error.message };
    throw error;
  }
}

function presetInput(source: PresetSource): VariantPresetInput {
  const { name, variants, currencyId, includePrice, includeDiscount } = source;
  if (!name.trim()) throw new Refusal("نام الگو را وارد کنید");
  if (variants.length === 0) throw new Refusal("ابتدا تنوع‌های محصول را انتخاب کنید");

  // A Map keeps its insertion order, so the first draft's attribute order later becomes `ordered`.
  const valueIds = new Map<number, Set<number>>();
  const combinations = new Set<string>();
  const combinationPrices: VariantPresetInput["combinationPrices"] = [];
  let keysOfFirst: string | undefined;
  for (const variant of variants) {
    const pairs = pairsOf(variant, source);
    for (const { attributeKeyId, attributeValueId } of pairs) {
      valueIds.set(attributeKeyId, (valueIds.get(attributeKeyId) ?? new Set()).add(attributeValueId));
    }
    // Sorted by id, so drafts may list the same attributes in different orders: 2, 1 and 1, 2 both
    // give "1,2".
    const keyIds = pairs
      .map((pair) => pair.attributeKeyId)
      .sort((a, b) => a - b)
      .join(",");
    keysOfFirst ??= keyIds;
    if (keyIds !== keysOfFirst) {
      throw new Refusal("همه تنوع‌ها باید ویژگی‌های یکسان داشته باشند؛ جزئیات تنوع‌ها را کامل کنید");
    }
    // Built from ids, so two drafts with different titles but the same values still count as a
    // duplicate.
    const combinationKey = buildPresetCombinationKey(pairs);
    if (combinations.has(combinationKey)) throw new Refusal(`ترکیب تکراری «${variant.title}» را اصلاح کنید`);
    combinations.add(combinationKey);
    if (includePrice) {
      checkPricing(variant, currencyId, includeDiscount);
      combinationPrices.push({
        combinationKey,
        price: variant.price ?? null,
        discountPercent: includeDiscount ? (variant.discountPercent ?? null) : null,
        currencyId,
      });
    }
  }
  // All drafts have the same keys and distinct combinations here, so equal counts mean that none
  // is missing. Two colours and two sizes need 2 × 2 = 4 combinations, so three drafts are
  // refused.
  const possible = [...valueIds.values()].reduce((count, ids) => count * ids.size, 1);
  if (possible !== combinations.size) {
    throw new Refusal("الگو باید همه ترکیب‌های ویژگی‌ها را داشته باشد؛ ترکیب‌های حذف‌شده را اضافه کنید");
  }
  return {
    name: name.trim(),
    active: true,
    ...(includePrice ? { currencyId } : {}),
    attributes: [...valueIds].map(([attributeKeyId, ids], ordered) => ({
      attributeKeyId,
      attributeValueIds: [...ids],
      ordered,
    })),
    combinationPrices,
  };
}

/**
 * Resolves the key before the value, because the key's id narrows down which values may match. A
 * missing or ambiguous match refuses the draft, since the input refers to both only by id.
 */
function pairsOf({ title, attributes }: VariantDraft, { keys, values }: PresetSource): Pair[] {
  if (!attributes?.length) throw new Refusal(`ویژگی‌های «${title}» را در جزئیات تنوع انتخاب کنید`);
  const pairs: Pair[] = [];
  for (const attribute of attributes) {
    const key = onlyOne(keys.filter((one) => isKeyOf(one, attribute)));
    if (!key) {
      throw new Refusal(`ویژگی «${attribute.keyName}» را در بخش انتخاب تنوع‌ها ثبت یا انتخاب کنید`);
    }
    const label = key.displayName || key.name;
    const value = onlyOne(values.filter((one) => one.keyId === key.id && isValueOf(one, attribute)));
    if (!value) {
      throw new Refusal(
        `مقدار «${attribute.value}» برای «${label}» را در بخش انتخاب تنوع‌ها ثبت یا انتخاب کنید`,
      );
    }
    // Compares resolved ids, because one attribute may refer to a key by id and another to the
    // same key by name.
    if (pairs.some((pair) => pair.attributeKeyId === key.id)) {
      throw new Refusal(`ویژگی تکراری «${label}» را در جزئیات تنوع اصلاح کنید`);
    }
    pairs.push({ attributeKeyId: key.id, attributeValueId: value.id });
  }
  return pairs;
}

/**
 * Treats several matches like none: between the keys "color" and "Color", a name alone cannot
 * decide.
 */
const onlyOne = <T>(found: T[]): T | undefined => (found.length === 1 ? found[0] : undefined);

/**
 * A saved id decides alone, even if the names differ.
 */
const isKeyOf = (key: AttributeKey, { keyId, keyName }: VariantAttribute) =>
  isSavedKeyId(keyId) ? key.id === keyId : normalized(key.name) === normalized(keyName);

const isValueOf = ({ id, value }: AttributeValue, attribute: VariantAttribute) =>
  (!attribute.valueId || id === attribute.valueId) && normalized(value) === normalized(attribute.value);

/** Throws if the price or discount is invalid, or if the price is in another currency, as a preset has only one. */
function checkPricing(variant: VariantDraft, currencyId: number | undefined, includeDiscount: boolean) {
  const { title, price, discountPercent } = variant;
  // A draft without a currency counts as being in the preset's currency.
  const isForeign = variant.currencyId !== undefined && variant.currencyId !== currencyId;
  if (price != null && (isForeign || !(Number.isFinite(price) && price >= 0))) {
    throw new Refusal(`قیمت «${title}» را اصلاح کنید`);
  }
  // The negated range also refuses NaN, for which both comparisons are false. The limits 0 and 100
  // are allowed.
  if (includeDiscount && discountPercent != null && !(discountPercent >= 0 && discountPercent <= 100)) {
    throw new Refusal(`تخفیف «${title}» باید بین صفر و صد باشد`);
  }
}

export type PresetBinding = { presetId: number; categoryIds: number[] };

export type PresetRequest =
  { input: VariantPresetInput; categoryIds: number[] } | { pendingBinding: PresetBinding };

type PresetSaving = {
  request: PresetRequest;
  create: (input: VariantPresetInput) => Promise<VariantPreset>;
  bind: (binding: PresetBinding) => Promise<unknown>;
  /** Called before the binding is sent, so that a retry sends only the binding and creates no second preset. */
  onCreated: (binding: PresetBinding) => void;
};

export async function saveVariantPresetDraft({
  request,
  create,
  bind,
  onCreated,
}: PresetSaving): Promise<void> {
  // A pending binding skips `create` and reuses its preset id. Otherwise the category ids are
  // copied, so later changes to the caller's list do not alter the binding.
  const binding =
    "pendingBinding" in request
      ? request.pendingBinding
      : { presetId: (await create(request.input)).id, categoryIds: [...request.categoryIds] };
  // Without categories the save ends here, and `onCreated` is not called.
  if (binding.categoryIds.length === 0) return;
  onCreated(binding);
  await bind(binding);
}
