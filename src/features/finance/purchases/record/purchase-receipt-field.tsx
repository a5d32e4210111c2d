/*
 * Renders the form field that decides whether the goods enter stock with the invoice. It holds no
 * state of its own: the choice is read from the form's values and written back through `change`. A
 * user without the receipt right gets a locked note in place of the tabs.
 */
import { LockedNote } from "@/ui/locked-note";
import { RecordFieldGroup } from "../../kit/record-field-group";
import { SegmentedTabs } from "../../kit/segmented-tabs";
import type { PurchaseFormState } from "./use-purchase-form";

const ARRIVAL = [
  { value: "now", label: "کالا رسید" },
  { value: "later", label: "هنوز نرسیده" },
] as const;

type PurchaseReceiptFieldProps = Pick<PurchaseFormState, "values" | "change" | "mayReceive" | "receivesNow">;

/** Lets the user choose whether the products are added to stock together with the invoice. */
export function PurchaseReceiptField(props: PurchaseReceiptFieldProps) {
  const { values, change, mayReceive, receivesNow } = props;
  // The hint follows `receivesNow`, not `values.receipt`. Without the right the form forces
  // `receivesNow` to false, so a stored "now" still shows the hint for undelivered goods, in
  // agreement with the locked note.
  return (
    <RecordFieldGroup
      label="رسید کالا"
      hint={
        receivesNow
          ? "کالاها همین حالا به موجودی انبار اضافه می‌شوند."
          : "کالاها تا ثبت رسید انبار، «فاکتورشدهٔ تحویل‌نشده» نزد تأمین‌کننده می‌مانند."
      }
    >
      {mayReceive ? (
        <SegmentedTabs
          accessibilityLabel="رسید کالا"
          options={ARRIVAL}
          value={values.receipt}
          onChange={(receipt) => change({ receipt })}
        />
      ) : (
        <LockedNote text="دسترسی ثبت رسید انبار ندارید؛ فاکتور «هنوز نرسیده» ثبت می‌شود." />
      )}
    </RecordFieldGroup>
  );
}
