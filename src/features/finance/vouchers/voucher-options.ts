import { TREASURY_METHOD_LABELS } from "@/domain/accounting/codes";
import type { VoucherDirection } from "@/domain/accounting/document-records";
import { parseMoney } from "@/domain/accounting/money-values";
import type { MoneyAccountType, MoneyValue } from "@/domain/accounting/records";

export type VoucherMethod = "CASH" | "CARD_TERMINAL" | "BANK_TRANSFER" | "CHEQUE";
export type CounterRole =
  "OWNER_CAPITAL" | "OTHER_INCOME_DEFAULT" | "OWNER_DRAWINGS" | "OTHER_EXPENSE_DEFAULT";
export type PaymentChequeMode = "OWN" | "ENDORSE";
export type Option<Value extends string> = { value: Value; label: string };

const methodOption = (value: VoucherMethod) => ({ value, label: TREASURY_METHOD_LABELS[value] ?? "" });

export const VOUCHER_METHOD_OPTIONS: readonly Option<VoucherMethod>[] = [
  methodOption("CASH"),
  methodOption("CARD_TERMINAL"),
  methodOption("BANK_TRANSFER"),
];
export const CHEQUE_METHOD_OPTION: Option<VoucherMethod> = methodOption("CHEQUE");

/** Received cheques are kept in a cash box until they are deposited at the bank. */
export const CHEQUE_HOLDING_TYPES: readonly MoneyAccountType[] = ["CASHBOX"];

/** The purposes that the user can choose for money without a party. */
export const COUNTER_ROLE_OPTIONS: Readonly<Record<VoucherDirection, readonly Option<CounterRole>[]>> = {
  RECEIPT: [
    { value: "OWNER_CAPITAL", label: "آوردهٔ مالک" },
    { value: "OTHER_INCOME_DEFAULT", label: "درآمد متفرقه" },
  ],
  PAYMENT: [
    { value: "OWNER_DRAWINGS", label: "برداشت مالک" },
    { value: "OTHER_EXPENSE_DEFAULT", label: "هزینهٔ متفرقه" },
  ],
};

export const PAYMENT_CHEQUE_MODE_OPTIONS: readonly Option<PaymentChequeMode>[] = [
  { value: "OWN", label: "چک خودمان" },
  { value: "ENDORSE", label: "خرج چک دریافتی" },
];

const ACCOUNT_TYPES: Record<VoucherMethod, Record<VoucherDirection, readonly MoneyAccountType[]>> = {
  CASH: { RECEIPT: ["CASHBOX"], PAYMENT: ["CASHBOX", "PETTY_CASH"] },
  CARD_TERMINAL: { RECEIPT: ["TERMINAL_CLEARING"], PAYMENT: ["BANK"] },
  BANK_TRANSFER: { RECEIPT: ["BANK"], PAYMENT: ["BANK"] },
  CHEQUE: { RECEIPT: CHEQUE_HOLDING_TYPES, PAYMENT: ["BANK"] },
};

const METHOD_PARAMS: Readonly<Partial<Record<string, VoucherMethod>>> = {
  CASH: "CASH",
  CARD: "CARD_TERMINAL",
  CARD_TERMINAL: "CARD_TERMINAL",
  BANK: "BANK_TRANSFER",
  BANK_TRANSFER: "BANK_TRANSFER",
  CHEQUE: "CHEQUE",
};

/** Leaves out cheques if there is no party, because a cheque always involves one. */
export function voucherMethodOptions({ partyless = false } = {}): readonly Option<VoucherMethod>[] {
  return partyless ? VOUCHER_METHOD_OPTIONS : [...VOUCHER_METHOD_OPTIONS, CHEQUE_METHOD_OPTION];
}

export function methodFromParam(param: string | string[] | undefined): VoucherMethod | null {
  const [text = ""] = [param].flat();
  return (Object.hasOwn(METHOD_PARAMS, text) && METHOD_PARAMS[text]) || null;
}

export function accountTypesForMethod(
  method: VoucherMethod,
  direction: VoucherDirection,
): readonly MoneyAccountType[] {
  return ACCOUNT_TYPES[method][direction];
}

/** Returns the amount to receive or pay to settle the balance, or 0. A positive `net` is owed to the shop. */
export function settleAmountFor(direction: VoucherDirection, net: MoneyValue | null | undefined): number {
  const owed = Math.trunc(parseMoney(net)) || 0;
  return Math.max(0, direction === "RECEIPT" ? owed : -owed);
}

/** Returns by how much the amount exceeds the debt that it settles; 0 if there is no such debt. */
export function excessOf(
  direction: VoucherDirection,
  net: MoneyValue | null | undefined,
  amount: number,
): number {
  const owed = direction === "RECEIPT" ? parseMoney(net) : -parseMoney(net);
  return owed > 0 ? Math.max(0, Math.trunc(amount - owed)) : 0;
}
