import { Stack, useRouter } from "expo-router";
import { type ReactNode, useState } from "react";
import { Keyboard, ScrollView, StyleSheet, TextInput, View } from "react-native";
import { KeyboardAwareScrollView } from "react-native-keyboard-controller";
import { ImagePickerBottomSheet } from "@/features/assistant/images/image-picker-bottom-sheet";
import { FONT } from "@/ui/fonts";
import { useSelectionColorProps } from "@/ui/form-control";
import { FormPageHeader } from "@/ui/form-page-header";
import { haptic } from "@/ui/haptic";
import { MobileScreenHeaderCloseAction, MobileScreenHeaderPrimaryAction } from "@/ui/screen-header";
import { useTheme } from "@/ui/use-theme";
import { CachedProductImage } from "../products/cached-product-image";
import { VariantManagerSheet } from "../variants/variant-manager-sheet";
import { CategorySelector } from "./category-selector";
import {
  buildPickerImages,
  type DraftImage,
  normalizeDraftImageOrder,
  type PickerImage,
} from "./draft-images";
import { FloatingActions } from "./floating-actions";
import { FormDialogs } from "./form-dialogs";
import {
  baseDiscountOf,
  basePriceOf,
  isLinkedToPreset,
  type ProductFormValues,
  withBasePricing,
  withCurrency,
  withPreset,
} from "./form-values";
import { ProductImagePicker } from "./image-picker";
import { InventoryBottomSheet } from "./inventory-sheet";
import { PresetSuggestions } from "./preset-suggestions";
import { PriceBottomSheet } from "./price-sheet";
import { ProductReadOnlySummary } from "./read-only-summary";
import { InventorySelector, PriceSelector, SpecsSelector, VariantSelector } from "./selector-rows";
import { ProductSpecsSheet } from "./specs-sheet";
import { TaxBottomSheet } from "./tax-sheet";
import { useInvalidMoneyFields } from "./use-invalid-money-fields";
import { type ProductFormOptions, type ProductFormState, useProductForm } from "./use-product-form";

type ProductFormProps = Omit<ProductFormOptions, "access"> & {
  access?: ProductFormOptions["access"];
  canSeeStock?: boolean;
  /** In place of the plain figures, for someone who may change some of them. */
  summary?: ReactNode;
  /** Further buttons of the header. */
  extraAction?: ReactNode;
};

type SheetName = "price" | "inventory" | "specs" | "tax" | "variants" | "images";

/** One form for new and saved products. Nothing of it reaches the server before it is saved. */
export function ProductForm({
  access = "full",
  canSeeStock = false,
  summary,
  extraAction,
  ...options
}: ProductFormProps) {
  const form = useProductForm({ ...options, access });
  const money = useInvalidMoneyFields();
  const [sheet, setSheet] = useState<SheetName>();
  const { values, update, uploads, isSaving } = form;
  const isFull = access === "full";
  const isNew = options.initialData === undefined;
  const open = (name: SheetName) => () => {
    Keyboard.dismiss();
    setSheet(name);
  };

  return (
    <View className="flex-1 bg-background">
      <Stack.Screen options={{ title: isNew ? "محصول جدید" : values.title || "محصول" }} />
      <FormPageHeader
        primaryAction={
          access === "view" ? undefined : (
            <MobileScreenHeaderPrimaryAction
              label="ذخیره"
              accessibilityLabel="ذخیره محصول"
              loading={isSaving}
              disabled={isSaving || uploads.isUploading || money.blocked || (isNew && !values.title.trim())}
              onPress={form.submit}
            />
          )
        }
        secondaryAction={
          <View className="flex-row-reverse items-center gap-2">
            <MobileScreenHeaderCloseAction
              accessibilityLabel="بستن فرم محصول"
              iconSize={18}
              onPress={form.close}
            />
            {extraAction}
          </View>
        }
      />
      <KeyboardAwareScrollView
        bottomOffset={24}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={PAGE}
      >
        <Words values={values} update={update} access={access} />
        {access === "view" ? (
          <Thumbnails images={buildPickerImages(values.images, [])} />
        ) : (
          <FormImages form={form} onPickImage={open("images")} />
        )}
        {isFull ? (
          <FieldRows form={form} isNew={isNew} open={open} />
        ) : (
          (summary ?? <PlainSummary form={form} canSeeStock={canSeeStock} {...options} />)
        )}
      </KeyboardAwareScrollView>
      {isFull ? (
        <>
          <FloatingActions
            saleKind={values.saleKind}
            onSaleKindChange={(saleKind) => update({ saleKind })}
            unitId={values.unitId}
            onUnitIdChange={(unitId) => update({ unitId })}
            productId={form.ownerKey}
            barcode={values.barcode}
            onBarcodeChange={(barcode) => update({ barcode })}
            taxActive={values.taxCategoryId !== null || values.nationalId.trim() !== ""}
            taxHasError={form.taxHasError}
            onTaxPress={() => {
              form.clearTaxError();
              open("tax")();
            }}
          />
          <FormSheets
            form={form}
            options={options}
            sheet={sheet}
            onClose={() => setSheet(undefined)}
            onInvalidPrice={money.reporter("price")}
          />
        </>
      ) : null}
      <ImagePickerBottomSheet
        isOpen={sheet === "images"}
        onOpenChange={() => setSheet(undefined)}
        title="افزودن تصویر محصول"
        disabled={isSaving}
        selectionLimit={MAX_PICKED}
        onSelect={(picked) => {
          if (picked.kind !== "image") return;
          const { uri, fileName, mimeType } = picked.selection;
          // The upload shows itself on its tile; the next photo need not wait for it.
          void uploads.addImage(uri, fileName, mimeType);
        }}
      />
      <FormDialogs {...form} />
    </View>
  );
}

const MAX_PICKED = 10;

type WordsProps = Pick<ProductFormState, "values" | "update"> & Required<Pick<ProductFormProps, "access">>;

function Words({ values, update, access }: WordsProps) {
  const { colors } = useTheme();
  const selectionColors = useSelectionColorProps();
  const common = { placeholderTextColor: `${colors.mutedForeground}99`, ...selectionColors };
  return (
    <View className="rounded-2xl border border-border bg-surface px-4 py-2">
      <TextInput
        {...common}
        value={values.title}
        onChangeText={(title) => update({ title })}
        editable={access === "full"}
        placeholder="عنوان محصول"
        accessibilityLabel="عنوان محصول"
        style={[styles.title, { color: colors.foreground }]}
      />
      <TextInput
        {...common}
        multiline
        value={values.description}
        onChangeText={(description) => update({ description })}
        editable={access !== "view"}
        placeholder="توضیحات محصول را اینجا بنویسید..."
        accessibilityLabel="توضیحات محصول"
        style={[styles.description, { color: colors.foreground, borderTopColor: colors.divider }]}
      />
    </View>
  );
}

function Thumbnails({ images }: { images: readonly PickerImage[] }) {
  if (images.length === 0) return null;
  return (
    <ScrollView horizontal showsHorizontalScrollIndicator={false} contentContainerStyle={styles.thumbnails}>
      {images.map((image) => (
        <CachedProductImage key={image.key} uri={image.thumbnailUri ?? image.uri} style={styles.thumbnail} />
      ))}
    </ScrollView>
  );
}

function FormImages({ form, onPickImage }: { form: ProductFormState; onPickImage: () => void }) {
  const { values, setValues, uploads } = form;
  const changeImages = (change: (images: DraftImage[]) => DraftImage[]) =>
    setValues((held) => ({ ...held, images: normalizeDraftImageOrder(change(held.images)) }));
  const changeImage = (assetId: string, change: (image: DraftImage) => Partial<DraftImage>) =>
    changeImages((images) =>
      images.map((image) => (image.assetId === assetId ? { ...image, ...change(image) } : image)),
    );

  const remove = ({ key, assetId }: Pick<PickerImage, "key" | "assetId">) => {
    if (assetId === null) return uploads.removeImage(key);
    const upload = values.images.find((image) => image.assetId === assetId)?.localAssetStoreId;
    if (upload) uploads.removeImage(upload);
    setValues((held) => ({
      ...held,
      images: normalizeDraftImageOrder(held.images.filter((image) => image.assetId !== assetId)),
      // A variant cannot show a picture that the product no longer has.
      variants: held.variants.map((variant) =>
        variant.imageAssetIds?.includes(assetId)
          ? { ...variant, imageAssetIds: variant.imageAssetIds.filter((id) => id !== assetId) }
          : variant,
      ),
    }));
  };

  return (
    <ProductImagePicker
      images={buildPickerImages(values.images, uploads.assets)}
      isUploading={uploads.isUploading}
      onPickImage={onPickImage}
      onRemoveImage={remove}
      onToggleImageActive={(assetId) => changeImage(assetId, ({ isActive }) => ({ isActive: !isActive }))}
      onChangeImageType={(assetId, imageType) => changeImage(assetId, () => ({ imageType }))}
      onMakeProductImage={(assetId) =>
        changeImages((images) => [
          ...images.filter((image) => image.assetId === assetId),
          ...images.filter((image) => image.assetId !== assetId),
        ])
      }
    />
  );
}

type FieldRowsProps = { form: ProductFormState; isNew: boolean; open: (sheet: SheetName) => () => void };

function FieldRows({ form, isNew, open }: FieldRowsProps) {
  const { values, update, stock, hasVariants } = form;
  return (
    <>
      <CategorySelector
        selectedIds={values.categoryIds}
        onSelectionChange={(categoryIds) => update({ categoryIds })}
      />
      <SpecsSelector
        specs={values.specs}
        onPress={() => {
          haptic.impact();
          open("specs")();
        }}
      />
      <PriceSelector
        price={values.price}
        isSet={basePriceOf(values) !== undefined}
        label={hasVariants ? "قیمت و تخفیف پایه" : undefined}
        discountPercent={values.discountPercent}
        hasDiscount={values.hasDiscount}
        currencyId={values.currencyId}
        onPress={open("price")}
      />
      {hasVariants ? null : (
        <InventorySelector
          quantity={stock.quantity}
          isSet={stock.isSet}
          infiniteInventory={form.allowInfiniteInventory && values.infiniteInventory}
          unitLabel={form.unitLabel}
          onPress={open("inventory")}
        />
      )}
      {isNew ? <PresetSuggestions {...form} /> : null}
      <VariantSelector count={values.variants.length} onPress={open("variants")} />
    </>
  );
}

type PlainSummaryProps = Pick<ProductFormProps, "initialData" | "canSeeStock"> & { form: ProductFormState };

/** What someone sees who may change none of the figures. */
function PlainSummary({ form, initialData, canSeeStock }: PlainSummaryProps) {
  const { values, stock, hasVariants } = form;
  const currencyCode = initialData?.prices[0]?.currency.code;
  const prices = hasVariants
    ? values.variants.map(({ title, price }) => ({ label: title || "تنوع", price }))
    : [{ label: "قیمت فروش", price: basePriceOf(values), currencyCode }];
  const quantity = stock.quantity.toLocaleString("fa-IR");
  return (
    <ProductReadOnlySummary
      prices={prices}
      stock={canSeeStock && !hasVariants ? [{ label: "موجودی", value: quantity }] : undefined}
    />
  );
}

type FormSheetsProps = {
  form: ProductFormState;
  options: Pick<ProductFormProps, "initialData" | "fieldAccess">;
  sheet: SheetName | undefined;
  onClose: () => void;
  onInvalidPrice: (isInvalid: boolean) => void;
};

/** Each sheet writes straight into the form: closing one undoes nothing. */
function FormSheets({ form, options, sheet, onClose, onInvalidPrice }: FormSheetsProps) {
  const router = useRouter();
  const { values, update, setValues, stock, allowInfiniteInventory, unit, unitLabel, unitType } = form;
  const { initialData, fieldAccess } = options;
  const productId = initialData?.id;
  const baseUnitLabel = unit?.baseUnitLabel?.trim() || undefined;
  return (
    <>
      <FormPriceSheet
        form={form}
        isOpen={sheet === "price"}
        onClose={onClose}
        onInvalidChange={onInvalidPrice}
        fieldAccess={fieldAccess}
      />
      <InventoryBottomSheet
        isOpen={sheet === "inventory"}
        onOpenChange={onClose}
        quantity={stock.quantity}
        onQuantityChange={(quantity) => {
          const { branchId, held } = stock;
          if (branchId !== null) update({ stock: { branchId, quantity, baseline: held } });
        }}
        branches={stock.branches}
        branchId={stock.branchId}
        onBranchChange={(branchId) => update({ branchId })}
        branchState={stock.state}
        onRetryBranches={stock.retry}
        onCreateBranch={() => {
          onClose();
          router.push("/branch");
        }}
        infiniteInventory={values.infiniteInventory}
        onInfiniteInventoryChange={(infiniteInventory) => update({ infiniteInventory })}
        allowInfiniteInventory={allowInfiniteInventory}
        unitLabel={unitLabel}
        unitType={unitType}
        baseUnitLabel={baseUnitLabel}
        productId={productId}
        fieldAccess={fieldAccess}
      />
      <ProductSpecsSheet
        isOpen={sheet === "specs"}
        onClose={onClose}
        specs={values.specs}
        categoryIds={values.categoryIds}
        productId={productId}
        onSave={(specs) => update({ specs })}
      />
      <TaxBottomSheet
        isOpen={sheet === "tax"}
        onOpenChange={onClose}
        taxCategories={form.taxCategories}
        taxCategoryId={values.taxCategoryId}
        onTaxCategoryIdChange={(taxCategoryId) => update({ taxCategoryId })}
        nationalId={values.nationalId}
        onNationalIdChange={(nationalId) => update({ nationalId })}
        nationalIdType={values.nationalIdType}
        onNationalIdTypeChange={(nationalIdType) => update({ nationalIdType })}
      />
      <VariantManagerSheet
        isOpen={sheet === "variants"}
        onClose={onClose}
        productId={productId}
        productName={values.title}
        categoryIds={values.categoryIds}
        variants={values.variants}
        fieldAccess={fieldAccess}
        currencyId={values.currencyId || undefined}
        defaultPrice={basePriceOf(values)}
        defaultDiscountPercent={baseDiscountOf(values)}
        infiniteInventory={values.infiniteInventory}
        allowInfiniteInventory={allowInfiniteInventory}
        linkedPresetId={linkedPresetIdOf(values, initialData)}
        availableImages={values.images.map(({ assetId, uri }) => ({ id: assetId, uri }))}
        unitLabel={unitLabel}
        unitType={unitType}
        baseUnitLabel={baseUnitLabel}
        onSave={(variants, extra) => {
          setValues((held) => ({
            ...held,
            variants,
            infiniteInventory:
              extra && allowInfiniteInventory ? extra.infiniteInventory : held.infiniteInventory,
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
        onDetachPreset={(currencyId, detachOptions) =>
          setValues((held) => {
            const isDetached = initialData ? initialData.presetId !== null : false;
            if (detachOptions?.replacedPreset) return withPreset(held, { isDetached }, currencyId);
            return {
              ...held,
              currencyId: currencyId ?? held.currencyId,
              preset: { ...held.preset, appliedId: undefined, isDetached },
            };
          })
        }
      />
    </>
  );
}

function linkedPresetIdOf({ preset }: ProductFormValues, initialData: ProductFormProps["initialData"]) {
  if (preset.appliedId !== undefined) return preset.appliedId;
  return initialData && !preset.isDetached && isLinkedToPreset(initialData) ? initialData.presetId : null;
}

type FormPriceSheetProps = {
  form: ProductFormState;
  isOpen: boolean;
  onClose: () => void;
  onInvalidChange: (isInvalid: boolean) => void;
  fieldAccess: ProductFormProps["fieldAccess"];
};

function FormPriceSheet({ form, isOpen, onClose, onInvalidChange, fieldAccess }: FormPriceSheetProps) {
  const { values, setValues, hasVariants } = form;
  const [opened, setOpened] = useState<ProductFormValues>();
  if (isOpen && !opened) setOpened(values);
  if (!isOpen && opened) setOpened(undefined);
  const change = (fields: Parameters<typeof withBasePricing>[2]) =>
    setValues((held) => withBasePricing(held, opened ?? held, fields));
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
      currencyId={values.currencyId}
      currencyLocked={hasVariants}
      onCurrencyIdChange={(currencyId) => setValues((held) => withCurrency(held, currencyId))}
      priceEditable={fieldAccess.price}
      discountEditable={fieldAccess.discount}
    />
  );
}

const PAGE = { padding: 16, paddingBottom: 140, gap: 12 };

const styles = StyleSheet.create({
  title: {
    minHeight: 48,
    padding: 0,
    fontFamily: FONT.bold,
    fontSize: 20,
    textAlign: "right",
    writingDirection: "rtl",
    outlineStyle: "solid",
    outlineWidth: 0,
  },
  description: {
    minHeight: 72,
    paddingVertical: 10,
    paddingHorizontal: 0,
    borderTopWidth: StyleSheet.hairlineWidth,
    fontFamily: FONT.regular,
    fontSize: 14,
    lineHeight: 22,
    textAlign: "right",
    textAlignVertical: "top",
    writingDirection: "rtl",
    outlineStyle: "solid",
    outlineWidth: 0,
  },
  thumbnails: { flexGrow: 1, flexDirection: "row-reverse", gap: 8 },
  thumbnail: { width: 96, height: 96, borderRadius: 12 },
});
