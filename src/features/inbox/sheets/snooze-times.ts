export function inThreeHours(now = new Date()): Date {
  const later = new Date(now);
  later.setHours(later.getHours() + 3);
  return later;
}

/** Returns 9:00 tomorrow, in the phone's time zone. */
export const tomorrowAtNine = (now = new Date()): Date =>
  new Date(now.getFullYear(), now.getMonth(), now.getDate() + 1, 9);
