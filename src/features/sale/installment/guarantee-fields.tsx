/*
 * Draws the input that matches one guarantee type and, below it, the problem with what was entered
 * so far. The component keeps no state: the text comes from `draft`, and every edit goes out
 * through `onChange` as a partial entry that the caller has to merge. The validation rules
 * themselves are in `guaranteeDraftProblem`.
 */
import { View } from "react-native";
import {
  type GuaranteeEntry,
  guaranteeDraftProblem,
  guaranteeTypeLabel,
  type InstallmentGuaranteeType,
} from "@/domain/orders/installment-guarantees";
import { GuarantorField } from "@/features/orders/money-sheet/guarantor-field";
import { AlertLine } from "@/ui/alert-line";
import { FieldLabel } from "@/ui/form/field-label";
import { FormField } from "@/ui/form/form-field";
import { NUMERIC_KEYBOARD_DONE_PROPS } from "@/ui/form/numeric-keyboard";

type GuaranteeFieldsProps = {
  type: InstallmentGuaranteeType;
  /**
   * An untouched guarantee is an empty object, not null, so the fields fall back one by one.
   */
  draft: GuaranteeEntry;
  buyerCustomerId: number | null;
  disabled: boolean;
  onChange: (changes: GuaranteeEntry) => void;
};

/** The input for one type of guarantee. Errors are shown only after something was entered. */
export function GuaranteeFields(props: GuaranteeFieldsProps) {
  const { type, draft, buyerCustomerId } = props;
  // Null, undefined and empty text count as not entered. Clearing a field therefore hides its
  // error again, while a selected guarantor id counts as input.
  const isTouched = Object.values(draft).some((value) => value != null && value !== "");
  const problem = isTouched ? guaranteeDraftProblem(type, draft, buyerCustomerId) : null;
  return (
    <View className="gap-1.5">
      <Field {...props} />
      {problem ? <AlertLine text={problem} /> : null}
    </View>
  );
}

function Field({ type, draft, buyerCustomerId, disabled, onChange }: GuaranteeFieldsProps) {
  const label = guaranteeTypeLabel(type);
  switch (type) {
    // The limit of 20 characters leaves room for separators: 16 digits in groups of four with
    // three dashes take 19. A limit of 16 would cut off a pasted number of that form.
    case "CHEQUE":
      return (
        <FormField
          label={`${label} · شناسهٔ صیاد`}
          script="digits"
          // The isolate characters keep this Persian text right-to-left in a left-to-right field.
          placeholder={"\u2067۱۶ رقم\u2069"}
          maxLength={20}
          value={draft.sayadId ?? ""}
          onChangeText={(sayadId) => onChange({ sayadId })}
          {...NUMERIC_KEYBOARD_DONE_PROPS}
        />
      );
    case "PROMISSORY_NOTE":
      return (
        <FormField
          label={`${label} · شمارهٔ خزانه‌داری`}
          script="digits"
          maxLength={64}
          value={draft.promissoryNoteNumber ?? ""}
          onChangeText={(promissoryNoteNumber) => onChange({ promissoryNoteNumber })}
        />
      );
    case "GUARANTOR":
      return (
        <View className="gap-1.5">
          <FieldLabel rootClassName="self-end">{label}</FieldLabel>
          <GuarantorField
            guarantorCustomerId={draft.guarantorCustomerId ?? undefined}
            buyerCustomerId={buyerCustomerId}
            disabled={disabled}
            onChange={(guarantorCustomerId) => onChange({ guarantorCustomerId })}
          />
        </View>
      );
    case "OTHER":
      return (
        <FormField
          label={`${label} · توضیح`}
          maxLength={500}
          value={draft.note ?? ""}
          onChangeText={(note) => onChange({ note })}
        />
      );
    // A type without an input here renders nothing, and a draft without values shows no error
    // either.
    default:
      return null;
  }
}
