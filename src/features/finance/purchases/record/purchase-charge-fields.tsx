/*
 * Lets the user enter the invoice discount and the shipping cost, and choose where the shipping
 * cost goes. The values live in the purchase form: each input reports its new amount through
 * `change` as a partial update. Invalid text is reported separately through `onInvalidChange`,
 * together with the name of the charge, so the parent can track the two fields independently.
 */
import { BoxedMoneyField } from "@/money/boxed-money-field";
import { RecordFieldGroup } from "../../kit/record-field-group";
import { SegmentedTabs } from "../../kit/segmented-tabs";
import type { PurchaseFormState } from "./use-purchase-form";

/**
 * `as const` keeps the values as literal types, so the tab that is chosen fits `landedCostPolicy`
 * without a cast.
 */
const FREIGHT_GOES_TO = [
  { value: "CAPITALIZE", label: "روی بهای کالا" },
  { value: "EXPENSE", label: "هزینهٔ دوره" },
] as const;

export type PurchaseCharge = "discount" | "shipping";

type PurchaseChargeFieldsProps = Pick<PurchaseFormState, "values" | "change"> & {
  disabled: boolean;
  /**
   * Called with true when a field's text becomes invalid, and with false when it is valid again. In between, the form's
   * number differs from the text.
   */
  onInvalidChange: (charge: PurchaseCharge, isInvalid: boolean) => void;
};

/** The discount on the whole invoice, the shipping cost, and how that cost is booked. */
export function PurchaseChargeFields(props: PurchaseChargeFieldsProps) {
  const { values, change, disabled, onInvalidChange } = props;
  // The policy tabs appear only while `shippingTotal` is above zero. Clearing the cost hides them
  // but does not reset `landedCostPolicy`, so the earlier choice returns with a new cost.
  // `buildPurchaseInput` sends the policy only along with a shipping cost.
  const { discountTotal, shippingTotal, landedCostPolicy } = values;
  const field = { editable: !disabled, placeholder: "۰" };
  return (
    <>
      <RecordFieldGroup label="تخفیف فاکتور" hint="میان کالاها به نسبت مبلغشان پخش می‌شود.">
        <BoxedMoneyField
          {...field}
          value={discountTotal}
          onChangeValue={(amount) => change({ discountTotal: amount })}
          onInvalidChange={(isInvalid) => onInvalidChange("discount", isInvalid)}
          accessibilityLabel="تخفیف فاکتور"
        />
      </RecordFieldGroup>
      <RecordFieldGroup label="هزینهٔ حمل">
        <BoxedMoneyField
          {...field}
          value={shippingTotal}
          onChangeValue={(amount) => change({ shippingTotal: amount })}
          onInvalidChange={(isInvalid) => onInvalidChange("shipping", isInvalid)}
          accessibilityLabel="هزینهٔ حمل"
        />
      </RecordFieldGroup>
      {shippingTotal > 0 ? (
        <RecordFieldGroup
          label="حمل کجا برود"
          hint={
            landedCostPolicy === "CAPITALIZE"
              ? "میان کالاها پخش و به بهای تمام‌شدهٔ آن‌ها اضافه می‌شود."
              : "جدا، هزینهٔ همین دوره می‌شود."
          }
        >
          <SegmentedTabs
            accessibilityLabel="سیاست هزینهٔ حمل"
            options={FREIGHT_GOES_TO}
            value={landedCostPolicy}
            onChange={(policy) => change({ landedCostPolicy: policy })}
          />
        </RecordFieldGroup>
      ) : null}
    </>
  );
}
