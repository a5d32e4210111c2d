import type { PurchaseInvoice } from "@/domain/accounting/document-records";
import type { IsoDay } from "@/domain/dates/jalali";
import { addOpenItem, type Books, credit, debit, post } from "./books";
import { GL } from "./chart";
import type { Partner } from "./partners";

export interface PurchaseInput {
  supplier: Partner;
  lines: { productName: string; quantity: number; unitCost: number; taxRate?: number }[];
  discountTotal?: number;
  shippingTotal?: number;
  supplierInvoiceNo?: string;
  description?: string;
  day: IsoDay;
  dueDate: IsoDay;
}

/** Records a purchase; it is owed to the supplier until it is paid. */
export function recordPurchase(books: Books, input: PurchaseInput): PurchaseInvoice {
  const { supplier, discountTotal = 0, shippingTotal = 0, day, dueDate } = input;
  const number = books.purchases.length + 1;
  const totalOf = ({ quantity, unitCost }: PurchaseInput["lines"][number]) => Math.round(quantity * unitCost);
  const subtotal = input.lines.reduce((sum, line) => sum + totalOf(line), 0);
  const taxTotal = input.lines.reduce(
    (sum, line) => sum + Math.round((totalOf(line) * (line.taxRate ?? 0)) / 100),
    0,
  );
  const goods = subtotal - discountTotal + shippingTotal;
  const grandTotal = goods + taxTotal;
  const label = `فاکتور خرید ${number.toLocaleString("fa-IR")}`;
  const entry = post(books, {
    effectiveDate: day,
    description: `${label}، ${supplier.displayName}`,
    sourceType: "PurchaseInvoice",
    sourceId: `purchase-${number}`,
    origin: "PURCHASE_INVOICE",
    lines: [
      debit(GL.INVENTORY, goods),
      debit(GL.VAT_ON_PURCHASES, taxTotal),
      credit(GL.AP_TRADE, grandTotal, { partyId: supplier.id }),
    ],
  });
  addOpenItem(books, {
    partyId: supplier.id,
    side: "PAYABLE",
    documentId: `purchase-${number}`,
    documentNo: label,
    documentDate: day,
    dueDate,
    amount: grandTotal,
  });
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
      lineTotal: totalOf(line),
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
