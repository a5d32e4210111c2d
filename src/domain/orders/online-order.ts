/*
 * Turns the service's codes, amounts, dates and addresses for online orders into what a screen
 * shows, and decides which move to offer and whether that move issues an invoice. The functions
 * keep no state. Codes go through lookup tables that have a fallback for values they don't list.
 * Amounts go from decimal text to scaled bigint integers through `toScaled`, so that they can be
 * added and compared exactly, and back through `scaledText` or `scaledNumber`.
 */
import { isIsoDay } from "../dates/jalali";
import { parseScaled, scaledToString } from "../money/amount";
import { formatOrderNumber } from "./order-number";

export type OnlineOrderTone = "neutral" | "success" | "info" | "warning" | "danger";

/** Labels for the service's codes. Screens show a code without a label as it is. */
type Labels = Readonly<Partial<Record<string, string>>>;

export const CHANNEL_LABELS: Labels = { STOREFRONT: "فروشگاه آنلاین", BOT: "ربات" };

export const FULFILMENT_LABELS = {
  NONE: "آماده‌سازی نشده",
  PREPARING: "در حال آماده‌سازی",
  SHIPPED: "ارسال‌شده",
  DELIVERED: "تحویل‌شده",
  PICKED_UP: "تحویل حضوری",
} as const satisfies Labels;

export const INVOICE_TIMING_LABELS: Labels = {
  ON_ACCEPT: "هنگام پذیرش",
  ON_SHIP: "هنگام ارسال",
  ON_DELIVERY: "هنگام تحویل",
};

export const PAYMENT_METHOD_LABELS: Labels = {
  CASH: "نقد",
  CARD_TERMINAL: "کارتخوان",
  GATEWAY: "درگاه",
  BANK_TRANSFER: "کارت‌به‌کارت",
  CHEQUE: "چک",
  BNPL: "خرید اعتباری",
  SETTLEMENT_DISCOUNT: "تخفیف تسویه",
};

export const ATTEMPT_STATUS_LABELS: Labels = {
  CREATED: "ساخته‌شده",
  REDIRECTED: "در درگاه",
  VERIFYING: "در حال بررسی",
  SUCCEEDED: "موفق",
  FAILED: "ناموفق",
  UNKNOWN: "نامعلوم",
  EXPIRED: "منقضی",
};

export const OUTBOX_STATUS_LABELS: Labels = {
  PENDING: "در صف",
  PROCESSING: "در حال ارسال",
  SENT: "انجام شد",
  FAILED: "ناموفق؛ دوباره تلاش می‌شود",
  DEAD: "متوقف؛ از پنل ارائه‌دهنده انجام دهید",
};

export const PROOF_STATUS: Readonly<Partial<Record<string, { label: string; tone: OnlineOrderTone }>>> = {
  PENDING_REVIEW: { label: "در انتظار بررسی", tone: "warning" },
  ACCEPTED: { label: "تأییدشده", tone: "success" },
  REJECTED: { label: "ردشده", tone: "danger" },
};

export const RESERVATION_LABELS: Labels = { ACTIVE: "رزروشده", RELEASED: "آزادشده", CONSUMED: "مصرف‌شده" };

/**
 * This list also serves as the `ON_ACCEPT` entry of `INVOICING_MOVES`, so a move added here will
 * also issue the invoice of a not yet invoiced order with that timing.
 */
export const MOVES = ["accept", "prepare", "ship", "deliver", "pickUp"] as const;
export type ForwardMove = (typeof MOVES)[number];
export type OnlineOrderMove = ForwardMove | "reissue";

/**
 * The full `Record` makes a move without text a type error, unlike the `Labels` tables, where a
 * missing code is allowed.
 */
export const MOVE_TEXT: Readonly<Record<OnlineOrderMove, { action: string; desc: string }>> = {
  accept: {
    action: "پذیرش سفارش",
    desc: "سفارش پذیرفته و کالاهای آن تا صدور فاکتور یا لغو رزرو می‌شود.",
  },
  prepare: { action: "شروع آماده‌سازی", desc: "سفارش «در حال آماده‌سازی» ثبت می‌شود." },
  ship: { action: "ثبت ارسال", desc: "سفارش «ارسال‌شده» (تحویل به پیک یا پست) ثبت می‌شود." },
  deliver: { action: "ثبت تحویل", desc: "سفارش «تحویل‌شده» به مشتری ثبت می‌شود." },
  pickUp: { action: "تحویل حضوری", desc: "مشتری سفارش را از فروشگاه تحویل گرفت." },
  reissue: {
    action: "صدور دوبارهٔ فاکتور",
    desc: "فاکتور پیشین این سفارش ابطال شده و کالای آن پیش‌تر ارسال یا تحویل شده است؛ فاکتور تازه در همین وضعیت صادر می‌شود.",
  },
};

/**
 * Null, an empty string and the number 0 all give the general label without a number.
 */
export function onlineOrderLabel(number: string | number | null | undefined): string {
  return number ? `سفارش ${formatOrderNumber(String(number), "fa")}` : "سفارش آنلاین";
}

/**
 * `NONE` is left out on purpose: without a tone here, `onlineOrderState` falls through to the
 * order's own status. Each key must also exist in `FULFILMENT_LABELS`, because the cast there
 * hides a missing label from the compiler.
 */
const STATES_BY_FULFILMENT: Readonly<Partial<Record<string, OnlineOrderTone>>> = {
  DELIVERED: "success",
  PICKED_UP: "success",
  SHIPPED: "info",
  PREPARING: "info",
};
const STATES_BY_STATUS: Readonly<Partial<Record<string, { label: string; tone: OnlineOrderTone }>>> = {
  PLACED: { label: "در انتظار پذیرش", tone: "warning" },
  ACCEPTED: { label: "پذیرفته‌شده", tone: "info" },
  INVOICED: { label: "فاکتورشده", tone: "info" },
};

/**
 * Returns the status to show. Once preparation has begun, this is the fulfilment status, except for cancelled orders
 * and drafts.
 */
export function onlineOrderState(order: { status: string; fulfilment?: string | null }): {
  label: string;
  tone: OnlineOrderTone;
} {
  const { status, fulfilment } = order;
  if (status === "CANCELLED") return { label: "لغوشده", tone: "neutral" };
  if (status === "DRAFT") return { label: "در انتظار پرداخت", tone: "neutral" };
  const tone = STATES_BY_FULFILMENT[fulfilment ?? ""];
  if (tone) return { label: FULFILMENT_LABELS[fulfilment as keyof typeof FULFILMENT_LABELS], tone };
  // A status without an entry is shown as its raw code in a neutral tone, so "HELD" gives the
  // label "HELD".
  return STATES_BY_STATUS[status] ?? { label: status, tone: "neutral" };
}

/** The move that the order's page offers as its main action. */
export function primaryMove<M extends OnlineOrderMove>(moves: readonly M[]): M | null {
  // Takes the first move, in the caller's order, that is neither "prepare" nor "pickUp", and falls
  // back to the first of those two. ["prepare", "ship"] gives "ship", ["prepare", "pickUp"] gives
  // "prepare", and an empty list gives null.
  return moves.find((move) => move !== "prepare" && move !== "pickUp") ?? moves[0] ?? null;
}

/**
 * Each timing lists its own move and the later ones. An order that goes straight to "deliver"
 * under `ON_SHIP` therefore still gets its invoice.
 */
const INVOICING_MOVES: Readonly<Partial<Record<string, readonly OnlineOrderMove[]>>> = {
  ON_ACCEPT: MOVES,
  ON_SHIP: ["ship", "deliver", "pickUp"],
  ON_DELIVERY: ["deliver", "pickUp"],
};

export function moveIssuesInvoice(
  move: OnlineOrderMove,
  invoiceTiming: string | null | undefined,
  status: string,
): boolean {
  if (move === "reissue") return true;
  // Only these two statuses can still lead to a first invoice. An `INVOICED` order returns false
  // here even if its timing lists the move, which rules out announcing a second invoice.
  if (status !== "PLACED" && status !== "ACCEPTED") return false;
  // A missing or unknown timing has no list, so the answer is false.
  return INVOICING_MOVES[invoiceTiming ?? ""]?.includes(move) ?? false;
}

/** The number of decimal places in scaled amounts, which are integers in ten-thousandths of the major unit. */
const SCALE = 4;

/** Converts an amount to a scaled integer, or returns 0 if the amount cannot be read. */
export function toScaled(value: unknown): bigint {
  // Unreadable text such as "1e5" gives the same 0n as a real zero, so callers can't tell them
  // apart. Digits beyond the fourth decimal place are rounded: "0.00005" becomes 1n.
  return parseScaled(value ?? 0, SCALE, true) ?? 0n;
}

/**
 * Drops trailing zeros: 15000n gives "1.5" and 10000n gives "1".
 */
export function scaledText(scaled: bigint): string {
  return scaledToString(scaled, SCALE);
}

/**
 * Large amounts can lose precision as a number, so do the arithmetic on the bigint and convert
 * last.
 */
export function scaledNumber(scaled: bigint): number {
  return Number(scaledText(scaled));
}

/**
 * Null and unreadable values count as zero and so return false.
 */
export function isPositive(value: unknown): boolean {
  return toScaled(value) > 0n;
}

/** Returns noon UTC on the text's date, because Tehran then has the same date. Null if the text has no valid date. */
export function dayInstant(text: string | null | undefined): Date | null {
  // Keeps the date as it is written and ignores any time after it, without converting between time
  // zones.
  const day = text?.slice(0, 10);
  return isIsoDay(day) ? new Date(`${day}T12:00:00Z`) : null;
}

export interface OnlineOrderAddress {
  province?: string | null;
  city?: string | null;
  address?: string | null;
  postalCode?: string | number | null;
}

export function addressText(address: OnlineOrderAddress | null | undefined): string {
  if (!address) return "";
  const { province, city, address: street, postalCode } = address;
  // The postal code becomes labelled text before the filter, so the number 71 passes the string
  // check. Null, blank and non-string parts are dropped and leave no stray separators.
  return [province, city, street, postalCode && `کد پستی ${postalCode}`]
    .filter((part) => typeof part === "string" && part.trim())
    .join("، ");
}
