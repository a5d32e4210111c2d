/*
 * Turns an exchange into the return and payment documents that are sent to the service, and
 * converts amounts to minor units. The caller passes the same group id and issue date to both
 * builders, and builds the return first because a refund points at its id. Each build draws new
 * ids, and the payment also reads the clock, so a retry has to resend the earlier documents
 * instead of building them again.
 */
import { z } from "zod";
import type { PaymentLine, paymentSchema } from "@/domain/documents/payment";
import { type SalesInvoiceWire, salesInvoiceSchema } from "@/domain/documents/sales-invoice";
import { prorateSalesReturn } from "@/domain/documents/sales-return";
import { newStockDocumentId } from "@/domain/documents/stock-document-id";
import { majorToMinor } from "@/domain/money/currency";
import type { SaleExchange } from "../sale";

export type PaymentDocument = z.input<typeof paymentSchema>;

export type ExchangePaymentRow = {
  method: Extract<PaymentLine["method"], "CASH" | "BANK_TRANSFER" | "CARD_TERMINAL">;
  moneyAccountId: string;
  /** In minor units. */
  amount: bigint;
  /**
   * Trimmed and cut to 128 characters when the document is built; a blank one becomes null.
   */
  reference: string | null;
};

/**
 * Maps the type of a payment method to the method of a payment line. A type without an entry is
 * not accepted in an exchange.
 */
const LINE_METHODS: Record<string, ExchangePaymentRow["method"]> = {
  CASH: "CASH",
  BANK_TRANSFER: "BANK_TRANSFER",
  POS_TERMINAL: "CARD_TERMINAL",
};

/** Returns null for a method that cannot be used in an exchange, such as a payment gateway or the customer's credit. */
export const paymentLineMethodOf = (type: string): ExchangePaymentRow["method"] | null =>
  LINE_METHODS[type] ?? null;

export const toMinor = (amount: number, precision: number): bigint =>
  majorToMinor(String(amount), precision, { round: true });

export const PLAN_FAILED = "محاسبهٔ تعویض ممکن نشد.";

/**
 * Rounds to three decimals to drop floating-point noise: 0.1 + 0.2 becomes "0.3", and 2 stays "2".
 */
const quantityText = (quantity: number) => String(Number(quantity.toFixed(3)));

/** Builds the return document for some lines of an issued invoice. */
export function buildExchangeReturn(request: {
  origin: SalesInvoiceWire;
  lines: SaleExchange["lines"];
  exchangeGroupId: string;
  issueDate: string;
}): SalesInvoiceWire {
  const { origin, lines, exchangeGroupId, issueDate } = request;
  const { data: invoice } = z.safeDecode(salesInvoiceSchema, origin);
  if (!invoice) throw new Error(PLAN_FAILED);
  // Keyed by line id, because the same variant may stand on several lines of an invoice.
  const sold = new Map(invoice.lines.map((line) => [line.id, line]));
  return prorateSalesReturn(invoice, {
    id: newStockDocumentId(),
    channel: "MOBILE",
    issueDate,
    exchangeGroupId,
    lines: lines.map(({ lineId, variantId, quantity, returnedBefore }) => {
      const line = sold.get(lineId);
      if (!line) throw new Error("ردیف برگشتی در فاکتور پیدا نشد؛ صفحه را تازه کنید.");
      // The return takes the product from the invoice line, so a mismatch would return something
      // other than what the user chose.
      if (line.variantId !== variantId)
        throw new Error("کالای ردیف برگشتی با فاکتور نمی‌خواند؛ صفحه را تازه کنید.");
      return {
        id: newStockDocumentId(),
        originLineId: line.id,
        quantity: quantityText(quantity),
        returnedQuantityBefore: quantityText(returnedBefore),
        stockDisposition: line.variantId === null ? "NONE" : "RESTOCK",
      };
    }),
  });
}

/** Builds the payment document, or returns null if no money changes hands. */
export function buildExchangePayment(request: {
  direction: "IN" | "OUT";
  /** Id of the invoice that the payment settles: the new sale for money in, the return for money out. */
  target: string;
  branchId: number;
  partyId: string;
  currency: string;
  exchangeGroupId: string;
  issueDate: string;
  rows: readonly ExchangePaymentRow[];
}): PaymentDocument | null {
  const { direction, target, issueDate, branchId, partyId, currency, exchangeGroupId } = request;
  // Rows without an amount are dropped first, so the line numbers below have no gaps.
  const rows = request.rows.filter(({ amount }) => amount > 0n);
  if (rows.length === 0) return null;
  // Serves as both the total and the allocated amount, so the two cannot differ. It is text
  // because JSON cannot hold a bigint.
  const total = String(rows.reduce((sum, { amount }) => sum + amount, 0n));
  return {
    documentType: "PAYMENT",
    id: newStockDocumentId(),
    direction,
    purpose: direction === "IN" ? "SETTLEMENT" : "REFUND",
    branchId,
    partyId,
    exchangeGroupId,
    currency,
    paymentDate: issueDate,
    occurredAt: new Date().toISOString(),
    total,
    lines: rows.map(({ method, moneyAccountId, amount, reference }, index) => ({
      id: newStockDocumentId(),
      lineNo: index + 1,
      method,
      moneyAccountId,
      amount: String(amount),
      reference: reference?.trim().slice(0, 128).trimEnd() || null,
    })),
    allocations: [{ targetType: "SALES_INVOICE", targetId: target, amount: total }],
  };
}
