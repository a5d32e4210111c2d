import { addImageRows } from "./image-rows";
import { addDetachRow, addPresetRow } from "./preset-rows";
import { addProductRows, resolveCurrency } from "./product-rows";
import { ReviewDraft } from "./review-draft";
import { addSpecRows } from "./spec-rows";
import type { MagicFormState, MagicReview, MagicReviewLookups, ProductMagicSuggestion } from "./types";
import { addVariantRows } from "./variant-rows";

/** Splits the server's proposal into changes that the user can accept or reject one by one. Changes nothing yet. */
export function buildMagicReview(
  suggestion: ProductMagicSuggestion,
  baseline: MagicFormState,
  lookups: MagicReviewLookups,
): MagicReview {
  const currencyId = resolveCurrency(suggestion.priceCurrency, suggestion.currencyId, baseline, lookups);
  // If the proposal has a price but no currency for the product, the price's currency is proposed for the product.
  const bringsCurrency = suggestion.price !== undefined && suggestion.currencyId === undefined;
  const proposal = bringsCurrency && currencyId !== undefined ? { ...suggestion, currencyId } : suggestion;

  const draft = new ReviewDraft(proposal, baseline, lookups);
  addProductRows(draft, currencyId);
  addPresetRow(draft);
  addVariantRows(draft);
  addDetachRow(draft);
  addSpecRows(draft);
  addImageRows(draft);
  return { rows: draft.rows, selectedIds: draft.rows.map(({ id }) => id), baseline, lookups };
}
