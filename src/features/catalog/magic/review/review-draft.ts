import type { MagicFormState, MagicReviewLookups, MagicReviewRow, ProductMagicSuggestion } from "./types";

const CLASH = "برای این فیلد چند پیشنهاد ناسازگار آمده است؛ دوباره درخواست دهید.";

/** A review while its rows are gathered. */
export class ReviewDraft {
  readonly rows: MagicReviewRow[] = [];

  constructor(
    /** A variant's price can bring a currency for the whole product. */
    public proposal: ProductMagicSuggestion,
    readonly baseline: MagicFormState,
    readonly lookups: MagicReviewLookups,
  ) {}

  /** Of two proposals for one field the first stays, as one that cannot be applied. */
  add(row: Omit<MagicReviewRow, "requires"> & { requires?: string[] }) {
    const clash = this.find(row.id);
    if (clash) clash.error = CLASH;
    else this.rows.push({ ...row, requires: row.requires ?? [] });
  }

  find(id: string): MagicReviewRow | undefined {
    return this.rows.find((row) => row.id === id);
  }
}
