import { randomBytes } from "../uuid";

export type BarcodeSymbology = "ean13" | "ean8" | "upca" | "code128";

/**
 * How a business wants its own barcodes to be generated. Most missing values default to those of the symbology.
 * Whether there is a check digit depends only on the symbology, so a given `includeCheckDigit` is ignored.
 */
export type BarcodeSettings = {
  symbology?: BarcodeSymbology | null;
  prefix?: string | null;
  /**
   * `minLength` and `maxLength` are in characters, including the check digit. Given values are only used for Code 128,
   * because the other symbologies have a fixed length.
   */
  minLength?: number | null;
  maxLength?: number | null;
  lengthStrategy?: "min" | "max" | "random" | null;
  /** The maximum number of digits derived from the business id. */
  businessPrefixLength?: number | null;
  includeCheckDigit?: boolean | null;
};

export type ResolvedBarcodeSettings = {
  [Field in keyof BarcodeSettings]-?: NonNullable<BarcodeSettings[Field]>;
};

export const DEFAULT_BARCODE_SETTINGS = {
  symbology: "ean13",
  prefix: "20",
  lengthStrategy: "max",
  includeCheckDigit: true,
} satisfies BarcodeSettings;

const SYMBOLOGIES = {
  ean13: { prefix: "20", length: { min: 13, max: 13 }, businessDigits: 4 },
  ean8: { prefix: "2", length: { min: 8, max: 8 }, businessDigits: 2 },
  upca: { prefix: "2", length: { min: 12, max: 12 }, businessDigits: 3 },
  code128: { prefix: "20", length: { min: 12, max: 20 }, businessDigits: 6 },
};

const MIN_RANDOM_DIGITS = 3;
const MIN_LENGTH = 4;
const DEFAULT_ATTEMPTS = 12;
const TOO_SHORT = "طول بارکد برای الگوی انتخابی کافی نیست.";

export function getBarcodeLengthRange(symbology: BarcodeSymbology): { min: number; max: number } {
  return SYMBOLOGIES[symbology].length;
}

export function getBarcodeDefaultPrefix(symbology: BarcodeSymbology): string {
  return SYMBOLOGIES[symbology].prefix;
}

/** From the right, the digits are weighted 3, 1, 3, 1 …; the check digit raises the sum to a multiple of ten. */
export function computeGs1CheckDigit(digits: string): string {
  const sum = [...digits]
    .reverse()
    .reduce((total, digit, place) => total + Number(digit) * (place % 2 === 0 ? 3 : 1), 0);
  return String((10 - (sum % 10)) % 10);
}

export function resolveBarcodeSettings(settings?: BarcodeSettings | null): ResolvedBarcodeSettings {
  const symbology = settings?.symbology ?? DEFAULT_BARCODE_SETTINGS.symbology;
  if (!Object.hasOwn(SYMBOLOGIES, symbology)) throw new Error("نوع بارکد در تنظیمات شناخته نیست.");
  const isCode128 = symbology === "code128";
  const { length, businessDigits } = SYMBOLOGIES[symbology];
  return {
    symbology,
    ...resolveLengths(settings, length),
    lengthStrategy: settings?.lengthStrategy ?? DEFAULT_BARCODE_SETTINGS.lengthStrategy,
    includeCheckDigit: !isCode128,
    prefix: resolvePrefix(settings?.prefix ?? getBarcodeDefaultPrefix(symbology), isCode128),
    businessPrefixLength: settings?.businessPrefixLength ?? businessDigits,
  };
}

function resolveLengths(settings: BarcodeSettings | null | undefined, range: { min: number; max: number }) {
  if (range.min === range.max) return { minLength: range.min, maxLength: range.max };
  const given = [settings?.minLength ?? range.min, settings?.maxLength ?? range.max].map(Math.floor);
  const minLength = Math.max(MIN_LENGTH, Math.min(...given));
  return { minLength, maxLength: Math.max(minLength, ...given) };
}

function resolvePrefix(given: string, isCode128: boolean): string {
  const prefix = isCode128 ? given.trim().toUpperCase() : given.trim();
  if (isCode128 && !/^[A-Z0-9]*$/.test(prefix)) {
    throw new Error("پیشوند بارکد برای Code 128 باید فقط شامل حروف انگلیسی و عدد باشد.");
  }
  if (!isCode128 && !/^[0-9]*$/.test(prefix)) throw new Error("پیشوند بارکد باید فقط شامل عدد باشد.");
  return prefix;
}

export type BarcodeRequest = {
  settings?: BarcodeSettings | null;
  businessId?: string | null;
  existingBarcodes?: readonly unknown[];
  maxAttempts?: number;
  /** Returns true if no product uses the code yet, for example by asking the server. */
  isUnique?: (code: string) => Promise<boolean>;
};

/** Generates a barcode for the shop's own use that is not in `existingBarcodes` and passes `isUnique`. */
export async function generateBarcode(request: BarcodeRequest): Promise<string> {
  const settings = resolveBarcodeSettings(request.settings);
  const taken = new Set((request.existingBarcodes ?? []).map((code) => String(code ?? "").trim()));
  for (let attempt = 0; attempt < (request.maxAttempts ?? DEFAULT_ATTEMPTS); attempt++) {
    const code = makeCode(settings, request.businessId);
    if (taken.has(code)) continue;
    if (!request.isUnique || (await request.isUnique(code))) return code;
  }
  throw new Error("تولید بارکد یکتا ناموفق بود. دوباره تلاش کنید.");
}

function makeCode(settings: ResolvedBarcodeSettings, businessId: string | null | undefined): string {
  const { prefix, includeCheckDigit } = settings;
  const bodyLength = pickLength(settings) - (includeCheckDigit ? 1 : 0);
  const room = bodyLength - prefix.length - MIN_RANDOM_DIGITS;
  if (room < 0) throw new Error(TOO_SHORT);
  const businessDigits = Math.min(Math.max(0, settings.businessPrefixLength), room);
  if (businessDigits > 0 && !businessId) throw new Error("شناسه کسب‌وکار برای ساخت بارکد لازم است.");
  const start = prefix + hashToDigits(businessId ?? "", businessDigits);
  const body = start + randomDigits(bodyLength - start.length);
  return includeCheckDigit ? body + computeGs1CheckDigit(body) : body;
}

function pickLength({ minLength, maxLength, lengthStrategy }: ResolvedBarcodeSettings): number {
  if (lengthStrategy === "min") return minLength;
  if (lengthStrategy === "random") return randomBetween(minLength, maxLength);
  return maxLength;
}

/** Returns a random integer from `min` to `max`. Numbers from `limit` on are drawn again, to avoid modulo bias. */
function randomBetween(min: number, max: number): number {
  const range = max - min + 1;
  const limit = 2 ** 32 - (2 ** 32 % range);
  for (;;) {
    const number = randomBytes(4).reduce((value, byte) => value * 256 + byte, 0);
    if (number < limit) return min + (number % range);
  }
}

const randomDigits = (count: number) => Array.from(randomBytes(count), (byte) => byte % 10).join("");

/** Returns the same digits for the same text, so that a business's barcodes start with the same digits. */
export function hashToDigits(text: string, count: number): string {
  let digits = "";
  for (let source = text; digits.length < count; ) {
    const hash = String(fnv1a(source));
    digits += hash.padStart(10, "0");
    source = `${source}:${hash}`;
  }
  return digits.slice(0, Math.max(0, count));
}

function fnv1a(text: string): number {
  let hash = 2166136261;
  for (let index = 0; index < text.length; index++) {
    hash = Math.imul(hash ^ text.charCodeAt(index), 16777619);
  }
  return hash >>> 0;
}
