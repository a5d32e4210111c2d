/*
 * Posts a purchase invoice to the journal, opens a payable to the supplier and stores the invoice.
 * The amounts come from `computePurchaseInvoiceTotals`, so the entry, the payable and the invoice
 * share one set of figures. The payable has to exist before advances are set against it, and the
 * invoice joins `books.purchases` last.
 */
import type { PurchaseInvoice } from "@/domain/accounting/document-records";
import { computePurchaseInvoiceTotals, type LandedCostPolicy } from "@/domain/accounting/purchase-totals";
import type { IsoDay } from "@/domain/dates/jalali";
import { addOpenItem, type Books, credit, debit, post } from "./books";
import { GL } from "./chart";
import type { Partner } from "./partners";
import { settleWithAdvances } from "./record-voucher";

export interface PurchaseInput {
  supplier: Partner;
  lines: { productName: string; quantity: number; unitCost: number; taxRate?: number }[];
  discountTotal?: number;
  shippingTotal?: number;
  landedCostPolicy?: LandedCostPolicy;
  vatRecoverable?: boolean;
  supplierInvoiceNo?: string;
  description?: string;
  day: IsoDay;
  dueDate: IsoDay;
}

/**
 * Marks each line as goods and hands the remaining fields over as options, so discount, shipping,
 * landed cost policy and VAT choice reach the calculation unchanged.
 */
export const totalsOfPurchase = ({
  lines,
  ...options
}: Omit<PurchaseInput, "supplier" | "day" | "dueDate">) =>
  computePurchaseInvoiceTotals(
    lines.map((line) => ({ ...line, isGoods: true })),
    options,
  );

/** Records a purchase. The shop then owes the supplier the total, less what it has already paid in advance. */
export function recordPurchase(books: Books, input: PurchaseInput): PurchaseInvoice {
  const { supplier, day, dueDate } = input;
  const number = books.purchases.length + 1;
  const totals = totalsOfPurchase(input);
  const [subtotal, discountTotal, taxTotal, shippingTotal, grandTotal, goodsCost] = [
    totals.subtotal,
    totals.discountTotal,
    totals.taxTotal,
    totals.shippingTotal,
    totals.grandTotal,
    totals.goodsCost,
  ].map(Number);
  const label = `فاکتور خرید ${number.toLocaleString("fa-IR")}`;
  // The debits must add up to `grandTotal`. With a goods cost of 1,000, recoverable tax of 100 and
  // expensed shipping of 50 they make 1,150. Tax that is not recoverable and shipping that is not
  // expensed are debited as 0 here, so `goodsCost` has to contain them already.
  const entry = post(books, {
    effectiveDate: day,
    description: `${label}، ${supplier.displayName}`,
    sourceType: "PurchaseInvoice",
    sourceId: `purchase-${number}`,
    origin: "PURCHASE_INVOICE",
    lines: [
      debit(GL.INVENTORY, goodsCost),
      debit(GL.VAT_ON_PURCHASES, totals.vatRecoverable ? taxTotal : 0),
      debit(GL.DELIVERY, totals.landedCostPolicy === "EXPENSE" ? shippingTotal : 0),
      credit(GL.AP_TRADE, grandTotal, { partyId: supplier.id }),
    ],
  });
  const item = addOpenItem(books, {
    partyId: supplier.id,
    side: "PAYABLE",
    documentId: `purchase-${number}`,
    documentNo: label,
    documentDate: day,
    dueDate,
    amount: grandTotal,
  });
  // Advances reduce `item.remaining` and the vouchers' unallocated amounts. They need no further
  // journal entry, since only payments that are already posted are used.
  settleWithAdvances(books, item);
  const invoice: PurchaseInvoice = {
    id: `purchase-${number}`,
    label,
    status: "POSTED",
    statusLabel: "ثبت‌شده",
    supplier: { id: supplier.id, displayName: supplier.displayName },
    effectiveDate: day,
    dueDate,
    supplierInvoiceNo: input.supplierInvoiceNo ?? null,
    description: input.description ?? null,
    lines: input.lines.map((line, index) => ({
      id: `purchase-${number}-${index + 1}`,
      productName: line.productName,
      quantity: line.quantity,
      unitCost: line.unitCost,
      lineTotal: Number(totals.lines[index].net),
    })),
    subtotal,
    discountTotal,
    taxTotal,
    shippingTotal,
    grandTotal,
    paidAmount: 0,
    remaining: grandTotal,
    journalEntry: { id: entry.id, number: entry.number },
    event: null,
  };
  books.purchases.push(invoice);
  return invoice;
}
