import type { DayBounds } from "@/domain/dates/ranges";

/** The ends of a range that are set, by the names that the service gives them. */
export function rangeQuery({ from, to }: DayBounds): DayBounds {
  return { ...(from && { from }), ...(to && { to }) };
}

export function dueRangeQuery({ from, to }: DayBounds): { dueFrom?: string; dueTo?: string } {
  return { ...(from && { dueFrom: from }), ...(to && { dueTo: to }) };
}
