import { convertEnglishToPersian } from "./digits";

/** A count for a badge, in Persian digits: above 99 it reads "۹۹+". */
export function faCount(count: number): string {
  return convertEnglishToPersian(count > 99 ? "99+" : String(count));
}
