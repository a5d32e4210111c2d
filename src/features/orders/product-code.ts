import { isolateLtr } from "@/domain/text/persian";

type Coded = { sku: string | null; barcode: string | null } | null;

/** Tells the red one from the green one, where orders know a product only by its name. */
export function productCode(variant: Coded): string | null {
  if (variant?.sku) return `کد کالا: ${isolateLtr(variant.sku)}`;
  return variant?.barcode ? `بارکد: ${isolateLtr(variant.barcode)}` : null;
}
