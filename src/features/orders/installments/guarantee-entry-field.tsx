/*
 * Renders the input for one guarantee of an installment sale and, below it, the reason why the
 * entered value is not acceptable. A guarantor gets a customer picker, while the other types share
 * one text input whose field name, label and keyboard come from a table. The component keeps no
 * state of its own: the parent passes the entry in and gets a new one back on each edit. The test
 * for a filled entry is exported, so that the approve sheet can block submission by the same rule
 * that shows the alert here.
 */
import { View } from "react-native";
import {
  type GuaranteeEntry,
  guaranteeDraftProblem,
  guaranteeTypeLabel,
  type InstallmentGuaranteeType,
} from "@/domain/orders/installment-guarantees";
import { AlertLine } from "@/ui/alert-line";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { FieldLabel } from "../money-sheet/fields";
import { GuarantorField } from "../money-sheet/guarantor-field";

/** The text field for each type of guarantee, except for a guarantor, whom the user chooses from the customers. */
const TEXT_FIELDS = {
  CHEQUE: { name: "sayadId", label: "شناسهٔ صیاد", textAlign: "left", keyboardType: "number-pad" },
  PROMISSORY_NOTE: { name: "promissoryNoteNumber", label: "شمارهٔ خزانه‌داری", textAlign: "left" },
  OTHER: { name: "note", label: "توضیح", textAlign: "right" },
} as const;

/** Whether anything was entered. Spaces count, so that they are reported as invalid instead of silently ignored. */
export const isFilled = (entry: GuaranteeEntry = {}) =>
  Object.values(entry).some((value) => value != null && value !== "");

type GuaranteeEntryFieldProps = {
  type: InstallmentGuaranteeType;
  entry: GuaranteeEntry;
  buyerCustomerId: number | null;
  disabled: boolean;
  /**
   * Receives a new entry that holds just the edited field; nothing from the previous entry is
   * merged into it.
   */
  onChange: (entry: GuaranteeEntry) => void;
};

/** The input for one guarantee that the terms require. */
export function GuaranteeEntryField(props: GuaranteeEntryFieldProps) {
  const { type, entry, buyerCustomerId, disabled, onChange } = props;
  const typeLabel = guaranteeTypeLabel(type);
  // An untouched entry shows no alert, because a guarantee may be left blank. A lone space counts
  // as filled, so it does go through the check.
  const problem = isFilled(entry) ? guaranteeDraftProblem(type, entry, buyerCustomerId) : null;
  if (type === "GUARANTOR") {
    return (
      <View className="gap-2.5">
        <FieldLabel>{typeLabel}</FieldLabel>
        <GuarantorField
          guarantorCustomerId={entry.guarantorCustomerId ?? undefined}
          buyerCustomerId={buyerCustomerId}
          disabled={disabled}
          onChange={(guarantorCustomerId) => onChange({ guarantorCustomerId })}
        />
        {problem ? <AlertLine text={problem} /> : null}
      </View>
    );
  }
  // `name` is the key that is both read and written, so a CHEQUE edits `sayadId` and nothing else.
  // A type without a row in the table is handled as OTHER, a free note.
  const { name, label, ...input } = TEXT_FIELDS[type] ?? TEXT_FIELDS.OTHER;
  return (
    <View className="gap-2.5">
      <FieldLabel>{`${typeLabel} · ${label}`}</FieldLabel>
      <SheetInput
        {...input}
        value={entry[name] ?? ""}
        onChangeText={(text) => onChange({ [name]: text })}
        accessibilityLabel={typeLabel}
        style={{ textAlign: input.textAlign }}
      />
      {problem ? <AlertLine text={problem} /> : null}
    </View>
  );
}
