import { toDate } from "@/domain/dates/finance-labels";
import { formatClock, formatJalali } from "@/domain/dates/format-jalali";
import { faNumber } from "@/domain/text/fa-number";

const MINUTE = 60_000;

const ago = (count: number, unit: string) => `${faNumber(count)} ${unit} پیش`;

/** How long ago, in the largest unit that fits. */
export function formatElapsedSince(date: Date, now: Date = new Date()): string {
  const elapsed = now.getTime() - date.getTime();
  if (!Number.isFinite(elapsed)) return "";
  if (elapsed < MINUTE) return "لحظاتی پیش";
  const minutes = Math.floor(elapsed / MINUTE);
  if (minutes < 60) return ago(minutes, "دقیقه");
  const hours = Math.floor(minutes / 60);
  if (hours < 24) return ago(hours, "ساعت");
  const days = Math.floor(hours / 24);
  if (days < 30) return ago(days, "روز");
  const months = Math.floor(days / 30);
  if (months < 12) return ago(months, "ماه");
  return ago(Math.max(1, Math.floor(days / 365)), "سال");
}

export function formatReleaseDateTime(date: Date): string {
  return toDate(date) ? `${formatJalali(date)}، ساعت ${formatClock(date)}` : "";
}
