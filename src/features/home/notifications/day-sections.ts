import { toDate } from "@/domain/dates/finance-labels";
import { dayLabel, localDay } from "@/domain/dates/jalali";
import type { NotificationItem } from "@/domain/notifications/records";

/** Returns the heading for a notification's day, in the phone's time zone; "" if the date is invalid. */
export function sectionTitle(createdAt: string, now = new Date()): string {
  const date = toDate(createdAt);
  if (!date) return "";
  const [day, today] = [localDay(date), localDay(now)];
  const isAhead = day > today;
  return dayLabel(isAhead ? today : day, today);
}

export type DaySection = { title: string; data: NotificationItem[] };

/** Returns one section per day, in the order in which the days first appear. */
export function groupByDay(items: readonly NotificationItem[]): DaySection[] {
  const days = new Map<string, NotificationItem[]>();
  for (const item of items) {
    const title = sectionTitle(item.createdAt);
    days.set(title, [...(days.get(title) ?? []), item]);
  }
  return [...days].map(([title, data]) => ({ title, data }));
}
