import {
  INVOICE_PAGE_SIZE_IDS,
  INVOICE_TEMPLATE_IDS,
  type InvoicePageSizeId,
  type InvoiceTemplateId,
} from "@/domain/invoices/page-sizes";
import type { InvoiceKind, InvoicePaymentType, InvoiceStatus } from "@/domain/invoices/records";
import type { InvoiceSettings } from "@/domain/invoices/settings";
import type { InvoiceLineTotals, InvoiceTotals } from "@/domain/invoices/totals";
import {
  type BankAccountSnapshot,
  type BilledCustomer,
  type BuyerSnapshot,
  bankAccountSnapshotsFromSettings,
  buyerSnapshotFromCustomer,
  normalizeInvoicePartySnapshots,
  type SellerSnapshot,
  type StoredPartySnapshots,
  sellerSnapshotFromSettings,
} from "./party-snapshots";

export interface InvoiceSnapshotLine extends InvoiceLineTotals {
  name: string;
  unitLabel: string | null;
  quantity: number;
  unitPrice: number;
  discountPercent: number | null;
  discountAmount: number | null;
  taxRatePercent: number;
  /** The 13-digit id of goods or services on official invoices. */
  nationalId: string | null;
  note: string | null;
}

export interface InvoiceSnapshotAdjustment {
  name: string;
  direction: "ADDITION" | "DEDUCTION";
  amount: number;
}

/** The price of one unit, for example of gold, at a given time. */
export interface InvoicePriceRate {
  unitLabel: string;
  value: number;
  at: string | null;
}

interface InvoiceFacts {
  kind: InvoiceKind;
  status: InvoiceStatus;
  formattedNumber: string | null;
  paymentType: InvoicePaymentType;
  showStamp: boolean;
  note: string | null;
}

/** An invoice ready to be printed. Once issued, it keeps the seller, buyer and bank accounts stored with it, if any. */
export interface InvoiceSnapshot extends InvoiceFacts {
  revisionNo?: number;
  /** Set if a later revision has replaced this invoice. */
  replaced?: true;
  issueDate: string | null;
  dueDate: string | null;
  template: InvoiceTemplateId;
  pageSize: InvoicePageSizeId;
  currencyLabel: string;
  seller: SellerSnapshot;
  buyer: BuyerSnapshot | null;
  bankAccounts: BankAccountSnapshot[];
  lines: InvoiceSnapshotLine[];
  adjustments?: InvoiceSnapshotAdjustment[];
  priceRates?: InvoicePriceRate[];
  totals: Omit<InvoiceTotals, "lines">;
  /** `buildInvoiceSnapshot` never sets this; the code that prints the invoice may add what has been paid so far. */
  settlement?: { paid: number; remaining: number; dueDate: string | null };
}

export interface StoredInvoice extends InvoiceFacts, StoredPartySnapshots, Omit<InvoiceTotals, "lines"> {
  revisionNo?: number | null;
  replaced?: boolean | null;
  issueDate: Date | string | null;
  dueDate: Date | string | null;
  template: string | null;
  pageSize: string | null;
  currencyLabel?: string | null;
  businessName?: string | null;
  customer?: BilledCustomer | null;
  bankAccountIds?: readonly string[] | null;
  items: readonly InvoiceSnapshotLine[];
  adjustments?: readonly InvoiceSnapshotAdjustment[] | null;
  priceRates?: readonly InvoicePriceRate[] | null;
}

/** Throws if the seller, buyer or bank accounts stored with the invoice have a field of the wrong type. */
export function buildInvoiceSnapshot(invoice: StoredInvoice, settings: InvoiceSettings): InvoiceSnapshot {
  const stored = normalizeInvoicePartySnapshots(invoice);
  // A draft takes the seller and bank accounts from the current settings; other invoices keep the stored ones, if any.
  const isFrozen = invoice.status !== "DRAFT";
  const { adjustments, priceRates } = invoice;
  return {
    kind: invoice.kind,
    status: invoice.status,
    formattedNumber: invoice.formattedNumber,
    ...(invoice.revisionNo != null && { revisionNo: invoice.revisionNo }),
    ...(invoice.replaced && { replaced: true }),
    issueDate: isoText(invoice.issueDate),
    dueDate: isoText(invoice.dueDate),
    paymentType: invoice.paymentType,
    template: INVOICE_TEMPLATE_IDS.find((id) => id === invoice.template) ?? "informal",
    pageSize: INVOICE_PAGE_SIZE_IDS.find((id) => id === invoice.pageSize) ?? "A4",
    showStamp: invoice.showStamp,
    note: invoice.note,
    currencyLabel: invoice.currencyLabel || "تومان",
    seller: (isFrozen && stored.sellerSnapshot) || sellerSnapshotFromSettings(settings, invoice.businessName),
    buyer: stored.buyerSnapshot ?? buyerSnapshotFromCustomer(invoice.customer),
    bankAccounts:
      (isFrozen && stored.bankAccountsSnapshot) ||
      bankAccountSnapshotsFromSettings(settings, invoice.bankAccountIds),
    lines: invoice.items.map(lineOf),
    ...(adjustments && {
      adjustments: adjustments.map(({ name, direction, amount }) => ({ name, direction, amount })),
    }),
    ...(priceRates?.length && {
      priceRates: priceRates.map(({ unitLabel, value, at }) => ({ unitLabel, value, at })),
    }),
    totals: {
      subtotal: invoice.subtotal,
      lineDiscountTotal: invoice.lineDiscountTotal,
      invoiceDiscountAmount: invoice.invoiceDiscountAmount,
      taxTotal: invoice.taxTotal,
      total: invoice.total,
    },
  };
}

const isoText = (value: Date | string | null) => (value instanceof Date ? value.toISOString() : value);

/** Copies only the fields that the customer may see, because a stored line has other fields, too. */
const lineOf = (line: InvoiceSnapshotLine): InvoiceSnapshotLine => ({
  name: line.name,
  unitLabel: line.unitLabel,
  quantity: line.quantity,
  unitPrice: line.unitPrice,
  discountPercent: line.discountPercent,
  discountAmount: line.discountAmount,
  taxRatePercent: line.taxRatePercent,
  nationalId: line.nationalId,
  note: line.note,
  lineBase: line.lineBase,
  lineDiscount: line.lineDiscount,
  invoiceDiscountShare: line.invoiceDiscountShare,
  taxableBase: line.taxableBase,
  taxAmount: line.taxAmount,
  lineTotal: line.lineTotal,
});
