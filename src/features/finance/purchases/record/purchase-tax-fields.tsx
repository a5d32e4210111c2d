import { NumericField } from "@/money/numeric-field";
import { MOBILE_FORM_CONTROL_METRICS } from "@/ui/form/form-control";
import { FONT } from "@/ui/theme/fonts";
import { useTheme } from "@/ui/theme/use-theme";
import { RecordFieldGroup } from "../../kit/record-field-group";
import { SegmentedTabs } from "../../kit/segmented-tabs";
import type { PurchaseFormState } from "./use-purchase-form";

const RECOVERABLE = [
  { value: "yes", label: "قابل‌کسر" },
  { value: "no", label: "غیرقابل‌کسر" },
] as const;

type PurchaseTaxFieldsProps = Pick<PurchaseFormState, "values" | "change"> & { disabled: boolean };

export function PurchaseTaxFields({ values, change, disabled }: PurchaseTaxFieldsProps) {
  const { colors } = useTheme();
  const { taxRate, vatRecoverable } = values;
  return (
    <>
      <RecordFieldGroup label="مالیات بر ارزش افزوده (٪)" hint="روی همهٔ کالاهای این فاکتور، پس از تخفیف.">
        <NumericField
          mode="integer"
          value={taxRate}
          max={100}
          onChangeValue={(rate) => change({ taxRate: rate })}
          placeholder="بدون مالیات"
          accessibilityLabel="درصد مالیات"
          editable={!disabled}
          style={{
            ...MOBILE_FORM_CONTROL_METRICS,
            borderWidth: 1,
            borderColor: colors.border,
            backgroundColor: colors.surface,
            color: colors.foreground,
            fontFamily: FONT.num,
          }}
        />
      </RecordFieldGroup>
      {taxRate > 0 ? (
        <RecordFieldGroup
          label="مالیات خرید"
          hint={
            vatRecoverable
              ? "از مالیات فروش کسر می‌شود."
              : "به بهای کالا اضافه می‌شود و از مالیات فروش کسر نمی‌شود."
          }
        >
          <SegmentedTabs
            accessibilityLabel="مالیات خرید"
            options={RECOVERABLE}
            value={vatRecoverable ? "yes" : "no"}
            onChange={(choice) => change({ vatRecoverable: choice === "yes" })}
          />
        </RecordFieldGroup>
      ) : null}
    </>
  );
}
