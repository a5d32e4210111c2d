/*
 * Gathers the records that a proposal may name into one lookup object of ids and titles.
 * Currencies, units and categories come from the product data store, branches and tax categories
 * from the form state, and presets and attribute keys from queries that are given `isWanted`. Both
 * returned functions shape presets with the same helper, so a reloaded list can replace the first
 * one directly.
 */
import { type CurrencyRecord, useProductData } from "@/core/product-data-store";
import { formatUnitLabel } from "@/domain/catalog/unit-labels";
import { currencyDisplayLabel } from "@/domain/money/format";
import type { MagicReviewLookups } from "../../magic/review/types";
import { useAttributeKeys, useVariantPresets } from "../../variants/api";
import { buildVariantItemsFromPreset, getPresetCurrencyId } from "../../variants/combinations";
import type { VariantPreset } from "../../variants/types";
import type { UnitOption } from "../unit-options";
import type { ProductFormState } from "../use-product-form";

/**
 * A missing, empty or non-string name falls back to the display label.
 */
const currencyTitle = (currency: CurrencyRecord) =>
  typeof currency.name === "string" && currency.name ? currency.name : currencyDisplayLabel(currency);

/**
 * The default covers the time before the query has data: the presets are then an empty list, not
 * undefined.
 */
const presetEntries = (presets: readonly VariantPreset[] = []): MagicReviewLookups["presets"] =>
  presets.map((preset) => ({
    id: preset.id,
    title: preset.name,
    variants: buildVariantItemsFromPreset(preset),
    currencyId: getPresetCurrencyId(preset),
  }));

/** Provides the business's records that proposals may refer to. `readLookups` builds the lists only when called. */
export function useMagicLookups(
  { taxCategories, stock }: Pick<ProductFormState, "taxCategories" | "stock">,
  isWanted: boolean,
) {
  const { currencies, units, categories } = useProductData();
  const presets = useVariantPresets(true, isWanted);
  const attributeKeys = useAttributeKeys(isWanted);
  const named = ({ id, name: title }: { id: number; name: string }) => ({ id, title });
  return {
    readLookups: (): MagicReviewLookups => ({
      currencies: currencies.map((currency) => ({
        id: currency.id,
        code: currency.code,
        title: currencyTitle(currency),
      })),
      units: units.map((unit) => ({ id: unit.id, title: formatUnitLabel(unit as UnitOption) })),
      branches: stock.branches.map(named),
      taxCategories,
      presets: presetEntries(presets.data),
      categories: categories.map(named),
      attributeKeys: attributeKeys.data,
    }),
    // Uses the result of the refetch, because `presets.data` in this closure still belongs to the
    // render that created it.
    reloadPresets: async () => presetEntries((await presets.refetch()).data),
  };
}
