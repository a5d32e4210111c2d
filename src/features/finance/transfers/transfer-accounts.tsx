import ArrowUpDown from "lucide-react-native/icons/arrow-up-down";
import { useState } from "react";
import { Keyboard, Pressable } from "react-native";
import { isForbidden } from "@/core/http/reply";
import { haptic } from "@/ui/haptic";
import { Icon } from "@/ui/icon";
import { recordErrorMessage } from "../core/record-outcome";
import { MoneyAccountField } from "../documents/money-account-field";
import type { FormErrors } from "../documents/record-form";
import { RecordFieldGroup } from "../kit/record-field-group";
import { AccountPickerSheet } from "../treasury/accounts/account-picker-sheet";
import { SourceBalance } from "./source-balance";
import type { TransferField } from "./transfer-form";
import { TRANSFER_ACCOUNT_TYPES } from "./transfer-rules";
import type { TransferFormState } from "./use-transfer-form";

type Side = "from" | "to";
type TransferAccountsProps = {
  form: TransferFormState;
  errors: FormErrors<TransferField>;
  disabled: boolean;
};

/** The fields for the source and the destination account, with a button that swaps them. */
export function TransferAccounts({ form, errors, disabled }: TransferAccountsProps) {
  const [picking, setPicking] = useState<Side | null>(null);
  const { from, to, accountsQuery, hasTooFewAccounts } = form;
  // A sheet's `onClose` may fire late, when the other sheet is already open, so each side closes only its own sheet.
  const close = (side: Side) => setPicking((open) => (open === side ? null : open));
  const field = (side: Side) => ({
    query: accountsQuery,
    invalid: Boolean(errors[side]),
    disabled: disabled || hasTooFewAccounts,
    onOpen: () => setPicking(side),
  });
  const sheet = (side: Side) => ({
    isOpen: picking === side,
    onClose: () => close(side),
    types: TRANSFER_ACCOUNT_TYPES,
  });
  return (
    <>
      <RecordFieldGroup
        label="از حساب"
        error={errors.from ?? loadFailure(accountsQuery)}
        hint={from ? <SourceBalance form={form} /> : null}
      >
        <MoneyAccountField account={from} accessibilityLabel="حساب مبدأ" {...field("from")} />
      </RecordFieldGroup>
      <SwapButton onPress={form.swap} disabled={disabled || !(from || to)} />
      <RecordFieldGroup label="به حساب" error={errors.to}>
        <MoneyAccountField account={to} accessibilityLabel="حساب مقصد" {...field("to")} />
      </RecordFieldGroup>
      <AccountPickerSheet
        {...sheet("from")}
        title="برداشت از"
        selectedId={from?.id}
        onSelect={({ id }) => form.pickFrom(id)}
      />
      <AccountPickerSheet
        {...sheet("to")}
        title="واریز به"
        selectedId={to?.id}
        onSelect={({ id }) => form.pickTo(id)}
      />
    </>
  );
}

function loadFailure({ isLoadingError, error }: TransferFormState["accountsQuery"]): string | null {
  if (!isLoadingError) return null;
  return isForbidden(error)
    ? "دسترسی به صندوق و بانک ندارید."
    : recordErrorMessage(error, "حساب‌ها بارگذاری نشد.");
}

function SwapButton({ onPress, disabled }: { onPress: () => void; disabled: boolean }) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel="جابه‌جایی حساب مبدأ و مقصد"
      disabled={disabled}
      onPress={() => {
        Keyboard.dismiss();
        haptic.selection();
        onPress();
      }}
      className="-my-2 size-11 items-center justify-center self-center rounded-full border border-border bg-surface active:opacity-70"
      style={disabled && { opacity: 0.5 }}
    >
      <Icon as={ArrowUpDown} />
    </Pressable>
  );
}
