import { faNumber } from "@/domain/text/fa-number";
import { getSaleKindLabel, SALE_KIND_OPTIONS } from "../../products/sale-kinds";
import type { MagicFormState, MagicReviewLookups } from "./types";

export const NOTHING = "وارد نشده";
const UNKNOWN_OPTION = "گزینه نامعتبر";

/** Fields whose value is the id of a record, with the list that contains the record. */
const LIST_OF_FIELD = {
  currencyId: "currencies",
  unitId: "units",
  inventoryBranchId: "branches",
  taxCategoryId: "taxCategories",
} as const satisfies Record<string, keyof MagicReviewLookups>;

const IMAGE_TYPES: Record<string, string> = { PRODUCT: "تصویر محصول", BANNER: "بنر", SLIDER: "اسلایدر" };

const isListField = (field: string): field is keyof typeof LIST_OF_FIELD => field in LIST_OF_FIELD;

export function nameIn(list: readonly { id: number; title: string }[], id: unknown): string {
  if (id == null) return NOTHING;
  return list.find((entry) => entry.id === id)?.title ?? UNKNOWN_OPTION;
}

/** Returns a field's value as text for the user. `state` has the currency of prices and the titles of images. */
export function fieldLabel(
  field: string,
  value: unknown,
  state: Pick<MagicFormState, "currencyId" | "images">,
  lookups: MagicReviewLookups,
): string {
  if (value == null || value === "") return NOTHING;
  if (isListField(field)) return nameIn(lookups[LIST_OF_FIELD[field]], value);
  if (Array.isArray(value)) return listLabel(field, value, state, lookups);
  switch (field) {
    case "active":
    case "isActive":
      return value ? "فعال" : "غیرفعال";
    case "saleKind":
      return SALE_KIND_OPTIONS.some((option) => option.value === value)
        ? getSaleKindLabel(value as string)
        : "روش فروش نامعتبر";
    case "nationalIdType":
      return value === "GOODS" ? "کالا" : "خدمت";
    case "imageType":
      return IMAGE_TYPES[value as string] ?? "سایر";
  }
  if (typeof value !== "number") return String(value);
  if (field === "price") return `${faNumber(value)} ${nameIn(lookups.currencies, state.currencyId)}`;
  if (field === "discountPercent") return `${faNumber(value)}٪`;
  return faNumber(field === "sortOrder" ? value + 1 : value);
}

function listLabel(
  field: string,
  list: unknown[],
  { images }: Pick<MagicFormState, "images">,
  lookups: MagicReviewLookups,
): string {
  if (field === "categoryIds") {
    return list.map((id) => nameIn(lookups.categories, id)).join("، ") || "بدون دسته‌بندی";
  }
  if (field === "imageAssetIds") {
    const titleOf = (assetId: unknown) => {
      const position = images.findIndex((image) => image.assetId === assetId);
      return position < 0 ? "تصویر نامعتبر" : imageName(images[position].imageTitle, position);
    };
    return list.map(titleOf).join("، ") || "بدون تصویر";
  }
  return list.join("، ") || NOTHING;
}

export const imageName = (title: string | null | undefined, position: number) =>
  title || `تصویر ${faNumber(position + 1)}`;

/** Returns why a proposed value cannot be used, or undefined if it can. */
export function fieldError(field: string, value: unknown, lookups: MagicReviewLookups): string | undefined {
  const list = isListField(field)
    ? lookups[LIST_OF_FIELD[field]]
    : field === "presetId"
      ? lookups.presets
      : undefined;
  if (list && value !== null && !list.some(({ id }) => id === value)) {
    return "گزینه پیشنهادی در فروشگاه موجود نیست؛ این تغییر را بردارید.";
  }
  const isNumberFrom0 = typeof value === "number" && Number.isFinite(value) && value >= 0;
  switch (field) {
    case "categoryIds": {
      const known = new Set(lookups.categories.map(({ id }) => id));
      return Array.isArray(value) && value.some((id) => !known.has(id))
        ? "یکی از دسته‌بندی‌های پیشنهادی در فروشگاه موجود نیست."
        : undefined;
    }
    case "price":
    case "inventoryQuantity":
    case "sortOrder":
      return isNumberFrom0 ? undefined : "مقدار پیشنهادی باید عددی معتبر و نامنفی باشد.";
    case "discountPercent":
      return isNumberFrom0 && value <= 100 ? undefined : "درصد تخفیف باید بین صفر و صد باشد.";
    case "title":
      return typeof value === "string" && value.trim() ? undefined : "نام نمی‌تواند خالی باشد.";
  }
  return undefined;
}
