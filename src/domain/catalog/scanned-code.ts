import { toLatinDigits } from "../text/digits";
import { computeGs1CheckDigit } from "./barcode";

/** The symbologies that product scanners ask the camera to read, under the camera's own names. */
export const PRODUCT_BARCODE_TYPES = ["ean13", "ean8", "upc_a", "upc_e", "code128"] as const;

const RETAIL_TYPES = ["ean13", "ean8", "upc_a", "upc_e"];
/** The usual ones first. */
const GS1_LENGTHS = [13, 12, 8, 14];
const MIN_LENGTH = 4;
const MAX_LENGTH = 48;
/** No price has so many digits, and most barcodes have. */
const LONG = 12;

/** Longer than between two keys of a scanner. */
const PAUSE_MS = 100;
/** Nobody types a whole code at this pace, not even with a key held down. */
const KEY_MS = 25;
/** What stands in codes, and in no number. */
export const NO_NUMBER = /[a-z_-]/i;
/** In a number a hyphen may be a slip of the finger. */
const LETTER = /[a-z]/i;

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
  return digits.length >= LONG && isValidGs1Code(digits) ? digits : code;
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
  return isValidGs1Code(code) || (isDigits(code) && code.length >= LONG);
}

/** A text that stood in a field, and when a key wrote it. */
export type StoodText = { text: string; since: number };

/** A code that was typed somewhere into a text, and what stands there without it. */
export type Scan = { code: string; rest: string };

/**
 * Finds what a hand scanner has typed: all that came at one place after the last pause, mostly with Enter as fast
 * behind it. `stood` holds the texts since the last Enter, the entered one first. In a number, one may be typed before
 * the code, or entered: then all that follows is the code.
 */
export function scanIn(
  stood: readonly StoodText[],
  enteredAt: number,
  number?: "typed" | "entered",
): Scan | null {
  const runs = typedSincePauses(stood, enteredAt);
  if (number === "entered") return runs[runs.length - 1];
  const [last, beforePause] = runs;
  if (!last.code && beforePause && isTypedByScanner(beforePause, stood)) return beforePause;
  return number ? scanInNumber(runs, stood[0].text) : scanAmongWords(runs);
}

const isCode = ({ code }: Scan) => looksLikeTypedCode(code);
const isBarcode = ({ code }: Scan) => isValidGs1Code(code);

/** A scanner's Enter may come late, too: then only the pace of the keys tells its code from a typed number. */
function isTypedByScanner(scan: Scan, stood: readonly StoodText[]): boolean {
  const { length } = scan.code;
  const firstKey = stood[length - 1];
  const isQuick = firstKey && stood[0].since - firstKey.since < length * KEY_MS;
  return isQuick && isCode(scan) && (isBarcode(scan) || NO_NUMBER.test(scan.code));
}

function scanAmongWords(runs: readonly Scan[]): Scan | null {
  const [last] = runs;
  const all = runs[runs.length - 1];
  // All comes first: the end of a barcode may be true by itself. And a single pause is the scanner's own.
  const code = (runs.length < 3 ? [all, last] : [last]).find(isCode);
  // Before a later Enter one has typed by hand, and the end of a long code is none.
  return [all, ...(last.code ? runs : [])].find(isBarcode) ?? code ?? null;
}

function scanInNumber(runs: readonly Scan[], entered: string): Scan | null {
  const [last] = runs;
  // Before a later Enter one has typed a number, though many a round price is a true barcode, too.
  if (!last.code && !LETTER.test(entered) && entered.length < LONG) return null;
  // The 6 of a barcode that takes the place of a selected 6 changes nothing, and seems to have stood there.
  const codes = [...runs, wholeOf(entered)].filter(isCode);
  const withLetters = codes.find(({ code, rest }) => NO_NUMBER.test(code) && !NO_NUMBER.test(rest));
  return codes.find(isBarcode) ?? withLetters ?? (last.rest && isCode(last) ? last : null);
}

/** What came after each pause, the last one first. */
function typedSincePauses(stood: readonly StoodText[], enteredAt: number): Scan[] {
  const texts = stood.map(({ text }) => text);
  return stood.flatMap(({ text, since }, index) => {
    const until = index === 0 ? enteredAt : stood[index - 1].since;
    return until - since > PAUSE_MS ? [typedInto(text, texts.slice(0, index + 1))] : [];
  });
}

/** What was typed into a text, wherever the cursor stood: each later one, the entered first, holds more of it. */
function typedInto(rest: string, later: readonly string[]): Scan {
  const [entered] = later;
  for (let cursor = rest.length; cursor >= 0; cursor -= 1) {
    const [before, behind] = [rest.slice(0, cursor), rest.slice(cursor)];
    const typed = entered.slice(cursor, entered.length - behind.length);
    const holdsMore = (text: string) => text === before + typed.slice(0, text.length - rest.length) + behind;
    if (later.every(holdsMore)) return { code: normalizeScannedCode(typed), rest };
  }
  // It was selected, or deleted.
  return wholeOf(entered);
}

const wholeOf = (text: string): Scan => ({ code: normalizeScannedCode(text), rest: "" });

function hasCodeForm(code: string): boolean {
  return code.length >= MIN_LENGTH && code.length <= MAX_LENGTH && !SCHEME_OR_SPACE.test(code);
}
