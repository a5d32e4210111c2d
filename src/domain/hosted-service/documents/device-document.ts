/*
 * Defines the union of documents that a device can send, and reads from any of them the type and
 * the date it is filed under. The schema selects the member by `documentType`, and the two
 * functions switch on the same field. That lets TypeScript narrow each case to the fields its
 * document has.
 */
import { z } from "zod";
import type { BUSINESS_DOCUMENT_TYPES } from "@/domain/documents/enums";
import { paymentSchema } from "@/domain/documents/payment";
import { salesInvoiceSchema } from "@/domain/documents/sales-invoice";
import { businessDate, instant, intId, orNull, text, uuidRef, uuidV7Id } from "@/domain/documents/wire";
import { shiftCloseSchema, shiftOpenSchema } from "./shift";
import { stockDocumentSchema } from "./stock";
import { cashTransferSchema } from "./transfer";

export const DOCUMENT_CANCEL_TARGETS = ["SALES_INVOICE", "PAYMENT"] as const;

/** Cancels an earlier sales invoice or payment of the till. */
export const documentCancelSchema = z.strictObject({
  documentType: z.literal("CANCEL"),
  id: uuidV7Id,
  targetType: z.enum(DOCUMENT_CANCEL_TARGETS),
  targetId: uuidRef,
  branchId: intId,
  tillId: intId,
  shiftId: orNull(uuidRef),
  cashierId: intId,
  businessDate,
  occurredAt: orNull(instant),
  reason: text(500),
});

export const deviceDocumentSchema = z.discriminatedUnion("documentType", [
  salesInvoiceSchema,
  paymentSchema,
  stockDocumentSchema,
  shiftOpenSchema,
  shiftCloseSchema,
  cashTransferSchema,
  documentCancelSchema,
]);

export type DocumentCancel = z.output<typeof documentCancelSchema>;
export type DeviceDocument = z.output<typeof deviceDocumentSchema>;

/** The business document type that a device document is filed under. */
export function deviceDocumentType(document: DeviceDocument): (typeof BUSINESS_DOCUMENT_TYPES)[number] {
  switch (document.documentType) {
    case "CANCEL":
      // A cancellation has no type of its own here: one that targets a payment is filed under
      // "PAYMENT".
      return document.targetType;
    case "SHIFT_OPEN":
    case "SHIFT_CLOSE":
      return "SHIFT";
    // The other literals must already be business document types, or this return would not
    // compile.
    default:
      return document.documentType;
  }
}

export function deviceDocumentDate(document: DeviceDocument): string {
  switch (document.documentType) {
    case "SALES_INVOICE":
      return document.issueDate;
    case "PAYMENT":
      return document.paymentDate;
    case "STOCK_DOCUMENT":
      return document.docDate;
    case "TRANSFER":
      return document.transferDate;
    // Shifts and cancellations arrive here. A new kind of document without `businessDate` would
    // fail to compile until it gets its own case.
    default:
      return document.businessDate;
  }
}
