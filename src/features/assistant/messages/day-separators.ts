import { formatJalali } from "@/domain/dates/format-jalali";

const dayOf = (date: Date) => new Date(date.getFullYear(), date.getMonth(), date.getDate()).getTime();

/** The day that a message belongs to, on this phone's clock. */
export function dayLabel(date: Date, now = new Date()): string {
  const yesterday = new Date(now.getFullYear(), now.getMonth(), now.getDate() - 1);
  if (dayOf(date) === dayOf(now)) return "امروز";
  if (dayOf(date) === yesterday.getTime()) return "دیروز";
  return formatJalali(date, { withYear: false });
}

/** By message id, where a new day begins. A conversation of one day needs no labels. */
export function getDaySeparators(
  messages: readonly { id: number; createdAt: string }[],
  now = new Date(),
): Map<string, string> {
  const labels = new Map<string, string>();
  let day: number | null = null;
  for (const { id, createdAt } of messages) {
    const date = new Date(createdAt);
    if (Number.isNaN(date.getTime()) || dayOf(date) === day) continue;
    day = dayOf(date);
    labels.set(String(id), dayLabel(date, now));
  }
  return labels.size > 1 ? labels : new Map();
}
