import { useEffect, useEffectEvent, useState } from "react";
import { Toast } from "@/ui/toast";
import { VariantManagerSheet } from "../variants/variant-manager-sheet";
import type { ProductFieldAccess } from "./field-access";
import {
  baseDiscountOf,
  basePriceOf,
  linkedPresetIdOf,
  type ProductFormValues,
  withPreset,
  withSharedPricing,
} from "./form-values";
import type { ProductFormInitialData } from "./save-payload";
import type { ProductFormState } from "./use-product-form";
import { getVariantInventoryRows, hasActiveVariant, type VariantDraft } from "./variant-drafts";

type FormVariantsSheetProps = {
  form: ProductFormState;
  isOpen: boolean;
  onClose: () => void;
  initialData?: ProductFormInitialData;
  fieldAccess: ProductFieldAccess;
};

/** The sheet in which the user edits the product's variants, and applies or detaches a variant preset. */
export function FormVariantsSheet({
  form,
  isOpen,
  onClose,
  initialData,
  fieldAccess,
}: FormVariantsSheetProps) {
  const { values, setValues, manufacturerInventory } = form;
  const [opened, setOpened] = useState<VariantDraft[]>();
  if (isOpen && !opened) setOpened(values.variants);
  if (!isOpen && opened) setOpened(undefined);
  /**
   * Returns a variant from the sheet with up-to-date images. The form may have replaced or removed images since the
   * sheet copied the variant. That can be long ago, as the sheet keeps unsaved new variants even while it is closed.
   */
  const withLatestImages = (variant: VariantDraft, { variants, images }: ProductFormValues) => {
    const [before, now] = [opened, variants].map((list) =>
      list?.find(({ localId }) => localId === variant.localId),
    );
    const { imageAssetIds } = variant;
    if (!now) {
      const isThere = (id: string) => images.some(({ assetId }) => assetId === id);
      return { ...variant, imageAssetIds: imageAssetIds?.filter(isThere) };
    }
    return before?.imageAssetIds === imageAssetIds
      ? { ...variant, imageAssetIds: now.imageAssetIds }
      : variant;
  };
  const withVariants = (held: ProductFormValues, variants: VariantDraft[]) => {
    const next = { ...held, variants: variants.map((variant) => withLatestImages(variant, held)) };
    if (!fieldAccess.price || !fieldAccess.discount) return next;
    return withSharedPricing(next, held.variants, held.currencyId || form.defaultCurrencyId);
  };
  /**
   * Warns when a product with stock gets its first variants and the user has entered no stock for them. From then on,
   * only the variants are sold, and the product's own stock is not moved to them.
   */
  const tellOfStock = useEffectEvent(() => {
    if (!fieldAccess.stock || hasActiveVariant(initialData?.variants ?? [])) return;
    const hasStock = initialData?.isInStock || values.stock.some(({ quantity }) => quantity > 0);
    const counted = values.variants.filter(({ active, infiniteInventory }) => active && !infiniteInventory);
    const isTyped = counted.some((one) => getVariantInventoryRows(one).some(({ quantity }) => quantity));
    if (!hasStock || counted.length === 0 || isTyped) return;
    const place = form.stock.branches.length > 1 ? "در «ویرایش موجودی شعب» " : "";
    Toast.show({
      type: "warning",
      text1: `موجودی خود کالا به تنوع‌ها منتقل نمی‌شود؛ موجودی هر تنوع را جدا ${place}بنویسید.`,
    });
  });
  useEffect(() => {
    if (form.hasVariants) tellOfStock();
  }, [form.hasVariants]);
  return (
    <VariantManagerSheet
      isOpen={isOpen}
      onClose={onClose}
      productId={initialData?.id}
      productName={values.title}
      categoryIds={values.categoryIds}
      variants={values.variants}
      removed={initialData?.variants.filter(({ id }) => !values.variants.some((one) => one.id === id))}
      fieldAccess={fieldAccess}
      currencyId={values.currencyId || form.defaultCurrencyId}
      defaultPrice={basePriceOf(values)}
      defaultDiscountPercent={baseDiscountOf(values)}
      infiniteInventory={values.infiniteInventory}
      linkedPresetId={linkedPresetIdOf(values, initialData)}
      availableImages={values.images.map(({ assetId, uri }) => ({ id: assetId, uri }))}
      {...manufacturerInventory}
      {...form.unitLabels}
      onSave={(variants, extra) => {
        setValues((held) => ({
          ...withVariants(held, variants),
          infiniteInventory:
            extra && manufacturerInventory.allowInfiniteInventory
              ? extra.infiniteInventory
              : held.infiniteInventory,
          preset: variants.length === 0 ? { ...held.preset, appliedId: undefined } : held.preset,
        }));
        onClose();
      }}
      onApplyPreset={(appliedId, currencyId) =>
        setValues((held) => {
          const isDetached = form.isLinked && initialData?.presetId !== appliedId;
          return withPreset(held, { appliedId, isDetached }, currencyId);
        })
      }
      onDetachPreset={(currencyId, options) =>
        setValues((held) => {
          const isDetached = initialData ? initialData.presetId !== null : false;
          if (options?.replacedPreset) return withPreset(held, { isDetached }, currencyId);
          return {
            ...held,
            currencyId: currencyId ?? held.currencyId,
            preset: { ...held.preset, appliedId: undefined, isDetached },
          };
        })
      }
    />
  );
}
