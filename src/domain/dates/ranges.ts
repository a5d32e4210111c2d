/*
 * Turns a preset or a pair of days into inclusive day bounds, and converts such ranges to route
 * text, Persian descriptions and the period before. Decoding goes through `resolveDateRange`
 * again, so a preset like "thisWeek" is worked out anew from today, while a custom range keeps its
 * literal days. A missing bound means that the range is open on that side.
 */
import { toPersianNumber } from "./finance-labels";
import {
  addDays,
  addJalaliMonths,
  daysBetween,
  endOfJalaliMonth,
  endOfWeek,
  formatJalaliDay,
  type IsoDay,
  isIsoDay,
  isoToJalali,
  jalaliMonthBounds,
  jalaliMonthLabel,
  jalaliMonthName,
  orderDays,
  startOfJalaliMonth,
  startOfWeek,
  todayIso,
} from "./jalali";

export const DATE_RANGE_PRESET_LABELS = {
  today: "امروز",
  yesterday: "دیروز",
  thisWeek: "این هفته",
  lastWeek: "هفته قبل",
  thisMonth: "این ماه",
  lastMonth: "ماه قبل",
  last3Months: "سه ماه اخیر",
  fiscalYear: "سال مالی جاری",
  all: "همه",
  custom: "بازه دلخواه",
} as const;

export type DateRangePreset = keyof typeof DATE_RANGE_PRESET_LABELS;
/**
 * The key order of the labels is also the order of this list. A new key needs a case in `boundsOf`
 * too.
 */
export const DATE_RANGE_PRESETS = Object.keys(DATE_RANGE_PRESET_LABELS) as readonly DateRangePreset[];

/** Both days are inclusive. */
export interface DayBounds {
  from?: IsoDay;
  to?: IsoDay;
}

export interface DateRange extends DayBounds {
  preset: DateRangePreset;
}

/**
 * `from` and `to` matter for the custom preset alone. If `fiscalYear` is null or absent, that
 * preset uses the Jalali year of `today`.
 */
export interface ResolveDateRangeOptions extends DayBounds {
  today?: IsoDay;
  fiscalYear?: { from: IsoDay; to: IsoDay } | null;
}

export function isDateRangePreset(value: unknown): value is DateRangePreset {
  return typeof value === "string" && Object.hasOwn(DATE_RANGE_PRESET_LABELS, value);
}

export function resolveDateRange(preset: DateRangePreset, options: ResolveDateRangeOptions = {}): DateRange {
  return { preset, ...boundsOf(preset, options) };
}

function boundsOf(preset: DateRangePreset, options: ResolveDateRangeOptions): DayBounds {
  const today = options.today ?? todayIso();
  switch (preset) {
    case "today":
      return { from: today, to: today };
    case "yesterday": {
      const yesterday = addDays(today, -1);
      return { from: yesterday, to: yesterday };
    }
    case "thisWeek":
      return { from: startOfWeek(today), to: endOfWeek(today) };
    case "lastWeek": {
      const from = addDays(startOfWeek(today), -7);
      return { from, to: endOfWeek(from) };
    }
    case "thisMonth":
      return jalaliMonthBounds(isoToJalali(today));
    case "lastMonth":
      return jalaliMonthBounds(addJalaliMonths(isoToJalali(today), -1));
    case "last3Months":
      // The current month counts as one of the three, and the range stops at today: on 1403/03/15
      // it starts on 1403/01/01.
      return { from: jalaliMonthBounds(addJalaliMonths(isoToJalali(today), -2)).from, to: today };
    case "fiscalYear":
      return options.fiscalYear ?? jalaliYearBounds(isoToJalali(today).jy);
    case "all":
      return {};
    case "custom":
      return customBounds(options);
  }
}

function jalaliYearBounds(jy: number): { from: IsoDay; to: IsoDay } {
  return { from: jalaliMonthBounds({ jy, jm: 1 }).from, to: jalaliMonthBounds({ jy, jm: 12 }).to };
}

function customBounds({ from, to }: DayBounds): DayBounds {
  // An invalid day counts as a missing one and leaves that side open. Two valid days in reverse
  // order are swapped below.
  if (!isIsoDay(from)) return isIsoDay(to) ? { to } : {};
  if (!isIsoDay(to)) return { from };
  const [first, last] = orderDays(from, to);
  return { from: first, to: last };
}

export function customDateRange(from: IsoDay, to: IsoDay = from): DateRange {
  return resolveDateRange("custom", { from, to });
}

/** Converts a range to text for a route parameter. */
export function encodeDateRange({ preset, from = "", to = "" }: DateRange): string {
  // A custom range looks like 2024-03-20_2024-04-19, with nothing on an open side. No preset key
  // contains an underscore, which is how `decodeDateRange` tells the two forms apart.
  return preset === "custom" ? `${from}_${to}` : preset;
}

export function decodeDateRange(
  text: string | null | undefined,
  options: ResolveDateRangeOptions = {},
  fallback: DateRangePreset = "all",
): DateRange {
  if (text?.includes("_")) {
    const [from, to] = text.split("_");
    const range = resolveDateRange("custom", { ...options, from, to });
    // If neither side is a valid day, as in "_", control falls through to the fallback.
    if (range.from || range.to) return range;
  } else if (isDateRangePreset(text) && text !== "custom") {
    return resolveDateRange(text, options);
  }
  return resolveDateRange(fallback, options);
}

export function describeDateRange({ from, to }: DayBounds, options: { today?: IsoDay } = {}): string {
  if (!from) return to ? `تا ${formatJalaliDay(to)}` : "همه تاریخ\u200cها";
  if (!to) return `از ${formatJalaliDay(from)}`;
  if (from === to) return formatJalaliDay(from);

  const start = isoToJalali(from);
  const end = isoToJalali(to);
  const year = toPersianNumber(start.jy);
  const sameYear = start.jy === end.jy;
  const sameMonth = sameYear && start.jm === end.jm;
  // A full year or a single month is named as such. Other whole months, such as two in a row, are
  // written as days below.
  if (coversWholeMonths(from, to)) {
    if (sameYear && start.jm === 1 && end.jm === 12) return `سال ${year}`;
    if (sameMonth) return jalaliMonthLabel(start);
  }
  if (!sameYear) return `${formatJalaliDay(from)} تا ${formatJalaliDay(to)}`;

  // The year is left out if it is the current one: 1403/01/05 to 1403/01/10 reads "۵ تا ۱۰
  // فروردین" during 1403 and ends in "۱۴۰۳" in other years.
  const suffix = start.jy === isoToJalali(options.today ?? todayIso()).jy ? "" : ` ${year}`;
  const first = sameMonth ? toPersianNumber(start.jd) : formatJalaliDay(from, { withYear: false });
  return `${first} تا ${toPersianNumber(end.jd)} ${jalaliMonthName(end.jm)}${suffix}`;
}

export function dateRangeChipLabel(range: DateRange, options?: { today?: IsoDay }): string {
  return range.preset === "custom"
    ? describeDateRange(range, options)
    : DATE_RANGE_PRESET_LABELS[range.preset];
}

/**
 * Returns the period before a range, for comparison: the same number of months if the range consists of whole months,
 * else the same number of days. Undefined if the range has no start or no end.
 */
export function previousPeriod({ from, to }: DayBounds): DateRange | undefined {
  if (!from || !to) return undefined;
  if (coversWholeMonths(from, to)) {
    const start = isoToJalali(from);
    const end = isoToJalali(to);
    // 1403/01 to 1403/03 spans 3 months, so both ends move back 3 and give 1402/10 to 1402/12.
    // Moving by days would miss the month edges, as month lengths differ.
    const span = (end.jy - start.jy) * 12 + (end.jm - start.jm) + 1;
    return customDateRange(
      jalaliMonthBounds(addJalaliMonths(start, -span)).from,
      jalaliMonthBounds(addJalaliMonths(end, -span)).to,
    );
  }
  // `daysBetween` leaves out one end, hence the extra -1: 2024-04-10 and 2024-04-16 differ by 6,
  // so the result starts 7 days earlier, on 2024-04-03, and ends on 2024-04-09.
  return customDateRange(addDays(from, -1 - daysBetween(from, to)), addDays(from, -1));
}

function coversWholeMonths(from: IsoDay, to: IsoDay): boolean {
  return startOfJalaliMonth(from) === from && endOfJalaliMonth(to) === to;
}
