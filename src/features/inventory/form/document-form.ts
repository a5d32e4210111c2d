import { createStore, type StoreApi } from "zustand/vanilla";
import { newStockDocumentId } from "@/domain/documents/stock-document-id";
import type { InventoryDocumentItem } from "@/domain/inventory/document-item";
import { type InventoryFormType, inventoryFormTypeOf } from "@/domain/inventory/form-types";
import type { InventoryDocumentDraft } from "./document-draft";

/** The record from which an edit begins. */
export type InventoryDocumentInitialData = {
  id: number;
  type: string;
  description: string;
  branchId: number | null;
  supplierPartyId: string | null;
  items: InventoryDocumentItem[];
  filled: object;
};

export type DocumentForm = StoreApi<InventoryDocumentDraft>;

/** Keeps the form's values outside React, so that saving uses the latest input, not that of the last render. */
export const createDocumentForm = (start: InventoryDocumentDraft): DocumentForm => createStore(() => start);

export const newDocument = (documentType: InventoryFormType = "GOODS_RECEIPT"): InventoryDocumentDraft => ({
  documentType,
  description: "",
  branchId: null,
  branchTouched: false,
  targetBranchId: null,
  stockIds: null,
  docDate: null,
  countStartedAt: null,
  supplierPartyId: null,
  legacySupplierNumber: null,
  items: [],
  filled: null,
});

export const documentToEdit = (initial: InventoryDocumentInitialData): InventoryDocumentDraft => ({
  ...newDocument(inventoryFormTypeOf(initial.type) ?? "GOODS_RECEIPT"),
  description: initial.description ?? "",
  branchId: Number.isFinite(initial.branchId) ? initial.branchId : null,
  supplierPartyId: initial.supplierPartyId || null,
  items: initial.items ?? [],
  filled: initial.filled,
});

/** Whether a new document contains input that the user would not want to lose. */
export function isNewDocumentChanged(document: InventoryDocumentDraft, initialType?: InventoryFormType) {
  const { targetBranchId, supplierPartyId, legacySupplierNumber } = document;
  return (
    document.description.trim() !== "" ||
    document.branchTouched ||
    [targetBranchId, supplierPartyId, legacySupplierNumber].some((one) => one !== null) ||
    document.items.length > 0 ||
    document.documentType !== (initialType ?? "GOODS_RECEIPT")
  );
}

export function isEditedDocumentChanged(
  document: InventoryDocumentDraft,
  initial: InventoryDocumentInitialData | undefined,
) {
  if (!initial) return false;
  const before = documentToEdit(initial);
  return (
    document.description.trim() !== before.description.trim() ||
    document.branchId !== before.branchId ||
    document.supplierPartyId !== before.supplierPartyId ||
    document.documentType !== before.documentType ||
    document.items.length !== before.items.length ||
    document.items.some((item, index) => isLineChanged(item, before.items[index]))
  );
}

const isLineChanged = (item: InventoryDocumentItem, before: InventoryDocumentItem) =>
  item.variantId !== before.variantId ||
  item.value.trim() !== before.value.trim() ||
  item.unitPrice.trim() !== before.unitPrice.trim();

/** Makes the next save create a new document, with a new id and date, instead of retrying the previous one. */
export const AS_NEW_DOCUMENT = { stockIds: null, docDate: null, countStartedAt: null } as const;

/**
 * Changes the type. If the document becomes a count or stops being one, also resets its ids and returns the old
 * document id, so that the caller can cancel a count that was started with that id. Otherwise returns null.
 */
export function chooseType(form: DocumentForm, documentType: InventoryFormType): string | null {
  const before = form.getState();
  const isCountChange = (before.documentType === "COUNT") !== (documentType === "COUNT");
  form.setState({
    documentType,
    targetBranchId: documentType === "TRANSFER" ? before.targetBranchId : null,
    items:
      documentType === "RECLASS"
        ? before.items
        : before.items.map((item) => (item.targetVariantId ? { ...item, targetVariantId: null } : item)),
    ...(isCountChange ? AS_NEW_DOCUMENT : {}),
  });
  return isCountChange ? (before.stockIds?.document ?? null) : null;
}

/**
 * Changes the branch. If the document is a count, also resets its ids, because the service would return the old
 * branch's count for the old document id. In that case, returns the old id, as `chooseType` does; otherwise null.
 */
export function chooseBranch(form: DocumentForm, branchId: number | null, isTouched: boolean): string | null {
  const before = form.getState();
  const isMoved = branchId !== before.branchId;
  const isCountMoved = isMoved && before.documentType === "COUNT";
  form.setState({
    branchId,
    branchTouched: before.branchTouched || isTouched,
    targetBranchId: before.targetBranchId === branchId ? null : before.targetBranchId,
    // Clear the stock that the lines show, because it is the previous branch's stock.
    items:
      isMoved && before.branchId !== null
        ? before.items.map((item) => ({ ...item, branchInventoryQuantity: null, hasStockThen: undefined }))
        : before.items,
    ...(isCountMoved ? AS_NEW_DOCUMENT : {}),
  });
  return isCountMoved ? (before.stockIds?.document ?? null) : null;
}

/** Gives the form a new document id, because the id of a count that was cancelled on the service cannot be reused. */
export function renewDocumentId(form: DocumentForm): string {
  const document = newStockDocumentId();
  form.setState(({ stockIds }) => ({ stockIds: { document, lines: stockIds?.lines ?? {} } }));
  return document;
}
