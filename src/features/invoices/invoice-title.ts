import { INVOICE_KIND_LABELS } from "@/domain/invoices/labels";
import type { InvoiceRecord } from "@/domain/invoices/records";
import { faNumber } from "@/domain/text/fa-number";

/** "فاکتور INV-12"; a draft has no number yet, so its id is shown instead. */
export const invoiceTitle = ({ id, kind, formattedNumber }: InvoiceRecord) =>
  `${INVOICE_KIND_LABELS[kind] ?? "سند"} ${formattedNumber || `#${faNumber(id)}`}`;
