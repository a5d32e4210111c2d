import { useEffect } from "react";
import { useStore } from "zustand";
import { isOperationalBranchIdValid } from "@/records/branches/operational-branch";
import { useOperationalBranch } from "@/records/branches/use-operational-branch";
import { Toast } from "@/ui/toast";
import { chooseBranch, type DocumentForm } from "./document-form";

/**
 * Returns the branch whose stock the document changes, and selects it if the shop has only one. If the branch of a
 * saved document or draft no longer exists, the user has to replace it.
 */
export function useDocumentBranch(form: DocumentForm, isHydrated: boolean, recordedId: number | null) {
  const { branches, state, retryBranches, branchId: onlyBranchId } = useOperationalBranch(null);
  const branchId = useStore(form, (document) => document.branchId);

  useEffect(() => {
    if (isHydrated && branchId === null && onlyBranchId !== null) chooseBranch(form, onlyBranchId, false);
  }, [form, isHydrated, branchId, onlyBranchId]);

  const isValid = isOperationalBranchIdValid(branches, branchId);
  const isRecordedGone = state === "ready" && recordedId !== null && recordedId === branchId && !isValid;
  const problem =
    state === "empty"
      ? "ابتدا یک شعبه ایجاد کنید"
      : state === "error"
        ? "دریافت شعبه‌ها ناموفق بود"
        : isRecordedGone
          ? "شعبه ثبت‌شده دیگر در دسترس نیست؛ شعبه معتبر را انتخاب کنید"
          : "شعبه سند را انتخاب کنید";
  return {
    branches,
    state,
    retryBranches,
    validBranchId: isValid ? branchId : null,
    isRecordedGone,
    /** Returns the branch id. Without a valid branch, tells the user what is wrong, and returns null. */
    require() {
      if (isValid) return branchId;
      Toast.show({ type: "error", text1: "شعبه مشخص نیست", text2: problem });
      return null;
    },
  };
}
