/*
 * Renders the payment method and whatever that method needs. MethodSection shows the method chips
 * and, for a cheque payment, the tabs for which cheque to use. MethodFields then branches to a
 * cheque section or to an account field, which an own cheque extends with its cheque details.
 * Choices are written to the shared form, and the flags that steer the branches are read back from
 * it.
 */
import CreditCard from "lucide-react-native/icons/credit-card";
import Landmark from "lucide-react-native/icons/landmark";
import ReceiptText from "lucide-react-native/icons/receipt-text";
import Wallet from "lucide-react-native/icons/wallet";
import { useState } from "react";
import { RecordChoiceChips } from "@/ui/form/record-choice-chips";
import type { IconComponent } from "@/ui/icon";
import { recordErrorMessage } from "../core/record-outcome";
import { MoneyAccountField } from "../documents/money-account-field";
import { RecordFieldGroup } from "../kit/record-field-group";
import { SegmentedTabs } from "../kit/segmented-tabs";
import { AccountPickerSheet } from "../treasury/accounts/account-picker-sheet";
import { EndorsedChequeField, OwnChequeSection, ReceivedChequeSection } from "./cheque-section";
import type { VoucherFormState } from "./use-voucher-form";
import type { VoucherErrors } from "./voucher-form";
import { PAYMENT_CHEQUE_MODE_OPTIONS, type VoucherMethod, voucherMethodOptions } from "./voucher-options";

/**
 * The Record type requires an icon for every method, so adding one to VoucherMethod fails to
 * compile until it has an icon here.
 */
const METHOD_ICONS: Record<VoucherMethod, IconComponent> = {
  CASH: Wallet,
  CARD_TERMINAL: CreditCard,
  BANK_TRANSFER: Landmark,
  CHEQUE: ReceiptText,
};

type MethodSectionProps = { form: VoucherFormState; errors: VoucherErrors; disabled: boolean };

/** The payment method, and the account or cheque that it needs. */
export function MethodSection({ form, errors, disabled }: MethodSectionProps) {
  const { method, partyless, chequeMode } = form.values;
  // The form can hold a cheque without a party, for example when the party is dropped after the
  // method was chosen. The fields below are then hidden, and the account error moves to the method
  // group, since its usual place is not rendered.
  const isImpossibleCheque = partyless && method === "CHEQUE";
  return (
    <>
      <RecordFieldGroup label="روش" error={isImpossibleCheque ? errors.account : null}>
        <RecordChoiceChips
          accessibilityLabel="روش"
          options={voucherMethodOptions({ partyless }).map((option) => ({
            ...option,
            icon: METHOD_ICONS[option.value],
          }))}
          value={method}
          onChange={(chosen) => form.change({ method: chosen })}
          disabled={disabled}
        />
      </RecordFieldGroup>
      {form.isChequePayment ? (
        <SegmentedTabs
          accessibilityLabel="کدام چک"
          options={PAYMENT_CHEQUE_MODE_OPTIONS}
          value={chequeMode}
          onChange={(mode) => !disabled && form.change({ chequeMode: mode })}
        />
      ) : null}
      {isImpossibleCheque ? null : <MethodFields form={form} errors={errors} disabled={disabled} />}
    </>
  );
}

function MethodFields(props: MethodSectionProps) {
  const { form, errors, disabled } = props;
  // The order of these two tests matters. The next one does not look at the direction, so if it
  // came first it would also take the payments made with a received cheque. Own cheques pass both
  // tests and reach the account field, as do the methods without a cheque.
  if (form.isChequePayment && !form.isOwnCheque) return <EndorsedChequeField {...props} />;
  if (form.values.method === "CHEQUE" && !form.isOwnCheque) return <ReceivedChequeSection {...props} />;
  return (
    <>
      <AccountField form={form} error={errors.account} disabled={disabled} />
      {/* The leaf comes from a cheque book of the bank account, so the account has to be chosen first. */}
      {form.isOwnCheque && form.account ? <OwnChequeSection {...props} /> : null}
    </>
  );
}

type AccountFieldProps = { form: VoucherFormState; error?: string; disabled: boolean };

function AccountField({ form, error, disabled }: AccountFieldProps) {
  const [isPicking, setIsPicking] = useState(false);
  const { account, accountTypes, accountsQuery } = form;
  // An own cheque is tested before the direction, because its account is the bank account that the
  // cheque is drawn on. The label also serves as the title of the picker sheet.
  const label = form.isOwnCheque
    ? "حساب بانکی چک"
    : form.values.direction === "RECEIPT"
      ? "واریز به"
      : "پرداخت از";
  // Covers only a failed first load, when there are no accounts to choose from. A failed refetch
  // leaves the earlier accounts usable and shows no message here. This failure takes the place of
  // a validation error, but the field is marked invalid only by the latter.
  const failure = accountsQuery.isLoadingError
    ? recordErrorMessage(accountsQuery.error, "حساب‌ها بارگذاری نشد.")
    : null;
  // Picking the current account again keeps the leaf: from a1 to a1 only the account id is sent,
  // while from a1 to a2 leafChoice is set to null in the same change.
  return (
    <>
      <RecordFieldGroup label={label} error={failure ?? error}>
        <MoneyAccountField
          account={account}
          query={accountsQuery}
          accessibilityLabel={label}
          invalid={Boolean(error)}
          disabled={disabled}
          onOpen={() => setIsPicking(true)}
        />
      </RecordFieldGroup>
      <AccountPickerSheet
        isOpen={isPicking}
        onClose={() => setIsPicking(false)}
        title={label}
        types={accountTypes}
        selectedId={account?.id}
        // Another account resets the chosen leaf, because the leaf belongs to the previous bank account.
        onSelect={({ id }) =>
          form.change({ chosenAccountId: id, ...(id !== account?.id && { leafChoice: null }) })
        }
      />
    </>
  );
}
