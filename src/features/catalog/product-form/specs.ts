import { buildFoldedKey } from "@/domain/text/persian";

/** A descriptive line of a product, such as its material. It makes no variants. */
export type SpecInput = { label: string; value: string };

export type SpecSuggestion = { definitionId: number; label: string; origin: "template" | "history" };

/** One row of the specs sheet, as typed. */
export type SpecDraftRow = SpecInput & {
  localId: string;
  /** Missing while the label is free text. */
  definitionId?: number;
  suggestion?: SpecSuggestion["origin"];
};

/** Two labels name the same spec exactly when their keys are equal; a blank one names none. */
export const buildSpecKey = (label: string) => buildFoldedKey(label);

export const normalizeSpecLabel = (label: string) => label.replace(/\s+/g, " ").trim();

/** Only whole specs are kept. */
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

/** Rows that were left unconfirmed come back, unless they say nothing new and the product's specs have changed. */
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

/** Adds what a product does not say yet. Without anything new the same list comes back. */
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

/** The same categories in any order share one entry of the cache. */
export const normalizeCategoryIds = (ids: readonly unknown[]) =>
  [...new Set(ids.map(Number))].filter((id) => Number.isFinite(id) && id > 0).sort((a, b) => a - b);
