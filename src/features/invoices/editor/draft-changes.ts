import { holdBusiness } from "@/core/session/hold-business";
import type { InvoiceInput, InvoiceRecord } from "@/domain/invoices/records";
import { unchangedInputOf } from "./form-values";

export const CHANGED_MEANWHILE =
  "همکارتان این پیش‌نویس را تغییر داده است. برای دیدن آن دوباره بازش کنید؛ برای ثبت نوشتهٔ خودتان دوباره بزنید.";

/**
 * Warns the user if saving a draft would overwrite a change that a colleague has made while the form was open. What is
 * saved is always exactly what the form shows.
 */
export class DraftChanges {
  /** The versions of the draft that the user has seen, has tried to save or was warned about. */
  private readonly known = new Set<string>();
  /** `updatedAt` of the user's last save. It identifies that save even if the service stores the values differently. */
  savedAt: string | null = null;

  constructor(filled?: InvoiceRecord) {
    if (filled) this.known.add(JSON.stringify(unchangedInputOf(filled)));
  }

  /** Returns `typed`, to be sent. If that would overwrite a colleague's change, throws a warning, once per change. */
  async over(fetchLatest: () => Promise<InvoiceRecord>, typed: InvoiceInput): Promise<InvoiceInput> {
    const business = holdBusiness();
    const draft = await fetchLatest();
    business.assertSame();
    const latest = JSON.stringify(unchangedInputOf(draft));
    const isOwn = this.savedAt !== null && draft.updatedAt === this.savedAt;
    const isNews = !this.known.add(JSON.stringify(typed)).has(latest) && !isOwn;
    this.known.add(latest);
    if (isNews) throw new Error(CHANGED_MEANWHILE);
    return typed;
  }
}
