import type { ChequeRecord, MoneyValue } from "@/domain/accounting/records";
import { treasuryV0, unwrapEnvelope } from "../envelope";
import type { FinancePage } from "../paging";
import { financeQuery } from "../query";
import type { PageWindow } from "./money-accounts";

export type ChequePage = FinancePage<ChequeRecord> & { totalAmount: MoneyValue };

export async function listCheques({
  view,
  q,
  limit,
  offset,
}: PageWindow & { view?: string; q?: string } = {}) {
  const query = financeQuery({ view, q: q?.trim(), limit, offset });
  const result = await treasuryV0.cheques.get({ query });
  return unwrapEnvelope<ChequePage>(result, "خطا در دریافت فهرست چک‌ها").payload;
}

export async function getCheque(id: string) {
  const result = await treasuryV0.cheques({ id }).get();
  return unwrapEnvelope<{ cheque: ChequeRecord }>(result, "خطا در دریافت چک").payload.cheque;
}

export type ChequeTransition = {
  chequeId: string;
  toStatus: string;
  date?: string | null;
  accountId?: string | null;
  reason?: string | null;
  idempotencyKey: string;
};

export async function transitionCheque(transition: ChequeTransition) {
  const { chequeId, toStatus, date, accountId, reason, idempotencyKey } = transition;
  const result = await treasuryV0.cheques({ chequeId }).transition.post({
    toStatus,
    date: date || undefined,
    accountId: accountId || undefined,
    reason: reason || undefined,
    idempotencyKey,
  });
  const { payload, message } = unwrapEnvelope<{ cheque: ChequeRecord; duplicate?: unknown }>(
    result,
    "تغییر وضعیت چک انجام نشد",
  );
  return { cheque: payload.cheque, duplicate: payload.duplicate === true, message };
}
