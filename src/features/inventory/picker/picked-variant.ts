import type { InventoryDocumentItem } from "@/domain/inventory/document-item";
import type { VariantSearchHit } from "../variant-search";

type TitledVariant = Pick<VariantSearchHit, "id" | "sku" | "barcode" | "aliasBarcodes" | "attributes">;

export function variantTitleOf({ id, sku, barcode, aliasBarcodes = [], attributes = [] }: TitledVariant) {
  if (attributes.length > 0) return attributes.map(({ key, value }) => `${key}: ${value}`).join(" / ");
  if (sku) return `SKU: ${sku}`;
  const code = barcode || aliasBarcodes[0];
  return code ? `بارکد: ${code}` : `تنوع #${id}`;
}

/** Returns the variant's stock in the branch, or null if the variant has no stock rows or no branch is selected. */
export function branchStockOf({ inventory = [] }: VariantSearchHit, branchId: number | null): number | null {
  if (inventory.length === 0 || !branchId || branchId <= 0) return null;
  const quantity = Number(inventory.find((row) => row.branchId === branchId)?.quantity ?? 0);
  return Number.isFinite(quantity) ? quantity : 0;
}

export const imageUrlOf = ({ product }: VariantSearchHit): string | null =>
  product.assets?.find(({ type }) => type === "IMAGE")?.url ?? null;

/** Creates a line for a variant, still without a quantity and price. */
export function newLineOf(
  variant: VariantSearchHit,
  branchId: number | null,
): Omit<InventoryDocumentItem, "value" | "unitPrice"> {
  const priced = variant.prices?.find(({ price }) => Number.isFinite(Number(price)) && Number(price) > 0);
  return {
    variantId: variant.id,
    productId: variant.product.id,
    productName: variant.product.name,
    variantTitle: variantTitleOf(variant),
    sku: variant.sku ?? null,
    barcode: variant.barcode ?? null,
    imageUrl: imageUrlOf(variant),
    branchInventoryQuantity: branchStockOf(variant, branchId),
    currencyCode: priced?.currency?.code ?? null,
  };
}

/** A line of the document and its index. */
export type PlacedLine = { line: InventoryDocumentItem; index: number };

export type ProductPickerRow =
  | { kind: "header"; key: string; title: string }
  | {
      kind: "product";
      key: string;
      variantId: number;
      productName: string;
      variantTitle: string;
      imageUrl: string | null;
      inventoryQuantity: number | null;
      /** Null for a line of the document whose variant is not among the search results. */
      variant: VariantSearchHit | null;
      placed: PlacedLine | null;
    };

type RowSources = {
  hits: readonly VariantSearchHit[];
  items: readonly InventoryDocumentItem[];
  branchId: number | null;
  /** True without a search text. The document's lines then come first, followed by the shop's newest products. */
  isNewest: boolean;
};

export function productPickerRows({ hits, items, branchId, isNewest }: RowSources): ProductPickerRow[] {
  const placed = items.map((line, index): PlacedLine => ({ line, index }));
  const firstLineOf = (variantId: number) => placed.find(({ line }) => line.variantId === variantId) ?? null;
  const fromVariant = (variant: VariantSearchHit, own = firstLineOf(variant.id)): ProductPickerRow => ({
    kind: "product",
    key: `variant-${variant.id}`,
    variantId: variant.id,
    productName: variant.product.name,
    variantTitle: variantTitleOf(variant),
    imageUrl: imageUrlOf(variant),
    inventoryQuantity: own?.line.hasStockThen
      ? (own.line.branchInventoryQuantity ?? null)
      : branchStockOf(variant, branchId),
    variant,
    placed: own,
  });
  if (!isNewest) return hits.map((variant) => fromVariant(variant));

  const rows: ProductPickerRow[] = [];
  if (placed.length > 0) rows.push({ kind: "header", key: "header-selected", title: "در این سند" });
  for (const own of [...placed].reverse()) {
    const { line } = own;
    const variant = hits.find(({ id }) => id === line.variantId);
    const isFirst = firstLineOf(line.variantId)?.index === own.index;
    const row: ProductPickerRow = variant
      ? fromVariant(variant, own)
      : {
          kind: "product",
          key: `variant-${line.variantId}`,
          variantId: line.variantId,
          productName: line.productName,
          variantTitle: line.variantTitle,
          imageUrl: line.imageUrl ?? null,
          inventoryQuantity: line.branchInventoryQuantity ?? null,
          variant: null,
          placed: own,
        };
    rows.push(isFirst ? row : { ...row, key: `${row.key}-${own.index}` });
  }
  const others = hits.filter(({ id }) => !firstLineOf(id));
  if (others.length > 0) {
    rows.push({ kind: "header", key: "header-newest", title: "آخرین کالاهای افزوده‌شده" });
    rows.push(...others.map((variant) => fromVariant(variant)));
  }
  return rows;
}
