import { normalizePersianChars } from "@/domain/text/persian";
import { isDeactivated, type VariantAttribute, type VariantDraft } from "../product-form/variant-drafts";
import { generateVariantCombinations } from "./combinations";
import type { VariantSelectionDimension } from "./types";

/** Two key names, or two values, are the same exactly when this gives the same text. */
export function normalizeVariantSelectionValue(text: string): string {
  return normalizePersianChars(text).trim().replace(/\s+/g, " ").toLowerCase();
}

export const isSavedKeyId = (keyId: number | null | undefined): keyId is number =>
  typeof keyId === "number" && Number.isFinite(keyId) && keyId > 0;

/** Equal for two variants that stand for the same combination, or without attributes for the same title. */
export function getVariantCombinationIdentity(variant: VariantDraft): string {
  if (!variant.attributes?.length) {
    return JSON.stringify(["title", normalizeVariantSelectionValue(variant.title)]);
  }
  const pairs = variant.attributes.map((attribute) => [
    attributeKeyIdentity(attribute),
    normalizeVariantSelectionValue(attribute.value),
  ]);
  return JSON.stringify(["attributes", sortedByText(pairs)]);
}

/** Keys that the server does not know yet share the id 0 and are told apart by their names. */
export function attributeKeyIdentity({ keyId, keyName }: { keyId?: number; keyName: string }): string {
  return isSavedKeyId(keyId) ? `id:${keyId}` : `name:${normalizeVariantSelectionValue(keyName)}`;
}

/** In one fixed order, whatever order the entries were listed in. */
export function sortedByText<T>(entries: T[]): T[] {
  const keyed = entries.map((entry) => ({ entry, text: JSON.stringify(entry) }));
  keyed.sort((a, b) => (a.text < b.text ? -1 : a.text > b.text ? 1 : 0));
  return keyed.map(({ entry }) => entry);
}

const isCompleteAttribute = ({ keyId, keyName, value }: VariantAttribute) =>
  isSavedKeyId(keyId) &&
  normalizeVariantSelectionValue(keyName) !== "" &&
  normalizeVariantSelectionValue(value) !== "";

/** Read-only and titled variants, and those with an unsaved key, stand outside any selection. */
function isSelectableItem({ readOnly, isAttributeBased, attributes }: VariantDraft): boolean {
  return (
    !readOnly && isAttributeBased === true && !!attributes?.length && attributes.every(isCompleteAttribute)
  );
}

/** The keys and values that a list of variants selects, in order of appearance. */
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

/** How many combinations a selection gives; a key without a value makes it none. */
export function getVariantSelectionCount(dimensions: VariantSelectionDimension[]): number {
  if (dimensions.length === 0) return 0;
  return dimensions.reduce((count, { values }) => {
    const texts = values.map((one) => normalizeVariantSelectionValue(one.value)).filter(Boolean);
    return count * new Set(texts).size;
  }, 1);
}

/**
 * The new combinations of a product. One that the product has, or had since it was opened, stays the same variant
 * with its id, price and stock; taken away once, it is sold again if the selection `before` did not have it. What
 * stands outside the selection is never removed.
 */
export function reconcileVariantSelection(
  current: VariantDraft[],
  generated: VariantDraft[],
  restorable: VariantDraft[] = [],
  before: VariantSelectionDimension[] = [],
): { items: VariantDraft[]; removed: VariantDraft[] } {
  const known = new Map<string, VariantDraft>();
  // Of two alike, one may have been taken away long ago.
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
