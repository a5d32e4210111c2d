/*
 * Builds the conversations that a non-empty inbox starts with. scenes describes them as short
 * scripts whose lines carry an age in minutes, and sampleConversations turns each script into a
 * full record: it dates the lines back from now, gives them ids and derives the summary from the
 * last message. Lines must run from oldest to newest, since the last message and the update time
 * are read from the end of the list. As ages are relative, the samples look equally recent
 * whenever they are built.
 */
import type {
  ChannelKind,
  ConversationEvent,
  ConversationMessage,
  ConversationSummary,
  TimelineItem,
} from "@/domain/inbox/records";
import { sandboxDomain } from "@/domain/sandbox/site-address";
import { catalogOf } from "../catalog/records";
import { SAMPLE_USERS } from "../sample/people";
import type { Place } from "../shop";
import { checkoutLink, productCard } from "./cards";
import type { Conversation } from "./records";

/**
 * In milliseconds, unlike HOUR and DAY below, which are in minutes because they make up a line's
 * age. 2 * DAY is 2880 minutes, and multiplying by MINUTE turns such an age into milliseconds.
 */
const MINUTE = 60_000;
const HOUR = 60;
const DAY = 24 * HOUR;
const [OWNER, MANAGER, CASHIER] = [SAMPLE_USERS.owner.id, SAMPLE_USERS.manager.id, SAMPLE_USERS.cashier.id];

/** A message or event of a conversation. `ago` is its age in minutes. */
type Line = { ago: number; message?: Partial<ConversationMessage>; event?: Partial<ConversationEvent> };
/**
 * Contact and channel are required. Any other summary field given in a scene replaces the default
 * that sampleConversations sets.
 */
type Scene = Pick<ConversationSummary, "contact" | "channelKind"> &
  Partial<ConversationSummary> & { lines: Line[]; customerId?: number; blocked?: boolean };

/**
 * Sets no direction or author, because the defaults in timelineItem already describe an inbound
 * message from the customer.
 */
const said = (ago: number, text: string | null, more: Partial<ConversationMessage> = {}): Line => ({
  ago,
  message: { text, ...more },
});
/**
 * The extra fields are spread last, so a line can replace any of these defaults, such as the owner
 * as author or READ as the delivery status.
 */
const wrote = (ago: number, text: string | null, more: Partial<ConversationMessage> = {}): Line => ({
  ago,
  message: {
    text,
    direction: "OUTBOUND",
    authorKind: "ADMIN",
    authorAdminId: OWNER,
    deliveryStatus: "READ",
    ...more,
  },
});
const step = (ago: number, type: string, more: Partial<ConversationEvent> = {}): Line => ({
  ago,
  event: { type, ...more },
});
/**
 * Spread into the events that the manager carries out, next to their own data or body.
 */
const byStaff = { actorKind: "ADMIN", actorAdminId: MANAGER };

/** Sample conversations for every channel and status, newest first. */
function scenes(place: Place): Scene[] {
  // One flat list of variant ids across the whole catalog, so the samples pick goods by position
  // and do not depend on particular ids.
  const variants = catalogOf(place).products.flatMap((product) => product.variants.map(({ id }) => id));
  const card = (index: number) => productCard(place, variants[index]) ?? undefined;
  // An index without a card yields an empty array, which flatMap drops, so the message shows fewer
  // cards and has no gaps.
  const cards = [3, 8, 14].flatMap((index) => card(index) ?? []);
  // The quantity follows from the index: 1, 5, 9, 12 and 20 give 2, 3, 1, 1 and 3 pieces. The
  // scene that uses the link also copes with having none.
  const link = checkoutLink(
    place,
    [1, 5, 9, 12, 20].map((index) => ({ variantId: variants[index], quantity: 1 + (index % 3) })),
  );
  return [
    {
      contact: { displayName: "مریم احمدی", username: "maryam.ahmadi" },
      channelKind: "INSTAGRAM",
      unreadCount: 2,
      customerId: 1,
      tagIds: [2, 1],
      lines: [
        step(2 * DAY, "CREATED"),
        said(2 * DAY, "سلام، وقت بخیر. این ظرف‌ها را برای هدیه هم بسته‌بندی می‌کنید؟"),
        wrote(2 * DAY - 5, "سلام مریم خانم، بله. بسته‌بندی هدیه رایگان است.", { authorAdminId: MANAGER }),
        wrote(2 * DAY - 4, null, { payload: { productCards: cards }, authorAdminId: MANAGER }),
        step(DAY, "ASSIGNED", { ...byStaff, data: { to: OWNER } }),
        step(DAY - 2, "NOTE", { ...byStaff, body: "برای ۵ اسفند می‌خواهد. رنگ فیروزه‌ای را کنار بگذارید." }),
        said(14, "عالی. همین رنگ را دارید؟", {
          attachments: [
            { kind: "image", status: "READY", url: "/v0/files/pictures/tableware.svg", storageKey: "in/1" },
          ],
        }),
        said(12, "اگر امروز سفارش بدهم، تا پنجشنبه می‌رسد؟"),
      ],
      assigneeAdminId: OWNER,
      responderAdminId: OWNER,
    },
    {
      contact: { username: "kafe_baharestan" },
      channelKind: "TELEGRAM_BOT",
      unreadCount: 1,
      tagIds: [4, 2, 1, 5],
      lines: [
        said(3 * HOUR, "سلام. برای کافه ۴۰ فنجان لازم داریم. قیمت همکار دارید؟"),
        wrote(3 * HOUR - 1, "سلام! چطور می‌توانم کمک کنم؟", {
          authorKind: "AI",
          authorAdminId: null,
          payload: {
            buttons: [
              { type: "url", label: "دیدن فروشگاه", url: `https://${sandboxDomain(place.business.slug)}` },
              { type: "reply", label: "صحبت با یک نفر" },
            ],
          },
        }),
        step(3 * HOUR - 2, "HANDOFF_REQUESTED", { actorKind: "CUSTOMER" }),
        said(40, "می‌خواهم با یک نفر صحبت کنم"),
      ],
    },
    {
      contact: { displayName: "رضا" },
      channelKind: "BALE_BOT",
      responder: "AI",
      lines: [
        said(65, null, {
          attachments: [
            {
              kind: "voice",
              status: "READY",
              url: "/v0/files/none",
              durationSeconds: 14,
              storageKey: "in/2",
            },
          ],
        }),
        wrote(64, "زعفران یک‌مثقالی موجود است. لینک خرید را برایتان می‌فرستم.", { authorKind: "AI" }),
        wrote(63, "سبد شما آماده است:\nhttps://example.test", {
          authorKind: "AI",
          payload: link ? { checkoutLink: link } : null,
        }),
        step(63, "CHECKOUT_LINK_SENT", { actorKind: "AI", data: { itemCount: link?.items.length } }),
        step(50, "CHECKOUT_LINK_OPENED", { actorKind: "CUSTOMER" }),
      ],
    },
    {
      contact: { displayName: "آقای سید محمدحسین موسوی‌نژاد اصفهانی (پخش عمدهٔ لوازم خانگی)" },
      channelKind: "TELEGRAM_BUSINESS",
      status: "PENDING",
      assigneeAdminId: MANAGER,
      responderAdminId: MANAGER,
      customerId: 4,
      tagIds: [5],
      lines: [
        said(5 * HOUR, "فاکتور را فرستادم.", {
          attachments: [
            {
              kind: "file",
              status: "READY",
              url: "https://example.test/f.pdf",
              fileName: "فاکتور فروش اسفند ماه، نسخهٔ نهایی.pdf",
              storageKey: "in/3",
            },
            { kind: "image", status: "PENDING", storageKey: "in/4" },
            { kind: "voice", status: "FAILED", storageKey: "in/5" },
          ],
        }),
        wrote(5 * HOUR - 9, "دریافت شد. بررسی می‌کنیم و خبر می‌دهیم.", {
          authorAdminId: MANAGER,
          deliveryStatus: "DELIVERED",
        }),
        wrote(5 * HOUR - 8, null, {
          authorAdminId: MANAGER,
          payload: { productCard: card(6) },
          deliveryStatus: "SENT",
        }),
        step(5 * HOUR - 8, "STATUS_CHANGED", { ...byStaff, data: { to: "PENDING" } }),
      ],
    },
    {
      contact: { displayName: "مهمان فروشگاه" },
      channelKind: "STOREFRONT_WIDGET",
      responder: "RULES",
      unreadCount: 0,
      lines: [
        said(DAY + 30, "ساعت کار شما؟"),
        wrote(DAY + 30, "هر روز از ۹ صبح تا ۹ شب باز هستیم.", {
          authorKind: "RULE",
          authorAdminId: null,
          deliveryStatus: "SENT",
        }),
      ],
    },
    {
      contact: { displayName: "پویا علی‌پور" },
      channelKind: "TELEGRAM_BOT",
      blocked: true,
      assigneeAdminId: CASHIER,
      responderAdminId: CASHIER,
      tagIds: [3],
      lines: [
        said(2 * DAY + 60, "قوری شکسته رسید!"),
        wrote(2 * DAY + 40, "بسیار متأسفیم. یکی دیگر برایتان می‌فرستیم.", {
          authorAdminId: CASHIER,
          deliveryStatus: "FAILED",
          deliveryErrorCode: "DELIVERY_UNCONFIRMED",
        }),
        wrote(2 * DAY + 30, "لطفاً نشانی‌تان را بنویسید.", {
          authorAdminId: CASHIER,
          deliveryStatus: "BLOCKED",
        }),
        step(2 * DAY + 30, "DELIVERY_FAILED", { actorKind: "SYSTEM" }),
      ],
    },
    {
      contact: { displayName: "نگار سلطانی" },
      channelKind: "INSTAGRAM",
      status: "SNOOZED",
      lines: [said(3 * DAY, "هفتهٔ بعد خبر می‌دهم.")],
    },
    ...Array.from({ length: 41 }, (_, index): Scene => {
      // These 41 resolved conversations come after the seven written out above. They start one day
      // apart, from 4 days ago at index 0 to 44 days ago at index 40, which keeps the whole list
      // newest first.
      const channels: ChannelKind[] = ["TELEGRAM_BOT", "INSTAGRAM", "STOREFRONT_WIDGET"];
      return {
        contact: {
          displayName: `${FIRST_NAMES[index % FIRST_NAMES.length]} ${LAST_NAMES[index % LAST_NAMES.length]}`,
        },
        channelKind: channels[index % channels.length],
        status: "RESOLVED",
        lines: [
          said((4 + index) * DAY, "سفارشم رسید؟"),
          wrote((4 + index) * DAY - 20, "بله، تحویل پست شده است."),
          said((4 + index) * DAY - 30, "ممنون از شما"),
          step((4 + index) * DAY - 40, "STATUS_CHANGED", { ...byStaff, data: { to: "RESOLVED" } }),
        ],
      };
    }),
  ];
}

/**
 * The name lists may stand below scenes because it reads them when it is called, after the module
 * has loaded. Five first names and seven last names give 35 different pairs, so indexes 35 to 40
 * repeat the names of 0 to 5.
 */
const FIRST_NAMES = ["سپیده", "آرش", "طاهره", "نیما", "لیلا"];
const LAST_NAMES = ["مرادی", "نوروزی", "کریمی", "خسروی", "حیدری", "زارعی", "صالحی"];

/**
 * Takes lines, customerId and blocked out of the scene; the rest is spread over the summary's
 * defaults at the end and therefore wins. newId is called once for each line, so the caller's
 * counter moves on by the number of lines.
 */
export const sampleConversations = (place: Place, newId: () => number): Conversation[] =>
  scenes(place).map(({ lines, customerId = null, blocked = false, ...given }, index) => {
    // Counts down so that newer conversations get higher ids, 300 for the first and 253 for the
    // 48th. This agrees with the tie-break in findConversations.
    const id = 300 - index;
    const items = lines.map((line) => timelineItem(line, id, newId));
    // Passes over events at the end. In the BALE_BOT scene the last message is 63 minutes old and
    // the last event 50, so lastMessageAt and updatedAt differ.
    const last = items.findLast((item) => item.kind === "message");
    // Needs at least one line in each scene; an empty list would throw here.
    const updatedAt = new Date(Date.now() - lines[lines.length - 1].ago * MINUTE).toISOString();
    // Stays undefined for a scene made up of events alone, and the summary then has no message
    // time, direction or preview.
    const message = last?.kind === "message" ? last.message : undefined;
    // An inbound last message is not enough for waitingSince. The 41 resolved samples end with the
    // customer's thanks and would show up as waiting without the extra test on the status. The
    // wait is counted from the last message: after two messages 14 and 12 minutes old, it starts
    // at 12.
    const isInbound = message?.direction === "INBOUND";
    return {
      summary: {
        id,
        version: 1,
        status: "OPEN",
        responder: "HUMAN",
        unreadCount: 0,
        assigneeAdminId: null,
        responderAdminId: null,
        tagIds: [],
        waitingSince: isInbound && given.status !== "RESOLVED" ? message.createdAt : null,
        lastMessageAt: message?.createdAt,
        lastMessageDirection: message?.direction,
        lastMessagePreview: previewOf(message),
        updatedAt,
        ...given,
      },
      changedAt: index,
      items,
      customerId,
      blocked,
      links: [],
    };
  });

/** The text that the list of conversations shows for the last message. */
export function previewOf(message: ConversationMessage | undefined): string | null {
  if (!message) return null;
  const { text, payload, attachments } = message;
  // Text wins over cards, and cards over attachments. Keeping just the first line means that a
  // message with a link on its second line shows the sentence before it.
  if (text) return text.split("\n")[0];
  // Reached when the text is null or empty.
  if (payload?.productCard || payload?.productCards) return "کارت محصول";
  return attachments?.length ? "پیوست" : null;
}

function timelineItem(
  { ago, message, event }: Line,
  conversationId: number,
  newId: () => number,
): TimelineItem {
  const createdAt = new Date(Date.now() - ago * MINUTE).toISOString();
  // Drawn once per line. As lines are mapped in order, ids rise with time within a conversation.
  const shared = { id: newId(), conversationId, createdAt };
  // The line's own fields come last and so beat both the defaults and the shared fields. A line
  // without a message becomes an event, which is CREATED by the system unless the line says
  // otherwise.
  return message
    ? {
        kind: "message",
        message: {
          direction: "INBOUND",
          authorKind: "CUSTOMER",
          surface: "DIRECT",
          deliveryStatus: "DELIVERED",
          attachments: null,
          payload: null,
          ...shared,
          ...message,
        },
      }
    : { kind: "event", event: { type: "CREATED", actorKind: "SYSTEM", ...shared, ...event } };
}
