const DAY_MS = 86_400_000;
const PERSIAN_DAYS = "fa-IR-u-ca-persian";
const CLOCK = { hour: "2-digit", minute: "2-digit", hour12: false } as const;
const WEEKDAY = { weekday: "long" } as const;
const DAY_AND_MONTH = { day: "numeric", month: "long" } as const;
const FULL_DATE = { day: "numeric", month: "long", year: "numeric" } as const;
/** Older than this, a date needs its year. */
const YEARLESS_DAYS = 300;

type Time = string | number | Date | null | undefined;

function dateOf(time: Time): Date | null {
  const date = time ? new Date(time) : null;
  return date && !Number.isNaN(date.getTime()) ? date : null;
}

const midnight = (date: Date) => new Date(date.getFullYear(), date.getMonth(), date.getDate()).getTime();
const daysBetween = (from: Date, to: Date) => Math.round((midnight(to) - midnight(from)) / DAY_MS);
const inPersian = (date: Date, format: Intl.DateTimeFormatOptions) =>
  date.toLocaleDateString(PERSIAN_DAYS, format);
const clockOf = (date: Date) => date.toLocaleTimeString("fa-IR", CLOCK);

export function formatClock(time: Time): string {
  const date = dateOf(time);
  return date ? clockOf(date) : "";
}

/** Groups a thread by days; never shown. */
export function dayKey(time: Time): string {
  const date = dateOf(time);
  return date ? [date.getFullYear(), date.getMonth(), date.getDate()].join("-") : "";
}

export function formatListTime(time: Time, now: Time = new Date()): string {
  const date = dateOf(time);
  if (!date) return "";
  const days = daysBetween(date, dateOf(now) ?? new Date());
  if (days <= 0) return clockOf(date);
  if (days === 1) return "دیروز";
  if (days < 7) return inPersian(date, WEEKDAY);
  return inPersian(date, days < YEARLESS_DAYS ? DAY_AND_MONTH : FULL_DATE);
}

/** When something will end. */
export function formatAhead(time: Time, now: Time = new Date()): string {
  const date = dateOf(time);
  if (!date) return "";
  const days = daysBetween(dateOf(now) ?? new Date(), date);
  const day = days <= 0 ? "امروز" : days === 1 ? "فردا" : inPersian(date, DAY_AND_MONTH);
  return `${day} ${clockOf(date)}`;
}

export function formatDayLabel(time: Time, now: Time = new Date()): string {
  const date = dateOf(time);
  if (!date) return "";
  const days = daysBetween(date, dateOf(now) ?? new Date());
  if (days <= 0) return "امروز";
  if (days === 1) return "دیروز";
  if (days >= YEARLESS_DAYS) return inPersian(date, FULL_DATE);
  return `${inPersian(date, WEEKDAY)}، ${inPersian(date, DAY_AND_MONTH)}`;
}
