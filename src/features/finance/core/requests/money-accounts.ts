/*
 * Reads the cash and bank accounts, either as a list with balances or one by id.
 */
import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { label, list, record, text } from "@/core/http/shape";
import type { MoneyAccount } from "@/domain/accounting/records";

export type PageWindow = { limit?: number; offset?: number };

/**
 * The list reads names with `label`, whereas `getMoneyAccount` reads them with `text`, so the two
 * may treat a name differently. The flag `withBalances` travels as the text "true".
 */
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
