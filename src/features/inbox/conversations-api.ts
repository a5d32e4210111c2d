/*
 * Wraps the conversation endpoints of the service in typed functions. Each call sends its request,
 * then passes the result through `read` with a reader that describes the expected payload, so
 * callers get the payload and not the surrounding reply. The readers are built once at the top
 * from smaller ones and shared between endpoints. Most calls use the typed `api` client;
 * `getOptional` builds its own request for endpoints that may not exist, and `listQuery` turns the
 * inbox filters into query parameters.
 */
import { asRecord } from "@/core/errors";
import { type ApiResult, api, asResult } from "@/core/http/api";
import { authorizedFetch } from "@/core/http/authorized-fetch";
import { readReply } from "@/core/http/reply";
import { API_URL } from "@/core/http/server-address";
import {
  amount,
  list,
  listOrEmpty,
  nullable,
  type Read,
  record,
  recordOrEmpty,
  rows,
  text,
} from "@/core/http/shape";
import type {
  ChangesPage,
  CheckoutItem,
  ContactPanel,
  ConversationContact,
  ConversationMessage,
  ConversationPage,
  ConversationStatus,
  ConversationSummary,
  ConversationTag,
  InboxFilters,
  OpenCart,
  OutgoingAttachment,
  PanelCustomer,
  SavedReply,
  SendInput,
  TimelineItem,
  TimelinePage,
} from "@/domain/inbox/records";

/**
 * A message to send. `savedReplyId` and `replyMode` are optional here, whatever `SendInput` says,
 * and `send` leaves them out of the request when they are not set.
 */
export type OutgoingMessage = {
  clientMessageId: string;
  text: string | null;
  attachments?: OutgoingAttachment[];
} & Partial<Pick<SendInput, "savedReplyId" | "replyMode">>;

/** The response to an action: some endpoints return the conversation itself, others wrap it in a record. */
export type ChangedConversation = ConversationSummary | { conversation: ConversationSummary };
export type SentMessages = { messages: ConversationMessage[]; conversation: ConversationSummary };
export type Assignee = { adminId: number; name: string; avatarUrl?: string };

/**
 * The default for conversation lists only. Changes, the timeline and the unfiltered saved replies
 * state their own limits where they are requested.
 */
const PAGE_SIZE = 30;

/** The fallback text is empty, so that each screen can show its own text if the error has no message in Persian. */
const read = <T>(readPayload: Read<T>, result: ApiResult<unknown>): T =>
  readReply(result, "", readPayload).payload;

/**
 * Shared by each endpoint that returns a conversation, alone or in a list, so a stricter rule here
 * affects lists, changes, sent messages and tags at once.
 */
const readSummary = record<ConversationSummary>({
  id: amount,
  contact: recordOrEmpty<ConversationContact>(),
});
/**
 * The list fields that `party` and `customer` have in common in the contact panel.
 */
const ofCustomer = {
  recentOrders: listOrEmpty(record<PanelCustomer["recentOrders"][number]>()),
  openCarts: listOrEmpty(record<OpenCart>()),
};
const readPanel = record<ContactPanel>({
  contact: recordOrEmpty<ContactPanel["contact"]>(),
  party: nullable(record<PanelCustomer>(ofCustomer)),
  customer: nullable(record<NonNullable<ContactPanel["customer"]>>(ofCustomer)),
  checkoutLinks: listOrEmpty(record()),
});
const readMessage = record<ConversationMessage>();
const readPage = record<ConversationPage>({ items: list(readSummary) });
/**
 * `nextCursor` has its own reader because resyncing stores it and continues from it.
 */
const readChanges = record<ChangesPage>({ items: list(readSummary), nextCursor: text });
/** Drops items that this app cannot display, because a newer version of the service may send other kinds. */
const readItems = (value: unknown) =>
  rows<TimelineItem>()(value).filter((item) =>
    item.kind === "message" ? item.message : item.kind === "event" && item.event,
  );
const readTimeline = record<TimelinePage>({ items: readItems });
const readSent = record<{ message: ConversationMessage; conversation: ConversationSummary }>({
  message: readMessage,
  conversation: readSummary,
});
const readSentMessages = record<SentMessages>({ messages: list(readMessage), conversation: readSummary });
/**
 * Leaves the shape open, because the reply may be a conversation or a record around it. The caller
 * has to find out which one it got.
 */
const readChanged = record<ChangedConversation>();

/**
 * Builds the route of one conversation. The path parameter has to be text, hence the conversion.
 */
const conversation = (id: number) => api.v0.conversations({ id: String(id) });

export const conversationsApi = {
  list: async (filters: InboxFilters, cursor?: string | null, limit = PAGE_SIZE) =>
    read(readPage, await api.v0.conversations.get({ query: listQuery(filters, cursor, limit) })),
  // Returns what changed after `cursor`, up to 100 items at a time. The caller repeats this with
  // `nextCursor` while `hasMore` is true.
  changes: async (cursor: string) =>
    read(readChanges, await api.v0.conversations.changes.get({ query: { cursor, limit: "100" } })),
  get: async (id: number) => read(readSummary, await conversation(id).get()),
  // Without a cursor the parameter is left out, since spreading null, undefined or "" adds
  // nothing.
  timeline: async (id: number, cursor?: string | null) =>
    read(
      readTimeline,
      await conversation(id).timeline.get({ query: { limit: "40", ...(cursor && { cursor }) } }),
    ),

  // Takes the optional fields out of the message so that they are sent only when they have a
  // value. `clientMessageId` and `text` remain in `message` and are sent as they are, including a
  // null `text`.
  send: async (id: number, { attachments = [], savedReplyId, replyMode, ...message }: OutgoingMessage) =>
    read(
      readSent,
      await conversation(id).messages.post({
        ...message,
        ...(attachments.length > 0 && { attachments }),
        ...(savedReplyId && { savedReplyId }),
        ...(replyMode && { replyMode }),
      }),
    ),
  // One request can create several messages, so this returns a list, unlike `send`.
  sendProductCards: async (id: number, body: { clientMessageId: string; variantIds: number[] }) =>
    read(readSentMessages, await conversation(id)["product-cards"].post(body)),
  sendCheckoutLink: async (
    id: number,
    body: { clientMessageId: string; items: CheckoutItem[]; text: string | null },
  ) => read(readSentMessages, await conversation(id)["checkout-links"].post(body)),

  takeOver: async (id: number) => read(readChanged, await conversation(id)["take-over"].post()),
  release: async (id: number) => read(readChanged, await conversation(id).release.post()),
  assign: async (id: number, assigneeAdminId: number | null) =>
    read(readChanged, await conversation(id).assign.post({ assigneeAdminId })),
  // `snoozedUntil` is sent as null when it is not given, so the field is present in each request.
  setStatus: async (id: number, status: ConversationStatus, snoozedUntil: string | null = null) =>
    read(readChanged, await conversation(id).status.post({ status, snoozedUntil })),
  addNote: async (id: number, body: string) => read(readChanged, await conversation(id).notes.post({ body })),
  markRead: async (id: number) => read(readChanged, await conversation(id).read.post()),

  contactPanel: async (id: number) => read(readPanel, await conversation(id)["contact-panel"].get()),
  addTag: async (id: number, tagId: number) =>
    read(
      readSummary,
      await conversation(id)
        .tags({ tagId: String(tagId) })
        .post(),
    ),
  removeTag: async (id: number, tagId: number) =>
    read(
      readSummary,
      await conversation(id)
        .tags({ tagId: String(tagId) })
        .delete(),
    ),
  tags: async () => read(rows<ConversationTag>(), await api.v0["conversation-tags"].get()),
  // A search sends only the trimmed text, without a limit; a blank one asks for 50 replies. For
  // example, "  hi " sends { q: "hi" }.
  savedReplies: async (search: string) => {
    const q = search.trim();
    const result = await api.v0["conversation-saved-replies"].get({ query: q ? { q } : { limit: "50" } });
    return read(record<{ items: SavedReply[] }>({ items: rows() }), result);
  },

  /** `assignees` and `unreadCount` return null if the service does not have these endpoints yet. */
  assignees: () => getOptional("/v0/conversations/assignees", rows<Assignee>()),
  unreadCount: () =>
    getOptional(
      "/v0/conversations/unread-count",
      record<{ conversations: number }>({ conversations: amount }),
    ),
};

/**
 * Builds the query of the conversation list. All values are text, and a filter that is not set is
 * left out instead of being sent as empty or false.
 */
export function listQuery(
  filters: InboxFilters,
  cursor?: string | null,
  limit = PAGE_SIZE,
): Record<string, string> {
  const { view, statuses, channel, unreadOnly, tagIds, needsReply } = filters;
  // The app shows usernames as "@name", but the service stores them without the "@".
  const search = filters.search.trim().replace(/^@/, "");
  return {
    limit: String(limit),
    ...(view === "waiting" ? { view: "unassigned", waiting: "true" } : { view }),
    ...(statuses.length > 0 && { status: statuses.join(",") }),
    ...(channel && { channel }),
    ...(unreadOnly && { unread: "true" }),
    ...(search && { q: search }),
    ...(tagIds.length > 0 && { tags: tagIds.join(",") }),
    ...(needsReply && { needsReply: "true" }),
    ...(cursor && { cursor }),
  };
}

/**
 * Reads an endpoint that the service may lack. Null means only that the endpoint is absent; other
 * replies go through `read` like those of the typed client, so a different failure is not mistaken
 * for a missing endpoint.
 */
async function getOptional<T>(path: string, readPayload: Read<T>): Promise<T | null> {
  const reply = await authorizedFetch(`${API_URL}${path}`);
  const { status, body } = reply;
  if (status === 404) return null;
  // An older service has no such endpoint and reads the last path segment as a conversation id.
  if (status === 400 && asRecord(body)?.error === "INVALID_CONVERSATION_ID") return null;
  // `asResult` converts the raw reply to the form that `read` takes.
  return read(readPayload, asResult(reply));
}
