/*
 * Renders the inputs for a cheque written from the shop's own account. It holds no state: the leaf
 * goes up through onLeaf, typed values through onChange, and the due date is picked elsewhere
 * after onOpenDueDate. The leaves can be loading, failed, ready or absent, and in each case the
 * number can be typed as long as no leaf is chosen.
 */
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { RecordChoiceChips } from "@/ui/form/record-choice-chips";
import { recordErrorMessage } from "../core/record-outcome";
import type { FormErrors } from "../documents/record-form";
import { RecordFieldGroup } from "../kit/record-field-group";
import { RecordInlineChip } from "../kit/record-inline-chip";
import type { ChequeLeafOption } from "../treasury/cheques/cheque-leaves";
import { ChequeNumberField, DueDateField, SayadField } from "./cheque-common-fields";
import { type ChequeField, type IssuedChequeForm, type LeavesState, MANUAL_NUMBER } from "./cheque-entry";

type IssuedChequeFieldsProps = {
  issued: IssuedChequeForm;
  errors: FormErrors<ChequeField>;
  /**
   * An empty list means that there are no leaves only when leavesState is "ready". While loading
   * or after a failure it proves nothing.
   */
  leafOptions: readonly ChequeLeafOption[];
  /** The chosen leaf's id, or `MANUAL_NUMBER` for a typed number. Null if nothing is chosen. */
  leafValue: string | null;
  leavesState: LeavesState;
  /**
   * Read only in the "error" state, where recordErrorMessage turns it into text.
   */
  leavesError: unknown;
  onRetryLeaves: () => void;
  onLeaf: (value: string) => void;
  /**
   * Each input sends only its own key, so the receiver has to merge the changes into the form.
   */
  onChange: (changes: Partial<IssuedChequeForm>) => void;
  onOpenDueDate: () => void;
  disabled: boolean;
};

/** The fields for a cheque that the shop writes. */
export function IssuedChequeFields({
  issued,
  errors,
  onChange,
  onOpenDueDate,
  ...leaves
}: IssuedChequeFieldsProps) {
  const { leafValue, leavesState, leafOptions, disabled } = leaves;
  // Having chosen nothing counts as manual, so the number input is already there while the leaves
  // load. With leafValue null the input is shown, and once a leaf's id is chosen it disappears,
  // because the leaf brings its own number.
  const isManual = leafValue === null || leafValue === MANUAL_NUMBER;
  // In this case the leaf choice is dropped altogether, and the number input explains why through
  // its hint.
  const hasNoLeaves = leavesState === "ready" && leafOptions.length === 0;
  return (
    <>
      {hasNoLeaves ? null : <LeafField {...leaves} isManual={isManual} error={errors.chequeNumber} />}
      {isManual ? (
        <ChequeNumberField
          value={issued.number}
          onChange={(number) => onChange({ number })}
          error={errors.chequeNumber}
          hint={hasNoLeaves ? "دسته‌چکی برای این بانک ثبت نشده؛ شمارهٔ برگ را بنویسید." : undefined}
          disabled={disabled}
        />
      ) : null}
      <DueDateField
        dueDate={issued.dueDate}
        error={errors.chequeDueDate}
        onOpen={onOpenDueDate}
        disabled={disabled}
      />
      <SayadField
        value={issued.sayadId}
        onChange={(sayadId) => onChange({ sayadId })}
        error={errors.chequeSayad}
        disabled={disabled}
      />
    </>
  );
}

/**
 * The parent works out isManual and passes it down, so the number input and the leaf choice agree
 * on the mode.
 */
type LeafFieldProps = Omit<IssuedChequeFieldsProps, "issued" | "errors" | "onChange" | "onOpenDueDate"> & {
  isManual: boolean;
  error?: string;
};

/** Lets the user choose an unused leaf of the bank account's cheque books, or type the cheque's number instead. */
function LeafField({
  leafOptions,
  leafValue,
  leavesState,
  leavesError,
  onRetryLeaves,
  onLeaf,
  isManual,
  error,
  disabled,
}: LeafFieldProps) {
  const label = "برگ دسته‌چک";
  // Loading and failure return early without chips, and their texts point to the number input as
  // the other way forward.
  if (leavesState === "loading") {
    return (
      <RecordFieldGroup label={label} hint="در حال خواندن دسته‌چک‌های این بانک… یا شمارهٔ چک را دستی بنویسید." />
    );
  }
  // The retry chip reads the leaves again, and it is disabled together with the rest of the form.
  if (leavesState === "error") {
    const reason = recordErrorMessage(leavesError, "دسته‌چک‌های این بانک خوانده نشد.");
    return (
      <RecordFieldGroup
        label={label}
        error={`${reason} دوباره تلاش کنید یا شمارهٔ چک را دستی بنویسید.`}
        labelAccessory={
          <RecordInlineChip
            label="تلاش دوباره"
            accessibilityLabel="خواندن دوبارهٔ دسته‌چک‌ها"
            disabled={disabled}
            onPress={onRetryLeaves}
          />
        }
      />
    );
  }
  // The parent gives the same number error to this group and to the number input. In manual mode
  // it is left out here, so it appears once, next to the input that can correct it. With leafValue
  // null, no chip is marked although the input is visible.
  return (
    <RecordFieldGroup
      label={label}
      error={isManual ? null : error}
      hint={isManual ? "شمارهٔ برگی را که بیرون از دسته‌چک نوشته‌اید وارد کنید." : null}
    >
      <RecordChoiceChips
        accessibilityLabel={label}
        options={[
          ...leafOptions.map(({ id, number }) => ({ value: id, label: toPersianNumber(number) })),
          { value: MANUAL_NUMBER, label: "دستی" },
        ]}
        value={leafValue}
        onChange={onLeaf}
        disabled={disabled}
      />
    </RecordFieldGroup>
  );
}
