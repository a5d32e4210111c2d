import { keepPreviousData, useMutation } from "@tanstack/react-query";
import { useRouteAccess } from "@/core/access/permission-checks";
import { searchTextOf } from "@/domain/orders/order-number";
import { financeKeys } from "./core/keys";
import { FINANCE_PAGE_SIZE } from "./core/paging";
import { usePages, useRecord } from "./core/reads";
import {
  getParty,
  getPartyBalance,
  listOpenContracts,
  listPartyBalances,
  type PartyView,
  searchParties,
  sendPartyBalanceSms,
} from "./core/requests/parties";
import { useInvalidateFinance } from "./core/use-invalidate-finance";

/** The parties that owe the shop, or that the shop owes. The last results stay visible while a new search loads. */
export function usePartyBalances(view: PartyView, text = "", pageSize = FINANCE_PAGE_SIZE) {
  const q = searchTextOf(text);
  return usePages(
    "parties",
    financeKeys.partyList(view, q, pageSize),
    (window) => listPartyBalances({ view, q, ...window }),
    { pageSize, placeholderData: keepPreviousData },
  );
}

export function usePartySearch(text: string) {
  const q = searchTextOf(text);
  return usePages(
    "parties",
    [...financeKeys.parties(), "search", q],
    (window) => searchParties({ q, ...window }),
    {
      placeholderData: keepPreviousData,
    },
  );
}

type PartyId = string | null | undefined;
export const useParty = (id: PartyId) => useRecord(id, financeKeys.party, getParty);
export const usePartyBalance = (id: PartyId) => useRecord(id, financeKeys.partyBalance, getPartyBalance);

/** A party's open installment contracts. Sends no request if the user may not open them. */
export function useOpenContracts(id: PartyId) {
  const { canOpen } = useRouteAccess();
  return useRecord(
    canOpen("installments/[planId]") ? id : null,
    financeKeys.partyContracts,
    listOpenContracts,
  );
}

/** Returns a mutation that sends a party its balance by SMS. */
export function useSendBalanceSms() {
  const invalidateFinance = useInvalidateFinance();
  return useMutation({
    mutationFn: (partyId: string) => sendPartyBalanceSms(partyId),
    onSuccess: () => {
      void invalidateFinance();
    },
  });
}
