import type { InvoicePageSizeId, InvoiceTemplateId } from "./page-sizes";

// Invoices as the service sends and accepts them. Amounts are in major units of the business currency.

export type InvoiceKind = "INVOICE" | "PROFORMA";
export type InvoiceStatus = "DRAFT" | "ISSUED" | "CANCELLED";
export type InvoicePaymentType = "CASH" | "CREDIT";
export type InvoiceDiscountType = "PERCENT" | "AMOUNT";

export type InvoiceItem = {
  id: number;
  /** Null if the user typed a name instead of choosing a product. */
  variantId: number | null;
  name: string;
  unitLabel: string | null;
  quantity: number;
  unitPrice: number;
  discountPercent: number | null;
  discountAmount: number | null;
  taxRatePercent: number;
  note: string | null;
};

export type InvoiceBuyer = { name?: string | null; mobile?: string | null };

export type InvoiceCustomer = {
  id?: number;
  legalName?: string | null;
  firstName?: string | null;
  lastName?: string | null;
  mobile?: string | null;
};

export type InvoiceRecord = {
  id: number;
  kind: InvoiceKind;
  status: InvoiceStatus;
  paymentType: InvoicePaymentType;
  /** Null until the invoice is issued. */
  formattedNumber: string | null;
  issueDate: string | null;
  /** Only for credit sales. */
  dueDate?: string | null;
  subtotal?: number;
  lineDiscountTotal?: number;
  invoiceDiscountAmount?: number;
  taxTotal?: number;
  /** Additions and deductions that were applied after tax. */
  adjustments?: { name: string; direction: "ADDITION" | "DEDUCTION"; amount: number }[];
  /** Null if the service sent no readable total. */
  total: number | null;
  /** The discount on the whole invoice as it was entered. The resulting amount is `invoiceDiscountAmount`. */
  discountType?: InvoiceDiscountType | null;
  discountValue?: number | null;
  template?: InvoiceTemplateId | null;
  pageSize?: InvoicePageSizeId | null;
  note?: string | null;
  createdAt?: string | null;
  issuedAt?: string | null;
  cancelledAt?: string | null;
  updatedAt: string;
  /** The buyer as written on the invoice. */
  buyerSnapshot: InvoiceBuyer | null;
  customer: InvoiceCustomer | null;
  items: InvoiceItem[];
  shareUrl: string | null;
  /** Present while a public link is active. */
  shareToken: string | null;
};

/** A line as sent to the service: optional fields without a value are left out. */
export type InvoiceItemInput = {
  variantId?: number;
  name: string;
  unitLabel?: string;
  quantity: number;
  unitPrice: number;
  discountPercent?: number;
  discountAmount?: number;
  taxRatePercent: number | null;
  note?: string;
};

export type InvoiceInput = {
  kind?: InvoiceKind;
  items: InvoiceItemInput[];
  /** Null removes the linked customer from a draft. `buyer` and `dueDate` work the same way. */
  customerId?: number | null;
  buyer?: { name: string; mobile: string } | null;
  paymentType: InvoicePaymentType;
  dueDate?: string | null;
  discountType: InvoiceDiscountType | null;
  discountValue: number;
  template?: InvoiceTemplateId;
  note?: string | null;
};

export type InvoiceListFilters = {
  kind?: InvoiceKind[];
  status?: InvoiceStatus[];
  paymentType?: InvoicePaymentType[];
  customerId?: number;
  search?: string;
  limit?: number;
  offset?: number;
};

export type InvoiceListPage = {
  items: InvoiceRecord[];
  total: number;
  limit: number;
  offset: number;
  hasMore: boolean;
};
