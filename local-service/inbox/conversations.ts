/*
 * Serves the shop's inbox: reading conversations and their timelines, replying, and handling them
 * by assigning, tagging, noting or changing status. Handlers find the conversation first, then
 * write through addMessage, addEvent and change, which also inform connected clients. Replies go
 * through sendOnce, so that a retry does not send twice. Handling steps add an event for the
 * timeline and then call change, which moves the conversation up for clients that poll for
 * changes. Answers that contain messages pass through withAddresses, so file paths reach the
 * client as full URLs.
 */
import { SAVED_REPLY_VARIABLES } from "@/domain/inbox/channels";
import type { CheckoutItem, ConversationMessage, ConversationStatus } from "@/domain/inbox/records";
import { matches } from "@/domain/text/search";
import { type Ctx, can, type Feature, permissionsOf } from "../context";
import { bodyOf, invalid, notFound, ok, Refusal, textOf } from "../reply";
import { checkoutLink, productCard } from "./cards";
import { addEvent, addMessage, change, deliver, withAddresses } from "./changes";
import { contactPanel, findConversations } from "./reading";
import { type Conversation, inboxOf, nextId } from "./records";

/**
 * Throws instead of returning nothing, so handlers can use the result directly. An id that is not
 * a number becomes NaN, which equals no id and ends in the same refusal.
 */
const find = (c: Ctx): Conversation => {
  const found = inboxOf(c.var).conversations.find(({ summary }) => summary.id === Number(c.req.param("id")));
  if (!found) throw new Refusal("CONVERSATION_NOT_FOUND", "این گفتگو پیدا نشد", 404);
  return found;
};
/**
 * Spread into events to record which member of staff acted. Without it, addEvent names the system
 * as the actor.
 */
const me = (c: Ctx) => ({ actorKind: "ADMIN", actorAdminId: c.var.person.id });

/** Replaces the placeholders of a saved reply with the names of the customer and the shop. */
const withNames = (c: Ctx, { summary: { contact } }: Conversation, text: string) => {
  // Relies on the order of the variables: customer first, shop second.
  const [customer, shop] = SAVED_REPLY_VARIABLES;
  return text.replaceAll(customer, contact?.displayName ?? "مشتری").replaceAll(shop, c.var.business.name);
};

/** Sends a message, or on a retry returns the one already sent with this `clientMessageId`. */
function sendOnce(
  c: Ctx,
  conversation: Conversation,
  clientMessageId: string,
  fields: Partial<ConversationMessage>,
) {
  // Looks only within this conversation, so the same client id in another one does not count as a
  // retry.
  const known = conversation.items.find(
    (item) => item.kind === "message" && item.message.clientMessageId === clientMessageId,
  );
  // The second check of the kind is for the type checker, which cannot carry the condition over
  // from find.
  if (known?.kind === "message") return known.message;
  const message = addMessage(c.var, conversation, {
    clientMessageId,
    direction: "OUTBOUND",
    authorKind: "ADMIN",
    authorAdminId: c.var.person.id,
    deliveryStatus: "PENDING",
    ...fields,
  });
  // Reached only by a new message, so a retry does not make the simulated customer answer again.
  deliver(c.var, conversation, message);
  return message;
}

export const inbox: Feature = (app) => {
  const mayView = can("conversations.view");
  const mayReply = can("conversations.reply");

  app.get("/v0/conversations", mayView, (c) => {
    const { cursor, limit } = c.req.query();
    const found = findConversations(c);
    // The cursor is a plain offset into the matches. With 75 matches, a cursor of 30 and a limit
    // of 30, the page holds offsets 30 to 59 and the next cursor is "60".
    const start = Number(cursor) || 0;
    const end = start + (Number(limit) || 30);
    // syncCursor is the inbox's current change number. A client passes it to the changes route to
    // learn what happened after this list.
    return ok(c, {
      items: found.slice(start, end).map(({ summary }) => summary),
      nextCursor: end < found.length ? String(end) : null,
      hasMore: end < found.length,
      syncCursor: String(inboxOf(c.var).changes),
    });
  });

  // The fixed paths stand before "/v0/conversations/:id", whose pattern would also match a word
  // such as "changes" as an id.
  app.get("/v0/conversations/changes", mayView, (c) => {
    const since = Number(c.req.query("cursor"));
    const limit = Number(c.req.query("limit")) || 100;
    const { conversations, changes } = inboxOf(c.var);
    // Written as a negation so that NaN from a missing or garbled cursor is rejected too, since
    // any comparison with NaN is false. A cursor ahead of the counter is also refused, as it
    // cannot come from the current state of this inbox.
    if (!(since <= changes)) return invalid(c, "این نشانه دیگر معتبر نیست");
    // Oldest change first, so that a page cut off by the limit can be continued without a gap.
    const changed = conversations
      .filter(({ changedAt }) => changedAt > since)
      .sort((a, b) => a.changedAt - b.changedAt);
    const items = changed.slice(0, limit);
    const hasMore = changed.length > limit;
    // When more remains, the cursor is the change number of the last item sent. With changes at 5,
    // 7 and 9 and a limit of 2, it is "7", and the next call returns the one at 9. On the last
    // page it is the counter itself.
    return ok(c, {
      items: items.map(({ summary }) => summary),
      nextCursor: String(hasMore ? items[items.length - 1].changedAt : changes),
      hasMore,
    });
  });

  app.get("/v0/conversations/assignees", mayView, (c) => {
    const { shop, business } = c.var;
    // Only members who may reply in this business can be chosen as assignees. People without a
    // last name are left out below.
    const members = shop.memberships.filter(
      (one) => one.businessId === business.id && permissionsOf(one).has("conversations.reply"),
    );
    const people = shop.people.filter(
      ({ id, lastName }) => lastName && members.some((one) => one.personId === id),
    );
    return ok(
      c,
      people.map(({ id, firstName, lastName }) => ({ adminId: id, name: `${firstName} ${lastName}` })),
    );
  });

  app.get("/v0/conversations/unread-count", mayView, (c) => {
    // Counts conversations, not messages: unread counts of 3 and 1 give 2.
    const unread = inboxOf(c.var).conversations.filter(({ summary }) => summary.unreadCount > 0);
    return ok(c, { conversations: unread.length });
  });

  app.get("/v0/conversations/:id", mayView, (c) => ok(c, find(c).summary));

  app.get("/v0/conversations/:id/timeline", mayView, (c) => {
    const { items } = find(c);
    // Pages run backwards from the end, and the cursor is the index where the previous page began.
    // With 100 items and a limit of 40, the pages are 60 to 99, 20 to 59 and 0 to 19. New items
    // are appended, so they do not shift older pages.
    const end = Number(c.req.query("cursor") ?? items.length);
    const start = Math.max(0, end - (Number(c.req.query("limit")) || 40));
    // Each page is newest first. Reversing is harmless to the stored items, because slice returns
    // a copy.
    const page = { items: items.slice(start, end).reverse(), nextCursor: start ? String(start) : null };
    return ok(c, withAddresses({ ...page, hasMore: start > 0 }, c.req.url));
  });

  app.get("/v0/conversations/:id/contact-panel", mayView, (c) => ok(c, contactPanel(c, find(c))));

  // Viewing is enough to mark as read, and this adds no event to the timeline.
  app.post("/v0/conversations/:id/read", mayView, (c) => ok(c, change(c.var, find(c), { unreadCount: 0 })));

  app.post("/v0/conversations/:id/messages", mayReply, async (c) => {
    const conversation = find(c);
    const { clientMessageId, text, attachments, savedReplyId } = await bodyOf(c);
    // The storage key doubles as the file's address. withAddresses completes it in the answer if
    // it starts with "/v0/files/".
    const files = (Array.isArray(attachments) ? attachments : []).map((file) => ({
      ...file,
      status: "READY",
      url: file.storageKey,
    }));
    if (!textOf(text) && files.length === 0) return invalid(c, "پیام خالی است");
    // Placeholders are filled in only for a saved reply, so text typed by hand is sent as written.
    // A message with files alone gets null as its text.
    const message = sendOnce(c, conversation, String(clientMessageId), {
      text: (savedReplyId ? withNames(c, conversation, textOf(text)) : textOf(text)) || null,
      attachments: files.length > 0 ? files : null,
    });
    return ok(c, withAddresses({ message, conversation: conversation.summary }, c.req.url));
  });

  app.post("/v0/conversations/:id/product-cards", mayReply, async (c) => {
    const conversation = find(c);
    const { clientMessageId, variantIds } = await bodyOf(c);
    // Unknown variants are dropped, and the request fails only when no card is left.
    const cards = (variantIds as number[]).flatMap((id) => productCard(c.var, id) ?? []);
    if (cards.length === 0) return notFound(c, "محصول");
    // A single card and several cards travel under different names, so a reader of the payload has
    // to handle both.
    const payload = cards.length === 1 ? { productCard: cards[0] } : { productCards: cards };
    const message = sendOnce(c, conversation, String(clientMessageId), { payload });
    return ok(c, withAddresses({ messages: [message], conversation: conversation.summary }, c.req.url));
  });

  app.post("/v0/conversations/:id/checkout-links", mayReply, async (c) => {
    const conversation = find(c);
    const { clientMessageId, items, text } = await bodyOf(c);
    // Unlike the cards above, one unknown variant fails the whole request. On a retry this builds
    // a fresh link, but sendOnce returns the first message with the link it already carries.
    const link = checkoutLink(c.var, items as CheckoutItem[]);
    if (!link) return notFound(c, "محصول");
    const itemCount = link.items.length;
    const message = sendOnce(c, conversation, String(clientMessageId), {
      text: textOf(text) || "سبد خرید شما آماده است.",
      payload: { checkoutLink: link },
    });
    const createdAt = message.createdAt;
    // A retried message keeps its first creation time, which is how a link already listed is
    // recognised. Without this check, a retry would list the link and add the event a second time.
    if (!conversation.links.some((one) => one.createdAt === createdAt)) {
      conversation.links.push({
        id: nextId(c.var),
        itemCount,
        createdAt,
        openCount: 0,
        expiresAt: link.expiresAt,
      });
      addEvent(c.var, conversation, { ...me(c), type: "CHECKOUT_LINK_SENT", data: { itemCount } });
    }
    return ok(c, withAddresses({ messages: [message], conversation: conversation.summary }, c.req.url));
  });

  app.post("/v0/conversations/:id/take-over", mayReply, (c) => {
    const adminId = c.var.person.id;
    addEvent(c.var, find(c), {
      ...me(c),
      type: "RESPONDER_CHANGED",
      data: { to: { responder: "HUMAN", adminId } },
    });
    // The event alone does not touch the summary. This call sets the new responder and gives the
    // conversation a new change number.
    return ok(c, change(c.var, find(c), { responder: "HUMAN", responderAdminId: adminId }));
  });

  app.post("/v0/conversations/:id/release", mayReply, (c) => {
    addEvent(c.var, find(c), { ...me(c), type: "RESPONDER_CHANGED", data: { to: { responder: "RULES" } } });
    return ok(c, change(c.var, find(c), { responder: "RULES", responderAdminId: null }));
  });

  app.post("/v0/conversations/:id/assign", can("conversations.assign"), async (c) => {
    const { assigneeAdminId } = await bodyOf(c);
    // Anything that is not a number, null included, removes the assignee.
    const to = typeof assigneeAdminId === "number" ? assigneeAdminId : null;
    addEvent(c.var, find(c), { ...me(c), type: to === null ? "UNASSIGNED" : "ASSIGNED", data: { to } });
    return ok(c, { conversation: change(c.var, find(c), { assigneeAdminId: to }) });
  });

  app.post("/v0/conversations/:id/status", mayReply, async (c) => {
    const status = (await bodyOf(c)).status as ConversationStatus;
    addEvent(c.var, find(c), { ...me(c), type: "STATUS_CHANGED", data: { to: status } });
    return ok(c, change(c.var, find(c), { status }));
  });

  app.post("/v0/conversations/:id/notes", mayReply, async (c) => {
    const body = textOf((await bodyOf(c)).body);
    if (!body) return invalid(c, "یادداشت خالی است");
    addEvent(c.var, find(c), { ...me(c), type: "NOTE", body });
    // No field changes, but the call still raises the version and the change number, so clients
    // that poll learn about the note.
    return ok(c, { conversation: change(c.var, find(c), {}) });
  });

  app.on(["POST", "DELETE"], "/v0/conversations/:id/tags/:tagId", mayReply, (c) => {
    const conversation = find(c);
    const tag = inboxOf(c.var).tags.find(({ id }) => id === Number(c.req.param("tagId")));
    if (!tag) return notFound(c, "برچسب");
    // Taking the tag out first makes both methods repeatable. With tags 1 and 2, adding 2 again
    // gives 1 and 2 rather than a duplicate, and deleting 2 leaves 1.
    const others = (conversation.summary.tagIds ?? []).filter((id) => id !== tag.id);
    const isAdded = c.req.method === "POST";
    const data = { name: tag.name };
    addEvent(c.var, conversation, { ...me(c), type: isAdded ? "TAG_ADDED" : "TAG_REMOVED", data });
    return ok(c, change(c.var, conversation, { tagIds: isAdded ? [...others, tag.id] : others }));
  });

  app.get("/v0/conversation-tags", mayView, (c) => {
    const { tags, conversations } = inboxOf(c.var);
    // Counted on request from the conversations, so the tags hold no number that could go out of
    // date.
    const countOf = (id: number) =>
      conversations.filter(({ summary }) => summary.tagIds?.includes(id)).length;
    return ok(
      c,
      tags.map((tag) => ({ ...tag, conversationCount: countOf(tag.id) })),
    );
  });

  app.get("/v0/conversation-saved-replies", mayView, (c) => {
    // Drops one leading slash, so typing "/hello" searches for "hello" in the title, shortcut and
    // body.
    const search = c.req.query("q")?.replace(/^\//, "");
    const items = inboxOf(c.var).savedReplies.filter(({ title, shortcut, body }) =>
      matches(search, title, shortcut, body),
    );
    return ok(c, { items });
  });
};
