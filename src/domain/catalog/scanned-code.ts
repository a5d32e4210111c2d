import { toLatinDigits } from "../text/digits";
import { computeGs1CheckDigit } from "./barcode";

/** The symbologies that product scanners ask the camera to read, under the camera's own names. */
export const PRODUCT_BARCODE_TYPES = ["ean13", "ean8", "upc_a", "upc_e", "code128"] as const;

const RETAIL_TYPES = ["ean13", "ean8", "upc_a", "upc_e"];
/** The usual ones first. */
const GS1_LENGTHS = [13, 12, 8, 14];
const MIN_LENGTH = 4;
const MAX_LENGTH = 48;

/** Nobody types a code at this pace. */
const KEY_MS = 60;
/** The nought of a typed 20 that the scanner followed at once. */
const NOUGHT_AND_CODE = /^0\d{13}$/;

// Control characters and the invisible marks that steer the direction of a text.
const INVISIBLE = /[\p{Cc}\u200b-\u200f\u202a-\u202e\u2066-\u2069\ufeff]/gu;
// Links and Wi-Fi records are no product codes.
const SCHEME_OR_SPACE = /^[a-z][a-z0-9+.-]*:|\s/i;

export function normalizeScannedCode(text: string | null | undefined): string {
  return toLatinDigits(text ?? "")
    .replace(INVISIBLE, "")
    .trim();
}

const isDigits = (code: string) => /^[0-9]+$/.test(code);

export function isValidGs1Code(code: string): boolean {
  return (
    isDigits(code) &&
    GS1_LENGTHS.includes(code.length) &&
    computeGs1CheckDigit(code.slice(0, -1)) === code.slice(-1)
  );
}

/**
 * A barcode copied as it stands below its bars, "5 901234 123457", as scanners read it. Hyphens go only from the codes
 * of books: those of a shop's own may have some.
 */
export function typedBarcode(text: string): string {
  const code = normalizeScannedCode(text);
  const digits = code.replace(/^97[89]/.test(code) ? /[\s-]/g : /\s/g, "");
  return digits.length >= 12 && isValidGs1Code(digits) ? digits : code;
}

/** The twelve digits that an eight-digit UPC-E code stands for. */
export function expandUpcE(code: string): string | null {
  if (!/^[01][0-9]{7}$/.test(code)) return null;
  const body = code.slice(1, 7);
  const expanded = code[0] + expandUpcEBody(body, Number(body[5])) + code[7];
  return isValidGs1Code(expanded) ? expanded : null;
}

function expandUpcEBody(body: string, last: number): string {
  if (last <= 2) return `${body.slice(0, 2)}${last}0000${body.slice(2, 5)}`;
  if (last === 3) return `${body.slice(0, 3)}00000${body.slice(3, 5)}`;
  if (last === 4) return `${body.slice(0, 4)}00000${body[4]}`;
  return `${body.slice(0, 5)}0000${last}`;
}

/** The forms under which one product code may be stored, the code as read first. */
export function barcodeLookupCandidates(text: string | null | undefined): string[] {
  const code = normalizeScannedCode(text);
  if (!code) return [];
  const candidates = [code];
  if (isDigits(code)) {
    if (code.length === 13 && code.startsWith("0")) candidates.push(code.slice(1));
    if (code.length === 12) candidates.push(`0${code}`);
    const expanded = expandUpcE(code);
    if (expanded) candidates.push(expanded, `0${expanded}`);
  }
  return [...new Set(candidates)];
}

export type ClassifiedRead = {
  code: string;
  /** The code's own check digit proved the read. */
  verified: boolean;
};

/** What a camera read is worth; null when it is no product code or was misread. */
export function classifyCameraRead(read: { data: string; type: string }): ClassifiedRead | null {
  const code = normalizeScannedCode(read.data);
  if (!hasCodeForm(code)) return null;
  if (!RETAIL_TYPES.includes(read.type)) return { code, verified: false };
  if (!isDigits(code)) return null;
  if (read.type === "upc_e" && code.length === 6) return { code, verified: false };
  const isProven = read.type === "upc_e" ? expandUpcE(code) !== null : isValidGs1Code(code);
  return isProven ? { code, verified: true } : null;
}

/** Whether typed text is a product code rather than words to search for. */
export function looksLikeTypedCode(text: string): boolean {
  const code = normalizeScannedCode(text);
  return hasCodeForm(code) && /^[a-z0-9._/-]+$/i.test(code) && /[0-9]/.test(code);
}

/** Whether a typed code surely came from a hand scanner: a short one without a right check digit may be a word. */
export function isScannedByHand(text: string): boolean {
  const code = normalizeScannedCode(text);
  return isValidGs1Code(code) || (isDigits(code) && code.length >= 12);
}

/** The barcode that a hand scanner has added to the words or the code of an earlier search. */
export function codeBehindWords(text: string): string | null {
  const typed = normalizeScannedCode(text);
  const isCode = looksLikeTypedCode(text);
  // Few codes are longer, and hardly any of those ends in a true barcode.
  if (isCode && typed.length < 16) return null;
  return barcodeAtEnd(typed, isCode ? [13] : GS1_LENGTHS);
}

type TypedNumber = {
  /** What stood there before the last keys that came without a pause. */
  stood: string;
  whole: string;
  /** How long these keys took. */
  ms: number;
};

/** Parts a number from the code that a hand scanner has added to it, or written in its place. */
export function partCodeFromNumber({ stood, whole, ms }: TypedNumber): { code: string; rest: string } | null {
  const added = whole.startsWith(stood) ? whole.slice(stood.length) : whole;
  const isQuick = ms < added.length * KEY_MS;
  if (isQuick && isValidGs1Code(added) && !NOUGHT_AND_CODE.test(added)) return { code: added, rest: stood };
  // A busy phone may have paused in the middle of a code. Behind a "10", one of 12 digits is true with the nought, too.
  const last = barcodeAtEnd(normalizeScannedCode(whole), [12, 13, 14, 8]);
  if (last) return { code: last, rest: whole.slice(0, -last.length) };
  // Letters or a hyphen that stood there are the beginning of the code.
  const isBegun = /[a-z_-]/i.test(stood);
  const code = isBegun ? (/([0-9]+[-_])*[a-z].*$/i.exec(whole)?.[0] ?? "") : added;
  // A number may come at once, too: pasted, spoken, or typed while the phone was busy. It has no letters.
  const isCode = /[a-z]/i.test(code) ? looksLikeTypedCode(code) : isQuick && isScannedByHand(code);
  return isCode ? { code, rest: whole.slice(0, -code.length) } : null;
}

function barcodeAtEnd(typed: string, lengths: number[]): string | null {
  const digits = /[0-9]*$/.exec(typed)?.[0] ?? "";
  return lengths.map((length) => digits.slice(-length)).find(isValidGs1Code) ?? null;
}

function hasCodeForm(code: string): boolean {
  return code.length >= MIN_LENGTH && code.length <= MAX_LENGTH && !SCHEME_OR_SPACE.test(code);
}
