import { buildFoldedKey } from "@/domain/text/persian";

/** A detail that describes a product, such as its material. Unlike attributes, specs do not create variants. */
export type SpecInput = { label: string; value: string };

export type SpecSuggestion = { definitionId: number; label: string; origin: "template" | "history" };

/** One row of the specs sheet: its label and value are not trimmed yet, and may be empty. */
export type SpecDraftRow = SpecInput & {
  localId: string;
  /** Set if the label was taken from the known or suggested labels, and not edited since. */
  definitionId?: number;
  suggestion?: SpecSuggestion["origin"];
};

/** Returns a key that is equal for labels of the same spec. A blank label has an empty key and belongs to no spec. */
export const buildSpecKey = (label: string) => buildFoldedKey(label);

export const normalizeSpecLabel = (label: string) => label.replace(/\s+/g, " ").trim();

/** Trims the specs, and drops those without a label or a value. */
export function normalizeSpecInputs(specs: readonly SpecInput[]): SpecInput[] {
  return specs
    .map(({ label, value }) => ({ label: label.trim(), value: value.trim() }))
    .filter(({ label, value }) => label && value);
}

export const completeRows: (rows: readonly SpecDraftRow[]) => SpecInput[] = normalizeSpecInputs;

let rowCount = 0;

export function createRowId(): string {
  rowCount += 1;
  return `spec-${Date.now().toString(36)}-${rowCount}`;
}

export const seedRows = (specs: readonly SpecInput[]): SpecDraftRow[] =>
  specs.map(({ label, value }) => ({ localId: createRowId(), label, value }));

export const signatureOf = (rows: readonly SpecInput[]) =>
  JSON.stringify(rows.map(({ label, value }) => [label.trim(), value.trim()]));

/**
 * Decides whether a reopened sheet keeps its unconfirmed rows (`parked`) or starts again from the product's specs
 * (`record`). It starts again if there are no such rows, or if the specs have changed since and the user has not edited
 * the rows. Rows without a label or a value do not count as an edit.
 */
export function resolveDraftOnOpen({
  parked,
  record,
  seedSignature,
}: {
  parked: readonly SpecDraftRow[] | undefined;
  record: readonly SpecInput[];
  seedSignature: string;
}): "seed" | "keep" {
  if (!parked) return "seed";
  if (signatureOf(record) === seedSignature) return "keep";
  return signatureOf(completeRows(parked)) === seedSignature ? "seed" : "keep";
}

/** Adds the suggested specs whose labels the product does not have yet. Returns the same array if there are none. */
export function mergeSuggestedSpecs(existing: SpecInput[], suggested: readonly SpecInput[]): SpecInput[] {
  const keys = new Set(existing.map(({ label }) => buildSpecKey(label)));
  const added = normalizeSpecInputs(suggested).filter(({ label }) => {
    const key = buildSpecKey(label);
    if (!key || keys.has(key)) return false;
    keys.add(key);
    return true;
  });
  return added.length > 0 ? [...existing, ...added] : existing;
}

/** Removes invalid ids and duplicates, and sorts the rest, so that the same ids in any order share a cache entry. */
export const normalizeCategoryIds = (ids: readonly unknown[]) =>
  [...new Set(ids.map(Number))].filter((id) => Number.isFinite(id) && id > 0).sort((a, b) => a - b);
