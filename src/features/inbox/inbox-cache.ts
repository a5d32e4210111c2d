import type { InfiniteData, QueryClient } from "@tanstack/react-query";
import type {
  ConversationEvent,
  ConversationMessage,
  ConversationPage,
  ConversationSummary,
  DeliveryStatus,
  InboxFilters,
  TimelineItem,
  TimelinePage,
} from "@/domain/inbox/records";
import { UNREAD_FILTERS } from "@/domain/inbox/records";
import { conversationKeys } from "./query-keys";

export type CachedList = InfiniteData<ConversationPage>;
export type CachedTimeline = InfiniteData<TimelinePage>;

const timeOf = (time: string | null | undefined) => (time ? Date.parse(time) : 0);
const activityOf = (one: ConversationSummary) => timeOf(one.lastMessageAt ?? one.updatedAt);

const byActivity = (a: ConversationSummary, b: ConversationSummary) =>
  activityOf(b) - activityOf(a) || b.id - a.id;

/** Equal copies count as newer: the later one may say more. */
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

/** Merges changed conversations into every copy that the app holds of them. */
export function applySummaries(
  cache: QueryClient,
  summaries: readonly ConversationSummary[],
  myAdminId: number | null,
) {
  // What the detail already knows better is old news for the lists too, whether or not they hold the row.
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
  // What the server alone can find, the phone must not add.
  const isServerSearched = filters.search.trim() !== "" || filters.needsReply;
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

/** Sorted, without what is older than the last loaded row: that comes with its own page. */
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

function changeTimeline(
  cache: QueryClient,
  conversationId: number,
  change: (timeline: CachedTimeline) => CachedTimeline,
) {
  cache.setQueryData<CachedTimeline>(conversationKeys.timeline(conversationId), (timeline) =>
    timeline?.pages.length ? change(timeline) : timeline,
  );
}

const withFirst = ({ pages, ...rest }: CachedTimeline, item: TimelineItem): CachedTimeline => ({
  ...rest,
  pages: pages.map((page, index) => (index === 0 ? { ...page, items: [item, ...page.items] } : page)),
});

const withItems = (
  { pages, ...rest }: CachedTimeline,
  change: (item: TimelineItem) => TimelineItem | null,
): CachedTimeline => ({
  ...rest,
  pages: pages.map((page) => ({ ...page, items: page.items.map(change).filter((item) => item !== null) })),
});

const itemsOf = ({ pages }: CachedTimeline) => pages.flatMap(({ items }) => items);

/** The server's copy takes the place of the phone's own, and keeps its picture. */
export function upsertMessage(cache: QueryClient, message: ConversationMessage, fallbackClientId?: string) {
  const clientId = message.clientMessageId ?? fallbackClientId;
  const isSame = (item: TimelineItem) =>
    item.kind === "message" &&
    (item.message.id === message.id ||
      (clientId !== undefined && item.message.local?.clientMessageId === clientId));
  changeTimeline(cache, message.conversationId, (timeline) => {
    const known = itemsOf(timeline).find(isSame);
    if (known?.kind !== "message") return withFirst(timeline, { kind: "message", message });
    const previewUri = known.message.local?.previewUri ?? known.message.previewUri;
    const replacement = {
      kind: "message" as const,
      message: previewUri ? { ...message, previewUri } : message,
    };
    return withItems(timeline, (item) => (item === known ? replacement : isSame(item) ? null : item));
  });
}

export function patchMessageStatus(
  cache: QueryClient,
  conversationId: number,
  messageId: number | string,
  deliveryStatus: DeliveryStatus,
  deliveryErrorCode?: string | null,
) {
  changeTimeline(cache, conversationId, (timeline) =>
    withItems(timeline, (item) =>
      item.kind === "message" && item.message.id === messageId
        ? { ...item, message: { ...item.message, deliveryStatus, deliveryErrorCode } }
        : item,
    ),
  );
}

/** Whether the server's copy of a message stands in the timeline already. */
export function hasServerMessage(
  cache: QueryClient,
  conversationId: number,
  clientMessageId: string,
): boolean {
  const timeline = cache.getQueryData<CachedTimeline>(conversationKeys.timeline(conversationId));
  return Boolean(
    timeline &&
      itemsOf(timeline).some(
        (item) =>
          item.kind === "message" && !item.message.local && item.message.clientMessageId === clientMessageId,
      ),
  );
}

/** A message that has reached the server is not put back as one on its way. */
export function putLocalItem(cache: QueryClient, conversationId: number, item: TimelineItem) {
  const clientId = item.kind === "message" && item.message.local?.clientMessageId;
  if (!clientId || hasServerMessage(cache, conversationId, clientId)) return;
  changeTimeline(cache, conversationId, (timeline) =>
    withFirst(
      withItems(timeline, (known) =>
        known.kind === "message" && known.message.local?.clientMessageId === clientId ? null : known,
      ),
      item,
    ),
  );
}

export function upsertEvent(cache: QueryClient, event: ConversationEvent) {
  changeTimeline(cache, event.conversationId, (timeline) =>
    itemsOf(timeline).some((item) => item.kind === "event" && item.event.id === event.id)
      ? timeline
      : withFirst(timeline, { kind: "event", event }),
  );
}

export const toThreadItems = (items: TimelineItem[]): TimelineItem[] => items;

/**
 * Messages that the server does not know live in the cache alone. They stand in front of a timeline that was
 * fetched again, until the server has them.
 */
export function keepLocalItems(fetched: CachedTimeline, cached: CachedTimeline | undefined): CachedTimeline {
  const sent = new Set(
    itemsOf(fetched).map((item) => (item.kind === "message" ? item.message.clientMessageId : undefined)),
  );
  const local = (cached ? itemsOf(cached) : []).filter(
    (item) => item.kind === "message" && item.message.local && !sent.has(item.message.local.clientMessageId),
  );
  return local.reduceRight(withFirst, fetched);
}
