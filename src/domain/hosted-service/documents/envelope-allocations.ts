/*
 * Compares payment allocations with the invoices that they target inside one envelope. A first
 * pass collects the invoices by id, and a second goes through the payments in document order and
 * keeps a running total for each invoice in that invoice's currency. Party, direction and rate are
 * checked apart from the amount, so one allocation can get several issues. Allocations to other
 * targets, or to invoices outside the envelope, are passed over.
 */
import type { z } from "zod";
import type { Payment, PaymentAllocation } from "@/domain/documents/payment";
import type { SalesInvoice } from "@/domain/documents/sales-invoice";
import { contractIssue, rateRelates } from "@/domain/documents/wire";
import { type Amount, divRoundHalfUp } from "@/domain/money/amount";
import { isFixedPair } from "@/domain/money/rate";
import type { DeviceDocument } from "./device-document";

/** Checks payments that settle invoices in the same envelope, because the server does not have these invoices yet. */
export function checkEnvelopeAllocations(
  documents: readonly DeviceDocument[],
  context: z.RefinementCtx,
): void {
  // Filled before any payment is looked at, so a payment may stand before its invoice in the
  // envelope.
  const invoices = new Map<string, SalesInvoice>();
  for (const document of documents) {
    if (document.documentType === "SALES_INVOICE") invoices.set(document.id, document);
  }

  // Lives across payments, because two payments that fit alone can be too much together.
  const settled = new Map<string, Amount>();
  for (const [index, payment] of documents.entries()) {
    if (payment.documentType !== "PAYMENT") continue;
    for (const [place, allocation] of payment.allocations.entries()) {
      const invoice = allocation.targetType === "SALES_INVOICE" && invoices.get(allocation.targetId);
      if (!invoice) continue;
      const refuse = (message: string, ...field: "exchangeRate"[]) => {
        const path = ["documents", index, "allocations", place, ...field];
        contractIssue(context, "ENVELOPE_ALLOCATION", message, path);
      };
      // A refusal here does not stop the loop. The amount still counts towards the invoice's
      // total.
      checkAllocation(payment, allocation, invoice, refuse);

      const amount = amountInInvoice(payment, allocation, invoice);
      if (amount === null) continue;
      const total = (settled.get(invoice.id) ?? 0n) + amount;
      // Stored before the comparison, so once an invoice is overdrawn, further positive
      // allocations to it are refused as well.
      settled.set(invoice.id, total);
      if (total > invoice.totals.total) refuse("جمع تخصیص‌ها از مبلغ فاکتور بیشتر است.");
    }
  }
}

function checkAllocation(
  payment: Payment,
  { exchangeRate }: PaymentAllocation,
  invoice: SalesInvoice,
  refuse: (message: string, ...field: "exchangeRate"[]) => void,
): void {
  if (invoice.partyId !== payment.partyId) refuse("تخصیص به فاکتورِ شخص دیگر.");
  // Both sides are booleans: money in belongs to a sale, and money out to a return. Either mix
  // makes them differ.
  if ((payment.direction === "IN") !== (invoice.kind === "SALE")) {
    refuse("دریافت به فاکتور فروش و پرداخت به برگشت تخصیص می‌یابد.");
  }

  const [paid, invoiced] = [payment.currency, invoice.currency];
  if (paid === invoiced) {
    if (exchangeRate) refuse("تخصیص به فاکتور هم‌ارز نرخ ندارد.", "exchangeRate");
    return;
  }
  // A fixed pair must come without a rate, since `amountInInvoice` converts it by the fixed factor
  // and would ignore one. Other pairs need a rate that relates the two currencies.
  const isRateRight = isFixedPair(paid, invoiced)
    ? exchangeRate === null
    : exchangeRate !== null && rateRelates(exchangeRate, paid, invoiced);
  if (!isRateRight) {
    const message = "تخصیص به فاکتور با ارز دیگر نرخ میان دو ارز را لازم دارد (جز تومان و ریال).";
    refuse(message, "exchangeRate");
  }
}

/**
 * Returns the amount in the invoice's currency, or null if there is no fixed rate between the two currencies. Amounts
 * without a fixed rate are not checked against the invoice's total.
 */
function amountInInvoice(
  { currency }: Payment,
  { amount }: PaymentAllocation,
  invoice: SalesInvoice,
): Amount | null {
  if (currency === invoice.currency) return amount;
  if (!isFixedPair(currency, invoice.currency)) return null;
  // Toman to rials is exact. The other way can leave a fraction, which is rounded half up: 3275
  // rials become 328 toman.
  return currency === "TMN" ? amount * 10n : divRoundHalfUp(amount, 10n);
}
