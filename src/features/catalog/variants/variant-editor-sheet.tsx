import ScanBarcode from "lucide-react-native/icons/barcode";
import { type ReactNode, useEffect, useEffectEvent, useRef, useState } from "react";
import { Keyboard, View } from "react-native";
import { getUserFacingErrorMessage } from "@/core/errors";
import { useBusinessStore } from "@/core/session/business-store";
import { generateBarcode } from "@/domain/catalog/barcode";
import type { UnitType } from "@/domain/catalog/unit-labels";
import { getEffectiveUnitPrice } from "@/domain/money/business-currency";
import { roundToPrecision, useMoneyDisplay } from "@/money/money-display";
import { MoneyField } from "@/money/money-field";
import { AlertLine } from "@/ui/alert-line";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { AppSheet, SheetBody } from "@/ui/app-sheet";
import { Icon } from "@/ui/icon";
import { LockedNote } from "@/ui/locked-note";
import { SheetField, useSheetNumberStyle } from "@/ui/sheet";
import { SheetInput } from "@/ui/sheet-input";
import { Text } from "@/ui/text";
import { useToast } from "@/ui/toast";
import { useBarcodeSettings } from "../labels/barcode-settings";
import { DiscountModeField } from "../product-form/discount-mode-field";
import {
  DISCOUNT_LOCKED_NOTE,
  FULL_PRODUCT_FIELD_ACCESS,
  PRICE_LOCKED_NOTE,
  type ProductFieldAccess,
} from "../product-form/field-access";
import {
  ManufacturerInventoryModuleNotice,
  type ManufacturerInventoryState,
} from "../product-form/manufacturer-inventory-notice";
import { useInvalidMoneyFields } from "../product-form/use-invalid-money-fields";
import type { VariantDraft } from "../product-form/variant-drafts";
import { type EditorForm, editedVariant, identityProblem, openEditorForm } from "./editor-form";
import { EditorIdentity } from "./editor-identity";
import { EditorImages, type VariantImage } from "./editor-images";
import { EditorStock, useEditorBranch } from "./editor-stock";
import { SaleKindSelector } from "./sale-kind-selector";
import { findStockProblem } from "./stock-problem";
import { SwitchRow } from "./switch-row";

type VariantEditorSheetProps = {
  isOpen: boolean;
  /** Without one the sheet begins a new variant. */
  variant?: VariantDraft;
  availableImages: VariantImage[];
  currencyCode: string;
  productId?: number;
  unitLabel?: string;
  unitType?: UnitType;
  baseUnitLabel?: string;
  allowInfiniteInventory?: boolean;
  manufacturerInventoryState?: ManufacturerInventoryState;
  manufacturerInventoryNoticeDismissed?: boolean;
  onOpenManufacturerInventorySettings?: () => void;
  onRetryManufacturerInventory?: () => void;
  onDismissManufacturerInventoryNotice?: () => void;
  /** A sentence refuses the variant. */
  validateBeforeSave?: (variant: VariantDraft) => string | undefined;
  fieldAccess?: ProductFieldAccess;
  onClose: () => void;
  onSave: (variant: VariantDraft) => void;
};

/** Everything about one variant. Nothing leaves the sheet until it is saved. */
export function VariantEditorSheet({
  isOpen,
  variant,
  availableImages,
  currencyCode,
  productId,
  unitLabel,
  unitType,
  baseUnitLabel,
  allowInfiniteInventory = false,
  manufacturerInventoryState = "enabled",
  manufacturerInventoryNoticeDismissed = false,
  onOpenManufacturerInventorySettings = () => {},
  onRetryManufacturerInventory = () => {},
  onDismissManufacturerInventoryNotice,
  validateBeforeSave,
  fieldAccess = FULL_PRODUCT_FIELD_ACCESS,
  onClose,
  onSave,
}: VariantEditorSheetProps) {
  const businessId = useBusinessStore((state) => state.currentBusinessId);
  const [loaded, setLoaded] = useState<{ variant?: VariantDraft; businessId: string | null }>();
  const [form, setForm] = useState(() => openEditorForm(variant));
  const [message, setMessage] = useState("");
  const invalidMoney = useInvalidMoneyFields();
  const branch = useEditorBranch(form.branchId);
  const toast = useToast();
  const isReadOnly = variant?.readOnly === true;

  // Reopened for the same record, the sheet still has what was typed.
  if (isOpen && !(loaded && loaded.variant === variant && loaded.businessId === businessId)) {
    setLoaded({ variant, businessId });
    setForm(openEditorForm(variant));
    setMessage("");
  }

  const change = (changes: Partial<EditorForm>) => setForm((held) => ({ ...held, ...changes }));
  const close = () => {
    Keyboard.dismiss();
    onClose();
  };
  const save = () => {
    if (isReadOnly || !isOpen || invalidMoney.blocked) return;
    const incomplete = identityProblem(form);
    if (incomplete) {
      toast.show({ type: "error", text1: "خطا", text2: incomplete });
      return;
    }
    const edited = editedVariant(form, variant, branch.branchId);
    const problem = findStockProblem([edited], branch.branches) ?? validateBeforeSave?.(edited);
    setMessage(problem ?? "");
    if (problem) return;
    Keyboard.dismiss();
    setLoaded(undefined);
    onSave(edited);
  };

  return (
    <AppSheet
      isOpen={isOpen}
      onClose={close}
      title={variant ? "جزئیات تنوع" : "تنوع جدید"}
      primaryLabel={isReadOnly ? undefined : "ثبت"}
      primaryAccessibilityLabel="ثبت تنوع"
      primaryDisabled={invalidMoney.blocked}
      onPrimaryPress={save}
      scrolls={false}
    >
      {message ? <AlertLine className="px-5 py-2" text={message} /> : null}
      <SheetBody>
        <EditorIdentity form={form} onChange={change} disabled={isReadOnly} />
        <PriceSection
          form={form}
          onChange={change}
          currencyCode={currencyCode}
          mayPrice={fieldAccess.price}
          mayDiscount={fieldAccess.discount}
          isReadOnly={isReadOnly}
          reporter={invalidMoney.reporter}
        />
        <Section title="موجودی">
          {manufacturerInventoryNoticeDismissed ? null : (
            <ManufacturerInventoryModuleNotice
              state={manufacturerInventoryState}
              onOpenSettings={onOpenManufacturerInventorySettings}
              onRetry={onRetryManufacturerInventory}
              onDismiss={onDismissManufacturerInventoryNotice}
            />
          )}
          <EditorStock
            form={form}
            onChange={(next) => setForm((held) => ({ ...held, ...next(held) }))}
            branch={branch}
            productId={productId}
            variantId={variant?.id}
            isReadOnly={isReadOnly}
            fieldAccess={fieldAccess}
            unitLabel={unitLabel}
            unitType={unitType}
            baseUnitLabel={baseUnitLabel}
            allowInfiniteInventory={allowInfiniteInventory}
          />
        </Section>
        <Section title="فروش">
          <SwitchRow
            label="فعال"
            accessibilityLabel="تنوع فعال"
            disabled={isReadOnly}
            isOn={form.active}
            onChange={(active) => change({ active })}
          />
          <SaleKindSelector
            value={form.saleKind}
            disabled={isReadOnly}
            onValueChange={(saleKind) => change({ saleKind })}
          />
        </Section>
        <BarcodeField
          value={form.barcode}
          onChange={(barcode) => change({ barcode })}
          disabled={isReadOnly}
          isNew={isOpen && !variant}
        />
        {availableImages.length > 0 ? (
          <Section title="تصویرهای این تنوع">
            <EditorImages
              images={availableImages}
              chosenIds={form.imageAssetIds}
              onChange={(imageAssetIds) => change({ imageAssetIds })}
              disabled={isReadOnly}
            />
          </Section>
        ) : null}
      </SheetBody>
    </AppSheet>
  );
}

function Section({ title, children }: { title: string; children: ReactNode }) {
  return (
    <View className="gap-3">
      <Text className="font-bold text-[15px]">{title}</Text>
      {children}
    </View>
  );
}

type PriceSectionProps = {
  form: EditorForm;
  onChange: (changes: Partial<EditorForm>) => void;
  currencyCode: string;
  mayPrice: boolean;
  mayDiscount: boolean;
  isReadOnly: boolean;
  reporter: (key: string) => (isInvalid: boolean) => void;
};

function PriceSection(props: PriceSectionProps) {
  const { form, onChange, currencyCode, mayPrice, mayDiscount, isReadOnly, reporter } = props;
  const { format, labelOf, precisionOf } = useMoneyDisplay();
  const numberStyle = useSheetNumberStyle();
  const { price, discountPercent = 0 } = form;
  const finalPrice = roundToPrecision(
    getEffectiveUnitPrice(price ?? 0, discountPercent),
    precisionOf(currencyCode) ?? 0,
  );
  return (
    <Section title="قیمت">
      <MoneyField
        InputComponent={SheetInput}
        currencyCode={currencyCode}
        showSellableHint
        allowZero
        placeholder="قیمت"
        accessibilityLabel="قیمت تنوع"
        value={price}
        editable={!isReadOnly && mayPrice}
        onChangeValue={(typed) => onChange({ price: typed, priceCleared: false })}
        onClear={() => onChange({ price: undefined, priceCleared: true })}
        onInvalidChange={reporter("price")}
        style={numberStyle}
      />
      {mayPrice ? null : <LockedNote text={PRICE_LOCKED_NOTE} />}
      <DiscountModeField
        value={discountPercent}
        onValueChange={(percent) => onChange({ discountPercent: percent })}
        basePrice={price ?? 0}
        currencyLabel={labelOf(currencyCode)}
        currencyCode={currencyCode}
        editable={!isReadOnly && mayDiscount}
        onInvalidChange={reporter("discount")}
      />
      {mayDiscount ? null : <LockedNote text={DISCOUNT_LOCKED_NOTE} />}
      {price && discountPercent > 0 ? (
        <View className="flex-row-reverse items-center justify-between rounded-xl bg-surface-secondary px-3 py-2.5">
          <Text className="text-[13px] text-muted-foreground">قیمت پس از تخفیف</Text>
          <Text className="font-num-medium">{format(finalPrice, currencyCode)}</Text>
        </View>
      ) : null}
    </Section>
  );
}

type BarcodeFieldProps = {
  value: string;
  onChange: (barcode: string) => void;
  disabled: boolean;
  /** A new variant gets a code of the shop's own at once. */
  isNew: boolean;
};

function BarcodeField({ value, onChange, disabled, isNew }: BarcodeFieldProps) {
  const businessId = useBusinessStore((state) => state.currentBusinessId);
  const settings = useBarcodeSettings();
  const toast = useToast();

  const isHere = useRef(false);

  const generate = async () => {
    try {
      const known = settings.data ?? (await settings.refetch({ throwOnError: true })).data;
      const barcode = await generateBarcode({ settings: known, businessId });
      // By now the sheet may hold another variant.
      if (isHere.current) onChange(barcode);
    } catch (error) {
      toast.show({
        type: "error",
        text1: "خطا",
        text2: getUserFacingErrorMessage(error, "تولید بارکد انجام نشد. دوباره تلاش کنید."),
      });
    }
  };
  const generateFirst = useEffectEvent(generate);
  useEffect(() => {
    isHere.current = true;
    if (isNew) generateFirst();
    return () => {
      isHere.current = false;
    };
  }, [isNew]);

  return (
    <SheetField label="بارکد">
      <View className="flex-row-reverse items-center gap-2">
        <SheetInput
          value={value}
          onChangeText={onChange}
          editable={!disabled}
          placeholder="بدون بارکد"
          autoCapitalize="none"
          autoCorrect={false}
          style={FILLS}
        />
        <AnimatedPressable
          accessibilityRole="button"
          accessibilityLabel="ساخت بارکد"
          aria-disabled={disabled}
          disabled={disabled}
          onPress={generate}
          className="size-11 items-center justify-center rounded-xl bg-accent-soft"
        >
          <Icon as={ScanBarcode} color="accentSoftForeground" />
        </AnimatedPressable>
      </View>
    </SheetField>
  );
}

const FILLS = { flex: 1, minWidth: 0 };
