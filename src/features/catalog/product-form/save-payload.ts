import type { NormalizedProduct, ProductAssetLink, SaleKind } from "@/domain/catalog/product-record";
import type { SpecInput } from "./specs";
import type { VariantDraft, VariantInventoryRow } from "./variant-drafts";

export type NationalIdType = "GOODS" | "SERVICE";

/** What becomes of the preset that a product has its prices from, when those prices change. */
export type LinkedPresetPriceMode = "write-to-preset" | "detach-product";

/** What the form hands to the save of its screen. */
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

/** The loaded product as the form starts from it. */
export type ProductFormInitialData = Pick<
  NormalizedProduct,
  "id" | "name" | "assets" | "barcode" | "barcodes" | "prices"
> & {
  description: string;
  active: boolean;
  infiniteInventory: boolean;
  /** Whether some branch holds the product itself: its variants have stock of their own. */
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
