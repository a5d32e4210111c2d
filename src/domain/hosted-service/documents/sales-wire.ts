import { attentionItemRecordSchema } from "@/domain/documents/attention";
import { paymentSchema } from "@/domain/documents/payment";
import { salesInvoiceSchema } from "@/domain/documents/sales-invoice";
import * as wire from "@/domain/documents/wire";
import { deviceDocumentSchema, documentCancelSchema } from "./device-document";
import {
  deviceDocumentResultSchema,
  deviceEnvelopeResultSchema,
  deviceEnvelopeSchema,
  deviceSubmissionRecordSchema,
} from "./device-envelope";
import { salesOrderSchema } from "./sales-order";
import { shiftCloseSchema, shiftOpenSchema } from "./shift";
import { stockDocumentSchema } from "./stock";
import { cashTransferSchema } from "./transfer";

/** The schemas of the documents and of their fields, which `domain/index.ts` exports under this one name. */
export const salesWire = {
  ...wire,
  attentionItemRecordSchema,
  cashTransferSchema,
  deviceDocumentResultSchema,
  deviceDocumentSchema,
  deviceEnvelopeResultSchema,
  deviceEnvelopeSchema,
  deviceSubmissionRecordSchema,
  documentCancelSchema,
  paymentSchema,
  salesInvoiceSchema,
  salesOrderSchema,
  shiftCloseSchema,
  shiftOpenSchema,
  stockDocumentSchema,
};
