import type { InvoiceInput } from "@/domain/invoices/records";
import { mergeEdits, mergeIntoLatest } from "@/records/merge-edits";

export const CHANGED_MEANWHILE =
  "همکارتان هم این پیش‌نویس را تغییر داده است. برای دیدن آن دوباره بازش کنید؛ برای ثبت نوشتهٔ خودتان دوباره بزنید.";

/** What is changed as one: a colleague's customer under the name that the user typed would be nobody. */
const partsOf = ({ kind, items, ...fields }: InvoiceInput) => ({
  kind,
  items,
  buyer: { customerId: fields.customerId, buyer: fields.buyer },
  terms: { paymentType: fields.paymentType, dueDate: fields.dueDate },
  discount: { discountType: fields.discountType, discountValue: fields.discountValue },
});

/** A draft that colleagues may change while its form is open. */
export class DraftChanges {
  private readonly filled: object;
  /** As the user has seen the draft, has written it or was told of it. */
  private readonly known: object[];

  constructor(filled: InvoiceInput) {
    this.filled = partsOf(filled);
    this.known = [this.filled];
  }

  /** What saving sends. Where the user's words would replace a colleague's, the first press only says so. */
  async over(fetchLatest: () => Promise<InvoiceInput>, typed: InvoiceInput): Promise<InvoiceInput> {
    const mine = partsOf(typed);
    let latest = mine;
    const merged = await mergeIntoLatest(mine, this.filled, async () => {
      latest = partsOf(await fetchLatest());
      return latest;
    });
    const replaced = Object.keys(mergeEdits(merged, latest));
    const isNews = replaced.some((part) => this.known.every((one) => part in mergeEdits(latest, one)));
    this.known.push(mine);
    if (isNews) {
      this.known.push(latest);
      throw new Error(CHANGED_MEANWHILE);
    }
    const { buyer, terms, discount, ...rest } = { ...latest, ...merged };
    return { ...rest, ...buyer, ...terms, ...discount };
  }
}
