import type { ChequeDirection, ChequeKind, ChequeStatus } from "./records";

/** Label of the action that returns a cheque to the status before its last move. */
export const CHEQUE_REVERT_ACTION_LABEL = "برگرداندن به وضعیت قبل";
export const CHEQUE_REMINDER_DAYS_DEFAULT = 3;

/** Extending the due date to a day agreed with the other party makes no journal entry. Reminders use the new date. */
export const CHEQUE_DUE_DATE_EXTENSION = {
  action: "تمدید سررسید",
  statuses: {
    RECEIVED: ["IN_HAND"],
    ISSUED: ["ISSUED", "BOUNCED"],
  } as Record<ChequeDirection, readonly ChequeStatus[]>,
  kinds: ["NORMAL", "GUARANTEE"] as readonly ChequeKind[],
  reasonRequired: false,
  destructive: false,
  help: "سررسید چک به تاریخ تازه‌ای که با طرف توافق کرده‌اید می‌رود؛ سندی صادر نمی‌شود و یادآورها از سررسید تازه حساب می‌شوند.",
};

export function chequeDueDateExtendable(
  kind: ChequeKind,
  status: ChequeStatus,
  direction: ChequeDirection = "RECEIVED",
): boolean {
  const { kinds, statuses } = CHEQUE_DUE_DATE_EXTENSION;
  return kinds.includes(kind) && statuses[direction === "ISSUED" ? "ISSUED" : "RECEIVED"].includes(status);
}

/** A Sayad id is a cheque's number in Iran's national cheque register. */
export const SAYAD_ID_PATTERN = /^[0-9]{16}$/;
