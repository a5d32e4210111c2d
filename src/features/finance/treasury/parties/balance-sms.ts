import { toPersianNumber } from "@/domain/dates/finance-labels";

const REASONS: Readonly<Partial<Record<string, string>>> = {
  SKIPPED_SANDBOX: "در تمرین هیچ پیامکی فرستاده نمی‌شود.",
  SKIPPED_ENV: "در محیط آزمایشی پیامک واقعی فرستاده نمی‌شود.",
};

/** Why no text went out although the request succeeded, or null when one did. */
export function unsentReason(status: string, message: string): string | null {
  const isUnsent = status === "REJECTED" || status.startsWith("SKIPPED_");
  return isUnsent ? (REASONS[status] ?? toPersianNumber(message)) : null;
}
