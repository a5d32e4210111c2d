import { toLatinDigits } from "../text/digits";
import { normalizePersianChars } from "../text/persian";

/**
 * The barcode, title or URL by which the server can look up a product. `key` is made from normalized text: for example,
 * it is the same whether the text was typed with Persian or Latin digits.
 */
export type ProductMagicLookupIdentity = {
  key: string;
  kind: "barcode" | "title" | "url";
  query: string;
  barcode?: string;
};

const MARKETPLACES = ["digikala.com", "torob.com", "basalam.com"];
const BARCODE_LENGTHS = [8, 12, 13, 14];
const INVISIBLE = /[\u200c-\u200f\u202a-\u202e\u2066-\u2069]/g;

export function normalizeProductIdentityText(text: string): string {
  return toLatinDigits(normalizePersianChars(text)).replace(INVISIBLE, " ").replace(/\s+/g, " ").trim();
}

/** Returns the barcode in a product's title, or undefined if it has none or several different ones. */
export function barcodeFromProductTitle(title: string): string | undefined {
  const text = normalizeProductIdentityText(title);
  const compact = text.replace(/[\s-]/g, "");
  if (/^[0-9]+$/.test(compact) && isBarcodeLength(compact)) return compact;
  const numbers = text.match(/(?<![\p{L}\p{N}])[0-9]{8,14}(?![\p{L}\p{N}])/gu) ?? [];
  const candidates = new Set(numbers.filter(isBarcodeLength));
  return candidates.size === 1 ? [...candidates][0] : undefined;
}

const isBarcodeLength = (digits: string) => BARCODE_LENGTHS.includes(digits.length);

export function getProductMagicLookupIdentity(product: {
  barcode?: string | null;
  title?: string | null;
}): ProductMagicLookupIdentity | null {
  const barcode = normalizeProductIdentityText(product.barcode ?? "");
  if (barcode) return barcode.length >= 4 && barcode.length <= 100 ? barcodeIdentity(barcode) : null;

  const title = normalizeProductIdentityText(product.title ?? "");
  if (/^https?:\/\//i.test(title)) return marketplaceIdentity(title);
  const titleBarcode = barcodeFromProductTitle(title);
  if (titleBarcode) return barcodeIdentity(titleBarcode);
  if (title.length < 3 || title.length > 240 || !/\p{L}/u.test(title)) return null;
  return { key: `title:${title.toLowerCase()}`, kind: "title", query: title };
}

const barcodeIdentity = (barcode: string): ProductMagicLookupIdentity => ({
  key: `barcode:${barcode}`,
  kind: "barcode",
  query: barcode,
  barcode,
});

function marketplaceIdentity(text: string): ProductMagicLookupIdentity | null {
  try {
    const url = new URL(text);
    const host = url.hostname.toLowerCase().replace(/^www\./, "");
    if (url.username || url.password || !MARKETPLACES.includes(host)) return null;
    url.search = "";
    url.hash = "";
    return { key: `url:${url.href}`, kind: "url", query: url.href };
  } catch {
    return null;
  }
}
