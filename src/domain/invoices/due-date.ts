export const DUE_DATE_PRESETS: readonly { label: string; days: number | null }[] = [
  { label: "بدون تاریخ", days: null },
  { label: "۱ هفته", days: 7 },
  { label: "۲ هفته", days: 14 },
  { label: "۱ ماه", days: 30 },
];

/** Returns noon of the due day in the phone's time zone, so that it is the same day in neighboring time zones. */
export function dueDateFromDays(days: number | null): string | null {
  if (days === null) return null;
  const date = new Date();
  date.setHours(12, 0, 0, 0);
  date.setDate(date.getDate() + days);
  return date.toISOString();
}
