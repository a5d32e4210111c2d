import { getUserFacingErrorMessage } from "@/core/errors";
import { isForbidden, NO_ACCESS_MESSAGE } from "@/core/http/reply";
import { haptic } from "@/ui/haptic";
import { Toast } from "@/ui/toast";
import { serverMessage } from "../core/record-outcome";
import type { FinanceRecordResult } from "../core/record-result";

/** What to tell the user about a failed action. */
export const actionErrorMessage = (error: unknown) => serverMessage(getUserFacingErrorMessage(error));

type ActionErrorOptions = {
  /** The action as a noun: "برگشت سند". */
  what: string;
  /** The open sheet shows the failure itself. */
  inline?: boolean;
};

/** True when the user lacks the right: then there is nothing to try again, and an open sheet closes. */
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

/** The service holds the action until a manager has agreed. */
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

/** `heldText` says what a manager has yet to agree to, where it is not simply the amount. */
export function showRecordOutcome(
  { status, message }: FinanceRecordResult,
  successTitle: string,
  heldText = HELD,
) {
  if (status === "pending_approval") showPendingApproval(heldText);
  else showActionSuccess(successTitle, message);
}
