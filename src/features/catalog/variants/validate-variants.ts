import { buildVariantAttributesPayload, type VariantDraft } from "../product-form/variant-drafts";
import { normalizeVariantSelectionValue, sortedByJson } from "./selection";

/**
 * Returns the first reason why the variants cannot be saved, if there is one. Inactive variants may lack attribute keys
 * that the others have, and may repeat a combination, because variants that were removed in an earlier save are still
 * listed as inactive, with the attributes that they had then.
 */
export function validateVariantDraft(
  variants: VariantDraft[],
  requiredKeyNames: string[] = keyNamesInUse(variants),
): string | undefined {
  const required = requiredKeyNames.map(normalizeVariantSelectionValue).filter(Boolean);
  const seen = new Map<string, VariantDraft>();
  for (const variant of variants) {
    const problem = variant.readOnly ? undefined : fieldProblem(variant, variant.active ? required : []);
    if (problem) return problem;
    const combination = combinationText(variant);
    if (combination === undefined || !variant.active) continue;
    const earlier = seen.get(combination);
    if (earlier && !(earlier.readOnly && variant.readOnly)) return `ترکیب «${variant.title}» تکراری است.`;
    seen.set(combination, variant);
  }
  return undefined;
}

/**
 * Returns what is wrong with the edited variant, if anything. The other variants are checked only for having the same
 * combination. The user adds a new attribute key to one variant after another, so variants that do not have the key yet
 * must not prevent saving this one.
 */
export function validateEditedVariant(variants: VariantDraft[], edited: VariantDraft): string | undefined {
  const others = variants.filter((one) => one.localId !== edited.localId);
  return validateVariantDraft([...others.map((one) => ({ ...one, readOnly: true })), edited], []);
}

const keyNamesInUse = (variants: VariantDraft[]) =>
  variants
    .filter((variant) => !variant.readOnly && variant.active && variant.isAttributeBased)
    .flatMap((variant) => variant.attributes ?? [])
    .map((attribute) => attribute.keyName);

function fieldProblem(variant: VariantDraft, requiredKeys: string[]): string | undefined {
  const { title, price, discountPercent } = variant;
  if (!title.trim()) return "عنوان تنوع را وارد کنید.";
  const problem = variant.isAttributeBased ? attributesProblem(variant, requiredKeys) : undefined;
  if (problem) return problem;
  if (price != null && !(Number.isFinite(price) && price >= 0)) return `قیمت «${title}» معتبر نیست.`;
  if (discountPercent != null && !(discountPercent >= 0 && discountPercent <= 100)) {
    return `تخفیف «${title}» باید بین صفر و صد باشد.`;
  }
  return undefined;
}

function attributesProblem({ title, attributes = [] }: VariantDraft, requiredKeys: string[]) {
  const incomplete = `همهٔ ویژگی‌های «${title}» را مقداردهی کنید.`;
  const keys = new Set<string>();
  for (const attribute of attributes) {
    const key = normalizeVariantSelectionValue(attribute.keyName);
    if (!key || !normalizeVariantSelectionValue(attribute.value)) return incomplete;
    if (keys.has(key)) return `ویژگی تکراری در «${title}» وجود دارد.`;
    keys.add(key);
  }
  return keys.size === 0 || requiredKeys.some((key) => !keys.has(key)) ? incomplete : undefined;
}

function combinationText(variant: VariantDraft): string | undefined {
  const attributes = buildVariantAttributesPayload(variant);
  if (!attributes) return undefined;
  const entries = Object.entries(attributes).map((entry) => entry.map(normalizeVariantSelectionValue));
  return JSON.stringify(sortedByJson(entries));
}
