/** What products can vary by: colour, size. */
export type AttributeKey = { id: number; name: string; displayName?: string | null };

export type AttributeValue = { id: number; keyId: number; value: string; displayName?: string | null };

/** One chosen key with the values that take part. The first of a list changes slowest in its combinations. */
export type VariantSelectionDimension = {
  attributeKeyId: number;
  attributeKeyName: string;
  attributeKeyDisplayName?: string | null;
  values: VariantSelectionValue[];
};

/** The id is missing while the server does not know the value. */
export type VariantSelectionValue = { attributeValueId?: number; value: string };

export type PresetCombinationPrice = {
  /** See `buildPresetCombinationKey`. */
  combinationKey: string;
  price?: number | string | null;
  discountPercent?: number | string | null;
  currencyId?: number | null;
};

/** Keys, values and prices that several products share. */
export type VariantPreset = {
  id: number;
  name: string;
  attributes?: {
    attributeKeyId: number;
    ordered?: number | null;
    attributeKey: { name: string; displayName?: string | null };
    values?: { attributeValueId: number; attributeValue: { value: string } }[];
  }[];
  combinationPrices?: PresetCombinationPrice[];
};

export type VariantPresetInput = {
  name: string;
  active: boolean;
  currencyId?: number;
  attributes: { attributeKeyId: number; attributeValueIds: number[]; ordered: number }[];
  combinationPrices: {
    combinationKey: string;
    price: number | null;
    discountPercent: number | null;
    currencyId?: number;
  }[];
};
