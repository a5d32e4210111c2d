/*
 * Renders the VAT rate of the invoice and, once a rate is set, the choice whether that tax can be
 * deducted. Both values live in the purchase form and are changed through `change`, so this
 * component keeps no state.
 */
import { RecordNumberField } from "../../documents/record-number-field";
import { RecordFieldGroup } from "../../kit/record-field-group";
import { SegmentedTabs } from "../../kit/segmented-tabs";
import type { PurchaseFormState } from "./use-purchase-form";

/**
 * The tabs work with string values, so the boolean `vatRecoverable` is mapped to "yes" or "no" for
 * display and back with `choice === "yes"`.
 */
const RECOVERABLE = [
  { value: "yes", label: "قابل‌کسر" },
  { value: "no", label: "غیرقابل‌کسر" },
] as const;

type PurchaseTaxFieldsProps = Pick<PurchaseFormState, "values" | "change"> & { disabled: boolean };

export function PurchaseTaxFields({ values, change, disabled }: PurchaseTaxFieldsProps) {
  const { taxRate, vatRecoverable } = values;
  // At a rate of 0 the second group is hidden, but `vatRecoverable` keeps its value. Going from 9
  // to 0 and back to 9 therefore shows the earlier choice again.
  return (
    <>
      <RecordFieldGroup label="مالیات بر ارزش افزوده (٪)" hint="روی همهٔ کالاهای این فاکتور، پس از تخفیف.">
        <RecordNumberField
          value={taxRate}
          max={100}
          onChangeValue={(rate) => change({ taxRate: rate })}
          placeholder="بدون مالیات"
          accessibilityLabel="درصد مالیات"
          editable={!disabled}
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
