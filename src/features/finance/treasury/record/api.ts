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
  /** Today if omitted. */
  effectiveDate?: string;
  description?: string;
  /**
   * The shift that the cash belongs to, or null for "between two shifts". Omitted if neither account is a till's cash
   * drawer.
   */
  shiftId?: string | null;
}

export interface ReceivedChequeInput {
  number: string;
  dueDate: string;
  bankName?: string;
  sayadId?: string;
  holdingAccountId?: string;
}

/** A cheque that the shop writes, with either a leaf of a cheque book or a typed number. */
export interface IssuedChequeInput {
  chequeLeafId?: string;
  number?: string;
  dueDate: string;
  sayadId?: string;
}

/** Money paid into or out of an account, or one of three kinds of cheque: received, passed on or issued by the shop. */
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
  /** Without a party, either this role (such as "OWNER_CAPITAL") or `counterAccountId` says what the money is for. */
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
    // Without `|| undefined`: null must be sent, since it means "between two shifts".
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
 * A constant, so that only `renewAttempt` turns the next request from a retry into a new document. The transfer and
 * voucher forms call `renewAttempt` whenever the user changes something. A value that changes by itself, such as the
 * date of "yesterday" after midnight, does not make a new document.
 */
const keyOf = () => "this form";

const unansweredTransfers = keepUnanswered<TransferInput>();
const unansweredVouchers = keepUnanswered<VoucherRequestInput>();

export function useRecordTransfer() {
  const client = useQueryClient();
  // The transfer may have failed because its shift has been closed meanwhile, so the open shifts are refetched.
  const onError = () => void client.invalidateQueries({ queryKey: treasuryKeys.allTillShifts() });
  return useRecording(recordTransfer, { kept: unansweredTransfers, keyOf, onError });
}

export const useRecordVoucherRequest = () =>
  useRecording(recordVoucherRequest, { kept: unansweredVouchers, keyOf });
