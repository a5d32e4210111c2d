import { toLatinDigits } from "./digits";

const DIACRITICS = /[\u064b-\u065f\u0670\u06d6-\u06ed]/g;
const TATWEEL_AND_JOINER = /[\u0640\u200d]/g;
const NON_JOINER = /\u200c/g;

/** Letter variants, as on Arabic keyboards, keyed by the Persian letter that replaces them. A hamza is removed. */
const FOLDED_LETTERS: Record<string, string> = {
  "\u06a9": "\u0643",
  "\u06cc": "\u064a\u0649\u0626\u06d2\u06d3",
  "\u0648": "\u0624",
  "\u0627": "\u0623\u0625\u0671\u0672\u0673\u0675",
  "\u0647": "\u0629\u06c0\u06c1\u06be\u06c2\u06d5",
  "": "\u0621",
};

const persianLetterOf = new Map(
  Object.entries(FOLDED_LETTERS).flatMap(([persian, others]) => [...others].map((other) => [other, persian])),
);
const FOLDABLE = new RegExp(`[${[...persianLetterOf.keys()].join("")}]`, "g");

/** Makes texts comparable: unifies letter variants and removes diacritics. Spaces, digits and non-joiners stay. */
export function normalizePersianChars(text: string): string {
  return text
    .normalize("NFKC")
    .replace(DIACRITICS, "")
    .replace(TATWEEL_AND_JOINER, "")
    .replace(FOLDABLE, (letter) => persianLetterOf.get(letter) ?? letter);
}

/** Returns a key for comparing labels. An empty key must not count as a match. For searches, use `searchKey`. */
export function buildFoldedKey(text: string): string {
  return toLatinDigits(normalizePersianChars(text)).replace(NON_JOINER, "").replace(/\s/g, "").toLowerCase();
}

let collator: Intl.Collator | undefined;

/** Compares by the Persian alphabet. `localeCompare` would create a new collator for every comparison. */
export function comparePersian(one: string, other: string): number {
  collator ??= new Intl.Collator("fa");
  return collator.compare(one, other);
}

/** Keeps a code, a phone number or a "#"-number readable inside Persian text. */
export function isolateLtr(text: string): string {
  return `\u2066${text}\u2069`;
}

/**
 * Returns the writing direction for a text field. Text without Persian letters is "ltr", because "rtl" would show
 * "12-AB" as "AB-12". An empty field is "rtl".
 */
export const typingDirection = (text: string) => (text === "" || /[آ-ی]/.test(text) ? "rtl" : "ltr");
