import { toLatinDigits } from "../text/digits";
import { computeGs1CheckDigit } from "./barcode";

/** The barcode types that the camera reads when products are scanned, as the camera library names them. */
export const PRODUCT_BARCODE_TYPES = ["ean13", "ean8", "upc_a", "upc_e", "code128"] as const;

const RETAIL_TYPES = ["ean13", "ean8", "upc_a", "upc_e"];
/** The lengths of EAN-13, UPC-A, EAN-8 and GTIN-14 codes. */
const GS1_LENGTHS = [13, 12, 8, 14];
const MIN_LENGTH = 4;
const MAX_LENGTH = 48;
/** No price has this many digits, but most barcodes do. */
const LONG = 12;

/** A scanner's keys normally follow each other faster than this. */
const PAUSE_MS = 100;
/** Only a scanner types a whole code with less time per key than this. Even a held-down key repeats more slowly. */
const KEY_MS = 25;
/** Matches characters that codes may contain, but numbers never do. */
export const NO_NUMBER = /[a-z_-]/i;
/** Unlike `NO_NUMBER`, matches only letters: in a typed number, hyphens and underscores may be typos. */
const LETTER = /[a-z]/i;

// Control characters and invisible ones, such as those that set the direction of a text.
const INVISIBLE = /[\p{Cc}\u200b-\u200f\u202a-\u202e\u2066-\u2069\ufeff]/gu;
// Links ("https:…"), Wi-Fi settings ("WIFI:…") and text with spaces are not product codes.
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
 * Removes the spaces from a barcode that was copied as printed below its bars, such as "5 901234 123457". Hyphens are
 * only removed from ISBNs (978…, 979…), as a shop's own codes may contain hyphens. Text that is not a valid barcode of
 * at least 12 digits keeps both.
 */
export function typedBarcode(text: string): string {
  const code = normalizeScannedCode(text);
  const digits = code.replace(/^97[89]/.test(code) ? /[\s-]/g : /\s/g, "");
  return digits.length >= LONG && isValidGs1Code(digits) ? digits : code;
}

/** Expands an eight-digit UPC-E code to the twelve digits of UPC-A. Returns null if it is not a valid UPC-E code. */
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

/** Returns the forms in which a product code may be stored, starting with the code itself. */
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
  /** Whether the code's check digit has confirmed that it was read correctly. */
  verified: boolean;
};

/** Returns the product code that the camera has read, or null if it is not a product code or was misread. */
export function classifyCameraRead(read: { data: string; type: string }): ClassifiedRead | null {
  const code = normalizeScannedCode(read.data);
  if (!hasCodeForm(code)) return null;
  if (!RETAIL_TYPES.includes(read.type)) return { code, verified: false };
  if (!isDigits(code)) return null;
  if (read.type === "upc_e" && code.length === 6) return { code, verified: false };
  const isProven = read.type === "upc_e" ? expandUpcE(code) !== null : isValidGs1Code(code);
  return isProven ? { code, verified: true } : null;
}

/** Whether typed text looks like a product code rather than words to search for. */
export function looksLikeTypedCode(text: string): boolean {
  const code = normalizeScannedCode(text);
  return hasCodeForm(code) && /^[a-z0-9._/-]+$/i.test(code) && /[0-9]/.test(code);
}

/** Whether typed text is a valid GS1 code or a number of at least 12 digits. Anything else may be a search term. */
export function isCertainlyBarcode(text: string): boolean {
  const code = normalizeScannedCode(text);
  return isValidGs1Code(code) || (isDigits(code) && code.length >= LONG);
}

/**
 * A text that an input contained at some moment. `since` is the time in milliseconds of the key that produced the text,
 * or 0 for the text before the first key.
 */
export type StoodText = { text: string; since: number };

/** A code that was typed into a text, and `rest`, the text without that code. */
export type Scan = { code: string; rest: string };

/**
 * Finds the code that a hand scanner has typed into an input: normally everything typed at the cursor after the last
 * pause, immediately followed by Enter. On a busy phone, there may be a pause within the code or before Enter.
 * `stood` has the text before the user began to type and every text since then, newest first. `number` is only set for
 * number inputs. "typed": the user may have typed a number before the code. "entered": that number was already
 * confirmed with Enter, so everything typed since then is the code.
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

/**
 * Whether a scanner typed this code, although there was a pause before Enter. After such a pause, only the speed of the
 * keys distinguishes a scanned code from text typed by hand.
 */
function isTypedByScanner(scan: Scan, stood: readonly StoodText[]): boolean {
  const { length } = scan.code;
  const firstKey = stood[length - 1];
  const isQuick = firstKey && stood[0].since - firstKey.since < length * KEY_MS;
  return isQuick && isCode(scan) && (isBarcode(scan) || NO_NUMBER.test(scan.code));
}

function scanAmongWords(runs: readonly Scan[]): Scan | null {
  const [last] = runs;
  const all = runs[runs.length - 1];
  // `code` is only returned if there is no valid barcode. `all` is tried first, because the end of a code may look like
  // a code too. A single pause may be in the middle of a scan; after more, only the text since the last pause is tried.
  const code = (runs.length < 3 ? [all, last] : [last]).find(isCode);
  // `scanIn` has already returned scans with a late Enter, so a pause before Enter means that the text was typed by
  // hand. In that case, only the whole typed text can be a barcode, not just the end of it.
  return [all, ...(last.code ? runs : [])].find(isBarcode) ?? code ?? null;
}

function scanInNumber(runs: readonly Scan[], entered: string): Scan | null {
  const [last] = runs;
  // After a pause before Enter, a short text without letters is a number typed by hand, even if it is a valid barcode,
  // as some prices are.
  if (!last.code && !LETTER.test(entered) && entered.length < LONG) return null;
  // If a barcode that starts with 6 replaces a selected "6", its first key does not change the text, and the 6 seems to
  // be older than the scan. So the whole text is tried too.
  const codes = [...runs, wholeOf(entered)].filter(isCode);
  const withLetters = codes.find(({ code, rest }) => NO_NUMBER.test(code) && !NO_NUMBER.test(rest));
  return codes.find(isBarcode) ?? withLetters ?? (last.rest && isCode(last) ? last : null);
}

/** Returns, for each pause, everything typed since then. The last pause comes first. */
function typedSincePauses(stood: readonly StoodText[], enteredAt: number): Scan[] {
  const texts = stood.map(({ text }) => text);
  return stood.flatMap(({ text, since }, index) => {
    const until = index === 0 ? enteredAt : stood[index - 1].since;
    return until - since > PAUSE_MS ? [typedInto(text, texts.slice(0, index + 1))] : [];
  });
}

/**
 * Returns what was typed into the text `rest`, at any cursor position. `later` has all texts from the newest back to
 * `rest`. A cursor position fits if each of these texts is `rest` with the beginning of the typed text inserted at that
 * position.
 */
function typedInto(rest: string, later: readonly string[]): Scan {
  const [entered] = later;
  for (let cursor = rest.length; cursor >= 0; cursor -= 1) {
    const [before, behind] = [rest.slice(0, cursor), rest.slice(cursor)];
    const typed = entered.slice(cursor, entered.length - behind.length);
    const holdsMore = (text: string) => text === before + typed.slice(0, text.length - rest.length) + behind;
    if (later.every(holdsMore)) return { code: normalizeScannedCode(typed), rest };
  }
  // No cursor position fits, because the old text was selected and replaced, or deleted.
  return wholeOf(entered);
}

const wholeOf = (text: string): Scan => ({ code: normalizeScannedCode(text), rest: "" });

function hasCodeForm(code: string): boolean {
  return code.length >= MIN_LENGTH && code.length <= MAX_LENGTH && !SCHEME_OR_SPACE.test(code);
}
