import { type IsoDay, orderDays } from "@/domain/dates/jalali";

/** A single day is both `from` and `to`. While the end of a range is still to be picked, `to` is null. */
export type DaySelection = { from: IsoDay | null; to: IsoDay | null };
export type CalendarMode = "single" | "range";

export function selectDay(mode: CalendarMode, { from, to }: DaySelection, day: IsoDay): DaySelection {
  if (mode === "single") return { from: day, to: day };
  if (!from || to) return { from: day, to: null };
  const [first, last] = orderDays(from, day);
  return { from: first, to: last };
}

/**
 * The position of a day in the selection, null if it is outside. "only" is a single day, or the start of a range whose
 * end is still to be picked.
 */
export type DayMark = "only" | "first" | "last" | "inside" | null;

export function markOf({ from, to }: DaySelection, day: IsoDay): DayMark {
  if (!from) return null;
  const last = to ?? from;
  if (day === from) return day === last ? "only" : "first";
  if (day === last) return "last";
  return day > from && day < last ? "inside" : null;
}
