import { toPersianNumber } from "../dates/finance-labels";

/** The three states of a receipt, payment, expense or transfer. */
export const DOCUMENT_STATUS_LABELS = {
  DRAFT: "پیش‌نویس",
  POSTED: "قطعی",
  REVERSED: "برگشت‌خورده",
} as const;

export type DocumentStatus = keyof typeof DOCUMENT_STATUS_LABELS;
export type DocumentStatusTone = "draft" | "posted" | "reversed";

export function documentStatusTone(status: string): DocumentStatusTone {
  if (status === "DRAFT") return "draft";
  return status === "REVERSED" ? "reversed" : "posted";
}

/** Returns the status to show on a ledger line, or "" for a posted entry. `open` is the text for unposted entries. */
export function entryStatusNote(status: string, open: string): string {
  if (status === "POSTED") return "";
  return status === "REVERSED" ? DOCUMENT_STATUS_LABELS.REVERSED : open;
}

/** In characters, not counting leading and trailing whitespace. */
export const REASON_MIN_LENGTH = 3;
export const REASON_MAX_LENGTH = 500;

export const REVERSE_REASON_SUGGESTIONS = ["ثبت اشتباه", "مبلغ اشتباه", "سند تکراری"];
export const REJECT_REASON_SUGGESTIONS = ["مبلغ نادرست است", "مدرک کافی ندارد", "تکراری است"];

export function isReasonValid(text: string): boolean {
  const { length } = text.trim();
  return length >= REASON_MIN_LENGTH && length <= REASON_MAX_LENGTH;
}

/** Receipts have the model "PAYMENT" too. Other models are numbered separately, so the label names them. */
export function voucherNumberLabel({
  model,
  number,
}: {
  model?: string | null;
  number?: number | string | null;
}): string {
  return `${model === "PAYMENT" ? "شمارهٔ" : "سند خزانهٔ"} ${toPersianNumber(number ?? "")}`.trim();
}
