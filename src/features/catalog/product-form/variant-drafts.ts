import type { SaleKind } from "@/domain/catalog/product-record";
import { generateUuidV7 } from "@/domain/uuid";

/** `keyId` is 0 or undefined if the key is not saved on the server yet. */
export type VariantAttribute = {
  keyId?: number;
  keyName: string;
  keyDisplayName?: string | null;
  valueId?: number;
  value: string;
};

/** A variant's stock in one branch: `quantity` is the stock to save, `baseline` the stock when it was fetched. */
export type VariantInventoryRow = { branchId: number; quantity?: number; baseline?: number };

/** A variant, saved or new, while its product is edited. */
export type VariantDraft = {
  localId: string;
  /** Missing until the variant is saved. */
  id?: number;
  title: string;
  isAttributeBased?: boolean;
  attributes?: VariantAttribute[];
  /** In major units. If undefined, the product's price applies. */
  price?: number;
  /** True if the user has cleared the variant's own price. */
  priceCleared?: boolean;
  discountPercent?: number;
  currencyId?: number;
  barcode: string;
  active: boolean;
  saleKind: SaleKind;
  infiniteInventory?: boolean;
  imageAssetIds?: string[];
  /** If set, the three fields below only repeat the entry for the branch that was last selected for editing. */
  branchInventories?: VariantInventoryRow[];
  inventoryBranchId?: number;
  inventoryQuantity?: number;
  inventoryBaseline?: number;
  /** True if the variant can be edited only in the web panel, not in the app. */
  readOnly?: boolean;
};

/** Whether the product is sold as variants. Inactive ones, which include all that were removed, do not count. */
export const hasActiveVariant = (variants: readonly VariantDraft[]) => variants.some(({ active }) => active);
export const isDeactivated = ({ id, active }: VariantDraft) => id !== undefined && !active;

/** The server has no title field, so a variant with only a title is saved with the title as this attribute's value. */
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

/** Returns undefined for a draft that cannot be saved yet, because its title or its attributes are missing. */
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

/** Returns a saved variant's title. `isSimple` is true if the variant has no attributes besides its title. */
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

/** Adds the stock fetched for a branch, unless its row already has a `baseline`. Keeps a quantity typed meanwhile. */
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
