import { faNumber } from "../text/fa-number";

const MINUTE = 60_000;

/** The minutes since `time`, rounded; NaN if `time` is not a date. */
const minutesSince = (time: string | null | undefined, now: number) =>
  Math.round((now - Date.parse(time ?? "")) / MINUTE);

function hoursOrDays(minutes: number): string {
  const hours = Math.round(minutes / 60);
  if (hours < 24) return `${faNumber(hours)} ساعت پیش`;
  return `${faNumber(Math.round(hours / 24))} روز پیش`;
}

/** How long ago something happened, for example "۵ دقیقه پیش". Empty if `time` is not a date. */
export function eventAge(time: string | null | undefined, now = Date.now()): string {
  const minutes = minutesSince(time, now);
  if (Number.isNaN(minutes)) return "";
  if (minutes < 1) return "همین حالا";
  return minutes < 60 ? `${faNumber(minutes)} دقیقه پیش` : hoursOrDays(minutes);
}

/** How long ago figures were calculated. Unlike `eventAge`, it never shows minutes, as they do not matter here. */
export function dataAge(time: string | null | undefined, now = Date.now()): string {
  const minutes = minutesSince(time, now);
  if (Number.isNaN(minutes)) return "";
  return minutes < 60 ? "کمتر از یک ساعت پیش" : hoursOrDays(minutes);
}
