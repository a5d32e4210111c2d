/** An attribute by which a product's variants can differ, such as colour or size. */
export type AttributeKey = { id: number; name: string; displayName?: string | null };

export type AttributeValue = { id: number; keyId: number; value: string; displayName?: string | null };

/** A chosen attribute key with its chosen values. */
export type VariantSelectionDimension = {
  attributeKeyId: number;
  attributeKeyName: string;
  attributeKeyDisplayName?: string | null;
  values: VariantSelectionValue[];
};

/** `attributeValueId` is undefined if the value is not saved on the server yet, or if its id is not known. */
export type VariantSelectionValue = { attributeValueId?: number; value: string };

export type PresetCombinationPrice = {
  /** See `buildPresetCombinationKey`. */
  combinationKey: string;
  price?: number | string | null;
  discountPercent?: number | string | null;
  currencyId?: number | null;
};

/** A saved set of attribute keys, values and prices that several products can use. */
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
