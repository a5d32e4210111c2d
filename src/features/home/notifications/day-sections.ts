import type { NotificationItem } from "@/domain/notifications/records";

/** The day as the phone's calendar has it: today, yesterday, or its date. */
export function dayLabel(createdAt: string, now = new Date()): string {
  const time = Date.parse(createdAt);
  if (Number.isNaN(time)) return "";
  const midnight = (daysAgo: number) =>
    new Date(now.getFullYear(), now.getMonth(), now.getDate() - daysAgo).getTime();
  if (time >= midnight(0)) return "امروز";
  return time >= midnight(1) ? "دیروز" : new Date(time).toLocaleDateString("fa-IR");
}

export type DaySection = { title: string; data: NotificationItem[] };

/** One section a day, in the order in which the days first appear. */
export function groupByDay(items: readonly NotificationItem[]): DaySection[] {
  const days = new Map<string, NotificationItem[]>();
  for (const item of items) {
    const title = dayLabel(item.createdAt);
    days.set(title, [...(days.get(title) ?? []), item]);
  }
  return [...days].map(([title, data]) => ({ title, data }));
}
