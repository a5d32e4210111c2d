import type { MagicFormState } from "../../magic/review/types";

/** Returns the form's data for requesting AI proposals, which refer to variants and images by the ids in this data. */
export function buildFormContext({ images, inventoryBaseline, ...state }: MagicFormState) {
  return {
    ...state,
    currencyId: state.currencyId || undefined,
    unitId: state.unitId || undefined,
    variants: state.variants.map((variant) => ({
      ...variant,
      inventoryBranchId: variant.inventoryBranchId || undefined,
      attributes: variant.attributes
        ?.filter(({ keyName }) => keyName)
        .map(({ keyName, keyDisplayName, value }) => ({
          keyName,
          keyDisplayName: keyDisplayName ?? undefined,
          value,
        })),
    })),
    imageAssets: images.map(({ assetId, imageType, imageTitle, isActive, sortOrder }) => ({
      assetId,
      imageType,
      imageTitle,
      isActive,
      sortOrder,
    })),
  };
}
