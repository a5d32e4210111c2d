import { convertEnglishToPersian, toLatinDigits } from "../text/digits";

export const STOREFRONT_NAMESPACE_POLICY_VERSION = "2026-08-28.v1";

/** Subdomains that are reserved for the platform's own hosts. */
export const STOREFRONT_TERMINAL_LABELS = [
  "admin",
  "api",
  "assets",
  "cdn",
  "dashboard",
  "fonts",
  "help",
  "livez",
  "my",
  "parmel",
  "preview",
  "readyz",
  "root",
  "server",
  "static",
  "store",
  "storeadmin",
  "style-images",
  "superadmin",
  "support",
  "system",
  "v0",
  "www",
];

const terminalLabels = new Set(STOREFRONT_TERMINAL_LABELS);

/** The maximum length of one label in a host name. */
const SLUG_MAX_LENGTH = 63;
const SLUG = /^[a-z0-9](?:[a-z0-9-]*[a-z0-9])?$/;

export const STORE_ADDRESS_MAX_LENGTH = 20;
const STORE_ADDRESS_MIN_LENGTH = 3;
export const STORE_ADDRESS_TOO_LONG_MESSAGE = `آدرس فروشگاه حداکثر ${convertEnglishToPersian(
  String(STORE_ADDRESS_MAX_LENGTH),
)} حرف باشد؛ کوتاه‌ترش کنید.`;

type SlugOptions = { allowTerminal?: boolean };

export class StorefrontSlugError extends Error {
  constructor(readonly code: "STOREFRONT_SLUG_INVALID" | "STOREFRONT_SLUG_RESERVED") {
    super(code);
    this.name = "StorefrontSlugError";
  }
}

export function isStorefrontTerminalLabel(label: string): boolean {
  return terminalLabels.has(label);
}

export function parseStorefrontSlug(value: unknown, options: SlugOptions = {}): string {
  if (typeof value !== "string" || value.length > SLUG_MAX_LENGTH || !SLUG.test(value)) {
    throw new StorefrontSlugError("STOREFRONT_SLUG_INVALID");
  }
  if (!options.allowTerminal && isStorefrontTerminalLabel(value)) {
    throw new StorefrontSlugError("STOREFRONT_SLUG_RESERVED");
  }
  return value;
}

export function isStorefrontSlug(value: unknown, options: SlugOptions = {}): value is string {
  try {
    parseStorefrontSlug(value, options);
    return true;
  } catch {
    return false;
  }
}

export function isSandboxLabel(label: string): boolean {
  return /-test[0-9]*$/.test(label);
}

/** Returns the subdomains to try, in this order, for the practice copy of a shop. */
export function sandboxSlugCandidates(slug: string, count = 9): string[] {
  return Array.from({ length: count }, (_, index) =>
    withSuffix(slug, index === 0 ? "-test" : `-test${index + 1}`, SLUG_MAX_LENGTH),
  );
}

export function isStoreAddressTooLong(address: string): boolean {
  return address.length > STORE_ADDRESS_MAX_LENGTH;
}

const LATIN_BY_LETTERS: Record<string, string> = {
  آاأع: "a",
  إ: "e",
  ب: "b",
  پ: "p",
  تط: "t",
  ثسص: "s",
  ج: "j",
  چ: "ch",
  حهة: "h",
  خ: "kh",
  د: "d",
  ذزضظ: "z",
  ر: "r",
  ژ: "zh",
  ش: "sh",
  غق: "gh",
  ف: "f",
  کك: "k",
  گ: "g",
  ل: "l",
  م: "m",
  ن: "n",
  و: "v",
  ؤ: "o",
  یيىئ: "i",
  ء: "",
};

const latinLetters = new Map(
  Object.entries(LATIN_BY_LETTERS).flatMap(([letters, latin]) =>
    [...letters].map((letter): [string, string] => [letter, latin]),
  ),
);

/**
 * Words for shop, sale, online and "and", in common Latin spellings and as converted by the table above ("frvshgah").
 * Addresses omit them if the name has any other word.
 */
const FILLER_WORDS = ["forooshgah", "forushgah", "frvshgah", "frvsh", "anlain", "online", "v"];

/** Returns an address made from a shop's name, or "" if it would be too short. */
export function suggestStoreAddress(shopName: string): string {
  const words = latinWords(shopName);
  const telling = words.filter((word) => !FILLER_WORDS.includes(word));
  const address = joinWhileShort(telling.length > 0 ? telling : words);
  return address.length < STORE_ADDRESS_MIN_LENGTH ? "" : address;
}

function latinWords(name: string): string[] {
  return [...toLatinDigits(name.trim().toLowerCase())]
    .map((letter) => latinLetters.get(letter) ?? (/[a-z0-9]/.test(letter) ? letter : "-"))
    .join("")
    .split("-")
    .filter(Boolean);
}

function joinWhileShort([first = "", ...others]: string[]): string {
  let address = first.slice(0, STORE_ADDRESS_MAX_LENGTH);
  for (const word of others) {
    const longer = `${address}-${word}`;
    if (isStoreAddressTooLong(longer)) break;
    address = longer;
  }
  return address;
}

/** Numbered variants of a taken address, in the order in which they are to be tried. */
export function storeAddressAlternatives(address: string, count = 8): string[] {
  const [, stem = "", number = "1"] = /^(.*?)(?:-([0-9]+))?$/s.exec(address) ?? [];
  const first = Math.max(2, Number(number) + 1);
  const alternatives: string[] = [];
  while (alternatives.length < count) {
    const suffix = `-${first + alternatives.length}`;
    const next = withSuffix(stem, suffix, STORE_ADDRESS_MAX_LENGTH);
    if (next.length - suffix.length < STORE_ADDRESS_MIN_LENGTH) break;
    alternatives.push(next);
  }
  return alternatives;
}

const withSuffix = (stem: string, suffix: string, maxLength: number) =>
  stem.slice(0, maxLength - suffix.length).replace(/-+$/, "") + suffix;
