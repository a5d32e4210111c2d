import { convertEnglishToPersian } from "./digits";

/** Formats a count in Persian digits, for example for a badge. Returns "۹۹+" above 99. */
export function faCount(count: number): string {
  return convertEnglishToPersian(count > 99 ? "99+" : String(count));
}
