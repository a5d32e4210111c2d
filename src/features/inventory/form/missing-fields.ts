import type { InventoryDocumentDraft } from "./document-draft";
import type { useDocumentBranch } from "./use-document-branch";

/** What the document cannot be recorded without, and what to tell the user at the field. */
export function missingFields(
  { documentType, targetBranchId, supplierPartyId, description }: InventoryDocumentDraft,
  { validBranchId, problem }: ReturnType<typeof useDocumentBranch>,
) {
  const isAdjustment = documentType === "ADJUSTMENT_IN" || documentType === "ADJUSTMENT_OUT";
  return {
    branch: validBranchId === null && problem,
    target: documentType === "TRANSFER" && targetBranchId === null && "شعبهٔ مقصد را انتخاب کنید",
    supplier: documentType === "GOODS_RECEIPT" && !supplierPartyId && "تامین‌کننده را انتخاب کنید",
    reason: isAdjustment && !description.trim() && "دلیل تغییر موجودی را بنویسید",
  };
}
