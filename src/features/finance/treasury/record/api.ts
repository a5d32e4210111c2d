import { useQueryClient } from "@tanstack/react-query";
import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { record } from "@/core/http/shape";
import { type FinanceRecordResult, toRecordResult } from "../../core/record-result";
import { keepUnanswered, useRecording } from "../../core/use-recording";
import { treasuryKeys } from "../keys";

export interface TransferInput {
  fromAccountId: string;
  toAccountId: string;
  amount: number;
  feeAmount?: number;
  /** Today when left out. */
  effectiveDate?: string;
  description?: string;
  /** Only for the drawer of a till: the shift to which the cash belongs, null between two shifts. */
  shiftId?: string | null;
}

export interface ReceivedChequeInput {
  number: string;
  dueDate: string;
  bankName?: string;
  sayadId?: string;
  holdingAccountId?: string;
}

/** A leaf of a cheque book, or the number as typed. */
export interface IssuedChequeInput {
  chequeLeafId?: string;
  number?: string;
  dueDate: string;
  sayadId?: string;
}

/** Money in an account, unless it carries one of the three cheques. */
export interface VoucherLineInput {
  method: string;
  amount: number;
  financialAccountId?: string;
  reference?: string;
  note?: string;
  cheque?: ReceivedChequeInput;
  /** A cheque that the shop had received and now pays with. */
  endorsedChequeId?: string;
  issuedCheque?: IssuedChequeInput;
}

export interface VoucherRequestInput {
  direction: "RECEIPT" | "PAYMENT";
  partyId?: string;
  /** In place of a party, such as the owner's capital. */
  counterRole?: string;
  counterAccountId?: string;
  lines: VoucherLineInput[];
  autoAllocate?: boolean;
  description?: string;
  effectiveDate?: string;
}

export async function recordTransfer(
  input: TransferInput,
  idempotencyKey: string,
): Promise<FinanceRecordResult> {
  const result = await api.v0.treasury.transfers.post({
    fromAccountId: input.fromAccountId,
    toAccountId: input.toAccountId,
    amount: input.amount,
    feeAmount: input.feeAmount || undefined,
    effectiveDate: input.effectiveDate || undefined,
    description: input.description || undefined,
    // Null says "between two shifts", which is not the same as saying nothing.
    shiftId: input.shiftId,
    idempotencyKey,
  });
  const { payload, message } = readReply(result, "ثبت انتقال انجام نشد", record<Record<string, unknown>>());
  return toRecordResult(payload, message, "transfer");
}

export async function recordVoucherRequest(
  input: VoucherRequestInput,
  idempotencyKey: string,
): Promise<FinanceRecordResult> {
  const result = await api.v0.treasury.vouchers.record.post({
    direction: input.direction,
    partyId: input.partyId || undefined,
    counterRole: input.counterRole || undefined,
    counterAccountId: input.counterAccountId || undefined,
    lines: input.lines.map(lineBody),
    autoAllocate: input.autoAllocate ?? true,
    description: input.description || undefined,
    effectiveDate: input.effectiveDate || undefined,
    idempotencyKey,
  });
  const fallback = input.direction === "RECEIPT" ? "ثبت دریافت انجام نشد" : "ثبت پرداخت انجام نشد";
  const { payload, message } = readReply(result, fallback, record<Record<string, unknown>>());
  return toRecordResult(payload, message, "voucher");
}

function lineBody({ method, amount, financialAccountId, ...line }: VoucherLineInput) {
  if (line.cheque) return { method, amount, cheque: line.cheque };
  if (line.endorsedChequeId) return { method, amount, endorsedChequeId: line.endorsedChequeId };
  if (line.issuedCheque) return { method, amount, financialAccountId, issuedCheque: line.issuedCheque };
  return {
    method,
    financialAccountId,
    amount,
    reference: line.reference || undefined,
    note: line.note || undefined,
  };
}

/**
 * Both forms call `renewAttempt` whenever the user changes something. What changes by itself, such as the shift or the
 * next cheque of a book, makes no other document.
 */
const keyOf = () => "this form";

const unansweredTransfers = keepUnanswered<TransferInput>();
const unansweredVouchers = keepUnanswered<VoucherRequestInput>();

export function useRecordTransfer() {
  const client = useQueryClient();
  // A shift may have closed meanwhile.
  const onError = () => void client.invalidateQueries({ queryKey: treasuryKeys.allTillShifts() });
  return useRecording(recordTransfer, { kept: unansweredTransfers, keyOf, onError });
}

export const useRecordVoucherRequest = () =>
  useRecording(recordVoucherRequest, { kept: unansweredVouchers, keyOf });
