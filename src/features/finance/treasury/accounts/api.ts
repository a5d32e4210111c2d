/*
 * Loads the shop's money accounts and splits them into cash and bank accounts, whose balances are
 * summed, and clearing accounts. Each successful load also passes the accounts on to
 * `keepLedgerCurrency`, so the currency is learned as a side effect of the request. A second hook
 * reads one account by its id.
 */
import { useQuery } from "@tanstack/react-query";
import { useMemo } from "react";
import { useBusinessStore } from "@/core/session/business-store";
import type { MoneyAccount, MoneyAccountType } from "@/domain/accounting/records";
import { sumOf } from "@/domain/money/reckon";
import { keepLedgerCurrency } from "@/money/ledger-currency";
import { financeKeys } from "../../core/keys";
import { useLastingError, useRecord } from "../../core/reads";
import { getMoneyAccount, listMoneyAccounts } from "../../core/requests/money-accounts";

/**
 * The types of accounts whose money the shop already has. All others are clearing accounts: their money has not reached
 * the bank yet, and is not part of `cashAndBankTotal`.
 */
export const CASH_AND_BANK_TYPES: readonly MoneyAccountType[] = ["BANK", "CASHBOX", "PETTY_CASH"];

const isCashOrBank = ({ type }: MoneyAccount) => CASH_AND_BANK_TYPES.includes(type);
/**
 * One shared array, so that `accounts` keeps its identity while there is no data and the groups
 * are not computed again on each render.
 */
const NO_ACCOUNTS: MoneyAccount[] = [];

export function useMoneyAccounts({ enabled = true }: { enabled?: boolean } = {}) {
  const query = useQuery({
    queryKey: financeKeys.accounts(),
    queryFn: async () => {
      // Read before the request: if the user switches business while it is pending, the answer
      // still belongs to this one.
      const businessId = useBusinessStore.getState().currentBusinessId;
      const answer = await listMoneyAccounts();
      keepLedgerCurrency(businessId, answer.accounts);
      return answer;
    },
    enabled,
    staleTime: 30_000,
  });
  const accounts = query.data?.accounts ?? NO_ACCOUNTS;
  const groups = useMemo(() => {
    const cashAndBank = accounts.filter(isCashOrBank);
    return {
      cashAndBank,
      clearing: accounts.filter((account) => !isCashOrBank(account)),
      cashAndBankTotal: sumOf(cashAndBank.map(({ balance }) => balance ?? 0)),
    };
  }, [accounts]);
  const error = useLastingError(financeKeys.accounts(), query);
  return { ...query, error, accounts, ...groups };
}

export const useMoneyAccount = (id: string | null | undefined) =>
  useRecord(id, financeKeys.account, getMoneyAccount);
