import type { InventoryDocumentVariant } from "./records";

/** Names a variant by its SKU, else by its barcode, else by its id. */
export function codeTitleOf(variant: InventoryDocumentVariant | null | undefined, variantId: number): string {
  const sku = variant?.sku?.trim();
  const barcode = variant?.barcode?.trim();
  return sku ? `SKU: ${sku}` : barcode ? `بارکد: ${barcode}` : `تنوع #${variantId}`;
}
