import { useRouter } from "expo-router";
import { useState } from "react";
import { faCount } from "@/domain/text/fa-count";
import type { ProductFieldAccess } from "./field-access";
import { basePriceOf, type ProductFormValues, withBasePricing, withCurrency } from "./form-values";
import { FormVariantsSheet } from "./form-variants-sheet";
import { InventoryBottomSheet } from "./inventory-sheet";
import { PriceBottomSheet } from "./price-sheet";
import type { ProductFormInitialData } from "./save-payload";
import { ProductSpecsSheet } from "./specs-sheet";
import { TaxBottomSheet } from "./tax-sheet";
import type { ProductFormState } from "./use-product-form";

export type SheetName = "price" | "inventory" | "specs" | "tax" | "variants";

type FormSheetsProps = {
  form: ProductFormState;
  initialData?: ProductFormInitialData;
  fieldAccess: ProductFieldAccess;
  sheet: SheetName | undefined;
  onClose: (sheet: SheetName) => void;
  onInvalidPrice: (isInvalid: boolean) => void;
};

/**
 * The sheets for price, stock and tax change the form while the user types, so closing them undoes nothing. Those for
 * specs and variants change it only when confirmed.
 */
export function FormSheets({
  form,
  initialData,
  fieldAccess,
  sheet,
  onClose,
  onInvalidPrice,
}: FormSheetsProps) {
  const { values, update } = form;
  const productId = initialData?.id;
  return (
    <>
      <FormPriceSheet
        form={form}
        isOpen={sheet === "price"}
        onClose={() => onClose("price")}
        onInvalidChange={onInvalidPrice}
        fieldAccess={fieldAccess}
      />
      <FormInventorySheet
        form={form}
        isOpen={sheet === "inventory"}
        onClose={() => onClose("inventory")}
        productId={productId}
        fieldAccess={fieldAccess}
      />
      <ProductSpecsSheet
        isOpen={sheet === "specs"}
        onClose={() => onClose("specs")}
        specs={values.specs}
        categoryIds={values.categoryIds}
        productId={productId}
        onSave={(specs) => update({ specs })}
      />
      <TaxBottomSheet
        isOpen={sheet === "tax"}
        onOpenChange={() => onClose("tax")}
        taxCategories={form.taxCategories}
        taxCategoryId={values.taxCategoryId}
        onTaxCategoryIdChange={(taxCategoryId) => update({ taxCategoryId })}
        nationalId={values.nationalId}
        onNationalIdChange={(nationalId) => update({ nationalId })}
        nationalIdType={values.nationalIdType}
        onNationalIdTypeChange={(nationalIdType) => update({ nationalIdType })}
      />
      <FormVariantsSheet
        form={form}
        isOpen={sheet === "variants"}
        onClose={() => onClose("variants")}
        initialData={initialData}
        fieldAccess={fieldAccess}
      />
    </>
  );
}

type FormSheetProps = {
  form: ProductFormState;
  isOpen: boolean;
  onClose: () => void;
  fieldAccess: ProductFieldAccess;
};

type FormPriceSheetProps = FormSheetProps & { onInvalidChange: (isInvalid: boolean) => void };

function FormPriceSheet({ form, isOpen, onClose, onInvalidChange, fieldAccess }: FormPriceSheetProps) {
  const { values, setValues, hasVariants, isNew } = form;
  const [opened, setOpened] = useState<ProductFormValues>();
  if (isOpen && !opened) setOpened(values);
  if (!isOpen && opened) setOpened(undefined);
  const change = (fields: Parameters<typeof withBasePricing>[2]) =>
    setValues((held) => withBasePricing(held, opened ?? held, fields));
  // Lock the currency if a variant has its own price: in a new currency, that number would silently be another price.
  const hasOwnPrices = values.variants.some(
    ({ price }) => price !== undefined && price !== basePriceOf(values),
  );
  const before = opened ?? values;
  const separate = before.variants.filter(
    ({ active, price }) => active && price !== undefined && price !== basePriceOf(before),
  ).length;
  return (
    <PriceBottomSheet
      isOpen={isOpen}
      onOpenChange={onClose}
      price={values.price}
      priceSet={basePriceOf(values) !== undefined}
      onPriceChange={(price) => change({ price, priceSet: true })}
      onPriceClear={() => change({ price: 0, priceSet: false })}
      onInvalidChange={onInvalidChange}
      discountPercent={values.discountPercent}
      onDiscountChange={(discountPercent) => change({ discountPercent })}
      hasDiscount={values.hasDiscount}
      onHasDiscountChange={(hasDiscount) => change({ hasDiscount })}
      percentOnly={separate > 0 && values.price === 0}
      currencyId={values.currencyId}
      currencyLocked={hasVariants && (!isNew || hasOwnPrices)}
      onCurrencyIdChange={(currencyId) => setValues((held) => withCurrency(held, currencyId))}
      priceEditable={fieldAccess.price}
      priceNote={
        separate > 0
          ? `${faCount(separate)} تنوع قیمت جدا دارد و با این قیمت عوض نمی‌شود؛ آن را در «تنوع‌ها» تغییر دهید.`
          : undefined
      }
      discountEditable={fieldAccess.discount}
    />
  );
}

function FormInventorySheet({
  form,
  isOpen,
  onClose,
  fieldAccess,
  productId,
}: FormSheetProps & { productId?: number }) {
  const router = useRouter();
  const { values, update, stock } = form;
  return (
    <InventoryBottomSheet
      isOpen={isOpen}
      onOpenChange={onClose}
      quantity={stock.isKnown ? stock.quantity : undefined}
      stockQuery={stock.query}
      onQuantityChange={stock.setQuantity}
      branches={stock.branches}
      branchId={stock.branchId}
      onBranchChange={stock.chooseBranch}
      branchState={stock.state}
      onRetryBranches={stock.retryBranches}
      onCreateBranch={() => {
        onClose();
        router.push("/branch");
      }}
      infiniteInventory={values.infiniteInventory}
      onInfiniteInventoryChange={(infiniteInventory) => update({ infiniteInventory })}
      {...form.manufacturerInventory}
      {...form.unitLabels}
      productId={productId}
      fieldAccess={fieldAccess}
    />
  );
}
