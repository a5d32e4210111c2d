import { asRecord } from "@/core/errors";
import { id, orNull } from "@/core/http/shape";
import { INVOICE_ADJUSTMENT_DIRECTIONS } from "@/domain/orders/invoice-adjustments";
import { numberOf, recordsOf } from "@/features/orders/sent-record";
import type { CompletedSale } from "./sale";

export type ReceiptAdjustment = NonNullable<CompletedSale["adjustments"]>[number];

/** Reads a newly recorded order. Never throws, even if fields are missing, because the sale is recorded anyway. */
export function readRecordedOrder(recorded: unknown) {
  const order = asRecord(recorded) ?? {};
  const { adjustments } = order;
  return {
    orderId: numberOf(order.id) || null,
    total: numberOf(order.total),
    isPaidInFull: order.paymentStatus === "PAID",
    salesInvoiceId: orNull(id)(order.salesInvoiceId),
    adjustments: Array.isArray(adjustments) ? recordsOf(adjustments).flatMap(readAdjustment) : null,
  };
}

function readAdjustment(row: Record<string, unknown>): ReceiptAdjustment[] {
  const direction = INVOICE_ADJUSTMENT_DIRECTIONS.find((known) => known === row.direction);
  const amount = numberOf(row.amount) ?? 0;
  return typeof row.name === "string" && direction && amount > 0
    ? [{ name: row.name, direction, amount }]
    : [];
}
