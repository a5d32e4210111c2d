import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { label, list, record, text } from "@/core/http/shape";
import type { MoneyAccount } from "@/domain/accounting/records";
import type { DayBounds } from "@/domain/dates/ranges";
import { financeQuery } from "../query";
import { readAccountLedger } from "../readers";

export type PageWindow = { limit?: number; offset?: number };

export async function listMoneyAccounts() {
  const result = await api.v0.treasury.accounts.get({ query: { withBalances: "true" } });
  return readReply(
    result,
    "خطا در دریافت حساب‌های نقد و بانک",
    record<{ accounts: MoneyAccount[] }>({ accounts: list(record<MoneyAccount>({ name: label })) }),
  ).payload;
}

export async function getMoneyAccount(id: string) {
  const result = await api.v0.treasury.accounts({ id }).get();
  return readReply(result, "خطا در دریافت حساب", record<MoneyAccount>({ id: text, name: text })).payload;
}

export async function getAccountLedger(id: string, days: DayBounds, window: PageWindow) {
  const query = financeQuery({ from: days.from, to: days.to, ...window });
  const result = await api.v0.treasury.accounts({ id }).ledger.get({ query });
  return readReply(result, "خطا در دریافت گردش حساب", readAccountLedger).payload;
}
