import { normalizePersianChars } from "@/domain/text/persian";

/** Normalizes a text for comparison, ignoring case, extra spaces, diacritics, non-joiners and Arabic letter forms. */
export function normalizeLookupText(text: string | null | undefined): string {
  return normalizePersianChars(text ?? "")
    .trim()
    .toLowerCase()
    .replace(/[\u200c\u200f]/g, "")
    .replace(/\s+/g, " ");
}

const comparable = (texts: readonly (string | null | undefined)[]) =>
  texts.map(normalizeLookupText).filter(Boolean);
const overlap = (one: string, other: string) => one.includes(other) || other.includes(one);

/** Returns the ids of the business's categories whose name contains a marketplace's hint, or is contained in one. */
export function matchCategoryIdsByHints(
  categoryHints: readonly string[] | undefined,
  categories: readonly { id: number; name: string }[],
): number[] {
  const hints = comparable(categoryHints ?? []);
  const matching = categories.filter(({ name }) =>
    comparable([name]).some((own) => hints.some((hint) => overlap(own, hint))),
  );
  return [...new Set(matching.map(({ id }) => id))];
}

export function matchAttributeKeyIdsBySourceAttributes(
  sourceAttributes: Record<string, unknown> | undefined,
  attributeKeys: readonly { id: number; name: string; displayName?: string | null }[],
): number[] {
  const names = comparable(Object.keys(sourceAttributes ?? {}));
  const matching = attributeKeys.filter(({ name, displayName }) =>
    comparable([name, displayName]).some((own) => names.some((source) => overlap(own, source))),
  );
  return [...new Set(matching.map(({ id }) => id))];
}

/** Merges both lists in order, without duplicates or invalid ids. */
export function mergeImageAssetIds(
  first: readonly unknown[] | undefined,
  second: readonly unknown[] | undefined,
): string[] {
  const ids = [...(first ?? []), ...(second ?? [])].map((id) => (typeof id === "string" ? id.trim() : ""));
  return [...new Set(ids.filter(Boolean))];
}
