/*
 * Answers reads on a shop's inbox: the filtered list of conversations and the side panel for one
 * contact. The list keeps a conversation when its summary passes all the query's filters, then
 * sorts what is left. The panel joins a conversation to its linked customer and that customer's
 * orders. Nothing here changes the stored records.
 */
import type { ContactPanel, ConversationSummary, PanelCustomer } from "@/domain/inbox/records";
import { matches } from "@/domain/text/search";
import type { Ctx } from "../context";
import { businessCurrencyOf } from "../money";
import { ordersOf } from "../orders/records";
import { customersOf } from "../sample/customers";
import { type Conversation, inboxOf } from "./records";

/**
 * Falls back to updatedAt for a conversation that has events but no message yet.
 */
const activityOf = ({ summary }: Conversation) => Date.parse(summary.lastMessageAt ?? summary.updatedAt);

/**
 * Any view other than "mine" and "unassigned" lets everything through, so an unknown name acts
 * like "all".
 */
function isInView(one: ConversationSummary, view: string, myId: number) {
  if (view === "mine") return one.assigneeAdminId === myId;
  return view !== "unassigned" || one.assigneeAdminId === null;
}

/**
 * Looks at who answers, not at the assignee, so an assigned conversation can still match.
 */
const waitsForAnyone = ({ responder, responderAdminId }: ConversationSummary) =>
  responder === "HUMAN" && responderAdminId === null;

/** Returns the conversations that match the request's filters, most recently active first. */
export function findConversations(c: Ctx) {
  // status and tags take comma-separated lists in which one match is enough. waiting, unread and
  // needsReply turn on with any non-empty text.
  const { view = "all", waiting, status, channel, unread, q, tags, needsReply } = c.req.query();
  // filter returns a new array, so the sort leaves the inbox's own order alone. Equal times put
  // the higher id first.
  return inboxOf(c.var)
    .conversations.filter(({ summary }) => {
      const { contact, tagIds = [] } = summary;
      return (
        isInView(summary, view, c.var.person.id) &&
        (!waiting || waitsForAnyone(summary)) &&
        (!status || status.split(",").includes(summary.status)) &&
        (!channel || channel === summary.channelKind) &&
        (!unread || summary.unreadCount > 0) &&
        (!tags || tags.split(",").some((id) => tagIds.includes(Number(id)))) &&
        (!needsReply || Boolean(summary.waitingSince)) &&
        matches(q, contact.displayName, contact.username)
      );
    })
    .sort((a, b) => activityOf(b) - activityOf(a) || b.summary.id - a.summary.id);
}

export function contactPanel(c: Ctx, conversation: Conversation): ContactPanel {
  const { summary, customerId, blocked, links } = conversation;
  // A null customerId matches nobody, and party is then null.
  const customer = customersOf(c.var).find(({ id }) => id === customerId);
  return {
    contact: { ...summary.contact, channelKind: summary.channelKind, blocked },
    party: customer ? panelCustomer(c, customer) : null,
    customer: null,
    checkoutLinks: links,
  };
}

function panelCustomer(c: Ctx, customer: ReturnType<typeof customersOf>[number]): PanelCustomer {
  const orders = ordersOf(c.var).filter(({ userId }) => userId === customer.id);
  // Unpaid orders count in orderCount but not in totalPaid: a paid order of 300 and an unpaid one
  // of 200 give 2 and 300.
  const paid = orders.filter(({ paymentStatus }) => paymentStatus === "PAID");
  return {
    displayName: `${customer.firstName} ${customer.lastName}`,
    mobile: customer.mobile,
    orderCount: orders.length,
    totalPaid: {
      amount: paid.reduce((sum, { total }) => sum + total, 0),
      currencyLabel: businessCurrencyOf(c.var).symbol,
    },
    recentOrders: orders.slice(0, 3).map(({ id, orderNumber, status, total, createdAt }) => ({
      id,
      orderNumber,
      status,
      total,
      createdAt,
    })),
    openCarts: [{ kind: "BOT_CART", id: 1, itemCount: 3, updatedAt: new Date().toISOString() }],
  };
}
