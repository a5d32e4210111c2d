/*
 * Describes a stock document and its lines as strict schemas and derives the decoded types from
 * them. Fields are checked one at a time here, and checkStockDocument then adds the rules that
 * link fields or lines.
 */
import { z } from "zod";
import { stockDocumentTypeSchema } from "@/domain/documents/enums";
import {
  businessDate,
  currencyCodeValue,
  exchangeRateValue,
  instant,
  intId,
  nonNegativeQuantity,
  opaqueRef,
  orNull,
  signedQuantity,
  text,
  unitCostText,
  uuidRef,
  uuidV7Id,
  whenValid,
} from "@/domain/documents/wire";
import { checkStockDocument } from "./stock-checks";

export const stockDocumentLineSchema = z.strictObject({
  id: uuidV7Id,
  lineNo: z.int().min(1),
  variantId: intId,
  /** Positive for incoming stock, negative for outgoing stock. */
  quantity: signedQuantity,
  unitCost: orNull(unitCostText),
  /** The quantity in stock according to the system when the count began. */
  snapshotQuantity: orNull(signedQuantity),
  countedQuantity: orNull(nonNegativeQuantity),
  lotId: orNull(uuidRef),
  targetVariantId: orNull(intId),
});

/**
 * One shape serves all document types, so fields that only some types use are nullable here, and
 * checkStockDocument decides when they must be filled. A document without lines is refused.
 */
const stockDocumentRecord = z.strictObject({
  documentType: z.literal("STOCK_DOCUMENT"),
  id: uuidV7Id,
  type: stockDocumentTypeSchema,
  branchId: intId,
  docDate: businessDate,
  occurredAt: orNull(instant),
  targetBranchId: orNull(intId),
  partyId: orNull(opaqueRef),
  snapshotAt: orNull(instant),
  reason: orNull(text(500)),
  /** The currency of the unit costs. */
  currency: orNull(currencyCodeValue),
  exchangeRate: orNull(exchangeRateValue),
  lines: z.array(stockDocumentLineSchema).min(1).max(1000),
});

/**
 * StockDocument is derived from the plain record, because this schema's callback already takes
 * that type as its parameter.
 */
export const stockDocumentSchema = stockDocumentRecord.superRefine(checkStockDocument, whenValid);

export type StockDocumentLine = z.output<typeof stockDocumentLineSchema>;
export type StockDocument = z.output<typeof stockDocumentRecord>;
