import type { DayBounds } from "@/domain/dates/ranges";

/** Returns the query parameters for the ends of a range that are set. */
export function rangeQuery({ from, to }: DayBounds): DayBounds {
  return { ...(from && { from }), ...(to && { to }) };
}

export function dueRangeQuery({ from, to }: DayBounds): { dueFrom?: string; dueTo?: string } {
  return { ...(from && { dueFrom: from }), ...(to && { dueTo: to }) };
}
