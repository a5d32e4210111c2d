import type { InvoicePageSize } from "@/domain/invoices/page-sizes";
import type { InvoiceSnapshot } from "../snapshot";

/** Values for the `src` attributes of the images in the page. */
export interface InvoiceAssets {
  logoSrc?: string | null;
  stampSrc?: string | null;
}

export interface InvoiceRenderContext {
  /** Has the `template` and `pageSize` to print, which may differ from those stored with the invoice. */
  snapshot: InvoiceSnapshot;
  pageSize: InvoicePageSize;
  assets: InvoiceAssets;
}
