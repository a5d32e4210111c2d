import { create } from "zustand";
import { persist } from "zustand/middleware";
import { persistStorage } from "@/core/storage";
import type { MoneyAccount } from "@/domain/accounting/records";

/** In which currency each business keeps its books, as the phone last heard: they need not be those of its prices. */
export const useLedgerCurrencies = create(
  persist((): Record<string, string> => ({}), { name: "ledger-currencies", storage: persistStorage() }),
);

export function keepLedgerCurrency(businessId: string | null, accounts: readonly MoneyAccount[]) {
  const code = accounts.find(({ currencyCode }) => currencyCode)?.currencyCode;
  if (businessId && code) useLedgerCurrencies.setState({ [businessId]: code });
}

export function forgetLedgerCurrency(businessId: string) {
  useLedgerCurrencies.setState(({ [businessId]: _, ...others }) => others, true);
}
