import { Stack } from "expo-router";
import { type ReactNode, useState } from "react";
import { View } from "react-native";
import { useProductData } from "@/core/product-data-store";
import { faNumber } from "@/domain/text/fa-number";
import { cn } from "@/ui/cn";
import { EDGE_SWIPE } from "@/ui/edge-swipe";
import { FormPageHeader } from "@/ui/form/form-page-header";
import { MobileScreenHeaderCloseAction, MobileScreenHeaderPrimaryAction } from "@/ui/header/screen-header";
import { KeyboardAwareScrollView } from "@/ui/keyboard";
import { useIsNarrow } from "@/ui/use-is-narrow";
import { FieldRows } from "./field-rows";
import { FloatingActions } from "./floating-actions";
import { FormDialogs } from "./form-dialogs";
import { FormImages, ImageThumbnails } from "./form-images";
import { FormSheets, type SheetName } from "./form-sheets";
import { basePriceOf } from "./form-values";
import { FormWords } from "./form-words";
import { FormMagicOverlays } from "./magic/form-magic-overlays";
import { MagicHeaderActions } from "./magic/magic-header-actions";
import { StoreImport } from "./magic/store-import";
import { useFormMagic } from "./magic/use-form-magic";
import { ProductReadOnlySummary } from "./read-only-summary";
import { useInvalidFields } from "./use-invalid-fields";
import { type ProductFormOptions, type ProductFormState, useProductForm } from "./use-product-form";

type ProductFormProps = Omit<ProductFormOptions, "access"> & {
  access?: ProductFormOptions["access"];
  /** Replaces the read-only prices and stock, for users who may change some of them. */
  summary?: ReactNode;
  /** Additional buttons for the header. */
  extraAction?: (hasChanges: boolean) => ReactNode;
};

/**
 * One form for new and saved products. The product only changes when the form is saved, except for the minimum stock,
 * and for the prices and stock in `summary`, which saves its own changes.
 */
export function ProductForm({ access = "full", summary, extraAction, ...options }: ProductFormProps) {
  const form = useProductForm({ ...options, access });
  const money = useInvalidFields();
  const isNarrow = useIsNarrow();
  const [sheet, setSheet] = useState<SheetName>();
  /** True while the phone prepares picked photos for their upload. Saving now would leave them out. */
  const [arePhotosAwaited, setPhotosAwaited] = useState(false);
  const { values, update, uploads, isNew, isSaving, hasChanges } = form;
  const isFull = access === "full";
  const magic = useFormMagic(form, { ...options, isOffered: isFull });
  const hasNothingToSave = isNew ? !values.title.trim() : !hasChanges;
  const isMagicBusy = magic.isRunning || magic.isApplying || magic.isRecording;
  const open = (name: SheetName) => () => setSheet(name);

  return (
    <View className="flex-1 bg-background">
      <Stack.Screen options={{ title: isNew ? "محصول جدید" : values.title || "محصول", ...EDGE_SWIPE }} />
      <FormPageHeader
        primaryAction={
          access === "view" ? undefined : (
            <View className="flex-row items-center gap-2">
              <MobileScreenHeaderPrimaryAction
                label="ذخیره"
                accessibilityLabel="ذخیره محصول"
                loading={isSaving || arePhotosAwaited}
                disabled={isSaving || uploads.isUploading || money.blocked || hasNothingToSave || isMagicBusy}
                onPress={form.submit}
              />
              {isFull ? (
                <MagicHeaderActions magic={magic} isBlocked={uploads.isUploading} isSaving={isSaving} />
              ) : null}
            </View>
          )
        }
        primaryActionWidth={magic.held ? WIDE_ACTIONS : undefined}
        secondaryAction={
          <View className={cn("flex-row-reverse items-center", !isNarrow && "gap-2")}>
            <MobileScreenHeaderCloseAction
              accessibilityLabel="بستن فرم محصول"
              iconSize={18}
              onPress={form.exit.close}
            />
            {extraAction?.(hasChanges)}
          </View>
        }
      />
      <KeyboardAwareScrollView
        bottomOffset={24}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={PAGE}
      >
        <FormWords
          values={values}
          update={update}
          access={access}
          titleAction={isFull ? <StoreImport form={form} fieldAccess={options.fieldAccess} /> : undefined}
          notice={magic.banner}
        />
        {access === "view" ? (
          <ImageThumbnails images={values.images} />
        ) : (
          <FormImages form={form} onBusyChange={setPhotosAwaited} />
        )}
        {isFull ? (
          <FieldRows form={form} open={open} />
        ) : (
          (summary ?? <PlainSummary form={form} {...options} />)
        )}
      </KeyboardAwareScrollView>
      {isFull ? (
        <>
          <FormMagicOverlays
            magic={magic}
            isBlocked={isSaving || uploads.isUploading}
            isSheetOpen={sheet !== undefined}
          />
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
            {...options}
            sheet={sheet}
            // A sheet may call `onClose` late, when another sheet is already open. The other sheet must stay open.
            onClose={(name) => setSheet((shown) => (shown === name ? undefined : shown))}
            onInvalidPrice={money.reporter("price")}
          />
        </>
      ) : null}
      <FormDialogs {...form} />
      {form.exit.question}
    </View>
  );
}

type PlainSummaryProps = Pick<ProductFormProps, "initialData" | "canSeeStock"> & { form: ProductFormState };

/** The read-only prices and stock, for users who may change none of them. */
function PlainSummary({ form, initialData, canSeeStock }: PlainSummaryProps) {
  const { values, stock, hasVariants } = form;
  const { getCurrencyById } = useProductData();
  const prices = hasVariants
    ? values.variants.map(({ title, price, currencyId = 0 }) => ({
        label: title,
        price,
        currencyCode: getCurrencyById(currencyId)?.code,
      }))
    : [
        {
          label: "قیمت فروش",
          price: basePriceOf(values),
          currencyCode: initialData?.prices[0]?.currency.code,
        },
      ];
  // The stock is unknown until a branch is chosen and its stock has loaded.
  const showsStock = canSeeStock && !hasVariants && stock.isKnown;
  return (
    <ProductReadOnlySummary
      prices={prices}
      stock={showsStock ? [{ label: "موجودی", value: faNumber(stock.quantity) }] : undefined}
    />
  );
}

const WIDE_ACTIONS = 168;
const PAGE = { padding: 16, paddingBottom: 190, gap: 12 };
