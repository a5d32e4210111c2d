import type { MagicReview } from "./types";

/** Removes the rows for fields that the user may not change, and all rows that require one of those. */
export function withoutLockedFields(review: MagicReview, lockedFields: ReadonlySet<string>): MagicReview {
  const isLocked = ({ kind, field }: MagicReview["rows"][number]) =>
    (kind === "product" || kind === "variant") && field !== undefined && lockedFields.has(field);
  return withoutRows(review, review.rows.filter(isLocked));
}

export function withoutRows(review: MagicReview, rows: MagicReview["rows"]): MagicReview {
  const gone = new Set(rows.map(({ id }) => id));
  if (gone.size === 0) return review;
  for (let known = 0; known < gone.size; ) {
    known = gone.size;
    for (const { id, requires } of review.rows) if (requires.some((other) => gone.has(other))) gone.add(id);
  }
  return {
    ...review,
    rows: review.rows.filter(({ id }) => !gone.has(id)),
    selectedIds: review.selectedIds.filter((id) => !gone.has(id)),
  };
}
