/*
 * Provides the two fields that settle an expense: the account it was paid from, or the creditor it
 * is owed to. Both read their value from the shared form state and write a pick back through
 * `form.change`, keeping only whether their picker is open. Validation messages come from the
 * parent as `error`.
 */
import User from "lucide-react-native/icons/user";
import { useState } from "react";
import { recordErrorMessage } from "../core/record-outcome";
import { EXPENSE_PAID_FROM_TYPES } from "../documents/account-choice";
import { MoneyAccountField } from "../documents/money-account-field";
import { RecordFieldGroup } from "../kit/record-field-group";
import { RecordPickerField } from "../kit/record-picker-field";
import { PartyPickerSheet } from "../party-picker-sheet";
import { AccountPickerSheet } from "../treasury/accounts/account-picker-sheet";
import type { ExpenseFormState } from "./use-expense-form";

type FieldProps = { form: ExpenseFormState; error?: string; disabled: boolean };

/** The cash box, bank account or petty cash that an expense was paid from. */
export function PaidFromField({ form, error, disabled }: FieldProps) {
  const [isPicking, setIsPicking] = useState(false);
  const { accountsQuery, paidFromAccount, hasNoPaidFrom } = form;
  // The first matching case wins. Having no account to pay from comes first, because the field is
  // then disabled and a request to choose one could not be met. `isLoadingError` covers only a
  // failed first load, so a failed refetch with accounts already loaded leaves the validation
  // error visible.
  const message = hasNoPaidFrom
    ? "صندوق یا حساب بانکی تعریف نشده است؛ آن را از پنل مدیریت فروشگاه بسازید یا «نسیه» را بزنید."
    : accountsQuery.isLoadingError
      ? recordErrorMessage(accountsQuery.error, "حساب‌ها بارگذاری نشد.")
      : error;
  return (
    <>
      <RecordFieldGroup label="پرداخت از" error={message}>
        <MoneyAccountField
          account={paidFromAccount}
          query={accountsQuery}
          accessibilityLabel="پرداخت از"
          invalid={hasNoPaidFrom || Boolean(error)}
          disabled={disabled || hasNoPaidFrom}
          onOpen={() => setIsPicking(true)}
        />
      </RecordFieldGroup>
      <AccountPickerSheet
        isOpen={isPicking}
        onClose={() => setIsPicking(false)}
        title="پرداخت از"
        types={EXPENSE_PAID_FROM_TYPES}
        selectedId={paidFromAccount?.id}
        onSelect={({ id }) => form.change({ chosenPaidFromId: id })}
      />
    </>
  );
}

/** The creditor to whom the shop owes the money for an expense on credit. */
export function CreditorField({ form, error, disabled }: FieldProps) {
  const [isPicking, setIsPicking] = useState(false);
  // The form holds the party's name along with its id, so the field can show it without loading
  // the party. `onSelect` copies just these two properties from the picked party, whereas the
  // paid-from field stores only an id.
  const { party } = form.values;
  return (
    <>
      <RecordFieldGroup label="طلبکار" error={error} hint="مبلغ به بدهی شما به این شخص اضافه می‌شود.">
        <RecordPickerField
          icon={User}
          value={party?.displayName}
          placeholder="انتخاب طرف حساب"
          accessibilityLabel="طلبکار"
          invalid={Boolean(error)}
          disabled={disabled}
          onPress={() => setIsPicking(true)}
        />
      </RecordFieldGroup>
      <PartyPickerSheet
        isOpen={isPicking}
        onClose={() => setIsPicking(false)}
        title="طلبکار"
        selectedId={party?.id}
        onSelect={({ id, displayName }) => form.change({ party: { id, displayName } })}
      />
    </>
  );
}
