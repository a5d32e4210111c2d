/*
 * Collects the amount, account and day of a payment, has them checked, and passes the result to
 * `onPay`. Sending it is left to the parent, which reports back through `loading` and `error`. The
 * work is split by lifetime: `PayExpenseSheet` holds what outlasts one opening, while `Payment`
 * holds the form of a single opening and is discarded when its key changes.
 */
import Landmark from "lucide-react-native/icons/landmark";
import { useState } from "react";
import type { ExpenseDocument } from "@/domain/accounting/document-records";
import { parseMoney } from "@/domain/accounting/money-values";
import { useMoneyReady } from "@/money/currency-settings";
import { RecordDateField } from "@/ui/calendar/record-date-field";
import { haptic } from "@/ui/haptic";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { accountsOfTypes, EXPENSE_PAID_FROM_TYPES, resolveAccountId } from "../../documents/account-choice";
import { buildPayExpenseInput } from "../../documents/expense-payment";
import type { FormErrors } from "../../documents/record-form";
import { RecordMoneyField } from "../../documents/record-number-field";
import type { ExpensePayment } from "../../documents/requests";
import { accountIcon } from "../../kit/account-icon";
import { ConfirmSheet } from "../../kit/confirm-sheet";
import { RecordFieldGroup } from "../../kit/record-field-group";
import { RecordPickerField } from "../../kit/record-picker-field";
import { useMoneyRefusal } from "../../kit/use-money-refusal";
import { HintAmount } from "../../transfers/hint-amount";
import { AccountPickerSheet } from "../../treasury/accounts/account-picker-sheet";
import { useMoneyAccounts } from "../../treasury/accounts/api";

type PayExpenseSheetProps = {
  expense: ExpenseDocument;
  isOpen: boolean;
  onClose: () => void;
  loading: boolean;
  error: unknown;
  onPay: (payment: { body: ExpensePayment; paidAmount: ExpenseDocument["paidAmount"] }) => void;
};

/** Lets the user pay what is owed for an expense, or part of it. The sheet always opens with the full amount owed. */
export function PayExpenseSheet(props: PayExpenseSheetProps) {
  const { isOpen } = props;
  // Kept above the keyed `Payment`, so the chosen account survives closing and reopening, while
  // the amount, day and errors start afresh.
  const [chosenAccountId, setChosenAccountId] = useState<string | null>(null);
  const [opening, setOpening] = useState(0);
  const [wasOpen, setWasOpen] = useState(isOpen);
  // Compares with the earlier `isOpen` during rendering instead of in an effect, so the reopened
  // sheet never appears with the old form. `setWasOpen` makes the test false on the next pass;
  // without it the component would render without end. Only opening raises the counter: going from
  // closed to open turns 0 into 1, and closing leaves it at 1, so the form is not reset while the
  // sheet closes.
  if (isOpen !== wasOpen) {
    setWasOpen(isOpen);
    if (isOpen) setOpening(opening + 1);
  }
  return (
    <Payment
      key={opening}
      {...props}
      chosenAccountId={chosenAccountId}
      onChooseAccount={setChosenAccountId}
    />
  );
}

type PaymentProps = PayExpenseSheetProps & {
  chosenAccountId: string | null;
  onChooseAccount: (accountId: string) => void;
};

function Payment({ expense, onPay, chosenAccountId, onChooseAccount, ...sheet }: PaymentProps) {
  const { remaining, accountsSummary, party } = expense;
  const { isOpen, loading } = sheet;
  const isMoneyReady = useMoneyReady();
  const refusal = useMoneyRefusal();
  // `Payment` is rendered while the sheet is closed too, so the query is enabled only when it is
  // open.
  const { accounts } = useMoneyAccounts({ enabled: isOpen });
  // Has no setter, so it stays at the paid amount known when the sheet was opened. If the expense
  // is refetched meanwhile, or the user tries again in the same opening, `onPay` still gets that
  // first figure.
  const [paidAmount] = useState(expense.paidAmount);
  // The initial value is read only on mount. A later change of `remaining` leaves the typed amount
  // alone, but `pay` passes the current `remaining` to the check.
  const [amount, setAmount] = useState(() => parseMoney(remaining));
  const [daysAgo, setDaysAgo] = useState(0);
  const [errors, setErrors] = useState<FormErrors<"amount" | "account">>({});
  const [isPicking, setIsPicking] = useState(false);
  const payable = accountsOfTypes(accounts, EXPENSE_PAID_FROM_TYPES);
  // Worked out on every render instead of being stored, so it follows the list of accounts. If the
  // id matches none of the payable accounts, as when the list is empty, `account` is undefined and
  // the picker shows its placeholder.
  const accountId = resolveAccountId(payable, chosenAccountId, "CASHBOX");
  const account = payable.find(({ id }) => id === accountId);

  const pay = () => {
    // Each attempt replaces all earlier errors. If the check fails, `onPay` is not called and the
    // messages appear beside their fields.
    const built = buildPayExpenseInput({ amount, remaining, account, daysAgo });
    setErrors(built.ok ? {} : built.errors);
    if (built.ok) onPay({ body: built.input, paidAmount });
    else haptic.error();
  };
  return (
    <>
      <ConfirmSheet
        {...sheet}
        title="پرداخت هزینهٔ نسیه"
        description={`پرداخت ${party ? `به ${party.displayName} ` : ""}بابت ${accountsSummary}`}
        confirmLabel="ثبت پرداخت"
        confirmDisabled={!isMoneyReady || refusal.blocked}
        onConfirm={pay}
      >
        <RecordFieldGroup
          label="مبلغ"
          error={refusal.message || errors.amount}
          hint={<HintAmount label="مانده" value={remaining} />}
        >
          <RecordMoneyField
            {...refusal.fieldProps}
            InputComponent={SheetInput}
            accessibilityLabel="مبلغ پرداخت"
            value={amount}
            onChangeValue={(typed) => {
              setAmount(typed);
              // Clears only the error of the field being changed, so a message about the account
              // stays until an account is picked.
              setErrors((held) => ({ ...held, amount: undefined }));
            }}
            invalid={Boolean(errors.amount)}
            editable={!loading}
          />
        </RecordFieldGroup>
        <RecordFieldGroup label="پرداخت از" error={errors.account}>
          <RecordPickerField
            icon={account ? accountIcon(account.type) : Landmark}
            value={account?.name}
            detail={account?.typeLabel ?? undefined}
            placeholder="صندوق یا بانک را انتخاب کنید"
            accessibilityLabel="پرداخت از"
            invalid={Boolean(errors.account)}
            disabled={loading}
            onPress={() => setIsPicking(true)}
          />
        </RecordFieldGroup>
        <RecordFieldGroup label="تاریخ پرداخت">
          <RecordDateField daysAgo={daysAgo} onChange={setDaysAgo} disabled={loading} />
        </RecordFieldGroup>
      </ConfirmSheet>
      <AccountPickerSheet
        isOpen={isPicking}
        onClose={() => setIsPicking(false)}
        title="پرداخت از"
        types={EXPENSE_PAID_FROM_TYPES}
        selectedId={accountId}
        onSelect={({ id }) => {
          onChooseAccount(id);
          setErrors((held) => ({ ...held, account: undefined }));
        }}
      />
    </>
  );
}
