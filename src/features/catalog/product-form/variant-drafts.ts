import type { SaleKind } from "@/domain/catalog/product-record";
import { generateUuidV7 } from "@/domain/uuid";

/** A key that the server does not know yet has the id 0 or none. */
export type VariantAttribute = {
  keyId?: number;
  keyName: string;
  keyDisplayName?: string | null;
  valueId?: number;
  value: string;
};

/** Stock as entered for one branch; `baseline` is what the branch held when it was read. */
export type VariantInventoryRow = { branchId: number; quantity?: number; baseline?: number };

/** One variant while its product is edited, whether the server knows it or not. */
export type VariantDraft = {
  localId: string;
  /** Missing until the variant is saved. */
  id?: number;
  title: string;
  isAttributeBased?: boolean;
  attributes?: VariantAttribute[];
  /** In major units; without one the product's price applies. */
  price?: number;
  /** The user took the variant's own price away. */
  priceCleared?: boolean;
  discountPercent?: number;
  currencyId?: number;
  barcode: string;
  active: boolean;
  saleKind: SaleKind;
  infiniteInventory?: boolean;
  imageAssetIds?: string[];
  /** When present, the three fields below only mirror the branch on screen. */
  branchInventories?: VariantInventoryRow[];
  inventoryBranchId?: number;
  inventoryQuantity?: number;
  inventoryBaseline?: number;
  /** Cannot be changed on the phone. */
  readOnly?: boolean;
};

/** One that was taken away is switched off, and comes back with its product: it makes no product of variants. */
export const hasActiveVariant = (variants: readonly VariantDraft[]) => variants.some(({ active }) => active);
export const isDeactivated = ({ id, active }: VariantDraft) => id !== undefined && !active;

/** The server has no titles: it keeps one as the value of this attribute. */
export const VARIANT_ATTRIBUTE_KEY = "مدل";

export function createLocalVariantId(): string {
  return generateUuidV7();
}

export function createEmptyVariant(isAttributeBased = false): VariantDraft {
  return {
    localId: createLocalVariantId(),
    title: "",
    isAttributeBased,
    attributes: isAttributeBased ? [] : undefined,
    barcode: "",
    active: true,
    saleKind: "BOTH",
    imageAssetIds: [],
  };
}

export const buildVariantAttributes = (title: string): Record<string, string> => ({
  [VARIANT_ATTRIBUTE_KEY]: title.trim(),
});

/** Nothing for a draft that cannot be a variant yet. */
export function buildVariantAttributesPayload(
  variant: Pick<VariantDraft, "title" | "isAttributeBased" | "attributes">,
): Record<string, string> | undefined {
  if (!variant.isAttributeBased || !variant.attributes?.length) {
    return variant.title.trim() ? buildVariantAttributes(variant.title) : undefined;
  }
  const entries = variant.attributes
    .map(({ keyName, value }) => [keyName.trim(), value.trim()])
    .filter(([key, value]) => key && value);
  return entries.length > 0 ? Object.fromEntries(entries) : undefined;
}

export function generateVariantTitleFromAttributes(attributes: VariantAttribute[] | undefined): string {
  return (attributes ?? [])
    .map(({ keyDisplayName, keyName, value }) => `${keyDisplayName || keyName}: ${value}`)
    .join("، ");
}

type SavedAttribute = { key?: { name?: string; displayName?: string | null }; value?: unknown };

/** What a saved variant is called, and whether a title is all that it has. */
export function extractVariantTitle(attributes: readonly SavedAttribute[] | undefined): {
  title: string;
  isSimple: boolean;
} {
  if (!attributes?.length) return { title: "", isSimple: true };
  if (attributes.length === 1) {
    const [{ key, value }] = attributes;
    return {
      title: String(value ?? ""),
      isSimple: (key?.name || key?.displayName) === VARIANT_ATTRIBUTE_KEY,
    };
  }
  const parts = attributes.map(({ key, value }) => {
    const name = key?.displayName || key?.name;
    return name ? `${name}: ${value ?? ""}` : String(value ?? "");
  });
  return { title: parts.filter((part) => part.trim()).join("، "), isSimple: false };
}

export function getVariantInventoryRows(variant: VariantDraft): VariantInventoryRow[] {
  const { branchInventories, inventoryBranchId, inventoryQuantity, inventoryBaseline } = variant;
  if (branchInventories) return branchInventories;
  if (inventoryBranchId === undefined) return [];
  return [{ branchId: inventoryBranchId, quantity: inventoryQuantity, baseline: inventoryBaseline }];
}

export function setVariantInventoryQuantity(
  rows: VariantInventoryRow[],
  branchId: number,
  quantity: number | undefined,
): VariantInventoryRow[] {
  const held = rows.find((row) => row.branchId === branchId);
  if (!held) return [...rows, { branchId, quantity }];
  return rows.map((row) => (row.branchId === branchId ? { ...held, quantity } : row));
}

/** Takes in the stock of a branch as the server told it; what was typed meanwhile stays. */
export function hydrateVariantInventoryRow(
  rows: VariantInventoryRow[],
  branchId: number,
  baseline: number,
): VariantInventoryRow[] {
  const held = rows.find((row) => row.branchId === branchId);
  if (!held) return [...rows, { branchId, quantity: baseline, baseline }];
  if (held.baseline !== undefined) return rows;
  return rows.map((row) => (row.branchId === branchId ? { ...row, baseline } : row));
}
