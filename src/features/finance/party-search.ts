/*
 * Searches parties by text and loads the matches page by page. The hook returns the whole infinite
 * query plus `parties`, the rows of the loaded pages joined into one list, which is empty until
 * data arrives.
 */
import { keepPreviousData, useInfiniteQuery } from "@tanstack/react-query";
import { api } from "@/core/http/api";
import { readPayload } from "@/core/http/read-payload";

/** A customer or supplier with whom the shop has an account. */
export type Party = {
  id: string;
  displayName: string;
  mobile: string | null;
  /** Above zero the party owes the shop. */
  balances?: { net: number | string } | null;
};

const PAGE_SIZE = 30;

/**
 * `total` counts the matches across all pages, not the rows in `items`.
 */
type PartyPage = { items: Party[]; total: number };

export function usePartySearch(text = "", { pageSize = PAGE_SIZE, enabled = true } = {}) {
  const q = text.trim();
  const pages = useInfiniteQuery({
    queryKey: ["finance", "parties", "search", q],
    queryFn: async ({ pageParam: offset, signal }) => {
      const query = { q: q || undefined, limit: pageSize, offset };
      const result = await api.v0.parties.get({ query, fetch: { signal } });
      return readPayload(result, "خطا در جستجوی اشخاص") as PartyPage;
    },
    initialPageParam: 0,
    // The offset is the number of rows loaded so far: with 70 matches and pages of 30 it goes 0,
    // 30, 60, then undefined. An empty page also ends the paging, whatever `total` says.
    getNextPageParam: ({ items, total }, all) => {
      const loaded = all.reduce((count, page) => count + page.items.length, 0);
      return items.length > 0 && loaded < total ? loaded : undefined;
    },
    enabled,
    placeholderData: keepPreviousData,
  });
  return { ...pages, parties: pages.data?.pages.flatMap(({ items }) => items) ?? [] };
}
