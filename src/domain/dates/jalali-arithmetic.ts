// Converts between the Jalali (Persian) and the Gregorian calendar. The pattern of leap years changes in `BREAK_YEARS`.
// Intermediate values may be negative, so every division must truncate toward zero. Math.floor would give wrong days.

export interface JalaliDate {
  jy: number;
  jm: number;
  jd: number;
}

export interface GregorianDate {
  gy: number;
  gm: number;
  gd: number;
}

const FIRST_YEAR = -61;
const BREAK_YEARS = [
  9, 38, 199, 426, 686, 756, 818, 1111, 1181, 1210, 1635, 2060, 2097, 2192, 2262, 2324, 2394, 2456, 3178,
];
const END_YEAR = 3178;

const div = (a: number, b: number) => Math.trunc(a / b);
const mod = (a: number, b: number) => a - div(a, b) * b;

/** `leap`: years since the last leap year, 0 in a leap year. The Jalali year begins on day `march` of March `gy`. */
function jalCal(jy: number): { leap: number; gy: number; march: number } {
  if (!(jy >= FIRST_YEAR && jy < END_YEAR)) throw new RangeError(`Invalid Jalali year ${jy}`);

  const gy = jy + 621;
  let segmentStart = FIRST_YEAR;
  let leapJ = -14;
  let jump = 0;
  for (const breakYear of BREAK_YEARS) {
    jump = breakYear - segmentStart;
    if (jy < breakYear) break;
    leapJ += div(jump, 33) * 8 + div(mod(jump, 33), 4);
    segmentStart = breakYear;
  }

  let n = jy - segmentStart;
  leapJ += div(n, 33) * 8 + div(mod(n, 33) + 3, 4);
  if (mod(jump, 33) === 4 && jump - n === 4) leapJ += 1;
  const leapG = div(gy, 4) - div((div(gy, 100) + 1) * 3, 4) - 150;

  if (jump - n < 6) n += div(jump + 4, 33) * 33 - jump;
  const leap = mod(mod(n + 1, 33) - 1, 4);
  return { leap: leap === -1 ? 4 : leap, gy, march: 20 + leapJ - leapG };
}

/** Julian Day Number of a Gregorian date. A day past the end of its month rolls over into the next month. */
function g2d(gy: number, gm: number, gd: number): number {
  const shift = div(gm - 8, 6);
  const days = div((gy + shift + 100100) * 1461, 4) + div(153 * mod(gm + 9, 12) + 2, 5) + gd - 34840408;
  return days - div(div(gy + 100100 + shift, 100) * 3, 4) + 752;
}

function d2g(dayNumber: number): GregorianDate {
  const j = 4 * dayNumber + 139361631 + div(div(4 * dayNumber + 183187720, 146097) * 3, 4) * 4 - 3908;
  const i = div(mod(j, 1461), 4) * 5 + 308;
  const gm = mod(div(i, 153), 12) + 1;
  return { gy: div(j, 1461) - 100100 + div(8 - gm, 6), gm, gd: div(mod(i, 153), 5) + 1 };
}

export function gregorianToJalali(gy: number, gm: number, gd: number): JalaliDate {
  const dayNumber = g2d(gy, gm, gd);
  const { gy: year } = d2g(dayNumber);
  const jy = year - 621;
  const { leap, march } = jalCal(jy);

  const day = dayNumber - g2d(year, 3, march);
  if (day >= 0 && day <= 185) return { jy, jm: 1 + div(day, 31), jd: mod(day, 31) + 1 };
  if (day > 185) return secondHalf(jy, day - 186);
  return secondHalf(jy - 1, day + 179 + (leap === 1 ? 1 : 0));
}

/** `day` counts from 0 on 1 Mehr. From Mehr on, months have 30 days, except that Esfand usually has 29. */
function secondHalf(jy: number, day: number): JalaliDate {
  return { jy, jm: 7 + div(day, 30), jd: mod(day, 30) + 1 };
}

export function jalaliToGregorian(jy: number, jm: number, jd: number): GregorianDate {
  const { gy, march } = jalCal(jy);
  return d2g(g2d(gy, 3, march) + (jm - 1) * 31 - div(jm, 7) * (jm - 7) + jd - 1);
}

export function isLeapJalaliYear(jy: number): boolean {
  return jalCal(jy).leap === 0;
}

export function jalaliMonthLength(jy: number, jm: number): number {
  if (jm <= 6) return 31;
  if (jm <= 11) return 30;
  return isLeapJalaliYear(jy) ? 30 : 29;
}
