/*
 * Lists cheques, loads one and changes its status. The replies are checked by the shared cheque
 * readers, so a cheque has the same shape after a change as in the list.
 */
import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { financeQuery } from "../query";
import { readCheque, readChequePage } from "../readers";
import type { PageWindow } from "./money-accounts";

export type ChequeListFilters = Partial<Record<"view" | "q" | "partyId" | "dueFrom" | "dueTo", string>>;

export async function listCheques(filters: ChequeListFilters & PageWindow) {
  const result = await api.v0.treasury.cheques.get({ query: financeQuery(filters) });
  return readReply(result, "خطا در دریافت فهرست چک‌ها", readChequePage).payload;
}

export async function getCheque(id: string) {
  const result = await api.v0.treasury.cheques({ id }).get();
  return readReply(result, "خطا در دریافت چک", readCheque).payload.cheque;
}

export type ChequeTransition = {
  chequeId: string;
  toStatus: string;
  date?: string | null;
  accountId?: string | null;
  reason?: string | null;
  /**
   * Repeat a change whose reply was lost with the same key, or the service cannot recognize it as
   * the same attempt.
   */
  idempotencyKey: string;
};

export async function transitionCheque(transition: ChequeTransition) {
  const { chequeId, toStatus, date, accountId, reason, idempotencyKey } = transition;
  // Empty texts and null become undefined, so a cleared form field counts as not given.
  const result = await api.v0.treasury.cheques({ chequeId }).transition.post({
    toStatus,
    date: date || undefined,
    accountId: accountId || undefined,
    reason: reason || undefined,
    idempotencyKey,
  });
  const { payload, message } = readReply(result, "تغییر وضعیت چک انجام نشد", readCheque);
  // Only a literal true marks a repeat; a missing field means the change is new.
  return { cheque: payload.cheque, duplicate: payload.duplicate === true, message };
}
