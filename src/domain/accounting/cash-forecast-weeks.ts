import { daysBetweenUtc } from "./utc-days";

const DAY_MS = 86_400_000;

export interface CashForecastWeek {
  /** 1 is the current week. */
  week: number;
  start: string;
  end: string;
  days: number;
}

/** A day past the end of its month runs over into the next one: 2024-02-30 is read as 1 March. */
export function readForecastDay(name: string, text: string): Date {
  const match = /^([0-9]{4})-([0-9]{2})-([0-9]{2})$/.exec(text);
  if (!match) throw new RangeError(`${name} must be a YYYY-MM-DD day, received ${text}`);
  const [year, month, day] = match.slice(1).map(Number);
  return new Date(new Date(0).setUTCFullYear(year, month - 1, day));
}

const dayAfter = (today: Date, days: number) =>
  new Date(today.getTime() + days * DAY_MS).toISOString().slice(0, 10);

/** Returns the number of days left in the current week, including today. Weeks start on Saturday. */
export function cashForecastFirstWeekDays(today: string): number {
  const SATURDAY = 6;
  const sinceSaturday = (readForecastDay("today", today).getUTCDay() - SATURDAY + 7) % 7;
  return 7 - sinceSaturday;
}

export function cashForecastWeeks(today: string, count: number): CashForecastWeek[] {
  const start = readForecastDay("today", today);
  const firstDays = cashForecastFirstWeekDays(today);
  return Array.from({ length: Math.max(0, count) }, (_, index) => {
    const offset = index === 0 ? 0 : firstDays + (index - 1) * 7;
    const days = index === 0 ? firstDays : 7;
    return {
      week: index + 1,
      start: dayAfter(start, offset),
      end: dayAfter(start, offset + days - 1),
      days,
    };
  });
}

/** Returns the week in which a payment is expected: the first if it is overdue, null if it is due after the last. */
export function cashForecastWeekOf(
  today: string,
  dueDate: string,
  weeks: number,
): { week: number; overdue: boolean } | null {
  const due = readForecastDay("dueDate", dueDate);
  const days = daysBetweenUtc(readForecastDay("today", today), due);
  if (days < 0) return { week: 1, overdue: true };
  const afterFirstWeek = days - cashForecastFirstWeekDays(today);
  if (afterFirstWeek < 0) return { week: 1, overdue: false };
  const week = 2 + Math.floor(afterFirstWeek / 7);
  return week > weeks ? null : { week, overdue: false };
}
