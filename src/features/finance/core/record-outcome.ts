import { toPersianNumber } from "@/domain/dates/finance-labels";
import { haptic } from "@/ui/haptic";
import { Toast } from "@/ui/toast";
import type { FinanceRecordResult } from "./record-result";

export const PENDING_APPROVAL_TITLE = "برای تأیید ارسال شد";

/** A text of the server as the user reads it. */
export const serverMessage = toPersianNumber;

const HELD = "این مبلغ پس از تأیید مدیر در حساب‌ها ثبت می‌شود.";

/** `heldText` says what a manager has yet to agree to, where it is not simply the amount. */
export function showRecordOutcome(result: FinanceRecordResult, successTitle: string, heldText = HELD) {
  haptic.success();
  if (result.status === "pending_approval") {
    Toast.show({
      type: "info",
      text1: PENDING_APPROVAL_TITLE,
      text2: heldText,
      duration: 5000,
    });
    return;
  }
  // The service often says the same as the title.
  const isNews = result.message && result.message !== successTitle;
  const text2 = isNews ? serverMessage(result.message) : undefined;
  Toast.show({ type: "success", text1: successTitle, text2 });
}

export function recordErrorMessage(error: unknown, fallback: string): string {
  return error instanceof Error && error.message ? serverMessage(error.message) : fallback;
}

export function showRecordError(message: string) {
  haptic.error();
  Toast.show({ type: "error", text1: "ثبت نشد", text2: message });
}
