export const DUE_DATE_PRESETS: readonly { label: string; days: number | null }[] = [
  { label: "بدون تاریخ", days: null },
  { label: "۱ هفته", days: 7 },
  { label: "۲ هفته", days: 14 },
  { label: "۱ ماه", days: 30 },
];

/** Noon of that day on the phone's clock, so that the day stays the same in the zones around it. */
export function dueDateFromDays(days: number | null): string | null {
  if (days === null) return null;
  const date = new Date();
  date.setHours(12, 0, 0, 0);
  date.setDate(date.getDate() + days);
  return date.toISOString();
}
