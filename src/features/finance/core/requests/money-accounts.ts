import type { AccountLedgerPage } from "@/domain/accounting/ledger-records";
import type { MoneyAccount } from "@/domain/accounting/records";
import { treasuryV0, unwrapEnvelope } from "../envelope";
import { financeQuery } from "../query";

export type PageWindow = { limit?: number; offset?: number };

export async function listMoneyAccounts() {
  const result = await treasuryV0.accounts.get({ query: { withBalances: "true" } });
  return unwrapEnvelope<{ accounts: MoneyAccount[] }>(result, "خطا در دریافت حساب‌های نقد و بانک").payload;
}

export async function getMoneyAccount(id: string) {
  const result = await treasuryV0.accounts({ id }).get();
  return unwrapEnvelope<MoneyAccount>(result, "خطا در دریافت حساب").payload;
}

export async function getAccountLedger(id: string, { limit, offset }: PageWindow = {}) {
  const result = await treasuryV0.accounts({ id }).ledger.get({ query: financeQuery({ limit, offset }) });
  return unwrapEnvelope<AccountLedgerPage>(result, "خطا در دریافت گردش حساب").payload;
}
