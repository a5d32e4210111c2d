import type { InvoicePageSize } from "@/domain/invoices/page-sizes";
import type { InvoiceSnapshot } from "../snapshot";

/** Sources of images, ready to stand in a page. */
export interface InvoiceAssets {
  logoSrc?: string | null;
  stampSrc?: string | null;
}

export interface InvoiceRenderContext {
  /** Its template and page size are those being printed. */
  snapshot: InvoiceSnapshot;
  pageSize: InvoicePageSize;
  assets: InvoiceAssets;
}
