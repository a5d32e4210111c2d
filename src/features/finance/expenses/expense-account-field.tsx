/*
 * Shows the chosen expense account and offers the service's suggestion in two places: as a chip in
 * the field's hint and in the picker sheet. The parent owns the choice, and both ways of choosing
 * end in its `onChange`. A new description can change the suggestion but not `account`.
 */
import Receipt from "lucide-react-native/icons/receipt";
import Sparkles from "lucide-react-native/icons/sparkles";
import { useState } from "react";
import { useDebouncedValue } from "@/ui/use-debounced-value";
import { RecordFieldGroup } from "../kit/record-field-group";
import { RecordInlineChip } from "../kit/record-inline-chip";
import { RecordPickerField } from "../kit/record-picker-field";
import { type ExpenseAccount, MIN_SUGGEST_LENGTH, useSuggestExpenseAccount } from "./api";
import { ExpenseAccountPickerSheet } from "./expense-account-picker-sheet";

type ExpenseAccountFieldProps = {
  account: ExpenseAccount | null;
  /**
   * The chip calls this directly with the suggestion's `accountId` copied to `id`. It does not
   * pass through the picker sheet, so such a choice is not added to the recent accounts.
   */
  onChange: (account: ExpenseAccount) => void;
  /** The expense's description, for which the service suggests an account. */
  description: string;
  error?: string;
  disabled: boolean;
};

/** The account that says what the expense was for. A suggestion is only offered, never selected automatically. */
export function ExpenseAccountField({
  account,
  onChange,
  description,
  error,
  disabled,
}: ExpenseAccountFieldProps) {
  const [isPicking, setIsPicking] = useState(false);
  const text = description.trim();
  // Debounced so that typing does not start a request for every keystroke. Until the text settles,
  // `data` still belongs to the earlier description. Once it settles, the query key changes and
  // `data` is empty until the answer arrives, unless it is cached, so the chip can vanish for a
  // moment.
  const settled = useDebouncedValue(text, 400);
  const { data } = useSuggestExpenseAccount(settled);
  // Hides the suggestion as soon as the description is too short, without waiting for the debounce.
  const suggestion = text.length >= MIN_SUGGEST_LENGTH ? (data?.top ?? null) : null;
  return (
    <>
      <RecordFieldGroup
        label="نوع هزینه"
        error={error}
        hint={
          suggestion && suggestion.accountId !== account?.id ? (
            <RecordInlineChip
              icon={Sparkles}
              label={`پیشنهاد: ${suggestion.name}`}
              accessibilityLabel={`انتخاب نوع هزینهٔ پیشنهادی ${suggestion.name}`}
              disabled={disabled}
              onPress={() => onChange({ ...suggestion, id: suggestion.accountId })}
            />
          ) : null
        }
      >
        <RecordPickerField
          icon={Receipt}
          value={account?.name}
          detail={account?.generalName ?? undefined}
          placeholder="انتخاب نوع هزینه"
          accessibilityLabel="نوع هزینه"
          invalid={Boolean(error)}
          disabled={disabled}
          onPress={() => setIsPicking(true)}
        />
      </RecordFieldGroup>
      <ExpenseAccountPickerSheet
        isOpen={isPicking}
        onClose={() => setIsPicking(false)}
        selectedId={account?.id}
        suggestion={suggestion}
        onSelect={onChange}
      />
    </>
  );
}
