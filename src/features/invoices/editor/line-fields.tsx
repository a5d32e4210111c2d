import CircleCheck from "lucide-react-native/icons/circle-check";
import type { RefObject } from "react";
import { type TextInput, View } from "react-native";
import { INVOICE_UNIT_OPTIONS } from "@/domain/invoices/labels";
import { faNumber } from "@/domain/text/fa-number";
import { MoneyField } from "@/money/money-field";
import { NumericField } from "@/money/numeric-field";
import { usePriceFormatter } from "@/money/price-formatter";
import { useCustomer } from "@/records/customers/api";
import type { SaleProduct } from "@/records/products/sale-catalogue";
import { cn } from "@/ui/cn";
import { closeKeyboard } from "@/ui/form/hand-scanner";
import { RecordChoiceChips } from "@/ui/form/record-choice-chips";
import { useAfterCorrection } from "@/ui/form/use-after-correction";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { SheetField, useSheetInputStyle, useSheetNumberStyle } from "@/ui/sheet/sheet";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { Text } from "@/ui/text";
import { CatalogueMatches } from "./catalogue-matches";
import type { LineDiscountMode, LineDraft, lineErrors } from "./line-draft";
import { QuantityField } from "./quantity-field";

const DISCOUNT_MODES: readonly { value: LineDiscountMode; label: string }[] = [
  { value: "none", label: "بدون تخفیف" },
  { value: "percent", label: "درصدی" },
  { value: "amount", label: "مبلغی" },
];
const UNITS = INVOICE_UNIT_OPTIONS.map((unit) => ({ value: unit, label: unit }));

type LineFieldsProps = {
  draft: LineDraft;
  customerId: number | null;
  taxRate: number | null;
  onChange: (changes: Partial<LineDraft>) => void;
  errors: ReturnType<typeof lineErrors>;
  takesDiscount: boolean;
  /** The name of the line that was last added from this sheet. */
  addedName?: string;
  nameInput: RefObject<TextInput | null>;
};

export function LineFields(props: LineFieldsProps) {
  const { draft, customerId, taxRate, onChange, errors, takesDiscount, addedName, nameInput } = props;
  const { businessCurrencyCode, businessCurrencySymbol } = usePriceFormatter();
  const money = {
    currencyCode: businessCurrencyCode,
    currencySymbol: businessCurrencySymbol,
    placeholder: "۰",
    InputComponent: SheetInput,
    style: useSheetNumberStyle(),
  };
  const pick = useAfterCorrection(({ id, name, unitBaseLabel, finalPrice }: SaleProduct) =>
    onChange({
      variantId: id,
      name,
      unitLabel: unitBaseLabel || draft.unitLabel,
      unitPrice: finalPrice > 0 ? finalPrice : draft.unitPrice,
    }),
  );
  return (
    <>
      {addedName ? (
        <View accessibilityLiveRegion="polite" className="flex-row-reverse items-center gap-1.5">
          <Icon as={CircleCheck} size={ICON_SIZE.sm} color="success" />
          <Text className="shrink text-[13px] text-success">{`«${addedName}» اضافه شد`}</Text>
        </View>
      ) : null}
      <SheetField label="نام کالا یا خدمت" error={errors.name}>
        <SheetInput
          ref={nameInput}
          autoFocus
          invalid={Boolean(errors.name)}
          value={draft.name}
          // A changed name no longer refers to the product that was picked from the catalogue.
          onChangeText={(name) => onChange({ name, variantId: null })}
          placeholder="بنویسید یا از کالاهای فروشگاه انتخاب کنید"
        />
        {/* Unmounted between two lines, so that a new line does not start with the last line's suggestions. */}
        {draft.name && !draft.variantId ? <CatalogueMatches name={draft.name} onPick={pick} /> : null}
      </SheetField>
      <SheetField label="تعداد" error={errors.quantity}>
        <QuantityField
          value={draft.quantity}
          onChangeValue={(quantity) => onChange({ quantity })}
          inputStyle={useSheetInputStyle()}
        />
      </SheetField>
      <SheetField label="واحد">
        <View className="gap-2">
          <SheetInput
            value={draft.unitLabel ?? ""}
            onChangeText={(unit) => onChange({ unitLabel: unit || null })}
            placeholder="مثلاً بسته"
          />
          <RecordChoiceChips
            accessibilityLabel="واحدهای پیشنهادی"
            options={UNITS}
            value={UNITS.find(({ value }) => value === draft.unitLabel)?.value}
            onChange={(unitLabel) => {
              closeKeyboard();
              onChange({ unitLabel });
            }}
          />
        </View>
      </SheetField>
      <SheetField label="قیمت واحد" error={errors.unitPrice}>
        <MoneyField
          {...money}
          value={draft.unitPrice}
          onChangeValue={(unitPrice) => onChange({ unitPrice })}
          accessibilityLabel="قیمت واحد"
          showWords
        />
        <PriceNote customerId={draft.variantId ? customerId : null} taxRate={taxRate} />
      </SheetField>
      {takesDiscount ? (
        <SheetField label="تخفیف ردیف" error={errors.discount}>
          <View className="gap-2">
            <RecordChoiceChips
              accessibilityLabel="تخفیف ردیف"
              options={DISCOUNT_MODES}
              value={draft.discountMode}
              onChange={(discountMode) => {
                closeKeyboard();
                // Reset the value with the mode. Otherwise, an amount of 10,000 would become a discount of 100 percent.
                if (discountMode !== draft.discountMode) onChange({ discountMode, discountValue: 0 });
              }}
            />
            {draft.discountMode === "percent" ? (
              <NumericField
                {...money}
                mode="decimal"
                maxDecimals={2}
                value={draft.discountValue}
                max={100}
                onChangeValue={(percent) => onChange({ discountValue: percent })}
                accessibilityLabel="درصد تخفیف ردیف"
              />
            ) : null}
            {draft.discountMode === "amount" ? (
              <MoneyField
                {...money}
                value={draft.discountValue}
                onChangeValue={(discountValue) => onChange({ discountValue })}
                accessibilityLabel="مبلغ تخفیف ردیف"
              />
            ) : null}
          </View>
        </SheetField>
      ) : null}
    </>
  );
}

type PriceNoteProps = { customerId: number | null; taxRate?: number | null };

/** Tells the user if the price is not the customer's group price, and if tax will be added to it. */
export function PriceNote({ customerId, taxRate }: PriceNoteProps) {
  const { data: customer } = useCustomer(customerId);
  const hasGroup = Boolean(customer?.customerGroupIds?.length);
  const notes = [
    hasGroup ? "قیمت گروه مشتری در فاکتور دستی اعمال نمی‌شود" : "",
    taxRate
      ? `${faNumber(taxRate)}٪ مالیات به این قیمت اضافه می‌شود؛ اگر مالیات در آن هست، قیمت بدون مالیات را بنویسید.`
      : "",
  ].filter(Boolean);
  if (notes.length === 0) return null;
  return (
    <Text
      accessibilityLiveRegion="polite"
      className={cn("font-num text-[12px]", hasGroup ? "text-warning-text" : "text-muted-foreground")}
    >
      {notes.join(". ")}
    </Text>
  );
}
