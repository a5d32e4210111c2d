import type { MagicFormState, MagicReviewLookups, MagicReviewRow, ProductMagicSuggestion } from "./types";

const CLASH = "برای این فیلد چند پیشنهاد ناسازگار آمده است؛ دوباره درخواست دهید.";

/** Collects the rows of a review. */
export class ReviewDraft {
  readonly rows: MagicReviewRow[] = [];

  constructor(
    /** Not readonly, because a variant's price in another currency adds that currency to the proposal. */
    public proposal: ProductMagicSuggestion,
    readonly baseline: MagicFormState,
    readonly lookups: MagicReviewLookups,
  ) {}

  /** Adds a row. A second row with the same id is dropped, and the first gets an error, as they may conflict. */
  add(row: Omit<MagicReviewRow, "requires"> & { requires?: string[] }) {
    const clash = this.find(row.id);
    if (clash) clash.error = CLASH;
    else this.rows.push({ ...row, requires: row.requires ?? [] });
  }

  find(id: string): MagicReviewRow | undefined {
    return this.rows.find((row) => row.id === id);
  }
}
