/*
 * Records a supplier's invoice, with or without receiving the goods in the same request. The input
 * is copied field by field into the body, so extra properties on it or on its lines are not sent.
 * The reply then goes through `toRecordResult`.
 */
import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { record } from "@/core/http/shape";
import type { PurchaseInvoice } from "@/domain/accounting/document-records";
import { toRecordResult } from "../record-result";

export type PurchaseInput = {
  supplierPartyId: string;
  branchId: number;
  lines: { variantId: number; quantity: number; unitCost: number; taxRate?: number }[];
  discountTotal?: number;
  shippingTotal?: number;
  landedCostPolicy?: string;
  vatRecoverable?: boolean;
  supplierInvoiceNo?: string;
  description?: string;
  effectiveDate?: string;
  /** Whether the products have already arrived. If so, recording the purchase also adds them to the stock. */
  receiveNow?: boolean;
};

export async function recordPurchase(input: PurchaseInput, idempotencyKey: string) {
  // An absent `receiveNow` counts as false, so the stock is changed only on request.
  const path = input.receiveNow ? "record-with-receipt" : "record";
  // `|| undefined` also drops zeros: a `taxRate` or `discountTotal` of 0 is left out of the body,
  // just like an empty text. `vatRecoverable` is sent only if it is false; true and undefined both
  // leave the choice to the server.
  const result = await api.v0.purchases[path].post({
    supplierPartyId: input.supplierPartyId,
    branchId: input.branchId,
    lines: input.lines.map(({ variantId, quantity, unitCost, taxRate }) => ({
      variantId,
      quantity,
      unitCost,
      taxRate: taxRate || undefined,
    })),
    discountTotal: input.discountTotal || undefined,
    shippingTotal: input.shippingTotal || undefined,
    landedCostPolicy: input.landedCostPolicy || undefined,
    vatRecoverable: input.vatRecoverable === false ? false : undefined,
    supplierInvoiceNo: input.supplierInvoiceNo || undefined,
    description: input.description || undefined,
    effectiveDate: input.effectiveDate || undefined,
    idempotencyKey,
  });
  const { payload, message } = readReply(
    result,
    "ثبت فاکتور خرید انجام نشد",
    record<Record<string, unknown>>(),
  );
  return toRecordResult<PurchaseInvoice>(payload, message, "invoice");
}
