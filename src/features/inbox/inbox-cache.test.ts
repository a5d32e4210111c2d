/*
 * Checks how changed conversations and messages are merged into data that TanStack Query already
 * holds, without a service or a rendered screen. Each test puts pages straight into its own
 * `QueryClient`, or builds two timelines by hand, then calls the merge functions and compares the
 * ids that result. The small builders give rows and messages fixed times, so the expected order
 * depends only on the arguments.
 */
import { QueryClient } from "@tanstack/react-query";
import {
  type ConversationMessage,
  type ConversationSummary,
  type InboxFilters,
  type TimelineItem,
  UNREAD_FILTERS,
} from "@/domain/inbox/records";
import { applySummaries, type CachedList } from "./inbox-cache";
import { conversationKeys } from "./query-keys";
import { type CachedTimeline, putLocalItem, storeTimeline, upsertMessage } from "./timeline-cache";

const NOON = Date.parse("2026-12-01T12:00:00Z");
/**
 * Counts from noon, so `at(-2)` is 11:58 and `at(5)` is 12:05.
 */
const at = (minutes: number) => new Date(NOON + minutes * 60_000).toISOString();

/**
 * The id is also the age in minutes: row 1 was active at 11:59 and row 4 at 11:56. Ascending ids
 * are therefore already in the list's order, newest first, unless `more` sets another time.
 */
const row = (id: number, more: Partial<ConversationSummary> = {}): ConversationSummary => ({
  id,
  version: 1,
  status: "OPEN",
  channelKind: "TELEGRAM_BOT",
  contact: {},
  responder: "HUMAN",
  unreadCount: 1,
  lastMessageAt: at(-id),
  updatedAt: at(-id),
  ...more,
});

const ALL: InboxFilters = { ...UNREAD_FILTERS, unreadOnly: false };
const OPEN: InboxFilters = { ...ALL, statuses: ["OPEN"] };

/**
 * `hasMore` goes into every page, but the merge reads it from the last one: if it is true, rows
 * older than the last loaded row are left out.
 */
function cacheWith(filters: InboxFilters, pages: number[][], hasMore = true) {
  const cache = new QueryClient();
  const list: CachedList = {
    pageParams: pages.map(() => null),
    pages: pages.map((ids) => ({
      items: ids.map((id) => row(id)),
      nextCursor: null,
      hasMore,
      syncCursor: "",
    })),
  };
  cache.setQueryData(conversationKeys.list(filters), list);
  const pagesNow = () =>
    cache
      .getQueryData<CachedList>(conversationKeys.list(filters))
      ?.pages.map(({ items }) => items.map(({ id }) => id));
  return { cache, pagesNow };
}

// Page lengths matter in the expected values. Earlier pages keep their length and the last takes
// the remainder: without row 2, the rows 1, 3, 4 become [1, 3] and [4], while a new row 9 on top
// gives [9, 1] and [2, 3, 4]. With its default time of 11:51, row 9 is older than row 4 and is
// left for a later page.
test.each<[string, InboxFilters, ConversationSummary[], number[][]]>([
  ["a row that left", OPEN, [row(2, { version: 2, status: "RESOLVED" })], [[1, 3], [4]]],
  [
    "a new one on top",
    OPEN,
    [row(9, { lastMessageAt: at(0) })],
    [
      [9, 1],
      [2, 3, 4],
    ],
  ],
  [
    "one older than what is loaded",
    OPEN,
    [row(9)],
    [
      [1, 2],
      [3, 4],
    ],
  ],
  [
    "an older copy that comes late",
    OPEN,
    [row(2, { version: 0, status: "RESOLVED" })],
    [
      [1, 2],
      [3, 4],
    ],
  ],
  [
    "one that only the server can find",
    { ...OPEN, search: "چای" },
    [row(9, { lastMessageAt: at(0) })],
    [
      [1, 2],
      [3, 4],
    ],
  ],
  [
    "a customer who now waits for a reply",
    { ...OPEN, needsReply: true },
    [row(9, { lastMessageAt: at(0), waitingSince: at(0) })],
    [
      [9, 1],
      [2, 3, 4],
    ],
  ],
])("%s changes a list as it should", (_, filters, summaries, expected) => {
  const { cache, pagesNow } = cacheWith(filters, [
    [1, 2],
    [3, 4],
  ]);
  applySummaries(cache, summaries, null);
  expect(pagesNow()).toEqual(expected);
});

test("a closed conversation does not come back with an older copy of itself", () => {
  // Without further pages there is no age limit. Otherwise row 2 would be dropped for being older
  // than row 1, and the test would pass even if the version check failed.
  const { cache, pagesNow } = cacheWith(OPEN, [[1, 2]], false);
  applySummaries(cache, [row(2, { version: 5, status: "RESOLVED" })], null);
  // The list no longer holds row 2, so only the cached detail, at version 5, can show that version
  // 4 is old.
  applySummaries(cache, [row(2, { version: 4 })], null);
  expect(pagesNow()).toEqual([[1]]);
});

const message = (id: number | string, clientMessageId: string, local = false): ConversationMessage => ({
  id,
  conversationId: 7,
  clientMessageId,
  direction: "OUTBOUND",
  authorKind: "ADMIN",
  surface: "DIRECT",
  deliveryStatus: "SENT",
  createdAt: at(0),
  ...(local && {
    local: { clientMessageId, state: "failed", previewUri: "file:///a.jpg", retry: {} as never },
  }),
});
const item = (one: ConversationMessage): TimelineItem => ({ kind: "message", message: one });
const timeline = (...messages: ConversationMessage[]): CachedTimeline => ({
  pageParams: [null],
  pages: [{ items: messages.map(item), nextCursor: null, hasMore: false }],
});

test("the server's copy takes the place of the phone's, which never comes back", () => {
  const cache = new QueryClient();
  const shown = () =>
    cache
      .getQueryData<CachedTimeline>(conversationKeys.timeline(7))
      ?.pages[0].items.map((one) => (one.kind === "message" ? [one.message.id, one.message.previewUri] : []));
  cache.setQueryData(conversationKeys.timeline(7), timeline(message(1, "a")));
  putLocalItem(cache, 7, item(message("local:b", "b", true)));
  upsertMessage(cache, message(2, "b"));
  // The same message may arrive twice. The second copy must neither add a row nor lose the preview
  // image taken over from the local one.
  upsertMessage(cache, message(2, "b"));
  putLocalItem(cache, 7, item(message("local:b", "b", true)));
  expect(shown()).toEqual([
    [2, "file:///a.jpg"],
    [1, undefined],
  ]);
});

test("a fresh timeline keeps what the server does not have, and what came while it was on its way", () => {
  // Five minutes later than the others, so it has to come first in the result although it is
  // second in the cached page.
  const live = { ...message(9, "z"), createdAt: at(5) };
  const cached = timeline(
    message("local:b", "b", true),
    live,
    message("local:c", "c", true),
    message(1, "a"),
  );
  const ids = storeTimeline(cached, timeline(message(2, "c"), message(1, "a"))).pages[0].items.map((one) =>
    one.kind === "message" ? one.message.id : null,
  );
  // "local:c" is gone because message 2 has the same `clientMessageId`, "c". Nothing in the
  // fetched page matches "b" or "z", so both stay.
  expect(ids).toEqual([9, "local:b", 2, 1]);
});
