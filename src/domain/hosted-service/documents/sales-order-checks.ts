/*
 * Checks the rules of an order that involve more than one field, then hands its amounts to the
 * pricing checks for invoices. The checks do not stop at the first problem, so one order can get
 * several issues. Dates and buyer are reported as `SALES_ORDER_FIELDS`, and payment terms as
 * `SALES_SETTLEMENT_TERMS`.
 */
import type { z } from "zod";
import type { SalesInvoice } from "@/domain/documents/sales-invoice";
import { checkSalesPricing } from "@/domain/documents/sales-pricing-checks";
import { contractIssue } from "@/domain/documents/wire";
import type { SalesOrder } from "./sales-order";

export function checkSalesOrder(order: SalesOrder, context: z.RefinementCtx): void {
  const { kind, orderDate, validUntil, depositDueDate, requestedTerms } = order;
  const refuseField = (field: keyof SalesOrder, message: string) =>
    contractIssue(context, "SALES_ORDER_FIELDS", message, [field]);
  const refuseTerms = (field: keyof SalesOrder, message: string) =>
    contractIssue(context, "SALES_SETTLEMENT_TERMS", message, [field]);

  if (kind === "ORDER" && validUntil !== null) {
    refuseField("validUntil", "فقط پیش‌فاکتور تاریخ اعتبار دارد.");
  }
  if (kind === "QUOTE" && depositDueDate !== null) {
    refuseField("depositDueDate", "پیش‌فاکتور موعد بیعانه ندارد.");
  }
  // The same day is allowed. This test does not look at `kind`, so an order with an earlier end
  // date gets two issues on `validUntil`.
  if (validUntil !== null && validUntil < orderDate) {
    refuseField("validUntil", "تاریخ اعتبار پیش‌فاکتور پیش از تاریخ آن است.");
  }
  if (depositDueDate !== null && depositDueDate < orderDate) {
    refuseField("depositDueDate", "موعد تسویهٔ بیعانه پیش از تاریخ سفارش است.");
  }
  // One of the two is enough, and having both is not refused.
  if (order.partyId === null && order.buyer === null) {
    refuseField("partyId", "سفارش باید مشتری یا مشخصات خریدار داشته باشد.");
  }
  // Works in one direction only: a request for installments without `installmentTermsId` passes
  // here.
  if (order.installmentTermsId !== null && requestedTerms !== "INSTALLMENT") {
    refuseTerms("installmentTermsId", "شرایط اقساط فقط با درخواست فروش اقساطی می‌آید.");
  }
  // A quote is refused whatever its terms. An order may combine payment at the door with cash or
  // credit.
  if (order.cashOnDelivery && (kind === "QUOTE" || requestedTerms === "INSTALLMENT")) {
    refuseTerms("cashOnDelivery", "پرداخت در محل فقط برای سفارش غیر اقساطی است.");
  }
  // Runs even after refusals above. The invoice shape keeps the names `lines` and `totals`, so
  // issue paths such as `totals.total` also fit the order. Its settlement terms are always `CASH`,
  // so the requested terms do not reach the pricing checks.
  checkSalesPricing(invoiceShapeOfOrder(order), context);
}

/** Returns the order as a sales invoice, so that both can use the same pricing checks. */
export const invoiceShapeOfOrder = (order: SalesOrder): SalesInvoice => ({
  documentType: "SALES_INVOICE",
  id: order.id,
  kind: "SALE",
  branchId: order.branchId,
  channel: order.channel,
  deviceNumber: null,
  partyId: order.partyId ?? "order",
  salesOrderId: null,
  originInvoiceId: null,
  exchangeGroupId: null,
  issueDate: order.orderDate,
  occurredAt: null,
  tillId: null,
  shiftId: null,
  cashierId: null,
  settlementTerms: "CASH",
  dueDate: null,
  currency: order.currency,
  exchangeRate: order.exchangeRate,
  priceRates: order.priceRates,
  taxPricing: order.taxPricing,
  pricingEngineVersion: order.pricingEngineVersion,
  pricing: order.pricing,
  lines: order.lines.map((line) => ({
    ...line,
    originLineId: null,
    returnedQuantityBefore: null,
    stockDisposition: null,
  })),
  totals: order.totals,
});
