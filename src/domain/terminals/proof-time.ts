import { formatTehranClock } from "../dates/format-jalali";
import { type IsoDay, tehranDayOf } from "../dates/jalali";
import { toLatinDigits } from "../text/digits";

/** When the bank acted, as a proof says it, from a day and an hour as they were typed. */
export const proofTimeAt = (day: IsoDay, hour: string) => `${day}T${hour}:00+03:30`;

/** The day and hour of a time; a typed hour comes back as it was typed. */
export function proofTimeParts(time: string): { day: IsoDay; hour: string } {
  const [, day, hour] = /^(\d{4}-\d{2}-\d{2})T(.*):00\+03:30$/.exec(time) ?? [];
  return day ? { day, hour } : { day: tehranDayOf(time), hour: formatTehranClock(time) };
}

/** As it goes out: in Latin digits, and with "۹:۰۵" written in full. */
export const writtenProofTime = (time: string) => toLatinDigits(time.trim()).replace(/T(?=\d:)/, "T0");
