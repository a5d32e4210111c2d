import { formatJalali } from "@/domain/dates/format-jalali";
import { convertEnglishToPersian } from "@/domain/text/digits";

/** In milliseconds, like the longer units. */
const MINUTE = 60_000;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;
const WEEK = 7 * DAY;

const UNIT_NAMES = { minute: "دقیقه", hour: "ساعت", day: "روز" };

/** Writes the text itself on phones that have no `Intl.RelativeTimeFormat`. */
function writeAge(count: number, unit: keyof typeof UNIT_NAMES): string {
  if (typeof Intl.RelativeTimeFormat === "function") {
    return new Intl.RelativeTimeFormat("fa-IR", { numeric: "auto" }).format(-count, unit);
  }
  if (unit === "day" && count <= 2) return count === 1 ? "دیروز" : "پریروز";
  return `${convertEnglishToPersian(String(count))} ${UNIT_NAMES[unit]} پیش`;
}

/** Returns a short text with the time since a conversation's latest event, or with the event's date after a week. */
export function getConversationTime(time: string | Date, now = Date.now()): string {
  const date = new Date(time);
  if (Number.isNaN(date.getTime())) return "";
  const age = now - date.getTime();
  if (age < MINUTE) return "همین حالا";
  if (age < HOUR) return writeAge(Math.floor(age / MINUTE), "minute");
  if (age < DAY) return writeAge(Math.floor(age / HOUR), "hour");
  if (age < WEEK) return writeAge(Math.floor(age / DAY), "day");
  return formatJalali(date, { withYear: false });
}

/** The relative time as the history page shows it. The digits are Latin: the page's font renders them as Persian. */
export function getRelativeTime(time: string | Date): string {
  const age = Date.now() - new Date(time).getTime();
  const days = Math.floor(age / DAY);
  if (age < MINUTE) return "همین الان";
  if (age < HOUR) return `${Math.floor(age / MINUTE)} دقیقه پیش`;
  if (age < DAY) return `${Math.floor(age / HOUR)} ساعت پیش`;
  if (days === 1) return "دیروز";
  if (days < 7) return `${days} روز پیش`;
  if (days < 30) return `${Math.floor(days / 7)} هفته پیش`;
  if (days < 365) return `${Math.floor(days / 30)} ماه پیش`;
  return `${Math.floor(days / 365)} سال پیش`;
}

const GROUP_TITLES = { today: "امروز", thisWeek: "این هفته", older: "قدیمی‌تر" };
export type DateGroup = keyof typeof GROUP_TITLES;

export const getGroupTitle = (group: string): string | undefined =>
  Object.hasOwn(GROUP_TITLES, group) ? GROUP_TITLES[group as DateGroup] : undefined;

/** Groups chats by the day of their creation, in the phone's time zone. Weeks start on Saturday. */
export function groupChatsByDate<T extends { createdAt: string }>(
  chats: readonly T[],
): Record<DateGroup, T[]> {
  const now = new Date();
  const today = new Date(now.getFullYear(), now.getMonth(), now.getDate());
  const tomorrow = new Date(now.getFullYear(), now.getMonth(), now.getDate() + 1);
  const sinceSaturday = (now.getDay() + 1) % 7;
  const weekStart = new Date(now.getFullYear(), now.getMonth(), now.getDate() - sinceSaturday);
  const groups: Record<DateGroup, T[]> = { today: [], thisWeek: [], older: [] };
  for (const chat of chats) {
    const createdAt = new Date(chat.createdAt);
    if (createdAt >= today && createdAt < tomorrow) groups.today.push(chat);
    else if (createdAt >= weekStart && createdAt <= now) groups.thisWeek.push(chat);
    else groups.older.push(chat);
  }
  return groups;
}
