/*
 * Defines the state of a shop's inbox and how it starts out. inboxOf builds it from the place: a
 * business marked "empty" gets no conversations, tags or saved replies, any other gets the sample
 * ones. Sample items and later calls of nextId draw on the same lastId counter, so their ids do
 * not clash.
 */
import type {
  ConversationSummary,
  ConversationTag,
  PanelCheckoutLink,
  SavedReply,
  TimelineItem,
} from "@/domain/inbox/records";
import { type Place, records } from "../shop";
import { sampleConversations } from "./sample";

export interface Conversation {
  summary: ConversationSummary;
  /** The value of the inbox's `changes` counter when this conversation last changed. */
  changedAt: number;
  /** Oldest first. */
  items: TimelineItem[];
  /** The shop's customer that this contact is linked to, if any. */
  customerId: number | null;
  blocked: boolean;
  links: PanelCheckoutLink[];
}

interface Inbox {
  conversations: Conversation[];
  tags: Omit<ConversationTag, "conversationCount">[];
  savedReplies: SavedReply[];
  changes: number;
  /**
   * The id handed out last, not the next free one.
   */
  lastId: number;
  /** Milliseconds until a customer answers a message. Null turns off answers and delivery updates. */
  pace: number | null;
}

const TAGS: Inbox["tags"] = [
  { id: 1, name: "پیگیری ارسال", color: "blue" },
  { id: 2, name: "مشتری همیشگی", color: "green" },
  { id: 3, name: "شکایت", color: "red" },
  { id: 4, name: "خرید عمده", color: "purple" },
  { id: 5, name: "منتظر موجود شدن کالا در انبار مرکزی", color: "amber" },
];

const SAVED_REPLIES: SavedReply[] = [
  {
    id: 1,
    title: "سلام و خوش‌آمد",
    shortcut: "salam",
    body: "سلام {نام} عزیز، به {نام فروشگاه} خوش آمدید. در خدمتیم.",
  },
  {
    id: 2,
    title: "زمان ارسال",
    shortcut: "ersal",
    body: "سفارش‌های تهران همان روز و سفارش‌های شهرستان تا سه روز کاری به دستتان می‌رسد.\nکد رهگیری پستی پس از تحویل به پست برایتان پیامک می‌شود و از همان‌جا می‌توانید مسیر بسته را ببینید.\nاگر عجله دارید، ارسال با پیک هم ممکن است.",
  },
  { id: 3, title: "ساعت کار", shortcut: null, body: "هر روز از ۹ صبح تا ۹ شب باز هستیم؛ جمعه‌ها از ۴ عصر." },
];

export const inboxOf = records("inbox", (place): Inbox => {
  const isEmpty = place.business.filled === "empty";
  // Tags are copied, so editing a tag in one inbox leaves TAGS as it is.
  const inbox: Inbox = {
    conversations: [],
    tags: isEmpty ? [] : TAGS.map((tag) => ({ ...tag })),
    savedReplies: isEmpty ? [] : SAVED_REPLIES,
    changes: 0,
    lastId: 70_000,
    pace: 2500,
  };
  // The inbox object has to exist first, because the callback raises its lastId. The first sample
  // item gets id 70001.
  if (!isEmpty) inbox.conversations = sampleConversations(place, () => ++inbox.lastId);
  // The 48 samples carry changedAt values 0 to 47, so the counter starts above them all.
  inbox.changes = inbox.conversations.length;
  return inbox;
});

export function nextId(place: Place): number {
  const inbox = inboxOf(place);
  inbox.lastId += 1;
  return inbox.lastId;
}
