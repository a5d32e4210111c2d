import { getUserFacingErrorMessage } from "@/core/errors";
import { isForbidden, NO_ACCESS_MESSAGE } from "@/core/http/reply";
import { haptic } from "@/ui/haptic";
import { Toast } from "@/ui/toast";
import { serverMessage } from "../core/record-outcome";
import type { FinanceRecordResult } from "../core/record-result";

/** What to tell the user about a failed action. */
export const actionErrorMessage = (error: unknown) => serverMessage(getUserFacingErrorMessage(error));

type ActionErrorOptions = {
  /** The action as a noun, such as "برگشت سند". */
  what: string;
  /** True if the open sheet shows the error itself. Then only a missing permission causes a toast. */
  inline?: boolean;
};

/**
 * Reports a failed action to the user. Returns true if the user lacks the permission. Retrying is then useless, so an
 * open sheet should be closed.
 */
export function showActionError(error: unknown, { what, inline = false }: ActionErrorOptions): boolean {
  haptic.error();
  if (isForbidden(error)) {
    Toast.show({
      type: "info",
      text1: NO_ACCESS_MESSAGE,
      text2: `برای ${what}، از مالک فروشگاه دسترسی بگیرید.`,
    });
    return true;
  }
  if (!inline) Toast.show({ type: "error", text1: "انجام نشد", text2: actionErrorMessage(error) });
  return false;
}

export function showActionSuccess(title: string, message?: string) {
  haptic.success();
  Toast.show({ type: "success", text1: title, text2: message ? serverMessage(message) : undefined });
}

const PENDING_APPROVAL_TITLE = "برای تأیید ارسال شد";

/** Tells the user that the service holds the action until a manager approves it. */
export function showPendingApproval(message?: string) {
  haptic.success();
  Toast.show({
    type: "info",
    text1: PENDING_APPROVAL_TITLE,
    text2: message ? serverMessage(message) : "پس از تأیید مدیر در حساب‌ها ثبت می‌شود.",
    duration: 5000,
  });
}

const HELD = "این مبلغ پس از تأیید مدیر در حساب‌ها ثبت می‌شود.";

/**
 * Tells the user that the document was recorded or, with `pendingApprovalText`, that a manager has to approve it first.
 * The default text mentions only the amount.
 */
export function showRecordOutcome(
  { status, message }: FinanceRecordResult,
  successTitle: string,
  pendingApprovalText = HELD,
) {
  if (status === "pending_approval") showPendingApproval(pendingApprovalText);
  else showActionSuccess(successTitle, message);
}
