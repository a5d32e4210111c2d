import { normalizePersianChars } from "@/domain/text/persian";
import { isDeactivated, type VariantAttribute, type VariantDraft } from "../product-form/variant-drafts";
import { generateVariantCombinations } from "./combinations";
import type { VariantSelectionDimension } from "./types";

/** Two key names or two values count as the same if this function returns the same text for both. */
export function normalizeVariantSelectionValue(text: string): string {
  return normalizePersianChars(text).trim().replace(/\s+/g, " ").toLowerCase();
}

export const isSavedKeyId = (keyId: number | null | undefined): keyId is number =>
  typeof keyId === "number" && Number.isFinite(keyId) && keyId > 0;

/** Returns a text that is equal for variants with the same attributes or, if they have none, with the same title. */
export function getVariantCombinationIdentity(variant: VariantDraft): string {
  if (!variant.attributes?.length) {
    return JSON.stringify(["title", normalizeVariantSelectionValue(variant.title)]);
  }
  const pairs = variant.attributes.map((attribute) => [
    attributeKeyIdentity(attribute),
    normalizeVariantSelectionValue(attribute.value),
  ]);
  return JSON.stringify(["attributes", sortedByJson(pairs)]);
}

/** Identifies a saved key by its id. A key that is not saved yet has no id, or the id 0, so its name identifies it. */
export function attributeKeyIdentity({ keyId, keyName }: { keyId?: number; keyName: string }): string {
  return isSavedKeyId(keyId) ? `id:${keyId}` : `name:${normalizeVariantSelectionValue(keyName)}`;
}

/** Sorts the entries by their JSON text, so that lists with the same entries compare as equal. */
export function sortedByJson<T>(entries: T[]): T[] {
  const keyed = entries.map((entry) => ({ entry, text: JSON.stringify(entry) }));
  keyed.sort((a, b) => (a.text < b.text ? -1 : a.text > b.text ? 1 : 0));
  return keyed.map(({ entry }) => entry);
}

const isCompleteAttribute = ({ keyId, keyName, value }: VariantAttribute) =>
  isSavedKeyId(keyId) &&
  normalizeVariantSelectionValue(keyName) !== "" &&
  normalizeVariantSelectionValue(value) !== "";

/**
 * Whether the variant can be selected by its attributes. False for read-only variants, and for those with only a title,
 * an unsaved key or an incomplete attribute.
 */
function isSelectableItem({ readOnly, isAttributeBased, attributes }: VariantDraft): boolean {
  return (
    !readOnly && isAttributeBased === true && !!attributes?.length && attributes.every(isCompleteAttribute)
  );
}

/** Returns the keys and values of the selectable variants that are not deactivated, in order of appearance. */
export function getVariantSelectionDimensions(variants: VariantDraft[]): VariantSelectionDimension[] {
  const dimensions = new Map<number | undefined, VariantSelectionDimension>();
  const selected = variants.filter((variant) => isSelectableItem(variant) && !isDeactivated(variant));
  for (const attribute of selected.flatMap((variant) => variant.attributes ?? [])) {
    const dimension = dimensions.get(attribute.keyId) ?? {
      attributeKeyId: attribute.keyId ?? 0,
      attributeKeyName: attribute.keyName,
      attributeKeyDisplayName: attribute.keyDisplayName,
      values: [],
    };
    dimensions.set(attribute.keyId, dimension);
    const normalized = normalizeVariantSelectionValue(attribute.value);
    const known = dimension.values.find((one) => normalizeVariantSelectionValue(one.value) === normalized);
    if (!known) dimension.values.push({ attributeValueId: attribute.valueId, value: attribute.value });
    else known.attributeValueId ??= attribute.valueId;
  }
  return [...dimensions.values()];
}

/** Returns the number of combinations in a selection: 0 if it has no keys, or a key without values. */
export function getVariantSelectionCount(dimensions: VariantSelectionDimension[]): number {
  if (dimensions.length === 0) return 0;
  return dimensions.reduce((count, { values }) => {
    const texts = values.map((one) => normalizeVariantSelectionValue(one.value)).filter(Boolean);
    return count * new Set(texts).size;
  }, 1);
}

/**
 * Replaces a product's variants with newly generated combinations. If the product has a variant with the same
 * combination, or had one since it was opened (`restorable`), that variant is kept, with its id, price and stock. An
 * inactive variant is activated again, unless the previous selection (`before`) already included its combination,
 * because then the user has deactivated this particular variant. Variants that cannot be selected by attributes (see
 * `isSelectableItem`) are never removed.
 */
export function reconcileVariantSelection(
  current: VariantDraft[],
  generated: VariantDraft[],
  restorable: VariantDraft[] = [],
  before: VariantSelectionDimension[] = [],
): { items: VariantDraft[]; removed: VariantDraft[] } {
  const known = new Map<string, VariantDraft>();
  // Prefer active variants, because an inactive one with the same combination may have been removed long ago.
  const inUse = current.filter(({ active }) => active);
  for (const variant of [...inUse, ...current, ...restorable].filter(isSelectableItem)) {
    const identity = getVariantCombinationIdentity(variant);
    if (!known.has(identity)) known.set(identity, variant);
  }
  const had = new Set(generateVariantCombinations(before).map(getVariantCombinationIdentity));
  const items = current.filter((variant) => !isSelectableItem(variant));
  const taken = new Set(items.map(getVariantCombinationIdentity));
  for (const variant of generated) {
    const identity = getVariantCombinationIdentity(variant);
    if (taken.has(identity)) continue;
    taken.add(identity);
    const held = known.get(identity) ?? variant;
    items.push(had.has(identity) ? held : { ...held, active: true });
  }
  const removed = current.filter(
    (variant) => isSelectableItem(variant) && !taken.has(getVariantCombinationIdentity(variant)),
  );
  return { items, removed };
}
