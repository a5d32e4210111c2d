import { formatJalali } from "@/domain/dates/format-jalali";
import { convertEnglishToPersian } from "@/domain/text/digits";

/** In milliseconds. The longer units are in minutes. */
const MINUTE = 60_000;
const HOUR = 60;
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
  const minutes = Math.max(0, Math.floor((now - date.getTime()) / MINUTE));
  if (minutes < 1) return "همین حالا";
  if (minutes < HOUR) return writeAge(minutes, "minute");
  if (minutes < DAY) return writeAge(Math.floor(minutes / HOUR), "hour");
  if (minutes < WEEK) return writeAge(Math.floor(minutes / DAY), "day");
  return formatJalali(date, { withYear: false });
}

/** The relative time as the history page shows it. The digits are Latin: the page's font renders them as Persian. */
export function getRelativeTime(time: string | Date): string {
  const minutes = Math.floor((Date.now() - new Date(time).getTime()) / MINUTE);
  const days = Math.floor(minutes / DAY);
  if (minutes < 1) return "همین الان";
  if (minutes < HOUR) return `${minutes} دقیقه پیش`;
  if (minutes < DAY) return `${Math.floor(minutes / HOUR)} ساعت پیش`;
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
