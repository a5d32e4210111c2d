/*
 * Reads, posts, reverses and pays finance documents over the `v0` API. Replies go through
 * `readReply`, along with a Persian message for the operation and a reader for the payload. The
 * getters then unwrap the document, while reversals return just the message. Posting a voucher or
 * an expense ends in `toPostResult`, because either may be held for approval instead of taking
 * effect.
 */
import { type ApiResult, api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { record } from "@/core/http/shape";
import type { ExpenseDocument, TreasuryVoucher } from "@/domain/accounting/document-records";
import type { ApprovalRequest } from "@/domain/accounting/records";
import { readPage } from "../core/paging";
import { type DocumentFilters, documentsQuery } from "../core/query";
import { readExpense, readOneTransfer, readPurchase, readTransfer, readVoucher } from "../core/readers";
import { isPendingApproval, toRecordResult } from "../core/record-result";

/** The result of posting a draft: it is posted, or held until a manager approves it. */
export type PostResult<Document> =
  | { status: "posted"; message: string; document: Document }
  | { status: "pending_approval"; message: string; approval: ApprovalRequest };

export async function getVoucher(id: string) {
  const result = await api.v0.treasury.vouchers({ id }).get();
  return readReply(result, "خطا در دریافت سند", readVoucher).payload.voucher;
}

/** Posts the draft. `autoAllocate` applies the money to the party's unpaid documents, such as invoices. */
export async function postVoucher(id: string) {
  // The first `post` is a segment of the path and the second is the HTTP method.
  const result = await api.v0.treasury.vouchers({ id }).post.post({ autoAllocate: true });
  return toPostResult<TreasuryVoucher>(result, "voucher");
}

export async function reverseVoucher(id: string, reason: string) {
  // Spaces around the typed reason are not sent, so a blank reason goes out as an empty string.
  const result = await api.v0.treasury.vouchers({ id }).reverse.post({ reason: reason.trim() });
  const { message } = readReply(result, "برگشت سند انجام نشد", record());
  return { message };
}

/** Sends the party a receipt by SMS. */
export async function sendVoucherSms(id: string) {
  const result = await api.v0.treasury.vouchers({ id })["send-sms"].post();
  const { payload, message } = readReply(
    result,
    "ارسال پیامک رسید انجام نشد",
    record<{ message?: string }>(),
  );
  // The reply's own message comes first, then the one in the payload. `||` also skips an empty
  // text, which `??` would keep.
  return { ...payload, message: message || payload.message || "" };
}

export async function getExpense(id: string) {
  const result = await api.v0.expenses({ id }).get();
  // The payload key differs by document: `document` for an expense, `invoice` for a purchase, and
  // `voucher` or `transfer` for the others.
  return readReply(result, "خطا در دریافت سند هزینه", readExpense).payload.document;
}

export async function postExpense(id: string) {
  const result = await api.v0.expenses({ id }).post.post();
  return toPostResult<ExpenseDocument>(result, "document");
}

export async function reverseExpense(id: string, reason: string) {
  const result = await api.v0.expenses({ id }).reverse.post({ reason: reason.trim() });
  const { message } = readReply(result, "برگشت سند انجام نشد", record());
  return { message };
}

export type ExpensePayment = {
  method: "CASH" | "BANK_TRANSFER";
  financialAccountId: string;
  amount: number;
  /** Today when left out. */
  effectiveDate?: string;
};

/**
 * The caller supplies `idempotencyKey` and has to reuse it when it retries the same payment,
 * because a new key makes the retry look like a second payment.
 */
export async function payExpense(id: string, payment: ExpensePayment, idempotencyKey: string) {
  const { method, financialAccountId, amount, effectiveDate } = payment;
  // The whole amount goes out as a single line. An `effectiveDate` that is undefined or empty is
  // left out of the body.
  const result = await api.v0.expenses({ id }).pay.post({
    lines: [{ method, financialAccountId, amount }],
    ...(effectiveDate && { effectiveDate }),
    idempotencyKey,
  });
  const { payload, message } = readReply(result, "پرداخت هزینه انجام نشد", record<Record<string, unknown>>());
  return toRecordResult<TreasuryVoucher>(payload, message, "voucher");
}

export async function getPurchase(id: string) {
  const result = await api.v0.purchases({ id }).get();
  return readReply(result, "خطا در دریافت فاکتور خرید", readPurchase).payload.invoice;
}

export async function listTransfers(filters: DocumentFilters) {
  const result = await api.v0.treasury.transfers.get({ query: documentsQuery(filters) });
  return readReply(result, "خطا در دریافت انتقال‌ها", readPage(readOneTransfer)).payload;
}

export async function getTransfer(id: string) {
  const result = await api.v0.treasury.transfers({ id }).get();
  return readReply(result, "خطا در دریافت انتقال", readTransfer).payload.transfer;
}

export async function reverseTransfer(id: string, reason: string) {
  const result = await api.v0.treasury.transfers({ id }).reverse.post({ reason: reason.trim() });
  const { message } = readReply(result, "برگشت انتقال انجام نشد", record());
  return { message };
}

/**
 * Decides by the payload whether the document was posted or awaits approval. `documentField` is
 * the payload key that holds the posted document. The casts are not checked at run time, so the
 * key must match the type argument: "voucher" for `TreasuryVoucher`, "document" for
 * `ExpenseDocument`.
 */
function toPostResult<Document>(result: ApiResult<unknown>, documentField: string): PostResult<Document> {
  const { payload, message } = readReply(
    result,
    "قطعی کردن سند انجام نشد",
    record<Record<string, unknown>>(),
  );
  return isPendingApproval(payload)
    ? { status: "pending_approval", message, approval: payload.approvalRequest as ApprovalRequest }
    : { status: "posted", message, document: payload[documentField] as Document };
}
