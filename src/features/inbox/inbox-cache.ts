import { type InfiniteData, type QueryClient, replaceEqualDeep } from "@tanstack/react-query";
import {
  type ConversationPage,
  type ConversationSummary,
  type InboxFilters,
  UNREAD_FILTERS,
} from "@/domain/inbox/records";
import { conversationKeys } from "./query-keys";

export type CachedList = InfiniteData<ConversationPage>;

const timeOf = (time: string | null | undefined) => (time ? Date.parse(time) : 0);
const activityOf = (one: ConversationSummary) => timeOf(one.lastMessageAt ?? one.updatedAt);

const byActivity = (a: ConversationSummary, b: ConversationSummary) =>
  activityOf(b) - activityOf(a) || b.id - a.id;

/** With equal versions and times, `incoming` counts as newer, because it may be more complete. */
export function isNewer(incoming: ConversationSummary, cached: ConversationSummary): boolean {
  if (incoming.version !== cached.version) return incoming.version > cached.version;
  return timeOf(incoming.updatedAt) >= timeOf(cached.updatedAt);
}

export function matchesFilters(one: ConversationSummary, filters: InboxFilters, myAdminId: number | null) {
  const { statuses, channel, unreadOnly, tagIds, needsReply, view } = filters;
  if (statuses.length > 0 && !statuses.includes(one.status)) return false;
  if (channel && one.channelKind !== channel) return false;
  if (unreadOnly && one.unreadCount <= 0) return false;
  if (tagIds.length > 0 && !one.tagIds?.some((id) => tagIds.includes(id))) return false;
  if (needsReply && !one.waitingSince) return false;
  const isFree = (one.assigneeAdminId ?? null) === null;
  if (view === "mine") return myAdminId !== null && one.assigneeAdminId === myAdminId;
  if (view === "unassigned") return isFree;
  if (view === "waiting")
    return isFree && one.responder === "HUMAN" && (one.responderAdminId ?? null) === null;
  return true;
}

/**
 * Updates the cache with `put`. A matching fetch that is already in flight may return data from before the update, so
 * `putMissing` runs after it, to reapply what its response lacks.
 */
export function applyInboxUpdate(
  cache: QueryClient,
  queryKey: readonly unknown[],
  put: () => void,
  putMissing = put,
) {
  put();
  for (const query of cache.getQueryCache().findAll({ queryKey, fetchStatus: "fetching" })) {
    query.promise?.then(putMissing, () => {});
  }
}

/** Merges changed conversations into all cached lists and details. */
export function applySummaries(
  cache: QueryClient,
  summaries: readonly ConversationSummary[],
  myAdminId: number | null,
) {
  applyInboxUpdate(cache, conversationKeys.all, () => mergeSummaries(cache, summaries, myAdminId));
}

function mergeSummaries(
  cache: QueryClient,
  summaries: readonly ConversationSummary[],
  myAdminId: number | null,
) {
  // Skip summaries that are older than the cached detail, even for lists that do not contain the conversation: adding
  // an old summary there could bring back a closed conversation.
  const fresh = summaries.filter((summary) => {
    const known = cache.getQueryData<ConversationSummary>(conversationKeys.detail(summary.id));
    return !known || isNewer(summary, known);
  });
  if (fresh.length === 0) return;
  for (const [key] of cache.getQueriesData<CachedList>({ queryKey: conversationKeys.lists })) {
    const filters = key[2];
    if (typeof filters !== "object" || filters === null) continue;
    cache.setQueryData<CachedList>(
      key,
      (list) => list && applyToList(list, fresh, filters as InboxFilters, myAdminId),
    );
  }
  cache.setQueryData<CachedList>(
    conversationKeys.unread,
    (list) => list && applyToList(list, fresh, UNREAD_FILTERS, myAdminId),
  );
  for (const summary of fresh) {
    cache.setQueryData<ConversationSummary>(conversationKeys.detail(summary.id), (known) =>
      known && !isNewer(summary, known) ? known : summary,
    );
  }
}

function applyToList(
  list: CachedList,
  summaries: readonly ConversationSummary[],
  filters: InboxFilters,
  myAdminId: number | null,
): CachedList {
  const rows = new Map<number, ConversationSummary>();
  for (const row of list.pages.flatMap(({ items }) => items)) {
    if (!rows.has(row.id)) rows.set(row.id, row);
  }
  // With a search text, only the server can tell which new rows belong in the list.
  const isServerSearched = filters.search.trim() !== "";
  let changed = false;
  for (const summary of summaries) {
    const row = rows.get(summary.id);
    if (row && !isNewer(summary, row)) continue;
    const belongs = matchesFilters(summary, filters, myAdminId);
    if (row && !belongs) rows.delete(summary.id);
    else if (row || (belongs && !isServerSearched)) rows.set(summary.id, summary);
    else continue;
    changed = true;
  }
  return changed
    ? { ...list, pages: intoPages(list.pages, withinReach(list.pages, [...rows.values()])) }
    : list;
}

/** Sorts the rows. If more pages follow, drops rows older than the last loaded one: they arrive with a later page. */
function withinReach(pages: readonly ConversationPage[], rows: ConversationSummary[]) {
  const sorted = rows.sort(byActivity);
  const boundary = pages.at(-1)?.hasMore ? pages.flatMap(({ items }) => items).at(-1) : undefined;
  return boundary ? sorted.filter((row) => row.id === boundary.id || byActivity(row, boundary) <= 0) : sorted;
}

function intoPages(pages: readonly ConversationPage[], rows: readonly ConversationSummary[]) {
  let from = 0;
  return pages.map((page, index) => {
    const to = index === pages.length - 1 ? rows.length : from + page.items.length;
    const items = rows.slice(from, to);
    from = to;
    return { ...page, items };
  });
}

/** For `structuralSharing`: does the same as the default, but applies `keepMerged` first. */
export const storeList = (cached: CachedList | undefined, next: CachedList): CachedList =>
  replaceEqualDeep(cached, keepMerged(cached, next));

/** If `next` adds a page, keeps the cached earlier pages, because those in `next` lack updates since the request. */
export const keepMerged = <P>(cached: InfiniteData<P> | undefined, next: InfiniteData<P>): InfiniteData<P> =>
  cached && next.pages.length > cached.pages.length
    ? { ...next, pages: [...cached.pages, ...next.pages.slice(cached.pages.length)] }
    : next;
