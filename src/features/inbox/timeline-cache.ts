import { type InfiniteData, type QueryClient, replaceEqualDeep } from "@tanstack/react-query";
import type {
  ConversationEvent,
  ConversationMessage,
  DeliveryStatus,
  TimelineItem,
  TimelinePage,
} from "@/domain/inbox/records";
import { applyInboxUpdate, keepMerged } from "./inbox-cache";
import { conversationKeys } from "./query-keys";

/** The first page holds the newest items, newest first. */
export type CachedTimeline = InfiniteData<TimelinePage>;

type Change = (timeline: CachedTimeline) => CachedTimeline;

function changeTimeline(cache: QueryClient, conversationId: number, change: Change) {
  cache.setQueryData<CachedTimeline>(conversationKeys.timeline(conversationId), (timeline) =>
    timeline?.pages.length ? change(timeline) : timeline,
  );
}

function putIntoTimeline(cache: QueryClient, conversationId: number, put: Change, putMissing = put) {
  const changing = (change: Change) => () => changeTimeline(cache, conversationId, change);
  applyInboxUpdate(cache, conversationKeys.timeline(conversationId), changing(put), changing(putMissing));
}

const withFirst = ({ pages, ...rest }: CachedTimeline, item: TimelineItem): CachedTimeline => ({
  ...rest,
  pages: pages.map((page, index) => (index === 0 ? { ...page, items: [item, ...page.items] } : page)),
});

const withItems = (
  { pages, ...rest }: CachedTimeline,
  change: (item: TimelineItem) => TimelineItem | TimelineItem[] | null,
): CachedTimeline => ({
  ...rest,
  pages: pages.map((page) => ({ ...page, items: page.items.flatMap((item) => change(item) ?? []) })),
});

const itemsOf = ({ pages }: CachedTimeline) => pages.flatMap(({ items }) => items);

/** The local copy of a message, which is being sent or has failed, has a different key than the server's copy. */
export function itemKey(item: TimelineItem): string {
  if (item.kind === "event") return `e:${item.event.id}`;
  const { id, local } = item.message;
  return local ? `l:${local.clientMessageId}` : `m:${id}`;
}

/** Orders the statuses, so that a response that arrives after a live update does not restore an earlier status. */
const DELIVERY_STEPS: Readonly<Record<DeliveryStatus, number>> = {
  PENDING: 0,
  SENDING: 1,
  SENT: 2,
  FAILED: 2,
  BLOCKED: 2,
  DROPPED: 2,
  DELIVERED: 3,
  READ: 4,
};

function withLatestDelivery(message: ConversationMessage, known: ConversationMessage): ConversationMessage {
  const { deliveryStatus, deliveryErrorCode } = known;
  const isBehind = DELIVERY_STEPS[message.deliveryStatus] < DELIVERY_STEPS[deliveryStatus];
  return isBehind && !known.local ? { ...message, deliveryStatus, deliveryErrorCode } : message;
}

/**
 * Adds the server's copy of a message, or replaces the cached copy with it. Keeps the cached copy's local picture, and
 * its delivery status if that is later.
 */
export function upsertMessage(cache: QueryClient, message: ConversationMessage, fallbackClientId?: string) {
  const clientId = message.clientMessageId ?? fallbackClientId;
  const isSame = (item: TimelineItem) =>
    item.kind === "message" &&
    (item.message.id === message.id ||
      (clientId !== undefined && item.message.local?.clientMessageId === clientId));
  const add: Change = (timeline) => withFirst(timeline, { kind: "message", message });
  const put: Change = (timeline) => {
    const known = itemsOf(timeline).find(isSame);
    if (known?.kind !== "message") return add(timeline);
    const previewUri = known.message.local?.previewUri ?? known.message.previewUri;
    const latest = withLatestDelivery(message, known.message);
    const replacement = {
      kind: "message" as const,
      message: previewUri ? { ...latest, previewUri } : latest,
    };
    return withItems(timeline, (item) => (item === known ? replacement : isSame(item) ? null : item));
  };
  putIntoTimeline(cache, message.conversationId, put, (timeline) =>
    itemsOf(timeline).some(isSame) ? timeline : add(timeline),
  );
}

export function patchMessageStatus(
  cache: QueryClient,
  conversationId: number,
  messageId: number | string,
  deliveryStatus: DeliveryStatus,
  deliveryErrorCode?: string | null,
) {
  putIntoTimeline(cache, conversationId, (timeline) =>
    withItems(timeline, (item) =>
      item.kind === "message" && item.message.id === messageId
        ? { ...item, message: { ...item.message, deliveryStatus, deliveryErrorCode } }
        : item,
    ),
  );
}

const messagesOf = (cache: QueryClient, conversationId: number) => {
  const timeline = cache.getQueryData<CachedTimeline>(conversationKeys.timeline(conversationId));
  return timeline ? itemsOf(timeline).flatMap((item) => (item.kind === "message" ? [item.message] : [])) : [];
};

/** Whether the server's copy of a message is already in the timeline. */
export const hasServerMessage = (cache: QueryClient, conversationId: number, clientMessageId: string) =>
  messagesOf(cache, conversationId).some(
    (message) => !message.local && message.clientMessageId === clientMessageId,
  );

/** Whether a message is in the timeline as failed, and is not being sent again. */
export const hasFailedMessage = (cache: QueryClient, conversationId: number, clientMessageId: string) =>
  messagesOf(cache, conversationId).some(
    ({ local }) => local?.clientMessageId === clientMessageId && local.state === "failed",
  );

/** Adds or replaces the local copy of a message, unless the server's copy is already in the timeline. */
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

/** Returns the time for a new reply: now, but not before the newest item, in case the phone's clock is slow. */
export function timeAtEnd(cache: QueryClient, conversationId: number): string {
  const timeline = cache.getQueryData<CachedTimeline>(conversationKeys.timeline(conversationId));
  const newest = timeline && itemsOf(timeline)[0];
  return new Date(Math.max(Date.now(), (newest && createdAt(newest)) || 0)).toISOString();
}

export function upsertEvent(cache: QueryClient, event: ConversationEvent) {
  putIntoTimeline(cache, event.conversationId, (timeline) =>
    itemsOf(timeline).some((item) => item.kind === "event" && item.event.id === event.id)
      ? timeline
      : withFirst(timeline, { kind: "event", event }),
  );
}

export const toThreadItems = (items: TimelineItem[]): TimelineItem[] => items;

/**
 * For `structuralSharing`: merges a fetched timeline into the cached one. Keeps messages that the server does not have
 * yet, and items that arrived over the WebSocket while the response was in flight.
 */
export function storeTimeline(cached: CachedTimeline, next: CachedTimeline): CachedTimeline {
  // The cache updates above also run this function. They keep the `pageParams` array, while a fetch creates a new one.
  if (next.pageParams === cached.pageParams) return next;
  const hasOlderPage = next.pages.length > cached.pages.length;
  return replaceEqualDeep(cached, hasOlderPage ? keepMerged(cached, next) : withUnfetched(next, cached));
}

function withUnfetched(fetched: CachedTimeline, cached: CachedTimeline): CachedTimeline {
  const items = itemsOf(fetched);
  const sent = new Set(
    items.map((item) => (item.kind === "message" ? item.message.clientMessageId : undefined)),
  );
  const keys = new Set(items.map(itemKey));
  const newest = Math.max(...items.map(createdAt));
  const isMissing = (item: TimelineItem) =>
    item.kind === "message" && item.message.local
      ? !sent.has(item.message.local.clientMessageId)
      : !keys.has(itemKey(item)) && createdAt(item) > newest;
  return itemsOf(cached).filter(isMissing).reduceRight(inItsPlace, fetched);
}

/** Inserts the item by its time, because a reply that failed days ago must not appear at the end of the thread. */
function inItsPlace(timeline: CachedTimeline, item: TimelineItem): CachedTimeline {
  const newer = itemsOf(timeline).findLast((one) => createdAt(one) > createdAt(item));
  return newer
    ? withItems(timeline, (one) => (one === newer ? [one, item] : one))
    : withFirst(timeline, item);
}

const createdAt = (item: TimelineItem) =>
  Date.parse(item.kind === "message" ? item.message.createdAt : item.event.createdAt);
