import type { ApiResult } from "@/core/http/api";
import type {
  ExpenseDocument,
  PurchaseInvoice,
  TreasuryTransfer,
  TreasuryVoucher,
} from "@/domain/accounting/document-records";
import type { ApprovalRequest } from "@/domain/accounting/records";
import { financeV0, treasuryV0, unwrapEnvelope } from "../core/envelope";
import type { FinancePage } from "../core/paging";
import { financeQuery } from "../core/query";
import { isPendingApproval } from "../core/record-result";
import type { PageWindow } from "../core/requests/money-accounts";

/** The filters of a list by the service's names, without the empty ones. */
export type DocumentFilters = Partial<Record<DocumentFilter, string>>;
type DocumentFilter =
  "direction" | "status" | "view" | "financialAccountId" | "accountId" | "partyId" | "q" | "from" | "to";
type ListFilters = DocumentFilters & PageWindow;

/** A draft that was posted, or that waits for a manager. */
export type PostResult<Document> =
  | { status: "posted"; message: string; document: Document }
  | { status: "pending_approval"; message: string; approval: ApprovalRequest };

/** A view takes the place of the status. */
const statusOf = ({ view, status }: ListFilters) => (view ? undefined : status);

export async function listVoucherDocuments(filters: ListFilters) {
  const { direction, view, financialAccountId, partyId, from, to, q, limit, offset } = filters;
  const query = financeQuery({
    direction,
    status: statusOf(filters),
    view,
    financialAccountId,
    partyId,
    from,
    to,
    q: q?.trim(),
    limit,
    offset,
  });
  const result = await treasuryV0.vouchers.get({ query });
  return unwrapEnvelope<FinancePage<TreasuryVoucher>>(result, "خطا در دریافت دریافت‌ها و پرداخت‌ها").payload;
}

export async function getVoucher(id: string) {
  const result = await treasuryV0.vouchers({ id }).get();
  return unwrapEnvelope<{ voucher: TreasuryVoucher }>(result, "خطا در دریافت سند").payload.voucher;
}

/** The money settles the party's open invoices. */
export async function postVoucher(id: string) {
  const result = await treasuryV0.vouchers({ id }).post.post({ autoAllocate: true });
  return toPostResult<TreasuryVoucher>(result, "voucher");
}

export async function reverseVoucher(id: string, reason: string) {
  const result = await treasuryV0.vouchers({ id }).reverse.post({ reason: reason.trim() });
  const { payload, message } = unwrapEnvelope<{ voucher: TreasuryVoucher }>(result, "برگشت سند انجام نشد");
  return { voucher: payload.voucher, message };
}

/** Texts the party a receipt. */
export async function sendVoucherSms(id: string) {
  const result = await treasuryV0.vouchers({ id })["send-sms"].post();
  const { payload, message } = unwrapEnvelope<{ message?: string }>(result, "ارسال پیامک رسید انجام نشد");
  return { ...payload, message: message || payload.message || "" };
}

export async function listExpenseDocuments(filters: ListFilters) {
  const { view, partyId, from, to, q, limit, offset } = filters;
  const query = financeQuery({
    status: statusOf(filters),
    view,
    partyId,
    from,
    to,
    q: q?.trim(),
    limit,
    offset,
  });
  const result = await financeV0.expenses.get({ query });
  return unwrapEnvelope<FinancePage<ExpenseDocument>>(result, "خطا در دریافت هزینه‌ها").payload;
}

export async function getExpense(id: string) {
  const result = await financeV0.expenses({ id }).get();
  return unwrapEnvelope<{ document: ExpenseDocument }>(result, "خطا در دریافت سند هزینه").payload.document;
}

export async function postExpense(id: string) {
  const result = await financeV0.expenses({ id }).post.post();
  return toPostResult<ExpenseDocument>(result, "document");
}

export async function reverseExpense(id: string, reason: string) {
  const result = await financeV0.expenses({ id }).reverse.post({ reason: reason.trim() });
  const { payload, message } = unwrapEnvelope<{ document: ExpenseDocument }>(result, "برگشت سند انجام نشد");
  return { document: payload.document, message };
}

export type ExpensePayment = {
  method: "CASH" | "BANK_TRANSFER";
  financialAccountId: string;
  amount: number;
  /** Today when left out. */
  effectiveDate?: string;
};

/** A large payment may be held for a manager: ask `isPendingApproval` of the result before calling it paid. */
export async function payExpense(id: string, payment: ExpensePayment, idempotencyKey: string) {
  const { method, financialAccountId, amount, effectiveDate } = payment;
  const result = await financeV0.expenses({ id }).pay.post({
    lines: [{ method, financialAccountId, amount }],
    ...(effectiveDate && { effectiveDate }),
    idempotencyKey,
  });
  const { payload, message } = unwrapEnvelope<Record<string, unknown>>(result, "پرداخت هزینه انجام نشد");
  return { ...payload, message };
}

export async function getPurchase(id: string) {
  const result = await financeV0.purchases({ id }).get();
  return unwrapEnvelope<{ invoice: PurchaseInvoice }>(result, "خطا در دریافت فاکتور خرید").payload.invoice;
}

export async function listTransfers(filters: ListFilters) {
  const { status, accountId, from, to, limit, offset } = filters;
  const query = financeQuery({ status, accountId, from, to, limit, offset });
  const result = await treasuryV0.transfers.get({ query });
  return unwrapEnvelope<FinancePage<TreasuryTransfer>>(result, "خطا در دریافت انتقال‌ها").payload;
}

export async function getTransfer(id: string) {
  const result = await treasuryV0.transfers({ id }).get();
  return unwrapEnvelope<{ transfer: TreasuryTransfer }>(result, "خطا در دریافت انتقال").payload.transfer;
}

export async function reverseTransfer(id: string, reason: string) {
  const result = await treasuryV0.transfers({ id }).reverse.post({ reason: reason.trim() });
  const { payload, message } = unwrapEnvelope<{ transfer: TreasuryTransfer }>(
    result,
    "برگشت انتقال انجام نشد",
  );
  return { transfer: payload.transfer, message };
}

function toPostResult<Document>(result: ApiResult<unknown>, documentField: string): PostResult<Document> {
  const { payload, message } = unwrapEnvelope<Record<string, unknown>>(result, "قطعی کردن سند انجام نشد");
  return isPendingApproval(payload)
    ? { status: "pending_approval", message, approval: payload.approvalRequest as ApprovalRequest }
    : { status: "posted", message, document: payload[documentField] as Document };
}
