import type { InvoiceTemplateId } from "./page-sizes";
import type { InvoiceKind, InvoicePaymentType, InvoiceStatus } from "./records";

export const INVOICE_KIND_LABELS: Record<InvoiceKind, string> = { INVOICE: "فاکتور", PROFORMA: "پیش‌فاکتور" };

export const INVOICE_STATUS_LABELS: Record<InvoiceStatus, string> = {
  DRAFT: "پیش‌نویس",
  ISSUED: "صادر شده",
  CANCELLED: "باطل شده",
};

export const INVOICE_PAYMENT_TYPE_LABELS: Record<InvoicePaymentType, string> = {
  CASH: "نقدی",
  CREDIT: "نسیه",
};

/** Suggestions only: a line may have any unit. */
export const INVOICE_UNIT_OPTIONS = ["عدد", "کیلو گرم", "متر", "لیتر"] as const;

export function invoiceStatusChipColor(status: string): "success" | "danger" | "default" {
  if (status === "ISSUED") return "success";
  return status === "CANCELLED" ? "danger" : "default";
}

/** Replaces the official template (the app has no form for its data) or a missing one with the informal template. */
export function resolveMobileTemplate(template?: InvoiceTemplateId | null): {
  template: InvoiceTemplateId;
  downgraded: boolean;
} {
  const downgraded = template === "official";
  return { template: downgraded || !template ? "informal" : template, downgraded };
}
