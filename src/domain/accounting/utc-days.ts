import type { InstallmentIntervalUnit } from "./codes";
import { requireInteger } from "./whole-numbers";

export type DateInput = Date | number | string;

const DAY_MS = 86_400_000;

export function utcDayNumber(date: DateInput): number {
  return Math.floor(validDate(date).getTime() / DAY_MS);
}

export function dateFromUtcDayNumber(day: number): Date {
  requireInteger("day", day);
  return new Date(day * DAY_MS);
}

export function daysBetweenUtc(from: DateInput, to: DateInput): number {
  const end = utcDayNumber(to);
  return end - utcDayNumber(from);
}

/** Keeps the time of day. If the target month is too short for the day, returns the last day of that month. */
export function addInterval(date: DateInput, unit: InstallmentIntervalUnit, amount: number): Date {
  requireInteger("amount", amount);
  const moved = new Date(validDate(date));
  if (unit !== "MONTH") {
    moved.setUTCDate(moved.getUTCDate() + amount * (unit === "WEEK" ? 7 : 1));
    return moved;
  }
  const day = moved.getUTCDate();
  moved.setUTCDate(1);
  moved.setUTCMonth(moved.getUTCMonth() + amount);
  moved.setUTCDate(Math.min(day, lastDayOfMonth(moved)));
  return moved;
}

function lastDayOfMonth(date: Date): number {
  const next = new Date(date);
  next.setUTCMonth(date.getUTCMonth() + 1, 0);
  return next.getUTCDate();
}

function validDate(input: DateInput): Date {
  const date = new Date(input);
  if (Number.isNaN(date.getTime())) throw new RangeError(`date must be a valid date, received ${input}`);
  return date;
}
