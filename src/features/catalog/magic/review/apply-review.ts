import { isSameValue } from "./same-value";
import { findConflicts } from "./selection-conflicts";
import type { MagicFormState, MagicReview, MagicReviewRow } from "./types";

export type MagicApplyResult = {
  /** The form with the selected changes, or without any changes if there are errors. */
  state: MagicFormState;
  errors: string[];
  /** What the changes would remove, for the confirmation dialog. */
  destructiveLabels: string[];
};

/** Returns the form with the selected changes, or why they cannot be applied. Does not modify `current`. */
export function applyMagicReview(
  review: MagicReview,
  selectedIds: readonly string[],
  current: MagicFormState,
): MagicApplyResult {
  const selected = review.rows.filter(({ id }) => selectedIds.includes(id));
  const refuse = (errors: string[]) => ({
    state: current,
    errors: [...new Set(errors)],
    destructiveLabels: [],
  });
  const rowErrors = selected.flatMap((row) => findRowErrors(review, row, selected, current));
  if (selected.length === 0 || rowErrors.length > 0) return refuse(rowErrors);

  const final = selected.reduce((state, row) => row.write(state), current);
  const conflicts = findConflicts({ review, selected, current, final });
  if (conflicts.length > 0) return refuse(conflicts);
  return {
    state: selected.some(({ kind }) => kind === "image")
      ? { ...final, images: final.images.map((image, sortOrder) => ({ ...image, sortOrder })) }
      : final,
    errors: [],
    destructiveLabels: selected
      .filter(({ destructive }) => destructive)
      .map(({ label, currentLabel }) => `${label}: ${currentLabel}`),
  };
}

function findRowErrors(
  { rows, baseline }: MagicReview,
  row: MagicReviewRow,
  selected: MagicReviewRow[],
  current: MagicFormState,
): string[] {
  const { label, group, error, variantId, imageId, field } = row;
  const missing = row.requires.filter((id) => !selected.some((other) => other.id === id));
  const variantsIn = ({ variants }: MagicFormState) =>
    variants.filter(({ localId }) => localId === variantId).length;
  const isVariantGone =
    variantId !== undefined && field !== "add" && variantsIn(baseline) > 0 && variantsIn(current) !== 1;
  const isImageGone =
    imageId !== undefined && current.images.filter(({ assetId }) => assetId === imageId).length !== 1;
  return [
    ...(error ? [`${label}: ${error}`] : []),
    ...missing.map((id) => {
      const other = rows.find((one) => one.id === id)?.label ?? "تغییر وابسته";
      return `برای «${label}»، «${other}» را هم انتخاب کنید.`;
    }),
    ...(isSameValue(row.read(baseline), row.read(current))
      ? []
      : [`«${label}» پس از این پیشنهاد تغییر کرده است؛ تیک آن را بردارید یا درخواست تازه بدهید.`]),
    ...(isVariantGone || isImageGone ? [`«${group}» دیگر در فرم وجود ندارد.`] : []),
  ];
}
