/*
 * Shows purchase invoices and records new ones, with or without receiving the goods at once. Both
 * recording routes share `record`, which validates the body, works out the total, and then hands
 * the booking to `recordOnce` and `recordOrHold`.
 */
import type { PurchaseInvoice } from "@/domain/accounting/document-records";
import { addDays } from "@/domain/dates/jalali";
import { type Ctx, can, type Feature } from "../context";
import { moveStock, titleOf } from "../inventory/stock";
import { type Body, bodyOf, invalid, notFound, ok, textOf } from "../reply";
import { remainingOf } from "./books";
import { recordPurchase, totalsOfPurchase } from "./record-purchase";
import { booksOf } from "./records";
import { dayOf, partnerOf, recordOnce, recordOrHold } from "./replies";

const DAYS_TO_PAY = 30;

function showPurchase(c: Ctx, invoice: PurchaseInvoice): PurchaseInvoice {
  const remaining = remainingOf(booksOf(c.var), invoice.id);
  // The paid amount is derived: a total of 900 with 300 remaining gives 600.
  return { ...invoice, remaining, paidAmount: Number(invoice.grandTotal) - remaining };
}

/**
 * Text that is not a number becomes NaN here, except for the tax rate, which falls back to 0.
 */
const readLine = (line: Body) => ({
  variantId: Number(line.variantId),
  quantity: Number(line.quantity),
  unitCost: Number(line.unitCost),
  taxRate: Number(line.taxRate) || 0,
});

async function record(c: Ctx, receivesNow: boolean) {
  const body = await bodyOf(c);
  const supplier = partnerOf(c, body.supplierPartyId);
  const lines = (Array.isArray(body.lines) ? body.lines : []).map(readLine);
  if (!supplier) return invalid(c, "تأمین‌کننده را انتخاب کنید");
  // NaN fails both comparisons, so unreadable quantities and costs are refused here too. A cost of
  // 0 is accepted.
  if (lines.length === 0 || !lines.every(({ quantity, unitCost }) => quantity > 0 && unitCost >= 0)) {
    return invalid(c, "تعداد و قیمت خرید هر کالا را وارد کنید");
  }
  const day = dayOf(body);
  // The invoice lines carry a product name in place of the variant's id, so the stock step below
  // uses `lines`. VAT counts as recoverable unless the body says false explicitly.
  const purchase = {
    lines: lines.map(({ variantId, ...line }) => ({ ...line, productName: titleOf(c.var, variantId) })),
    discountTotal: Number(body.discountTotal) || 0,
    shippingTotal: Number(body.shippingTotal) || 0,
    landedCostPolicy: body.landedCostPolicy === "EXPENSE" ? ("EXPENSE" as const) : undefined,
    vatRecoverable: body.vatRecoverable !== false,
    supplierInvoiceNo: textOf(body.supplierInvoiceNo) || undefined,
    description: textOf(body.description) || undefined,
  };
  // Needed before anything is booked, because the summary and the operation passed to
  // `recordOrHold` state the amount.
  const amount = Number(totalsOfPurchase(purchase).grandTotal);
  const operation = {
    kindLabel: "فاکتور خرید",
    operation: "purchase.post",
    summary: `خرید ${amount.toLocaleString("fa-IR")} تومان از ${supplier.displayName}`,
    amount,
    financialAccountIds: [],
  };
  // A function, so that nothing reaches the books until `recordOrHold` calls it.
  const book = () => ({
    invoice: recordPurchase(booksOf(c.var), {
      ...purchase,
      supplier,
      day,
      dueDate: addDays(day, DAYS_TO_PAY),
    }),
  });
  return recordOnce(c, body, "", () => {
    // Goods that have already arrived go into stock even if the invoice still needs a manager's approval.
    for (const { variantId, quantity } of receivesNow ? lines : []) {
      moveStock(c.var, variantId, Number(body.branchId), quantity);
    }
    return recordOrHold(c, operation, book, ({ invoice }) => ({ documentId: invoice.id }));
  });
}

export const purchases: Feature = (app) => {
  app.get("/v0/purchases/:id", can("expenses.view", "inventory.documents"), (c) => {
    const invoice = booksOf(c.var).purchases.find((one) => one.id === c.req.param("id"));
    return invoice ? ok(c, { invoice: showPurchase(c, invoice) }) : notFound(c, "فاکتور خرید");
  });

  app.post("/v0/purchases/record", can("expenses.record", "inventory.documents"), (c) => record(c, false));
  app.post("/v0/purchases/record-with-receipt", can("inventory.documents"), (c) => record(c, true));
};
