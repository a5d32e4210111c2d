import { type IsoDay, orderDays } from "@/domain/dates/jalali";

/** A single day stands at both ends; a range whose end is still to be picked has no `to`. */
export type DaySelection = { from: IsoDay | null; to: IsoDay | null };
export type CalendarMode = "single" | "range";

export function selectDay(mode: CalendarMode, { from, to }: DaySelection, day: IsoDay): DaySelection {
  if (mode === "single") return { from: day, to: day };
  if (!from || to) return { from: day, to: null };
  const [first, last] = orderDays(from, day);
  return { from: first, to: last };
}

/** Where a day stands in the selection; "only" is a single day, or a start whose end is still to be picked. */
export type DayMark = "only" | "first" | "last" | "inside" | null;

export function markOf({ from, to }: DaySelection, day: IsoDay): DayMark {
  if (!from) return null;
  const last = to ?? from;
  if (day === from) return day === last ? "only" : "first";
  if (day === last) return "last";
  return day > from && day < last ? "inside" : null;
}
