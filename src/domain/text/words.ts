/**
 * Spells whole numbers and amounts in Persian words. A number is cut into groups of three digits
 * from the right, each group is spelled on its own and gets the word for its scale, and "و" joins
 * the parts. The tables are indexed by digit, and their empty entries stand for parts that are not
 * spoken.
 */
const ONES = [
  "",
  "یک",
  "دو",
  "سه",
  "چهار",
  "پنج",
  "شش",
  "هفت",
  "هشت",
  "نه",
  "ده",
  "یازده",
  "دوازده",
  "سیزده",
  "چهارده",
  "پانزده",
  "شانزده",
  "هفده",
  "هجده",
  "نوزده",
];
const TENS = ["", "", "بیست", "سی", "چهل", "پنجاه", "شصت", "هفتاد", "هشتاد", "نود"];
const HUNDREDS = ["", "صد", "دویست", "سیصد", "چهارصد", "پانصد", "ششصد", "هفتصد", "هشتصد", "نهصد"];
const SCALES = ["", " هزار", " میلیون", " میلیارد", " هزار میلیارد", " میلیون میلیارد"];
const AND = " و ";

/** Returns the whole part of a number in Persian words, or "" if the number is not finite or too large. */
export function numberToPersianWords(value: number): string {
  if (!Number.isFinite(value)) return "";
  // BigInt keeps the divisions by 1000 exact, also above the safe integer range.
  const magnitude = BigInt(Math.trunc(Math.abs(value)));
  if (magnitude === 0n) return "صفر";

  const groups: string[] = [];
  let rest = magnitude;
  for (const scale of SCALES) {
    const group = Number(rest % 1000n);
    if (group > 0) groups.unshift(groupInWords(group) + scale);
    rest /= 1000n;
  }
  // Digits left after six groups mean a value of 10^18 or more, for which there is no scale word.
  if (rest > 0n) return "";
  return (value < 0 ? "منفی " : "") + groups.join(AND);
}

export function amountInWords(value: number, unitLabel: string): string {
  const words = Number.isInteger(value) ? numberToPersianWords(value) : "";
  return words && `${words} ${unitLabel.trim()}`.trim();
}

/**
 * Spells 1 to 999. Numbers below 20 have words of their own: 515 gives HUNDREDS[5] and ONES[15],
 * while 120 gives "صد", "بیست" and an empty entry that the filter drops.
 */
function groupInWords(group: number): string {
  const lastTwo = group % 100;
  const words = [HUNDREDS[Math.floor(group / 100)]];
  if (lastTwo < 20) words.push(ONES[lastTwo]);
  else words.push(TENS[Math.floor(lastTwo / 10)], ONES[lastTwo % 10]);
  return words.filter(Boolean).join(AND);
}
