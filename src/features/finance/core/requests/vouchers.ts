import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { record } from "@/core/http/shape";
import type { TreasuryVoucher, VoucherDirection } from "@/domain/accounting/document-records";
import { readPage } from "../paging";
import { financeQuery } from "../query";
import { toRecordResult } from "../record-result";
import type { PageWindow } from "./money-accounts";

export type VoucherFilters = PageWindow & {
  direction?: VoucherDirection;
  partyId?: string;
  financialAccountId?: string;
  status?: string;
  q?: string;
};

export async function listVouchers(filters: VoucherFilters = {}) {
  const { direction, partyId, financialAccountId, status, q, limit, offset } = filters;
  const query = financeQuery({
    direction,
    partyId,
    financialAccountId,
    status,
    q: q?.trim(),
    limit,
    offset,
  });
  const result = await api.v0.treasury.vouchers.get({ query });
  return readReply(result, "خطا در دریافت دریافت‌ها و پرداخت‌ها", readPage<TreasuryVoucher>()).payload;
}

export type VoucherInput = {
  direction: VoucherDirection;
  partyId: string;
  lines: { method: string; financialAccountId: string; amount: number; reference?: string; note?: string }[];
  autoAllocate?: boolean | null;
  description?: string;
  effectiveDate?: string;
};

export async function recordVoucher(input: VoucherInput, idempotencyKey: string) {
  const { direction, partyId, lines, autoAllocate, description, effectiveDate } = input;
  const result = await api.v0.treasury.vouchers.record.post({
    direction,
    partyId,
    lines: lines.map(({ method, financialAccountId, amount, reference, note }) => ({
      method,
      financialAccountId,
      amount,
      reference: reference || undefined,
      note: note || undefined,
    })),
    autoAllocate: autoAllocate ?? true,
    description: description || undefined,
    effectiveDate: effectiveDate || undefined,
    idempotencyKey,
  });
  const fallback = direction === "RECEIPT" ? "ثبت دریافت انجام نشد" : "ثبت پرداخت انجام نشد";
  const { payload, message } = readReply(result, fallback, record<Record<string, unknown>>());
  return toRecordResult<TreasuryVoucher>(payload, message, "voucher");
}
