import { BoxedMoneyField } from "@/money/boxed-money-field";
import { RecordFieldGroup } from "../../kit/record-field-group";
import { SegmentedTabs } from "../../kit/segmented-tabs";
import type { PurchaseFormState } from "./use-purchase-form";

const FREIGHT_GOES_TO = [
  { value: "CAPITALIZE", label: "روی بهای کالا" },
  { value: "EXPENSE", label: "هزینهٔ دوره" },
] as const;

export type PurchaseCharge = "discount" | "shipping";

type PurchaseChargeFieldsProps = Pick<PurchaseFormState, "values" | "change"> & {
  disabled: boolean;
  /** A field shows text that is no amount: the form then holds another number than the user reads. */
  onInvalidChange: (charge: PurchaseCharge, isInvalid: boolean) => void;
};

/** The invoice's own discount, and what the transport cost. */
export function PurchaseChargeFields(props: PurchaseChargeFieldsProps) {
  const { values, change, disabled, onInvalidChange } = props;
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
