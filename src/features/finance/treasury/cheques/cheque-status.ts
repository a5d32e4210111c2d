import { CHEQUE_STATUS_LABELS } from "@/domain/accounting/codes";
import type { ChequeRecord } from "@/domain/accounting/records";

export type ChequeStatusTone = "positive" | "waiting" | "warning" | "closed";

const TONES: Readonly<Partial<Record<string, ChequeStatusTone>>> = {
  CLEARED: "positive",
  PAID: "positive",
  IN_HAND: "waiting",
  DEPOSITED: "waiting",
  ISSUED: "waiting",
  BOUNCED: "warning",
};

export function chequeStatusLabel(status: string): string {
  const labels: Readonly<Partial<Record<string, string>>> = CHEQUE_STATUS_LABELS;
  return labels[status] ?? status;
}

export function chequeStatusTone(status: string): ChequeStatusTone {
  return TONES[status] ?? "closed";
}

/**
 * Whether the cheque is still expected to be paid, so that its due date matters. False once the cheque is paid,
 * bounced, passed on, returned or cancelled.
 */
export function isChequeWaiting(status: string): boolean {
  return chequeStatusTone(status) === "waiting";
}

/** Returns what the user has to do about the cheque now, or null. */
export function chequeAttention({
  direction,
  status,
  daysToDue,
}: Pick<ChequeRecord, "direction" | "status" | "daysToDue">): string | null {
  if (direction === "RECEIVED") {
    return status === "IN_HAND" && daysToDue < 0 ? "سررسید گذشته و هنوز به حساب نخوابانده‌اید" : null;
  }
  if (status === "BOUNCED") return "چک شما برگشت خورده؛ با گیرنده تسویه کنید";
  return status === "ISSUED" && daysToDue <= 0 ? "موجودی بانک برای پاس شدن کافی باشد" : null;
}
