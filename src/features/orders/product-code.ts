import { isolateLtr } from "@/domain/text/persian";

type Coded = { sku: string | null; barcode: string | null } | null;

/**
 * Returns a text that distinguishes the variants of a product, such as a red and a green one, because orders contain
 * only the product's name. Null if the variant has no code.
 */
export function productCode(variant: Coded, attributes?: string): string | null {
  const code = variant?.sku || variant?.barcode;
  if (!code) return null;
  // The attributes load later. They replace the label, because an additional line would move the buttons below.
  const label = attributes ? `${attributes} ·` : variant?.sku ? "SKU:" : "بارکد:";
  return `${label} ${isolateLtr(code)}`;
}
