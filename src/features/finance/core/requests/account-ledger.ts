/*
 * Loads one page of an account's ledger for a range of days, passing the query through
 * `financeQuery` and the reply through `readAccountLedger`.
 */
import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import type { DayBounds } from "@/domain/dates/ranges";
import { financeQuery } from "../query";
import { readAccountLedger } from "../readers";
import type { PageWindow } from "./money-accounts";

export async function getAccountLedger(id: string, days: DayBounds, window: PageWindow) {
  // Bounds that are missing are left out of the query, while an offset of 0 is sent as "0".
  const query = financeQuery({ from: days.from, to: days.to, ...window });
  const result = await api.v0.treasury.accounts({ id }).ledger.get({ query });
  return readReply(result, "خطا در دریافت گردش حساب", readAccountLedger).payload;
}
