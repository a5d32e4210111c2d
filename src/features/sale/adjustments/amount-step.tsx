/*
 * Asks for the value of one adjustment row, as a percentage or as a money amount. The value lives
 * with the caller: each edit goes out through `onChangeValue` and comes back in `row`, from which
 * the problem text and the preview are derived on every render. Confirming is possible only while
 * `adjustmentProblem` returns null.
 */
import { computeInvoiceAdjustmentAmount } from "@/domain/orders/invoice-adjustments";
import { MoneyField } from "@/money/money-field";
import { NumericField } from "@/money/numeric-field";
import { withImpact } from "@/ui/haptic";
import { SheetBody } from "@/ui/sheet/app-sheet";
import { SheetField, useSheetNumberStyle } from "@/ui/sheet/sheet";
import { SheetFooterActions } from "@/ui/sheet/sheet-footer-actions";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { Text } from "@/ui/text";
import type { SaleAdjustmentRow } from "../sale";
import { adjustmentProblem, signedAmount } from "./adjustment-rows";

type AmountStepProps = {
  row: SaleAdjustmentRow;
  /**
   * Changes only the button labels: add and back for a new row, confirm and cancel for an existing
   * one.
   */
  isNew: boolean;
  onChangeValue: (value: number) => void;
  /** The amount that percentages are calculated from. */
  base: number;
  currencyCode: string;
  /**
   * Used for the preview of a percentage; a fixed amount is shown by the money field itself.
   */
  formatPrice: (amount: number) => string;
  onConfirm: () => void;
  onBack: () => void;
};

export function AmountStep(props: AmountStepProps) {
  const { row, isNew, onChangeValue, base, currencyCode, formatPrice, onConfirm, onBack } = props;
  const { name, direction, mode, value } = row;
  // A value of 0 disables the primary button without showing a message, since the warning also
  // requires `value > 0`. With 120 percent the button is disabled and the warning appears; with 10
  // percent the calculated amount appears instead.
  const problem = adjustmentProblem(row);
  // Props common to both inputs. Building them before the choice of input also keeps the
  // `useSheetNumberStyle` hook outside the condition on `mode`, as React requires.
  const field = {
    value,
    onChangeValue,
    InputComponent: SheetInput,
    style: useSheetNumberStyle(),
  };
  return (
    <SheetBody
      footer={
        <SheetFooterActions
          primaryLabel={isNew ? "افزودن" : "تایید"}
          onPrimaryPress={withImpact(onConfirm)}
          primaryDisabled={problem !== null}
          secondaryLabel={isNew ? "بازگشت" : "انصراف"}
          onSecondaryPress={withImpact(onBack)}
        />
      }
    >
      <Text className="text-[13px] text-muted-foreground">
        {direction === "DEDUCTION"
          ? "از جمع فروش کم می‌شود."
          : "به جمع فروش اضافه می‌شود، جدا از کالاها و پس از مالیات."}
      </Text>
      <SheetField label={mode === "PERCENT" ? "درصد از جمع پس از تخفیف (پیش از مالیات)" : "مبلغ"}>
        {mode === "PERCENT" ? (
          <NumericField
            {...field}
            mode="decimal"
            maxDecimals={2}
            placeholder="درصد"
            accessibilityLabel={`درصد ${name}`}
          />
        ) : (
          <MoneyField
            {...field}
            currencyCode={currencyCode}
            placeholder={`مبلغ ${name}`}
            accessibilityLabel={`مبلغ ${name}`}
            showWords
          />
        )}
        {mode === "PERCENT" && !problem ? (
          <Text className="font-num text-[13px]">
            {`${signedAmount(direction, formatPrice(computeInvoiceAdjustmentAmount(base, row)))} روی این فروش`}
          </Text>
        ) : null}
        {value > 0 && problem ? <Text className="text-[13px] text-warning-text">{problem}</Text> : null}
      </SheetField>
    </SheetBody>
  );
}
