/*
 * Lays out the form for a received cheque: number, due date, bank, Sayad id and, if there is a
 * cash box, where the cheque is kept. It holds no state of its own. Each edit is reported as a
 * partial change that the caller merges into the cheque, and the calendar and the account picker
 * are opened by the caller too.
 */
import Wallet from "lucide-react-native/icons/wallet";
import type { MoneyAccount } from "@/domain/accounting/records";
import { RecordChoiceChips } from "@/ui/form/record-choice-chips";
import type { FormErrors } from "../documents/record-form";
import { RecordTextField } from "../documents/record-text-field";
import { RecordFieldGroup } from "../kit/record-field-group";
import { RecordPickerField } from "../kit/record-picker-field";
import { ChequeNumberField, DueDateField, SayadField } from "./cheque-common-fields";
import type { ChequeField, ChequeForm } from "./cheque-entry";
import { COMMON_IRANIAN_BANKS } from "./cheque-texts";

type ChequeFieldsProps = {
  cheque: ChequeForm;
  errors: FormErrors<ChequeField>;
  /** The cash box in which the cheque is kept. */
  holding: MoneyAccount | null | undefined;
  /** How many cash boxes there are to choose from. */
  holdingCount: number;
  /**
   * Gets only the field that changed, so the caller must keep the other fields of the cheque.
   */
  onChange: (changes: Partial<ChequeForm>) => void;
  onOpenDueDate: () => void;
  onOpenHolding: () => void;
  disabled: boolean;
};

/**
 * The value is the bank's name itself, so that a chip and the text field can write to the same
 * `bankName`.
 */
const BANKS = COMMON_IRANIAN_BANKS.map((name) => ({ value: name, label: name }));

/** The fields for a cheque that the shop receives. */
export function ChequeFields({
  cheque,
  errors,
  holding,
  holdingCount,
  onChange,
  onOpenDueDate,
  onOpenHolding,
  disabled,
}: ChequeFieldsProps) {
  // The chips and the text field show one value: typing a listed name, even with spaces around it,
  // selects its chip, and any other name selects none. The text field stops at 80 characters, the
  // same limit that `receivedChequeErrors` applies. Without a cash box the last field is left out,
  // as there would be nothing to pick.
  return (
    <>
      <ChequeNumberField
        value={cheque.number}
        onChange={(number) => onChange({ number })}
        error={errors.chequeNumber}
        disabled={disabled}
      />
      <DueDateField
        dueDate={cheque.dueDate}
        error={errors.chequeDueDate}
        onOpen={onOpenDueDate}
        disabled={disabled}
      />
      <RecordFieldGroup
        label="بانک (اختیاری)"
        error={errors.chequeBank}
        hint="با نام بانک، چک تکراری شناسایی می‌شود."
      >
        <RecordChoiceChips
          accessibilityLabel="بانک چک"
          options={BANKS}
          value={cheque.bankName.trim()}
          onChange={(bankName) => onChange({ bankName })}
          disabled={disabled}
        />
        <RecordTextField
          value={cheque.bankName}
          onChangeText={(bankName) => onChange({ bankName })}
          placeholder="یا نام بانک را بنویسید"
          maxLength={80}
          invalid={Boolean(errors.chequeBank)}
          editable={!disabled}
          accessibilityLabel="نام بانک"
        />
      </RecordFieldGroup>
      <SayadField
        value={cheque.sayadId}
        onChange={(sayadId) => onChange({ sayadId })}
        error={errors.chequeSayad}
        disabled={disabled}
      />
      {holdingCount > 0 ? (
        <RecordFieldGroup label="نگهداری در" hint="چک تا خواباندن به حساب در این صندوق می‌ماند.">
          <RecordPickerField
            icon={Wallet}
            value={holding?.name}
            placeholder="انتخاب صندوق"
            accessibilityLabel="صندوق نگهداری چک"
            disabled={disabled}
            onPress={onOpenHolding}
          />
        </RecordFieldGroup>
      ) : null}
    </>
  );
}
