import { asRecord } from "@/core/errors";
import type { InventoryDocumentItem } from "@/domain/inventory/document-item";
import { type InventoryFormType, inventoryFormTypeOf } from "@/domain/inventory/form-types";
import type { StockFormIds } from "@/domain/inventory/stock-document";

/** The values of the form. They are also stored on the phone, as a draft. */
export type InventoryDocumentDraft = {
  documentType: InventoryFormType;
  description: string;
  branchId: number | null;
  /** Whether the user chose the branch. A branch that the form chose by itself does not count as a change. */
  branchTouched: boolean;
  targetBranchId: number | null;
  /** Created for the first attempt to save the document or start its count, and reused by retries. */
  stockIds: StockFormIds | null;
  docDate: string | null;
  countStartedAt: string | null;
  supplierPartyId: string | null;
  /** The supplier's number, from a draft of an older app version that did not store `supplierPartyId`. */
  legacySupplierNumber: number | null;
  items: InventoryDocumentItem[];
  /** The record's values when the edit started, to tell the user's changes from colleagues'. Null for new documents. */
  filled: object | null;
};

/** New documents of every type share one draft. */
export function inventoryDocumentDraftScope(
  mode: "create" | "edit",
  documentId: number | null | undefined,
): string | null {
  if (mode === "create") return "inventory-document:create";
  return documentId === null || documentId === undefined ? null : `inventory-document:edit:${documentId}`;
}

/** Returns a stored draft without its invalid values, or null if its document type is unknown. */
export function parseInventoryDocumentDraft(stored: unknown): InventoryDocumentDraft | null {
  const draft = asRecord(stored);
  const documentType = inventoryFormTypeOf(draft?.documentType);
  if (!draft || !documentType) return null;
  const supplierPartyId = textOrNull(draft.supplierPartyId) || null;
  const supplierNumber = numberOrNull(draft.legacySupplierNumber) ?? numberOrNull(draft.supplierId);
  return {
    documentType,
    description: textOrNull(draft.description) ?? "",
    branchId: numberOrNull(draft.branchId),
    branchTouched: draft.branchTouched === true,
    targetBranchId: idOrNull(draft.targetBranchId),
    stockIds: parseStockIds(draft.stockIds),
    docDate: isMatch(draft.docDate, /^[0-9]{4}-[0-9]{2}-[0-9]{2}$/),
    countStartedAt: Number.isNaN(Date.parse(String(draft.countStartedAt)))
      ? null
      : textOrNull(draft.countStartedAt),
    supplierPartyId,
    legacySupplierNumber: supplierPartyId ? null : idOrNull(supplierNumber),
    items: (Array.isArray(draft.items) ? draft.items : []).flatMap(
      (item) => parseItem(item, documentType === "COUNT") ?? [],
    ),
    filled: asRecord(draft.filled) ?? null,
  };
}

function parseItem(stored: unknown, isCounted: boolean): InventoryDocumentItem | null {
  const item = asRecord(stored);
  const variantId = numberOrNull(item?.variantId);
  if (!item || variantId === null) return null;
  const productId = numberOrNull(item.productId);
  return {
    variantId,
    ...(productId === null ? {} : { productId }),
    productName: textOrNull(item.productName) ?? "",
    variantTitle: textOrNull(item.variantTitle) ?? "",
    sku: textOrNull(item.sku),
    barcode: textOrNull(item.barcode),
    imageUrl: textOrNull(item.imageUrl),
    branchInventoryQuantity: numberOrNull(item.branchInventoryQuantity),
    currencyCode: textOrNull(item.currencyCode),
    value: textOrNull(item.value) ?? "",
    unitPrice: textOrNull(item.unitPrice) ?? "",
    targetVariantId: idOrNull(item.targetVariantId),
    // If `hasStockThen` were undefined, the app would read the current stock, which may have changed since the quantity
    // was entered.
    ...(isCounted ? { hasStockThen: item.hasStockThen === true } : {}),
  };
}

function parseStockIds(stored: unknown): StockFormIds | null {
  const ids = asRecord(stored);
  const document = textOrNull(ids?.document);
  if (!document) return null;
  const lines = Object.entries(asRecord(ids?.lines) ?? {}).filter(
    (entry): entry is [string, string] => typeof entry[1] === "string" && entry[1] !== "",
  );
  return { document, lines: Object.fromEntries(lines) };
}

const textOrNull = (value: unknown): string | null => (typeof value === "string" ? value : null);
const numberOrNull = (value: unknown): number | null =>
  typeof value === "number" && Number.isFinite(value) ? value : null;
const idOrNull = (value: unknown): number | null =>
  Number.isInteger(value) && Number(value) > 0 ? Number(value) : null;
const isMatch = (value: unknown, pattern: RegExp): string | null =>
  typeof value === "string" && pattern.test(value) ? value : null;
