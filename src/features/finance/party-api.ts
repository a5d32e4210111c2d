import { keepPreviousData, useInfiniteQuery, useMutation, useQuery } from "@tanstack/react-query";
import { financeKeys } from "./core/keys";
import { FINANCE_PAGE_SIZE, type FinancePage, nextOffset } from "./core/paging";
import {
  getParty,
  getPartyBalance,
  listPartyBalances,
  type Party,
  type PartyView,
  searchParties,
  sendPartyBalanceSms,
} from "./core/requests/parties";
import { useInvalidateFinance } from "./core/use-invalidate-finance";

/** The parties found stay in sight while the next text is looked up. */
const PARTY_PAGING = {
  initialPageParam: 0,
  getNextPageParam: (last: FinancePage<Party>, all: FinancePage<Party>[]) =>
    nextOffset(last, all, ({ items }) => items.length),
  placeholderData: keepPreviousData,
};

const joinPages = (pages: FinancePage<Party>[] = []) => pages.flatMap(({ items }) => items);

/** Who owes the shop, or whom the shop owes. */
export function usePartyBalances(view: PartyView, text = "", pageSize = FINANCE_PAGE_SIZE) {
  const q = text.trim();
  const pages = useInfiniteQuery({
    queryKey: financeKeys.partyList(view, q, pageSize),
    queryFn: ({ pageParam: offset }) => listPartyBalances({ view, q, limit: pageSize, offset }),
    ...PARTY_PAGING,
  });
  const loaded = pages.data?.pages;
  return { ...pages, parties: joinPages(loaded), total: loaded?.[0]?.total ?? 0 };
}

export function usePartySearch(text = "", { pageSize = FINANCE_PAGE_SIZE, enabled = true } = {}) {
  const q = text.trim();
  const pages = useInfiniteQuery({
    queryKey: [...financeKeys.parties(), "search", q],
    queryFn: ({ pageParam: offset }) => searchParties({ q, limit: pageSize, offset }),
    enabled,
    ...PARTY_PAGING,
  });
  return { ...pages, parties: joinPages(pages.data?.pages) };
}

export function useParty(partyId: string | null | undefined) {
  const id = partyId ?? "";
  return useQuery({
    queryKey: financeKeys.party(id),
    queryFn: () => getParty(id),
    enabled: id !== "",
  });
}

export function usePartyBalance(partyId: string | null | undefined) {
  const id = partyId ?? "";
  return useQuery({
    queryKey: financeKeys.partyBalance(id),
    queryFn: () => getPartyBalance(id),
    enabled: id !== "",
  });
}

/** Texts a party its balance. */
export function useSendBalanceSms() {
  const invalidateFinance = useInvalidateFinance();
  return useMutation({
    mutationFn: (partyId: string) => sendPartyBalanceSms(partyId),
    onSuccess: () => {
      void invalidateFinance();
    },
  });
}
