import { toPersianNumber } from "@/domain/dates/finance-labels";

const REASONS: Readonly<Partial<Record<string, string>>> = {
  SKIPPED_SANDBOX: "در تمرین هیچ پیامکی فرستاده نمی‌شود.",
  SKIPPED_ENV: "در محیط آزمایشی پیامک واقعی فرستاده نمی‌شود.",
};

/** Returns why no text message was sent although the request succeeded, or null if one was or may have been sent. */
export function unsentReason(status: string, message: string): string | null {
  const isUnsent = status === "REJECTED" || status.startsWith("SKIPPED_");
  return isUnsent ? (REASONS[status] ?? toPersianNumber(message)) : null;
}
