import { isolateLtr } from "@/domain/text/persian";

type Coded = { sku: string | null; barcode: string | null } | null;

/** Tells the red one from the green one, where orders know a product only by its name. */
export function productCode(variant: Coded, attributes?: string): string | null {
  const code = variant?.sku || variant?.barcode;
  if (!code) return null;
  // They come later than the code, in place of its label: another line would move the buttons below.
  const label = attributes ? `${attributes} ·` : variant?.sku ? "SKU:" : "بارکد:";
  return `${label} ${isolateLtr(code)}`;
}
