import type { DayBounds } from "@/domain/dates/ranges";

/** Returns the query parameters for a range. A missing start or end is left out. */
export function rangeQuery({ from, to }: DayBounds): DayBounds {
  return { ...(from && { from }), ...(to && { to }) };
}

export function dueRangeQuery({ from, to }: DayBounds): { dueFrom?: string; dueTo?: string } {
  return { ...(from && { dueFrom: from }), ...(to && { dueTo: to }) };
}
