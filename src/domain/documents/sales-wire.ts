import { attentionItemRecordSchema } from "./attention";
import { paymentSchema } from "./payment";
import { shiftCloseSchema, shiftOpenSchema } from "./shift";
import { stockDocumentSchema } from "./stock";
import { cashTransferSchema } from "./transfer";
import * as wire from "./wire";

/** The field rules and the documents built of them, under one name for the entry point. */
export const salesWire = {
  ...wire,
  attentionItemRecordSchema,
  cashTransferSchema,
  paymentSchema,
  shiftCloseSchema,
  shiftOpenSchema,
  stockDocumentSchema,
};
