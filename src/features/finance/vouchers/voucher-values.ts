import type { VoucherDirection } from "@/domain/accounting/document-records";
import { parseMoney } from "@/domain/accounting/money-values";
import type { ChequeRecord, MoneyValue } from "@/domain/accounting/records";
import type { VoucherMagicState } from "../form-magic/plan-voucher";
import { EMPTY_CHEQUE_FORM, EMPTY_ISSUED_CHEQUE_FORM, MANUAL_NUMBER } from "./cheque-entry";
import type { CounterAccountOption } from "./counter-account-options";
import type { VoucherCounter } from "./voucher-form";
import {
  COUNTER_ROLE_OPTIONS,
  type CounterRole,
  type PaymentChequeMode,
  type VoucherMethod,
} from "./voucher-options";

/** `net` is the party's balance, null when it is not known. */
export type VoucherParty = { id: string; displayName: string; net: MoneyValue | null };

/** What the user has written and chosen on a receipt or payment. */
export interface VoucherValues extends Omit<VoucherMagicState, "party"> {
  party: VoucherParty | null;
  /** The user or form magic has set a party, which replaces the one that the form was opened for. */
  partyTouched: boolean;
  /** The chosen leaf's id, or `MANUAL_NUMBER` for a typed number. Null if nothing is chosen. */
  leafChoice: string | null;
  chequeMode: PaymentChequeMode;
  endorsed: ChequeRecord | null;
  counterChoice: CounterRole | "ACCOUNT" | null;
  counterAccount: CounterAccountOption | null;
}

export const emptyVoucher = (direction: VoucherDirection, method: VoucherMethod): VoucherValues => ({
  direction,
  partyless: false,
  party: null,
  partyTouched: false,
  amount: 0,
  method,
  chosenAccountId: null,
  leafChoice: null,
  cheque: EMPTY_CHEQUE_FORM,
  issued: EMPTY_ISSUED_CHEQUE_FORM,
  daysAgo: 0,
  note: "",
  chequeMode: "OWN",
  endorsed: null,
  counterChoice: null,
  counterAccount: null,
});

/** Returns the cheque's amount as the form holds amounts, as a whole number. */
export const amountOfCheque = ({ amount }: ChequeRecord): number => Math.round(parseMoney(amount));

/** Returns what money without a party is for, or null if no purpose is chosen that fits the direction. */
export function counterOf({
  direction,
  counterChoice,
  counterAccount,
}: VoucherValues): VoucherCounter | null {
  if (counterChoice === "ACCOUNT") {
    return counterAccount && { kind: "ACCOUNT", accountId: counterAccount.id };
  }
  const role = COUNTER_ROLE_OPTIONS[direction].find(({ value }) => value === counterChoice)?.value;
  return role ? { kind: "ROLE", role } : null;
}

/**
 * Returns the form's values, updated with what form magic read from a voice note or photos, or with what the user
 * picked from its suggestions.
 */
export function withMagicState(values: VoucherValues, next: VoucherMagicState): VoucherValues {
  const { party, ...fields } = next;
  const isOtherParty = party !== null && party.id !== values.party?.id;
  // A leaf belongs to one bank account, so another account resets the choice.
  const keptLeaf = next.chosenAccountId === values.chosenAccountId ? values.leafChoice : null;
  const hasNewNumber = next.issued.number.trim() !== "" && values.issued.number.trim() === "";
  return {
    ...values,
    ...fields,
    ...(isOtherParty && { party: { ...party, net: null }, partyTouched: true }),
    leafChoice: hasNewNumber ? MANUAL_NUMBER : keptLeaf,
  };
}

/** Undoes form magic: restores `before`, except for the fields that magic never changes. */
export function withoutMagicState(values: VoucherValues, before: VoucherValues): VoucherValues {
  const { chequeMode, endorsed, counterChoice, counterAccount } = values;
  return { ...before, chequeMode, endorsed, counterChoice, counterAccount };
}

export function successTitleOf({ direction, method, chequeMode }: VoucherValues): string {
  if (method !== "CHEQUE") return direction === "RECEIPT" ? "دریافت ثبت شد" : "پرداخت ثبت شد";
  if (direction === "RECEIPT") return "چک دریافتی ثبت شد";
  return chequeMode === "ENDORSE" ? "خرج چک ثبت شد" : "چک پرداختی ثبت شد";
}
