import { resolvePricingInCurrency, withoutLockedVariantPricing } from "../variants/pricing-defaults";
import { buildImagePayload } from "./draft-images";
import { FULL_PRODUCT_FIELD_ACCESS, type ProductFieldAccess } from "./field-access";
import { basePricingOf, furtherBarcodesOf, type ProductFormValues, valuesOfProduct } from "./form-values";
import type { LinkedPresetPriceMode, ProductFormInitialData, ProductSavePayload } from "./save-payload";
import { normalizeSpecInputs, signatureOf } from "./specs";
import { hasActiveVariant } from "./variant-drafts";

type PayloadContext = {
  /** Missing for a new product. */
  saved?: ProductFormInitialData;
  furtherBarcodes: readonly string[];
  fieldAccess: ProductFieldAccess;
  allowInfiniteInventory: boolean;
  /** The currency of the prices if the user has not chosen one. */
  defaultCurrencyId?: number;
  mode?: LinkedPresetPriceMode;
  /** True if the product keeps the variants of the applied preset, but is not linked to the preset. */
  isIndependent: boolean;
};

/** Returns the payload to save. Figures that the user may not change are left out or keep their saved values. */
export function buildSavePayload(values: ProductFormValues, context: PayloadContext): ProductSavePayload {
  const { saved, fieldAccess, furtherBarcodes, isIndependent } = context;
  const isNew = saved === undefined;
  /** Leaves out empty fields of a new product. For a saved product they are sent, to clear them on the server. */
  const text = (value: string) => (isNew && !value.trim() ? undefined : value.trim());
  const list = <T>(items: T[]) => (isNew && items.length === 0 ? undefined : items);
  const { price, discountPercent } = basePricingOf(values);
  const barcode = values.barcode.trim();
  const aliases = furtherBarcodes.map((code) => code.trim()).filter((code) => code && code !== barcode);
  const specs = normalizeSpecInputs(values.specs);
  const isInfinite = context.allowInfiniteInventory && values.infiniteInventory;
  const hasOwnStock = !hasActiveVariant(values.variants) && fieldAccess.stock && !isInfinite;
  const isPriced = price !== undefined || values.variants.length > 0;
  const currencyId = values.currencyId || (isPriced ? context.defaultCurrencyId : undefined);
  const variants = resolvePricingInCurrency(values.variants, { price, discountPercent }, currencyId);

  return {
    name: values.title.trim(),
    description: text(values.description),
    active: values.productStatus === "active",
    categoryIds: list(values.categoryIds),
    ...buildImagePayload(values.images, saved?.assets !== undefined),
    barcode: text(barcode),
    aliasBarcodes: list([...new Set(aliases)]),
    price: fieldAccess.price ? price : undefined,
    discountPercent: fieldAccess.discount ? discountPercent : undefined,
    infiniteInventory: context.allowInfiniteInventory ? values.infiniteInventory : undefined,
    currencyId,
    unitId: values.unitId || undefined,
    branchInventories:
      hasOwnStock && values.stock.length > 0
        ? values.stock.map(({ branchId, ...entry }) => ({ ...entry, branchId: branchId ?? 0 }))
        : undefined,
    saleKind: values.saleKind,
    taxCategoryId: values.taxCategoryId ?? (isNew ? undefined : null),
    nationalId: text(values.nationalId),
    nationalIdType: values.nationalIdType ?? (isNew ? undefined : null),
    variants: withoutLockedVariantPricing(variants, saved?.variants ?? [], fieldAccess),
    specs: signatureOf(specs) === signatureOf(saved?.specs ?? []) ? undefined : specs,
    appliedVariantPresetId:
      values.variants.length > 0 && !isIndependent && fieldAccess.price ? values.preset.appliedId : undefined,
    linkedPresetPriceMode: context.mode,
  };
}

/** Returns the payload of a saved product whose form was not changed. */
export const untouchedPayload = (saved: ProductFormInitialData, businessCurrencyCode: string) =>
  buildSavePayload(valuesOfProduct(saved, businessCurrencyCode), {
    saved,
    furtherBarcodes: furtherBarcodesOf(saved),
    fieldAccess: FULL_PRODUCT_FIELD_ACCESS,
    allowInfiniteInventory: true,
    isIndependent: false,
  });
