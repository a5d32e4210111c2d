import { formatTehranClock } from "../dates/format-jalali";
import { type IsoDay, tehranDayOf } from "../dates/jalali";
import { toLatinDigits } from "../text/digits";

/** Joins a day and a Tehran time such as "10:12" into a timestamp. Keeps the time as typed, even if incomplete. */
export const proofTimeAt = (day: IsoDay, hour: string) => `${day}T${hour}:00+03:30`;

/** Splits a timestamp into day and time of day in Tehran. If it is from `proofTimeAt`, returns the time as typed. */
export function proofTimeParts(time: string): { day: IsoDay; hour: string } {
  const [, day, hour] = /^(\d{4}-\d{2}-\d{2})T(.*):00\+03:30$/.exec(time) ?? [];
  return day ? { day, hour } : { day: tehranDayOf(time), hour: formatTehranClock(time) };
}

/** Returns the timestamp as it is sent to the service: with Latin digits, and "۹:۰۵" as "09:05". */
export const writtenProofTime = (time: string) => toLatinDigits(time.trim()).replace(/T(?=\d:)/, "T0");
