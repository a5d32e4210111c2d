import type {
  ChannelKind,
  ConversationStatus,
  ConversationSummary,
  DeliveryStatus,
} from "@/domain/inbox/records";
import { isolateLtr } from "@/domain/text/persian";

export const INBOX_ROUTES = {
  list: "/conversations",
  thread: (id: number) => `/conversations/${id}` as const,
} as const;

export const CHANNEL_LABELS: Readonly<Record<ChannelKind, string>> = {
  TELEGRAM_BOT: "ربات تلگرام",
  BALE_BOT: "ربات بله",
  TELEGRAM_BUSINESS: "تلگرام",
  INSTAGRAM: "اینستاگرام",
  STOREFRONT_WIDGET: "فروشگاه آنلاین",
};

export const STATUS_LABELS: Readonly<Record<ConversationStatus, string>> = {
  OPEN: "باز",
  PENDING: "در انتظار مشتری",
  SNOOZED: "به تعویق افتاده",
  RESOLVED: "بسته‌شده",
};

const DELIVERY_LABELS: Readonly<Record<DeliveryStatus, string>> = {
  PENDING: "در حال ارسال",
  SENDING: "در حال ارسال",
  SENT: "ارسال شد",
  DELIVERED: "رسید",
  READ: "خوانده شد",
  FAILED: "ارسال نشد",
  BLOCKED: "مشتری دریافت پیام را بسته است",
  DROPPED: "پاسخ خودکار لغو شد",
};

const ATTACHMENT_LABELS = new Map([
  ["image", "تصویر"],
  ["video", "ویدیو"],
  ["voice", "پیام صوتی"],
  ["audio", "فایل صوتی"],
  ["sticker", "استیکر"],
]);

/** Whether the channel neither confirmed nor rejected the message, so the customer may have received it. */
export const isUncertain = (status: string, code?: string | null) =>
  status === "FAILED" && code === "DELIVERY_UNCONFIRMED";

export function deliveryLabel(status: string, code?: string | null): string {
  if (isUncertain(status, code)) return "ارسال نامشخص";
  return Object.hasOwn(DELIVERY_LABELS, status) ? DELIVERY_LABELS[status as DeliveryStatus] : "";
}

export const attachmentLabel = (kind?: string | null) => ATTACHMENT_LABELS.get(kind ?? "") ?? "فایل";

type WithContact = Pick<ConversationSummary, "contact">;

export function contactName({ contact }: WithContact): string {
  return contact.displayName?.trim() || (contact.username ? `@${contact.username}` : "مشتری");
}

/** Returns the contact's name for use in Persian text, where a username would otherwise be shown as "name@". */
export function shownName(conversation: WithContact): string {
  const name = contactName(conversation);
  return name.startsWith("@") ? isolateLtr(name) : name;
}

export function contactInitials({ contact }: WithContact): string {
  const source = contact.displayName?.trim() || contact.username || "؟";
  const words = source.replace(/^@/, "").split(/\s+/).filter(Boolean);
  const [first = [], second] = words.map((word) => [...word]);
  return (second ? [first[0], second[0]] : first.slice(0, 2)).join("") || "؟";
}
