import type { SaleKind } from "@/domain/catalog/product-record";
import type { DraftImage } from "../../product-form/draft-images";
import type { NationalIdType } from "../../product-form/save-payload";
import type { SpecInput } from "../../product-form/specs";
import type { VariantDraft } from "../../product-form/variant-drafts";

export type ProductFields = {
  title: string;
  description: string;
  barcode: string;
  aliasBarcodes: string[];
  categoryIds: number[];
  active: boolean;
  saleKind: SaleKind;
  /** 0 if none was chosen and no default is known. */
  currencyId: number;
  price: number;
  discountPercent: number;
  unitId: number;
  inventoryBranchId: number;
  inventoryQuantity: number;
  taxCategoryId: number;
  nationalId: string;
  nationalIdType: NationalIdType;
};

/** In a proposal, a missing field stays as it is and null empties it. In the form's state, both mean "no value". */
type Proposed<Fields> = { [Field in keyof Fields]?: Fields[Field] | null };

/** The product form's values as "magic", the AI completion, reads and writes them. */
export type MagicFormState = Proposed<ProductFields> & {
  /** The branch's stock when it was loaded. Differs from `inventoryQuantity` if the user or magic has changed that. */
  inventoryBaseline?: number;
  /** Null for a product without a preset. */
  presetId: number | null;
  variants: VariantDraft[];
  specs: SpecInput[];
  images: DraftImage[];
};

export type ProposedAttribute = { keyName: string; keyDisplayName?: string | null; value: string };

type VariantFields = Pick<
  VariantDraft,
  | "title"
  | "barcode"
  | "price"
  | "discountPercent"
  | "active"
  | "saleKind"
  | "imageAssetIds"
  | "inventoryBranchId"
  | "inventoryQuantity"
>;

export type VariantChange = Proposed<VariantFields> & {
  operation?: string;
  targetLocalId?: string | null;
  /** The code of the currency that `price` is stated in. */
  priceCurrency?: string | null;
  attributes?: ProposedAttribute[] | null;
};

export type SpecChange = SpecInput & { operation?: string };

type ImageFields = Pick<DraftImage, "imageTitle" | "imageType" | "isActive" | "sortOrder">;

export type ImageChange = Proposed<ImageFields> & { assetId: string; operation?: string };

export type ProductMagicSuggestion = Proposed<ProductFields> & {
  priceCurrency?: string | null;
  /** Null detaches the product from its preset. */
  presetId?: number | null;
  variants?: VariantChange[];
  specs?: SpecChange[];
  imageChanges?: ImageChange[];
};

type Titled = { id: number; title: string };

/** The business's records, to which proposals refer by id, code or name. */
export type MagicReviewLookups = {
  currencies: (Titled & { code: string })[];
  units: Titled[];
  branches: Titled[];
  taxCategories: (Titled & { requiresNationalId: boolean })[];
  presets: (Titled & { variants?: VariantDraft[]; currencyId?: number })[];
  categories: Titled[];
  attributeKeys?: { id: number; name: string; displayName?: string | null }[];
};

/** One change that the user can accept or reject. */
export type MagicReviewRow = {
  id: string;
  kind: "product" | "preset" | "variant" | "spec" | "image";
  /** The changed field, or "add" or "remove"; missing for specs, and if the variant or image was not found. */
  field?: string;
  /** The `localId` of the variant. */
  variantId?: string;
  /** The `assetId` of the image. */
  imageId?: string;
  group: string;
  label: string;
  currentLabel: string;
  proposedLabel: string;
  money?: boolean;
  priceCurrencyId?: number;
  /** Whether the change removes something, which the user has to confirm. */
  destructive?: boolean;
  /** Why the change cannot be applied. */
  error?: string;
  /** Ids of the rows that must be selected together with this one. */
  requires: string[];
  /**
   * Returns the values that the change affects. If the user has edited them since the proposal was requested, the
   * change cannot be applied.
   */
  read: (state: MagicFormState) => unknown;
  write: (state: MagicFormState) => MagicFormState;
};

export type MagicReview = {
  rows: MagicReviewRow[];
  /** Ids of the rows that are selected at first. */
  selectedIds: string[];
  /** The form as it was when the proposal was requested. */
  baseline: MagicFormState;
  lookups: MagicReviewLookups;
};
