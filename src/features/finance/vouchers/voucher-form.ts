/*
 * Checks a voucher and turns it into the request to send. Errors from the counterparty, the amount
 * and the method are merged by field and passed to `buildResult` together with a function that
 * builds the input. The checks and the builders branch on the same fields, `partyless`, `method`,
 * `direction` and the cheque mode, so a new case must be added to both sides.
 */
import type { VoucherDirection } from "@/domain/accounting/document-records";
import {
  amountError,
  buildResult,
  type FormBuildResult,
  type FormErrors,
  noteAndDay,
} from "../documents/record-form";
import type { VoucherLineInput, VoucherRequestInput } from "../treasury/record/api";
import {
  type ChequeField,
  type ChequeForm,
  EMPTY_CHEQUE_FORM,
  EMPTY_ISSUED_CHEQUE_FORM,
  type IssuedChequeForm,
  issuedChequeErrors,
  issuedChequeInput,
  receivedChequeErrors,
  receivedChequeInput,
} from "./cheque-entry";
import type { CounterRole, PaymentChequeMode, VoucherMethod } from "./voucher-options";

/** A received cheque with which the shop pays. */
export interface EndorsedCheque {
  id: string;
  amount: number;
}

/**
 * Both `endorsed` and `issued` can be filled at once. `mode` decides which one is checked and
 * sent, so data left over from the other mode is ignored.
 */
export interface PaymentChequeChoice {
  mode: PaymentChequeMode;
  endorsed: EndorsedCheque | null;
  issued: IssuedChequeForm;
}

export type VoucherCounter = { kind: "ROLE"; role: CounterRole } | { kind: "ACCOUNT"; accountId: string };

export interface VoucherForm {
  direction: VoucherDirection;
  /** The money is booked against `counter`, not against a party. */
  partyless: boolean;
  /**
   * Ignored when `partyless` is true, just as `counter` is ignored when it is false. Both may be
   * set after the user switches.
   */
  partyId: string | null;
  counter: VoucherCounter | null;
  amount: number;
  method: VoucherMethod;
  financialAccountId: string | null;
  cheque?: ChequeForm;
  paymentCheque?: PaymentChequeChoice;
  note?: string;
  daysAgo: number;
}

export type VoucherField = "party" | "counter" | "amount" | "account" | "endorsedCheque" | ChequeField;
export type VoucherErrors = FormErrors<VoucherField>;
export type VoucherRecordInput = VoucherRequestInput;

/** Whether the line is a cheque that the shop receives. */
export const isChequeLine = (line: VoucherLineInput) => line.cheque !== undefined;

/** Returns the receipt or payment to send, or an error for each invalid field. */
export function buildVoucherInput(
  form: VoucherForm,
  now: Date = new Date(),
): FormBuildResult<VoucherRecordInput, VoucherField> {
  // `amount` is undefined when the amount is valid, which is what `hasAmount` is derived from
  // below.
  const errors = { ...counterpartyErrors(form), amount: amountError(form.amount) };
  // Method errors are spread last, so a mismatch with an endorsed cheque can fill the `amount`
  // key. It never hides an earlier amount error, because the comparison is skipped in that case.
  // The input is passed as a function, so no line is built before `buildResult` asks for it.
  return buildResult({ ...errors, ...methodErrors(form, !errors.amount) }, () => ({
    direction: form.direction,
    ...counterpartyOf(form),
    lines: [lineOf(form)],
    // Settles the party's open invoices.
    autoAllocate: !form.partyless,
    ...noteAndDay(form.note, form.daysAgo, now),
  }));
}

const MISSING = {
  RECEIPT: {
    counter: "مشخص کنید این پول بابت چیست.",
    party: "مشخص کنید پول را از چه کسی گرفته‌اید.",
    account: "پول به کدام حساب رسید؟",
  },
  PAYMENT: {
    counter: "مشخص کنید این پرداخت بابت چیست.",
    party: "مشخص کنید پول را به چه کسی داده‌اید.",
    account: "پول از کدام حساب رفت؟",
  },
};

function counterpartyErrors({ direction, partyless, partyId, counter }: VoucherForm): VoucherErrors {
  if (partyless) return counter ? {} : { counter: MISSING[direction].counter };
  return partyId ? {} : { party: MISSING[direction].party };
}

/**
 * Which fields are required depends on the method. Cash, card and transfer need only an account, a
 * received cheque needs its own details, an endorsed one needs a matching amount, and the shop's
 * own cheque needs a bank account and its details.
 */
function methodErrors(form: VoucherForm, hasAmount: boolean): VoucherErrors {
  const { direction, financialAccountId, paymentCheque } = form;
  if (form.method !== "CHEQUE") return financialAccountId ? {} : { account: MISSING[direction].account };
  // Must precede the direction checks, which assume a party. The message goes under `account`, as
  // the method has no error field of its own.
  if (form.partyless) {
    return { account: "چک فقط در دریافت از یک شخص یا پرداخت به یک شخص ثبت می‌شود." };
  }
  // No account is required here, and `lineOf` sends none outside the cheque itself.
  if (direction === "RECEIPT") return receivedChequeErrors(form.cheque ?? EMPTY_CHEQUE_FORM);
  if (paymentCheque?.mode === "ENDORSE") return endorsementErrors(paymentCheque, form.amount, hasAmount);
  return {
    account: financialAccountId ? undefined : "چک از کدام حساب بانکی است؟",
    ...issuedChequeErrors(paymentCheque?.issued ?? EMPTY_ISSUED_CHEQUE_FORM),
  };
}

/** A cheque can only be passed on as a whole, so the payment must have the same amount. */
function endorsementErrors(
  { endorsed }: PaymentChequeChoice,
  amount: number,
  hasAmount: boolean,
): VoucherErrors {
  if (!endorsed) return { endorsedCheque: "چکی را که خرج می‌کنید انتخاب کنید." };
  // For a cheque of 500, an amount of 450 is refused and 500 passes. An invalid amount already has
  // its own error, so it gets no second one here.
  if (!hasAmount || endorsed.amount === amount) return {};
  return { amount: "مبلغ خرج چک باید برابر مبلغ همان چک باشد." };
}

function counterpartyOf({ partyless, partyId, counter }: VoucherForm) {
  if (!partyless) return { partyId: partyId ?? undefined };
  // A null counter would end up as an undefined `counterAccountId`. `counterpartyErrors` reports
  // that case first.
  return counter?.kind === "ROLE" ? { counterRole: counter.role } : { counterAccountId: counter?.accountId };
}

/**
 * Copies only the fields that belong to the chosen method, so cheque details entered before a
 * switch to cash are not sent.
 */
function lineOf(form: VoucherForm): VoucherLineInput {
  const { direction, method, amount, paymentCheque } = form;
  const financialAccountId = form.financialAccountId ?? undefined;
  if (method !== "CHEQUE") return { method, financialAccountId, amount };
  if (direction === "RECEIPT") {
    // This is the one branch that sets `cheque`, which is what `isChequeLine` relies on.
    return { method, amount, cheque: receivedChequeInput(form.cheque ?? EMPTY_CHEQUE_FORM) };
  }
  if (paymentCheque?.mode === "ENDORSE") {
    // The cheque is named by its id and no account is given, unlike the shop's own cheque below,
    // which is drawn on a bank account.
    return { method, amount, endorsedChequeId: paymentCheque.endorsed?.id };
  }
  const issuedCheque = issuedChequeInput(paymentCheque?.issued ?? EMPTY_ISSUED_CHEQUE_FORM);
  return { method, amount, financialAccountId, issuedCheque };
}
