/*
 * Lays out the form's rows from the state passed in and keeps none of its own. The category row
 * writes its choice straight to the form through `update`. The specs, price, stock and variant
 * rows show current values and, when pressed, ask the caller to open the matching sheet.
 */
import { withImpact } from "@/ui/haptic";
import { CategorySelector } from "./category-selector";
import type { SheetName } from "./form-sheets";
import { basePriceOf } from "./form-values";
import { PresetSuggestions } from "./preset-suggestions";
import { InventorySelector, PriceSelector, SpecsSelector, VariantSelector } from "./selector-rows";
import type { ProductFormState } from "./use-product-form";

/**
 * `open(sheet)` opens nothing yet: it returns the press handler that does. That is why the specs
 * row, which wraps its own function in `withImpact`, has to call it twice, as `open("specs")()`.
 */
type FieldRowsProps = { form: ProductFormState; open: (sheet: SheetName) => () => void };

/** Cards for category, specs, price, stock and variants, each of which opens a sheet, and the suggested presets. */
export function FieldRows({ form, open }: FieldRowsProps) {
  // `hasOwnStock` decides whether there is a stock row at all, while `hasVariants` only changes
  // the price row's label. The variant count covers active drafts alone: three drafts with one
  // inactive give 2.
  const { values, update, stock, hasVariants, hasOwnStock } = form;
  return (
    <>
      <CategorySelector
        selectedIds={values.categoryIds}
        onSelectionChange={(categoryIds) => update({ categoryIds })}
      />
      <SpecsSelector specs={values.specs} onPress={withImpact(() => open("specs")())} />
      <PriceSelector
        price={values.price}
        isSet={basePriceOf(values) !== undefined}
        label={hasVariants ? "قیمت و تخفیف پایه" : undefined}
        discountPercent={values.discountPercent}
        hasDiscount={values.hasDiscount}
        currencyId={values.currencyId}
        onPress={open("price")}
      />
      {hasOwnStock ? (
        <InventorySelector
          quantity={stock.quantity}
          isSet={stock.isSet}
          infiniteInventory={form.isInfinite}
          unitLabel={form.unitLabels.unitLabel}
          onPress={open("inventory")}
        />
      ) : null}
      {form.isNew ? <PresetSuggestions {...form} /> : null}
      <VariantSelector
        count={values.variants.filter(({ active }) => active).length}
        onPress={open("variants")}
      />
    </>
  );
}
