/*
 * Makes the changes to conversations and tells connected clients about them. addMessage and
 * addEvent append to a conversation's items, and change replaces its summary and advances the
 * inbox's change counter, by which clients later ask what they have missed. addMessage calls
 * change itself, but addEvent does not, so its callers do that when the summary should move too.
 * deliver plays the customer's side with timers and ends in addMessage again.
 */
import type {
  ConversationEvent,
  ConversationMessage,
  ConversationSummary,
  InboxLiveEvent,
} from "@/domain/inbox/records";
import { membershipOf, permissionsOf } from "../context";
import type { Place } from "../shop";
import { type Conversation, inboxOf, nextId } from "./records";
import { previewOf } from "./sample";

/** Turns file paths into full URLs with the origin of `asked`, the URL with which this client reached the service. */
export const withAddresses = <T>(value: T, asked: string): T =>
  JSON.parse(JSON.stringify(value).replaceAll('"/v0/files/', `"${new URL(asked).origin}/v0/files/`));

/** Sends events to all connected clients of this shop whose user may view its conversations. */
function tell({ shop, business }: Place, ...events: InboxLiveEvent[]) {
  for (const { session, address, send } of shop.clients) {
    // Membership and permission are looked up for each event sent, so a client that loses the
    // right stops receiving without having to reconnect.
    const membership = membershipOf(shop, session.personId, business.id);
    if (session.businessId !== business.id || !membership) continue;
    if (!permissionsOf(membership).has("conversations.view")) continue;
    // Clients connect with a ws or wss address, but files are fetched over http or https.
    // Replacing the leading "ws" turns wss into https as well.
    const origin = address.replace(/^ws/, "http");
    send({ type: "CONVERSATION_EVENTS", events: withAddresses(events, origin) });
  }
}

export function change(place: Place, conversation: Conversation, fields: Partial<ConversationSummary>) {
  const inbox = inboxOf(place);
  // The counter gives each change in the inbox its own number, and the conversation keeps its
  // latest. With the counter at 41, this change gets 42.
  inbox.changes += 1;
  conversation.changedAt = inbox.changes;
  // A new object replaces the summary, so a reference taken earlier goes stale and must be read
  // again. The version and time come last, so the given fields cannot override them.
  conversation.summary = {
    ...conversation.summary,
    ...fields,
    version: conversation.summary.version + 1,
    updatedAt: new Date().toISOString(),
  };
  tell(place, { type: "conversation.updated", conversation: conversation.summary });
  return conversation.summary;
}

export function addMessage(
  place: Place,
  conversation: Conversation,
  fields: Partial<ConversationMessage>,
): ConversationMessage {
  const createdAt = new Date().toISOString();
  // The defaults describe a direct message from a customer. The given fields come last and win,
  // which is how staff messages become outbound.
  const message: ConversationMessage = {
    id: nextId(place),
    conversationId: conversation.summary.id,
    direction: "INBOUND",
    authorKind: "CUSTOMER",
    surface: "DIRECT",
    attachments: null,
    payload: null,
    deliveryStatus: "DELIVERED",
    createdAt,
    ...fields,
  };
  conversation.items.push({ kind: "message", message });
  tell(place, { type: "message.created", message });
  const isInbound = message.direction === "INBOUND";
  const { unreadCount, waitingSince } = conversation.summary;
  // An inbound message keeps an earlier waitingSince, so the wait counts from the first unanswered
  // message, and it raises the unread count and opens the conversation again. An outbound message
  // ends the wait but leaves unread count and status alone, because spreading false adds nothing.
  change(place, conversation, {
    lastMessageAt: createdAt,
    lastMessageDirection: message.direction,
    lastMessagePreview: previewOf(message),
    waitingSince: isInbound ? (waitingSince ?? createdAt) : null,
    ...(isInbound && { unreadCount: unreadCount + 1, status: "OPEN" }),
  });
  return message;
}

export function addEvent(place: Place, conversation: Conversation, fields: Partial<ConversationEvent>) {
  const event: ConversationEvent = {
    id: nextId(place),
    conversationId: conversation.summary.id,
    type: "CREATED",
    actorKind: "SYSTEM",
    createdAt: new Date().toISOString(),
    ...fields,
  };
  conversation.items.push({ kind: "event", event });
  tell(place, { type: "event.created", event });
}

const ANSWERS = ["ممنون از پاسخ سریع شما", "باشد، همین را می‌خواهم.", "عالی است، سفارش می‌دهم."];

/** Simulates a customer who receives, reads and after a moment answers the message. */
export function deliver(place: Place, conversation: Conversation, message: ConversationMessage) {
  const { pace } = inboxOf(place);
  // A pace of null switches the simulation off, and the message keeps its status.
  if (pace === null) return;
  // The pace is in milliseconds: at 10,000 the steps come after 2, 7 and 10 seconds. With unref, a
  // waiting timer does not keep the process alive.
  const later = (part: number, step: () => void) => void setTimeout(step, pace * part).unref();
  const reach = (deliveryStatus: "SENT" | "READ") => () => {
    // Changes the very object held in the conversation's items, so the timeline shows the new
    // status too.
    message.deliveryStatus = deliveryStatus;
    const { conversationId, id } = message;
    tell(place, { type: "message.updated", conversationId, messageId: Number(id), deliveryStatus });
  };
  later(0.2, reach("SENT"));
  later(0.7, reach("READ"));
  // Chosen now, not when the timer fires. With 7 items in the conversation, 7 % 3 picks the second
  // answer.
  const text = ANSWERS[conversation.items.length % ANSWERS.length];
  later(1, () => void addMessage(place, conversation, { text }));
}
