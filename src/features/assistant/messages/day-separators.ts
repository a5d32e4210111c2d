import { formatJalali } from "@/domain/dates/format-jalali";

const dayOf = (date: Date) => new Date(date.getFullYear(), date.getMonth(), date.getDate()).getTime();

/** Returns the label of a message's day, in the phone's time zone: "today", "yesterday" or the date. */
export function dayLabel(date: Date, now = new Date()): string {
  const yesterday = new Date(now.getFullYear(), now.getMonth(), now.getDate() - 1);
  if (dayOf(date) === dayOf(now)) return "امروز";
  if (dayOf(date) === yesterday.getTime()) return "دیروز";
  return formatJalali(date, { withYear: false });
}

/** Maps the id of each day's first message to the day's label. Empty if all messages are from the same day. */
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
