import {
  isOrderAttentionQueue,
  type OrderAttentionQueue,
  type OrderChannel,
  type OrderPaymentStatus,
  type OrderStatus,
  orderChannelLabels,
  orderStatusLabels,
  paymentStatusLabels,
} from "@/domain/orders/status";
import type { OrderListFilters } from "../order-filters";
import { isOrderTab, ORDER_TABS, type OrderTab } from "./order-tabs";

export const ATTENTION_QUEUE_LABELS: Record<OrderAttentionQueue, string> = {
  awaiting_acceptance: "سفارش‌های جدید منتظر تأیید",
  to_ship: "سفارش‌های آماده ارسال",
  to_collect: "سفارش‌های پرداخت‌نشده",
};
export const RECEIPT_QUEUE_LABEL = "رسیدهای کارت‌به‌کارت منتظر بررسی";

export const DATE_RANGE_OPTIONS = [
  { value: "all", label: "همه بازه‌ها" },
  { value: "today", label: "امروز" },
  { value: "yesterday", label: "دیروز" },
  { value: "last_7_days", label: "۷ روز اخیر" },
  { value: "last_30_days", label: "۳۰ روز اخیر" },
  { value: "this_month", label: "این ماه" },
  { value: "last_month", label: "ماه قبل" },
] as const;

export type OrdersListFilters = {
  searchQuery: string;
  paymentFilter: "all" | OrderPaymentStatus;
  channelFilter: "all" | OrderChannel;
  returnFilter: "all" | "with" | "without";
  receiptFilter: "all" | "pending";
  dateRangeFilter: (typeof DATE_RANGE_OPTIONS)[number]["value"];
  statusFilter: "all" | OrderStatus;
};

/** Stored with its fields in this order. */
export const DEFAULT_ORDER_FILTERS: OrdersListFilters = {
  searchQuery: "",
  paymentFilter: "all",
  channelFilter: "all",
  returnFilter: "all",
  receiptFilter: "all",
  dateRangeFilter: "all",
  statusFilter: "all",
};
const FIELDS = Object.keys(DEFAULT_ORDER_FILTERS) as (keyof OrdersListFilters)[];

/** What each choice may be. */
const CHOICES: Record<Exclude<keyof OrdersListFilters, "searchQuery">, readonly string[]> = {
  paymentFilter: ["all", ...Object.keys(paymentStatusLabels)],
  channelFilter: ["all", ...Object.keys(orderChannelLabels)],
  returnFilter: ["all", "with", "without"],
  receiptFilter: ["all", "pending"],
  dateRangeFilter: DATE_RANGE_OPTIONS.map(({ value }) => value),
  statusFilter: ["all", ...Object.keys(orderStatusLabels)],
};

/** The stored filters, field by field: what cannot be one keeps its current value. A search ends with its visit. */
export function readStoredFilters(stored: unknown, current: OrdersListFilters): OrdersListFilters {
  if (typeof stored !== "object" || stored === null) return current;
  const record = stored as Record<string, unknown>;
  const valid = FIELDS.filter((field) => {
    const value = record[field];
    return field !== "searchQuery" && typeof value === "string" && CHOICES[field].includes(value);
  });
  return {
    ...current,
    ...Object.fromEntries(valid.map((field) => [field, record[field]])),
    searchQuery: "",
  };
}

export const areSameFilters = (one: OrdersListFilters, other: OrdersListFilters) =>
  FIELDS.every((field) => one[field] === other[field]);

/** Which orders the list shows: those of a tab, or a queue of work that goes through all tabs. */
export type OrderListView = {
  tab: OrderTab;
  attention: OrderAttentionQueue | null;
  isReceiptQueue: boolean;
  filters: OrdersListFilters;
};

export function queueTitle({ attention, isReceiptQueue }: OrderListView): string | null {
  if (attention) return ATTENTION_QUEUE_LABELS[attention];
  return isReceiptQueue ? RECEIPT_QUEUE_LABEL : null;
}

export const shownReceiptFilter = ({ isReceiptQueue, filters }: OrderListView) =>
  isReceiptQueue ? "pending" : filters.receiptFilter;

/** The text that is searched for does not count as a filter. */
export function hasFilters(view: OrderListView): boolean {
  const choices = { ...view.filters, receiptFilter: shownReceiptFilter(view), searchQuery: "" };
  return view.attention !== null || !areSameFilters(choices, DEFAULT_ORDER_FILTERS);
}

/** The service gets the whole text as one token; a single letter would match nearly everything. */
export function searchTokensOf(text: string): string[] {
  const cleaned = text
    .replace(/[,،|]+/g, " ")
    .replace(/\s+/g, " ")
    .trim();
  return /^[0-9۰-۹]+$/.test(cleaned) || cleaned.length >= 2 ? [cleaned] : [];
}

const chosen = <T extends string>(value: T | "all") =>
  value === "all" ? undefined : [value as Exclude<T, "all">];

/** What the list and its counts ask for alike. */
export function sharedRequest(view: OrderListView, searchText: string): OrderListFilters {
  const { attention, filters } = view;
  const tokens = searchTokensOf(searchText);
  return {
    paymentStatus: chosen(filters.paymentFilter),
    orderChannel: chosen(filters.channelFilter),
    attention: attention ?? undefined,
    hasReturn: filters.returnFilter === "all" ? undefined : filters.returnFilter === "with",
    hasPendingPaymentReceipt: shownReceiptFilter(view) === "pending" || undefined,
    dateRanges: chosen(filters.dateRangeFilter),
    searchTokens: tokens.length > 0 ? tokens : undefined,
  };
}

/** The statuses of a tab that the status filter leaves. */
export function statusesOfTab(tab: OrderTab, statusFilter: OrdersListFilters["statusFilter"]): OrderStatus[] {
  const statuses: readonly OrderStatus[] = ORDER_TABS.find(({ key }) => key === tab)?.statuses ?? [];
  return statuses.filter((status) => statusFilter === "all" || status === statusFilter);
}

/** An empty list of statuses: nothing can match, and nothing is asked for. */
export function listRequest(view: OrderListView, searchText: string): OrderListFilters {
  const { statusFilter } = view.filters;
  return {
    ...sharedRequest(view, searchText),
    includeUser: true,
    includeReturnSummary: true,
    status: queueTitle(view) ? chosen(statusFilter) : statusesOfTab(view.tab, statusFilter),
  };
}

export type TabCount = { count: number; isCapped: boolean };
type StatusCounts = { counts: Partial<Record<OrderStatus, number>>; capped: readonly OrderStatus[] };

/** Unknown as long as the service has not answered. */
export function countOfTab(
  tab: OrderTab,
  statusFilter: OrdersListFilters["statusFilter"],
  reply: StatusCounts | undefined,
): TabCount | undefined {
  const statuses = statusesOfTab(tab, statusFilter);
  if (statuses.length === 0) return { count: 0, isCapped: false };
  return (
    reply && {
      count: statuses.reduce((sum, status) => sum + (reply.counts[status] ?? 0), 0),
      isCapped: statuses.some((status) => reply.capped.includes(status)),
    }
  );
}

export type OrderListParams = {
  tab?: string;
  receipt?: string;
  attention?: string;
  /** Differs from link to link, so that the same one can be followed twice. */
  actionNonce?: string;
};

/** Null when the user came without a wish. */
export function wishOf({ tab, receipt, attention, actionNonce }: OrderListParams): string | null {
  return tab || receipt || attention ? JSON.stringify([tab, receipt, attention, actionNonce]) : null;
}

/** What another screen has sent the user for. It begins without the filters of earlier visits. */
export function viewForParams(
  view: OrderListView,
  { tab, receipt, attention }: OrderListParams,
): OrderListView {
  return {
    tab: isOrderTab(tab) ? tab : view.tab,
    isReceiptQueue: receipt === "pending",
    attention: isOrderAttentionQueue(attention) ? attention : null,
    filters: { ...DEFAULT_ORDER_FILTERS },
  };
}
