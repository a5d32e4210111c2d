/*
 * Runs one save from the button press to leaving the form. It first needs a valid branch, then
 * takes one of two paths: goods receipts go through `onSave`, and all other types are issued as
 * stock documents or counts. Both paths clear the draft only after the request has succeeded, and
 * then call `finish`. Errors from either path end in one handler, which decides what the user is
 * told.
 */
import { type Href, useRouter } from "expo-router";
import { useState } from "react";
import { Keyboard } from "react-native";
import { isInDoubt } from "@/core/http/reply";
import { logError } from "@/core/log";
import type { FormExit } from "@/ui/form/use-form-exit";
import { useScreenSubmit } from "@/ui/form/use-screen-submit";
import { Toast } from "@/ui/toast";
import type { InventoryDocumentInput } from "../older/records";
import { useIssueStockCount, useIssueStockDocument } from "../stock/api";
import { useStockConflict } from "./conflict-dialog";
import type { DocumentForm } from "./document-form";
import {
  CountGivenUpError,
  IncompleteDocumentError,
  receiptOf,
  submitStockDocument,
} from "./submit-document";
import type { useCountStart } from "./use-count-start";
import { useCountStock } from "./use-count-stock";
import type { useDocumentBranch } from "./use-document-branch";
import type { useDocumentForm } from "./use-document-form";
import { useLegacySupplier } from "./use-legacy-supplier";

const LEAVE_AFTER_MS = 240;
const RECEIPTS: Href = "/(tabs)/manage?type=inventory-documents&documentView=legacy";

/** `filled` is the receipt that an edit started from, or null for a new receipt. */
export type SaveReceipt = (receipt: InventoryDocumentInput, filled: object | null) => Promise<unknown>;

type DocumentSaveOptions = {
  form: DocumentForm;
  draft: ReturnType<typeof useDocumentForm>["draft"];
  branch: ReturnType<typeof useDocumentBranch>;
  countStart: ReturnType<typeof useCountStart>;
  finish: FormExit["finish"];
  onSave: SaveReceipt;
  onCountGivenUp: () => void;
};

/**
 * Returns `save`, which saves the document as a goods receipt, a count or another stock document, and then leaves the
 * form. If saving fails, the form and its draft stay. After a lost reply, `mayBeRecorded` is true.
 */
export function useDocumentSave({
  form,
  draft,
  branch,
  countStart,
  finish,
  onSave,
  onCountGivenUp,
}: DocumentSaveOptions) {
  const router = useRouter();
  const findSupplier = useLegacySupplier(form);
  const countStock = useCountStock(form);
  const issueDocument = useIssueStockDocument();
  const issueCount = useIssueStockCount();
  const conflict = useStockConflict();
  // Never set back to false here, because a later failed attempt does not show that the earlier
  // one was not recorded.
  const [mayBeRecorded, setMayBeRecorded] = useState(false);

  const issueStock = async () => {
    // A count start that is still running may yet change the document id, start time and
    // description that the submission reads.
    await countStart.settled();
    // For types other than a count there are no counted lines, so this is true at once. When it is
    // false, the user has already been asked to recheck.
    if (!(await countStock.isReady())) return;
    const { document } = await submitStockDocument({
      form,
      writeNow: draft.writeNow,
      issueDocument: issueDocument.mutateAsync,
      issueCount: issueCount.mutateAsync,
    });
    // If the request throws, this is skipped, so the stored ids survive and a retry is recognized
    // as the same document.
    await draft.clear();
    finish(() => router.replace(`/inventory-document/stock/${document.id}`));
  };

  const saveReceipt = async (branchId: number) => {
    const { supplierPartyId, legacySupplierNumber } = form.getState();
    if (!supplierPartyId) {
      // Not awaited: this attempt ends with the message, and a supplier found later is used by the
      // next save.
      void findSupplier();
      Toast.show({
        type: "error",
        text1: "تامین‌کننده مشخص نیست",
        text2: legacySupplierNumber
          ? "تامین‌کننده پیش‌نویس هنوز بارگذاری نشده است؛ اتصال را بررسی کنید یا تامین‌کننده را انتخاب کنید"
          : "انتخاب تامین‌کننده برای ورود کالا الزامی است",
      });
      return;
    }
    const { filled } = form.getState();
    await onSave(receiptOf(form.getState(), { branchId, supplierPartyId }), filled);
    await draft.clear();
    // Waits briefly between clearing the draft and leaving the form.
    await new Promise((done) => setTimeout(done, LEAVE_AFTER_MS));
    // Show a new receipt in the list, where the user can open and confirm it. Only then are its items in stock.
    finish(filled ? undefined : () => router.dismissTo(RECEIPTS));
  };

  const { submit, isSubmitting } = useScreenSubmit(async () => {
    Keyboard.dismiss();
    const branchId = branch.require();
    // `require` has already told the user what is wrong with the branch.
    if (branchId === null) return;
    const isReceipt = form.getState().documentType === "GOODS_RECEIPT";
    try {
      await (isReceipt ? saveReceipt(branchId) : issueStock());
    } catch (error) {
      // Thrown while the document is being built, before its issue request, so there is no
      // conflict to check and nothing to log.
      if (error instanceof IncompleteDocumentError) {
        Toast.show({ type: "error", text1: "سند کامل نیست", text2: error.message });
        return;
      }
      if (isInDoubt(error)) setMayBeRecorded(true);
      if (error instanceof CountGivenUpError) onCountGivenUp();
      // Reads the id now rather than before the save, because a cancelled count may have been
      // given a new one during the request. It is undefined if no ids were taken.
      await conflict.check(error, form.getState().stockIds?.document);
      const what = isReceipt ? "save document" : "issue stock document";
      logError(`[InventoryDocumentForm] Failed to ${what}:`, error);
    }
  });

  return { save: submit, isSubmitting, mayBeRecorded, conflict };
}
