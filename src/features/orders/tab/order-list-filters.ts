import {
  isOrderAttentionQueue,
  type OrderAttentionQueue,
  type OrderStatus,
  orderChannelLabels,
  orderStatusLabels,
  paymentStatusLabels,
} from "@/domain/orders/status";
import { plainMobile } from "@/domain/text/pasted";
import type { OrderListFilters } from "../order-filters";
import { isOrderTab, ORDER_TABS, type OrderTab } from "./order-tabs";

export const ATTENTION_QUEUE_LABELS: Record<OrderAttentionQueue, string> = {
  awaiting_acceptance: "سفارش‌های جدید منتظر تأیید",
  to_ship: "سفارش‌های آماده ارسال",
  to_collect: "سفارش‌های پرداخت‌نشده",
};
export const RECEIPT_QUEUE_LABEL = "رسیدهای کارت‌به‌کارت منتظر بررسی";

const optionsOf = <Value extends string>(labels: Record<Value, string>) => [
  { value: "all" as const, label: "همه" },
  ...(Object.keys(labels) as Value[]).map((value) => ({ value, label: labels[value] })),
];

const DATE_RANGE_OPTIONS = [
  { value: "all", label: "همه بازه‌ها" },
  { value: "today", label: "امروز" },
  { value: "yesterday", label: "دیروز" },
  { value: "last_7_days", label: "۷ روز اخیر" },
  { value: "last_30_days", label: "۳۰ روز اخیر" },
  { value: "this_month", label: "این ماه" },
  { value: "last_month", label: "ماه قبل" },
] as const;

/** The filters of the list, in the order in which the filter sheet shows them. */
export const ORDER_FILTERS = [
  { name: "statusFilter", title: "وضعیت سفارش", options: optionsOf(orderStatusLabels) },
  { name: "paymentFilter", title: "وضعیت پرداخت", options: optionsOf(paymentStatusLabels) },
  { name: "channelFilter", title: "کانال سفارش", options: optionsOf(orderChannelLabels) },
  {
    name: "returnFilter",
    title: "وضعیت مرجوعی",
    options: optionsOf({ with: "دارای مرجوعی", without: "بدون مرجوعی" }),
  },
  { name: "receiptFilter", title: "رسید پرداخت", options: optionsOf({ pending: "در انتظار بررسی رسید" }) },
  { name: "dateRangeFilter", title: "بازه زمانی", options: DATE_RANGE_OPTIONS },
] as const;

export type OrderFilter = (typeof ORDER_FILTERS)[number];
export type OrdersListFilters = { searchQuery: string } & {
  [Filter in OrderFilter as Filter["name"]]: Filter["options"][number]["value"];
};

export const DEFAULT_ORDER_FILTERS: OrdersListFilters = {
  searchQuery: "",
  paymentFilter: "all",
  channelFilter: "all",
  returnFilter: "all",
  receiptFilter: "all",
  dateRangeFilter: "all",
  statusFilter: "all",
};

/** Restores each stored filter that is valid. The others keep their current values. */
export function readStoredFilters(stored: unknown, current: OrdersListFilters): OrdersListFilters {
  if (typeof stored !== "object" || stored === null) return current;
  const record = stored as Record<string, unknown>;
  const valid = ORDER_FILTERS.filter(({ name, options }) =>
    options.some(({ value }) => value === record[name]),
  );
  return {
    ...current,
    ...Object.fromEntries(valid.map(({ name }) => [name, record[name]])),
    ...(typeof record.searchQuery === "string" && { searchQuery: record.searchQuery }),
  };
}

export const areSameFilters = (one: OrdersListFilters, other: OrdersListFilters) =>
  one.searchQuery === other.searchQuery && ORDER_FILTERS.every(({ name }) => one[name] === other[name]);

/** Which orders the list shows: those of one tab or, for a work queue, matching orders of all tabs. */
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

/** The filters in effect: the queue of receipts also sets the receipt filter. */
export const shownFilters = ({ isReceiptQueue, filters }: OrderListView): OrdersListFilters =>
  isReceiptQueue ? { ...filters, receiptFilter: "pending" } : filters;

/** The search text does not count as a filter. */
export function hasFilters(view: OrderListView): boolean {
  const filters = shownFilters(view);
  return view.attention !== null || ORDER_FILTERS.some(({ name }) => filters[name] !== "all");
}

/** Returns the whole text as one token. A single letter is ignored, because it would match nearly everything. */
export function searchTokensOf(text: string): string[] {
  const cleaned = text
    .replace(/[,،|]+/g, " ")
    .replace(/\s+/g, " ")
    .trim();
  return /^[0-9۰-۹]+$/.test(cleaned) || cleaned.length >= 2 ? [plainMobile(cleaned)] : [];
}

const chosen = <T extends string>(value: T | "all") =>
  value === "all" ? undefined : [value as Exclude<T, "all">];

/** The filters that the requests for the list and for the counts of its tabs have in common. */
export function sharedRequest(view: OrderListView, searchText: string): OrderListFilters {
  const filters = shownFilters(view);
  const tokens = searchTokensOf(searchText);
  return {
    paymentStatus: chosen(filters.paymentFilter),
    orderChannel: chosen(filters.channelFilter),
    attention: view.attention ?? undefined,
    hasReturn: filters.returnFilter === "all" ? undefined : filters.returnFilter === "with",
    hasPendingPaymentReceipt: filters.receiptFilter === "pending" || undefined,
    dateRanges: chosen(filters.dateRangeFilter),
    searchTokens: tokens.length > 0 ? tokens : undefined,
  };
}

/** The statuses of a tab that pass the status filter. */
export function statusesOfTab(tab: OrderTab, statusFilter: OrdersListFilters["statusFilter"]): OrderStatus[] {
  const statuses: readonly OrderStatus[] = ORDER_TABS.find(({ key }) => key === tab)?.statuses ?? [];
  return statuses.filter((status) => statusFilter === "all" || status === statusFilter);
}

/**
 * The filters of the request for the list. If `status` is an empty list, no order can match, and the request must not
 * be sent: the query would leave the empty list out, and the service would return orders of every status.
 */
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

/** Undefined until the service has sent its counts. Always 0 if no status of the tab passes the status filter. */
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
  /** Different each time a link is followed, so that the same link also works a second time. */
  actionNonce?: string;
};

/** Identifies the link from another screen that the user has followed to the list. Null if there was none. */
export function linkRequestOf({ tab, receipt, attention, actionNonce }: OrderListParams): string | null {
  return tab || receipt || attention ? JSON.stringify([tab, receipt, attention, actionNonce]) : null;
}

/** The view that a link from another screen asks for. It starts without the filters of earlier visits. */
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
