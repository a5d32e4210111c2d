/*
 * Connects screens to the conversation service through TanStack Query, with one hook for each kind
 * of data. The two list hooks pass their results through `storeList`, so that live changes already
 * merged into earlier pages survive the loading of another page, and they save the sync cursor for
 * the next resync. The keys come from `conversationKeys`, under which the live updates write too,
 * so mounted screens follow those updates without a fetch.
 */
import { keepPreviousData, useInfiniteQuery, useQuery } from "@tanstack/react-query";
import { useEffect, useMemo } from "react";
import {
  type ConversationSummary,
  type ConversationTag,
  type InboxFilters,
  UNREAD_FILTERS,
} from "@/domain/inbox/records";
import { comparePersian } from "@/domain/text/persian";
import { conversationsApi } from "./conversations-api";
import { type CachedList, storeList } from "./inbox-cache";
import { conversationKeys } from "./query-keys";
import { rememberSyncCursor } from "./sync-cursor";

const MINUTE = 60_000;
const UNREAD_LIMIT = 100;
/**
 * A constant, because a new empty array at each render would make the memos in `useTags` run
 * again.
 */
const NO_TAGS: ConversationTag[] = [];

const sharing = (cached: unknown, next: unknown) =>
  storeList(cached as CachedList | undefined, next as CachedList);

/** Saves the sync cursor of a fetched list, so that the next resync fetches only the changes after it. */
function useRememberedCursor(list: CachedList | undefined) {
  // Only the first page's cursor is used; loading further pages does not move it.
  const cursor = list?.pages[0]?.syncCursor;
  useEffect(() => {
    if (cursor) void rememberSyncCursor(cursor);
  }, [cursor]);
}

export function useInboxList(filters: InboxFilters, enabled = true) {
  const query = useInfiniteQuery({
    queryKey: conversationKeys.list(filters),
    queryFn: ({ pageParam }) => conversationsApi.list(filters, pageParam),
    initialPageParam: null as string | null,
    // Null ends the list, so a page with `hasMore` but without a cursor ends it too.
    getNextPageParam: ({ hasMore, nextCursor }) => (hasMore ? nextCursor : null),
    staleTime: MINUTE,
    structuralSharing: sharing,
    enabled,
  });
  useRememberedCursor(query.data);
  // A conversation can move between the requests for two pages and then be in both. The first
  // occurrence wins: ids [5, 4] and [4, 3] give 5, 4, 3.
  const items = useMemo(() => {
    const byId = new Map<number, ConversationSummary>();
    for (const row of query.data?.pages.flatMap((page) => page.items) ?? []) {
      if (!byId.has(row.id)) byId.set(row.id, row);
    }
    return [...byId.values()];
  }, [query.data]);
  return { ...query, items };
}

/**
 * Returns the number of unread conversations and the newest of them. Without a number from the service (older versions
 * send none), the fetched list is counted, and `hasMore` tells whether there are more.
 */
export function useUnreadConversations(enabled: boolean) {
  const { data: counted } = useQuery({
    queryKey: conversationKeys.unreadCount,
    queryFn: conversationsApi.unreadCount,
    staleTime: MINUTE,
    enabled,
  });
  // Only one page is ever fetched, but an infinite query gives the cached data the shape of the
  // other lists, which `applySummaries` needs to merge into it.
  const list = useInfiniteQuery({
    queryKey: conversationKeys.unread,
    queryFn: () => conversationsApi.list(UNREAD_FILTERS, null, UNREAD_LIMIT),
    initialPageParam: null,
    getNextPageParam: () => null,
    staleTime: MINUTE,
    structuralSharing: sharing,
    enabled,
  });
  useRememberedCursor(list.data);
  const page = list.data?.pages[0];
  // A count of 130 from the service is exact, so `hasMore` is false. Without one, a full page of
  // 100 rows with more behind it gives 100 and true.
  return {
    ...list,
    count: counted?.conversations ?? page?.items.length ?? 0,
    hasMore: counted ? false : (page?.hasMore ?? false),
    newest: page?.items[0] ?? null,
  };
}

/**
 * Reads the same cache entry that `mergeSummaries` writes, so a live change to the conversation
 * shows at once.
 */
export const useConversation = (id: number, enabled = true) =>
  useQuery({
    queryKey: conversationKeys.detail(id),
    queryFn: () => conversationsApi.get(id),
    staleTime: MINUTE / 2,
    enabled: enabled && isConversationId(id),
  });

/** Checks an id from a screen's URL, which may contain anything. */
export const isConversationId = (id: number) => Number.isSafeInteger(id) && id > 0;

export function useTags(enabled = true) {
  const query = useQuery({
    queryKey: conversationKeys.tags,
    queryFn: conversationsApi.tags,
    staleTime: 5 * MINUTE,
    enabled,
  });
  const { data = NO_TAGS } = query;
  // Sorts a copy, because `sort` would reorder the array inside the query cache.
  const tags = useMemo(() => [...data].sort((a, b) => comparePersian(a.name, b.name)), [data]);
  const byId = useMemo(() => new Map(data.map((tag) => [tag.id, tag])), [data]);
  return { ...query, tags, byId };
}

export function useSavedReplies(search: string, enabled: boolean) {
  // Trimmed before it becomes part of the key, so that "a" and "a " share one entry. While a new
  // search loads, the previous replies stay visible.
  const wanted = search.trim();
  return useQuery({
    queryKey: conversationKeys.savedReplies(wanted),
    queryFn: async () => (await conversationsApi.savedReplies(wanted)).items,
    staleTime: MINUTE,
    placeholderData: keepPreviousData,
    enabled,
  });
}

export const useContactPanel = (id: number, enabled: boolean) =>
  useQuery({
    queryKey: conversationKeys.contactPanel(id),
    queryFn: () => conversationsApi.contactPanel(id),
    staleTime: MINUTE / 2,
    enabled: enabled && isConversationId(id),
  });
