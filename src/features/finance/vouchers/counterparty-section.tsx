/*
 * Renders the part of the voucher form that names the other side of the money: a party or, without
 * one, a role or an account. The partyless flag decides which field is shown, which error belongs
 * to the group and whether the balance hint can appear. Values live in the shared form and are
 * changed through form.change, while local state only tells whether a picker sheet is open.
 */
import User from "lucide-react-native/icons/user";
import { useState } from "react";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { RecordChoiceChips } from "@/ui/form/record-choice-chips";
import { RecordFieldGroup } from "../kit/record-field-group";
import { RecordPickerField } from "../kit/record-picker-field";
import { SegmentedTabs } from "../kit/segmented-tabs";
import { PartyPickerSheet } from "../party-picker-sheet";
import { CounterAccountPickerSheet } from "./counter-account-picker-sheet";
import { PartyBalanceHint } from "./party-balance-hint";
import type { VoucherFormState } from "./use-voucher-form";
import type { VoucherErrors } from "./voucher-form";
import { COUNTER_ROLE_OPTIONS } from "./voucher-options";

/**
 * The form stores a boolean, not these values: "NONE" is written as partyless true and "PARTY" as
 * false. The const assertion keeps the two values as literal types instead of plain strings.
 */
const PARTY_MODES = [
  { value: "PARTY", label: "شخص" },
  { value: "NONE", label: "بدون شخص" },
] as const;

type CounterpartySectionProps = {
  form: VoucherFormState;
  errors: VoucherErrors;
  /**
   * The mode tabs do not receive this flag, so their onChange checks it before it changes the
   * form.
   */
  disabled: boolean;
  isRecorded: boolean;
};

/** Asks who paid or was paid or, without a party, what the money is for. */
export function CounterpartySection({ form, errors, disabled, isRecorded }: CounterpartySectionProps) {
  const { direction, partyless } = form.values;
  const { party } = form;
  return (
    <RecordFieldGroup
      label={direction === "RECEIPT" ? "دریافت از" : "پرداخت به"}
      error={partyless ? errors.counter : errors.party}
      hint={
        !partyless && party ? (
          <PartyBalanceHint form={form} disabled={disabled} isRecorded={isRecorded} />
        ) : null
      }
    >
      <SegmentedTabs
        accessibilityLabel="طرف حساب"
        options={PARTY_MODES}
        value={partyless ? "NONE" : "PARTY"}
        onChange={(mode) => !disabled && form.change({ partyless: mode === "NONE" })}
      />
      {partyless ? (
        <CounterField form={form} disabled={disabled} />
      ) : (
        <PartyField form={form} invalid={Boolean(errors.party)} disabled={disabled} />
      )}
    </RecordFieldGroup>
  );
}

/**
 * Both fields write straight to the form, so this section needs no callbacks from them.
 */
type FieldProps = { form: VoucherFormState; disabled: boolean };

/**
 * Picking a party stores only its id, name and net balance. Missing balances become a net of null,
 * which keeps an unknown balance distinct from a balance of zero. The same change sets
 * partyTouched, so the form never holds the picked party without that mark.
 */
function PartyField({ form, invalid, disabled }: FieldProps & { invalid: boolean }) {
  const [isPicking, setIsPicking] = useState(false);
  const { party } = form;
  return (
    <>
      <RecordPickerField
        icon={User}
        value={party?.displayName}
        placeholder={form.isPartyLoading ? "در حال بارگذاری…" : "انتخاب طرف حساب"}
        accessibilityLabel="شخص"
        invalid={invalid}
        disabled={disabled}
        onPress={() => setIsPicking(true)}
      />
      <PartyPickerSheet
        isOpen={isPicking}
        onClose={() => setIsPicking(false)}
        selectedId={party?.id}
        onSelect={({ id, displayName, balances }) =>
          form.change({ party: { id, displayName, net: balances?.net ?? null }, partyTouched: true })
        }
      />
    </>
  );
}

/**
 * Tapping the account chip only opens the sheet. The choice "ACCOUNT" is written together with the
 * picked account, so closing the sheet without a pick leaves the earlier choice as it was.
 */
function CounterField({ form, disabled }: FieldProps) {
  const [isPicking, setIsPicking] = useState(false);
  const { direction, counterChoice, counterAccount } = form.values;
  // The stored account counts only while "ACCOUNT" is the choice. If account 1101 was picked and
  // the user then taps a role, this becomes null: the last chip shows its general label again, and
  // the sheet opens with no account marked.
  const account = counterChoice === "ACCOUNT" ? counterAccount : null;
  return (
    <>
      <RecordChoiceChips
        accessibilityLabel="بابت"
        options={[
          ...COUNTER_ROLE_OPTIONS[direction],
          {
            value: "ACCOUNT",
            label: account ? `${toPersianNumber(account.code)} ${account.name}` : "حساب دیگر…",
          },
        ]}
        value={counterChoice}
        onChange={(choice) =>
          choice === "ACCOUNT" ? setIsPicking(true) : form.change({ counterChoice: choice })
        }
        disabled={disabled}
      />
      <CounterAccountPickerSheet
        isOpen={isPicking}
        onClose={() => setIsPicking(false)}
        selectedId={account?.id}
        onSelect={(chosen) => form.change({ counterChoice: "ACCOUNT", counterAccount: chosen })}
      />
    </>
  );
}
