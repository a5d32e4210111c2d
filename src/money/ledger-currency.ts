import { create } from "zustand";
import { persist } from "zustand/middleware";
import { useBusinessId } from "@/core/session/business-store";
import { persistStorage, useRestored } from "@/core/storage";
import type { MoneyAccount } from "@/domain/accounting/records";

/** The last known currency of each business's accounting, by business id. It may differ from the business currency. */
export const useLedgerCurrencies = create(
  persist((): Record<string, string> => ({}), { name: "ledger-currencies", storage: persistStorage() }),
);

/** Null until the stored currencies have been read; undefined if none is stored for the business. */
export function useLedgerCurrency(): string | null | undefined {
  const businessId = useBusinessId();
  const isRestored = useRestored(useLedgerCurrencies);
  const known = useLedgerCurrencies((kept) => (businessId ? kept[businessId] : undefined));
  return known ?? (isRestored ? undefined : null);
}

export function keepLedgerCurrency(businessId: string | null, accounts: readonly MoneyAccount[]) {
  const code = accounts.find(({ currencyCode }) => currencyCode)?.currencyCode;
  if (businessId && code) useLedgerCurrencies.setState({ [businessId]: code });
}

export function forgetLedgerCurrency(businessId: string) {
  useLedgerCurrencies.setState(({ [businessId]: _, ...others }) => others, true);
}
