import { attentionItemRecordSchema } from "./attention";
import { deviceDocumentSchema, documentCancelSchema } from "./device-document";
import {
  deviceDocumentResultSchema,
  deviceEnvelopeResultSchema,
  deviceEnvelopeSchema,
  deviceSubmissionRecordSchema,
} from "./device-envelope";
import { paymentSchema } from "./payment";
import { salesInvoiceSchema } from "./sales-invoice";
import { salesOrderSchema } from "./sales-order";
import { shiftCloseSchema, shiftOpenSchema } from "./shift";
import { stockDocumentSchema } from "./stock";
import { cashTransferSchema } from "./transfer";
import * as wire from "./wire";

/** The field rules and the documents built of them, under one name for the entry point. */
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
