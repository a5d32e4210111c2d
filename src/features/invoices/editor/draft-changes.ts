import { holdBusiness } from "@/core/session/hold-business";
import type { InvoiceInput, InvoiceRecord } from "@/domain/invoices/records";
import { unchangedInputOf } from "./form-values";

export const CHANGED_MEANWHILE =
  "همکارتان این پیش‌نویس را تغییر داده است. برای دیدن آن دوباره بازش کنید؛ برای ثبت نوشتهٔ خودتان دوباره بزنید.";

/** A draft that colleagues may change while its form is open. What is saved is what stands on the screen. */
export class DraftChanges {
  /** As the user has seen the draft, has written it or was told of it. */
  private readonly known = new Set<string>();
  /** When the user's last save was made. The service may keep the draft in another form than it was sent. */
  savedAt: string | null = null;

  constructor(filled?: InvoiceRecord) {
    if (filled) this.known.add(JSON.stringify(unchangedInputOf(filled)));
  }

  /** What saving sends. Where it would replace what a colleague has written, the first press only says so. */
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
