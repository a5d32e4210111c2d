import type { NormalizedProduct, ProductAssetLink, SaleKind } from "@/domain/catalog/product-record";
import type { SpecInput } from "./specs";
import type { VariantDraft, VariantInventoryRow } from "./variant-drafts";

export type NationalIdType = "GOODS" | "SERVICE";

/** How to save new prices of a product linked to a preset: change the preset, or detach the product from it. */
export type LinkedPresetPriceMode = "write-to-preset" | "detach-product";

/** What the form passes to its `onSave`. */
export type ProductSavePayload = {
  name: string;
  description?: string;
  active: boolean;
  categoryIds?: number[];
  imageAssets?: Omit<ProductAssetLink, "asset">[];
  imageAssetIds?: string[];
  barcode?: string;
  aliasBarcodes?: string[];
  price?: number;
  discountPercent?: number;
  infiniteInventory?: boolean;
  currencyId?: number;
  unitId?: number;
  branchInventories?: VariantInventoryRow[];
  saleKind: SaleKind;
  taxCategoryId?: number | null;
  nationalId?: string;
  nationalIdType?: NationalIdType | null;
  variants: VariantDraft[];
  specs?: SpecInput[];
  appliedVariantPresetId?: number;
  linkedPresetPriceMode?: LinkedPresetPriceMode;
};

/** The data of a saved product that the form is filled with. */
export type ProductFormInitialData = Pick<
  NormalizedProduct,
  "id" | "name" | "assets" | "barcode" | "barcodes" | "prices"
> & {
  description: string;
  active: boolean;
  infiniteInventory: boolean;
  /** Whether any branch has stock of the product itself. Its variants have their own stock. */
  isInStock: boolean;
  taxCategoryId: number | null;
  nationalId: string;
  nationalIdType: NationalIdType | null;
  presetId: number | null;
  presetDetached: boolean;
  categories: { id: number; name: string }[];
  unit: NormalizedProduct["unit"];
  saleKind: SaleKind;
  variants: VariantDraft[];
  specs: SpecInput[];
};
