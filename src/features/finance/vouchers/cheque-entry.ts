import type { IsoDay } from "@/domain/dates/jalali";
import type { FormErrors } from "../documents/record-form";
import type { IssuedChequeInput, ReceivedChequeInput } from "../treasury/record/api";
import { normalizeChequeNumber, normalizeSayadId, sayadIdError } from "./cheque-texts";

/** A cheque that the shop receives, as typed. */
export interface ChequeForm {
  number: string;
  dueDate: IsoDay | null;
  bankName: string;
  sayadId: string;
  /** The cash box in which the cheque is kept. */
  holdingAccountId: string | null;
}

/** A cheque that the shop writes. */
export interface IssuedChequeForm {
  /** The chosen leaf of a cheque book; null if the cheque's `number` is typed instead. */
  leafId: string | null;
  number: string;
  dueDate: IsoDay | null;
  sayadId: string;
}

export type ChequeField = "chequeNumber" | "chequeDueDate" | "chequeBank" | "chequeSayad";

export const EMPTY_CHEQUE_FORM: Readonly<ChequeForm> = {
  number: "",
  dueDate: null,
  bankName: "",
  sayadId: "",
  holdingAccountId: null,
};
export const EMPTY_ISSUED_CHEQUE_FORM: Readonly<IssuedChequeForm> = {
  leafId: null,
  number: "",
  dueDate: null,
  sayadId: "",
};

/** Chosen instead of a leaf's id if the user types the cheque's number. */
export const MANUAL_NUMBER = "MANUAL";
/** The loading state of the unused leaves in a bank account's cheque books. */
export type LeavesState = "loading" | "error" | "ready";

const MAX_NUMBER_LENGTH = 40;
const MAX_BANK_LENGTH = 80;

export function receivedChequeErrors(cheque: ChequeForm): FormErrors<ChequeField> {
  return {
    chequeNumber: numberError(cheque.number, "شمارهٔ چک را وارد کنید."),
    chequeBank: cheque.bankName.trim().length > MAX_BANK_LENGTH ? "نام بانک طولانی است." : undefined,
    ...sharedErrors(cheque),
  };
}

export function issuedChequeErrors(cheque: IssuedChequeForm): FormErrors<ChequeField> {
  return {
    chequeNumber: cheque.leafId
      ? undefined
      : numberError(cheque.number, "برگ دسته‌چک را انتخاب یا شمارهٔ چک را وارد کنید."),
    ...sharedErrors(cheque),
  };
}

function numberError(text: string, whenMissing: string): string | undefined {
  const { length } = normalizeChequeNumber(text);
  if (length === 0) return whenMissing;
  return length > MAX_NUMBER_LENGTH ? "شمارهٔ چک حداکثر ۴۰ نویسه است." : undefined;
}

const sharedErrors = ({ dueDate, sayadId }: ChequeForm | IssuedChequeForm) => ({
  chequeDueDate: dueDate ? undefined : "سررسید چک را انتخاب کنید.",
  chequeSayad: sayadIdError(sayadId) ?? undefined,
});

export function receivedChequeInput(cheque: ChequeForm): ReceivedChequeInput {
  const bankName = cheque.bankName.trim();
  const { holdingAccountId } = cheque;
  return {
    number: normalizeChequeNumber(cheque.number),
    dueDate: cheque.dueDate ?? "",
    ...(bankName && { bankName }),
    ...sayadOf(cheque),
    ...(holdingAccountId && { holdingAccountId }),
  };
}

/** Omits the number if a leaf is chosen, because the service knows the number of each leaf. */
export function issuedChequeInput(cheque: IssuedChequeForm): IssuedChequeInput {
  const { leafId, number, dueDate } = cheque;
  return {
    ...(leafId ? { chequeLeafId: leafId } : { number: normalizeChequeNumber(number) }),
    dueDate: dueDate ?? "",
    ...sayadOf(cheque),
  };
}

function sayadOf(cheque: { sayadId: string }) {
  const sayadId = normalizeSayadId(cheque.sayadId);
  return sayadId ? { sayadId } : {};
}
