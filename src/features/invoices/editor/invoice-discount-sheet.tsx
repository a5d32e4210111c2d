/*
 * Edits an invoice discount that the caller holds; the sheet keeps no copy. A chip chooses the
 * type, the matching field sets the number, and each change goes straight to `onChange`. The
 * caller then passes back the new value together with the recalculated amounts, which appear at
 * the bottom while a type is chosen.
 */
import { View } from "react-native";
import type { InvoiceDiscountInput } from "@/domain/invoices/totals";
import { Money } from "@/money/money";
import { MoneyField } from "@/money/money-field";
import { NumericField } from "@/money/numeric-field";
import { usePriceFormatter } from "@/money/price-formatter";
import { ChoiceChip } from "@/ui/form/choice-chip";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { SheetField, useSheetNumberStyle } from "@/ui/sheet/sheet";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { Text } from "@/ui/text";

/**
 * Null stands for no discount. As the only entry without a type, it is also the one chip left for
 * users who may not give discounts.
 */
const TYPES: readonly { type: InvoiceDiscountInput["type"]; label: string }[] = [
  { type: null, label: "بدون تخفیف" },
  { type: "PERCENT", label: "درصدی" },
  { type: "AMOUNT", label: "مبلغی" },
];

type InvoiceDiscountSheetProps = {
  isOpen: boolean;
  onOpenChange: (isOpen: boolean) => void;
  value: InvoiceDiscountInput;
  onChange: (discount: InvoiceDiscountInput) => void;
  /** If false, the user can only remove the discount. */
  mayDiscount: boolean;
  /** The total after the line discounts, from which this discount is deducted. */
  netBeforeDiscount: number;
  /**
   * The discount in money as the caller worked it out, while `value.value` may be a percentage. It
   * is passed as a positive number and negated for display: 20,000 is formatted as -20,000.
   */
  appliedAmount: number;
};

/** Lets the user change the discount on the whole invoice. Every change applies immediately, without confirmation. */
export function InvoiceDiscountSheet(props: InvoiceDiscountSheetProps) {
  const { isOpen, onOpenChange, value, onChange, mayDiscount, netBeforeDiscount, appliedAmount } = props;
  const { businessCurrencyCode, businessCurrencySymbol, formatPrice, moneyReady } = usePriceFormatter();
  // Confirming and dismissing do the same. Neither can undo anything, because the changes have
  // already been applied.
  const close = () => onOpenChange(false);
  // Props shared by the percent and the money field. The style hook has to be called here, because
  // the fields are rendered conditionally and a hook called among them would break React's fixed
  // order of hooks.
  const field = {
    value: value.value,
    placeholder: "۰",
    InputComponent: SheetInput,
    style: useSheetNumberStyle(),
  };
  // With a 10 percent discount but without `mayDiscount`, the user sees the amounts and the chip
  // that removes the discount, but no field. With type null, both the fields and the amounts are
  // absent.
  return (
    <AppSheet
      isOpen={isOpen}
      onClose={close}
      savesTyping
      title="تخفیف فاکتور"
      primaryLabel="تایید"
      primaryAccessibilityLabel="تایید تخفیف فاکتور"
      primaryDisabled={!moneyReady}
      onPrimaryPress={close}
    >
      <View className="flex-row-reverse flex-wrap gap-2">
        {TYPES.filter(({ type }) => mayDiscount || !type).map(({ type, label }) => (
          <ChoiceChip
            key={label}
            label={label}
            selected={value.type === type}
            // Reset the value with the type: 50,000 toman must not become 50,000 percent.
            onPress={() => onChange({ type, value: type === value.type ? value.value : 0 })}
          />
        ))}
      </View>
      {mayDiscount && value.type === "PERCENT" ? (
        <SheetField label="درصد تخفیف">
          <NumericField
            {...field}
            mode="decimal"
            maxDecimals={2}
            max={100}
            onChangeValue={(percent) => onChange({ type: "PERCENT", value: percent })}
            accessibilityLabel="درصد تخفیف فاکتور"
          />
        </SheetField>
      ) : null}
      {mayDiscount && value.type === "AMOUNT" ? (
        <SheetField label="مبلغ تخفیف">
          <MoneyField
            {...field}
            currencyCode={businessCurrencyCode}
            currencySymbol={businessCurrencySymbol}
            onChangeValue={(amount) => onChange({ type: "AMOUNT", value: amount })}
            accessibilityLabel="مبلغ تخفیف فاکتور"
          />
        </SheetField>
      ) : null}
      {value.type ? (
        <View className="gap-3 rounded-2xl bg-surface-secondary p-4">
          <View className="flex-row-reverse items-center justify-between gap-4">
            <Text className="text-[13px] text-muted-foreground">مبلغ پیش از تخفیف</Text>
            <Money className="font-num-medium">{formatPrice(netBeforeDiscount)}</Money>
          </View>
          <View className="h-px bg-separator" />
          <View className="flex-row-reverse items-center justify-between gap-4">
            <Text className="text-[13px] text-muted-foreground">تخفیف اعمال‌شده</Text>
            <Money tone="out" className="font-num-medium">
              {formatPrice(-appliedAmount)}
            </Money>
          </View>
        </View>
      ) : null}
    </AppSheet>
  );
}
