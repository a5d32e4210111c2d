/*
 * Fetches orders, their counts and their return details, and caches them under `orderKeys`. The
 * requests carry the abort signal of the query, and `readReply` checks each result with a reader,
 * so a refused or malformed reply becomes an error of the query. Pages and counts extend the key
 * of the list with a suffix: invalidating the lists reaches them too, yet equal filters do not mix
 * different kinds of data.
 */
import { useInfiniteQuery, useQuery } from "@tanstack/react-query";
import { useEffect } from "react";
import { GENERIC_ERROR_MESSAGE } from "@/core/errors";
import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { code, count, listOrEmpty, record, recordOrEmpty } from "@/core/http/shape";
import { refreshQuietly } from "@/core/query-client";
import { requestFingerprint } from "@/domain/orders/command-key";
import { normalizeOrderNumber } from "@/domain/orders/order-number";
import type { OrderListItem, OrderReturnInfo } from "@/domain/orders/records";
import type { OrderStatus } from "@/domain/orders/status";
import { formatOrderDetailPayload } from "./order-detail-payload";
import { buildQuery, type OrderListFilters } from "./order-filters";
import { orderKeys } from "./order-keys";
import { formatOrderListPayload } from "./order-list-payload";
import { formatOrderReturnInfoPayload } from "./return-info-payload";

const PAGE_SIZE = 30;
const RETURN_SEARCH_LIMIT = 50;
const RETURNABLE: readonly OrderStatus[] = ["CONFIRMED", "SHIPPED", "COMPLETED"];

export type OrderListPage = {
  orders: OrderListItem[];
  totalCount: number;
  /** True if the service stopped counting: there are more orders than `totalCount`. */
  totalCountCapped: boolean;
  hasMore: boolean;
  nextCursor: string | null;
};

type Enabled = { enabled?: boolean };

/**
 * Undefined becomes {}, so that no filters and empty filters share one cache entry.
 */
const keyText = (filters: OrderListFilters = {}) => requestFingerprint(filters);

const readCount = record<{ count: number; capped?: boolean }>({ count });
const readStatusCounts = record<{
  counts: Partial<Record<OrderStatus, number>>;
  /** The statuses that have more orders than `counts` says, because the service stopped counting. */
  capped: OrderStatus[];
}>({ counts: recordOrEmpty(), capped: listOrEmpty(code<OrderStatus>()) });

export async function fetchOrdersList(
  filters: OrderListFilters,
  signal?: AbortSignal,
): Promise<OrderListPage> {
  const result = await api.v0.orders.get({ query: buildQuery(filters), fetch: { signal } });
  const { payload: orders, sent } = readReply(result, GENERIC_ERROR_MESSAGE, formatOrderListPayload);
  // Without a total in the reply, `totalCount` is only the length of this page: a later page of 30
  // orders can report 30. Take the total of the list from the first page.
  return {
    orders,
    totalCount: typeof sent.totalCount === "number" ? sent.totalCount : orders.length,
    totalCountCapped: sent.totalCountCapped === true,
    hasMore: sent.hasMore === true,
    nextCursor: typeof sent.nextCursor === "string" ? sent.nextCursor : null,
  };
}

export function useOrders(filters?: OrderListFilters) {
  return useQuery({
    queryKey: orderKeys.list(keyText(filters)),
    queryFn: ({ signal }) => fetchOrdersList(filters ?? {}, signal),
  });
}

export function useOrderPages(filters?: OrderListFilters, { enabled = true }: Enabled = {}) {
  // The "pages" suffix is needed because an infinite query caches an object of pages and not a
  // single page. Under the key of `useOrders`, each hook would read data of the wrong shape.
  return useInfiniteQuery({
    queryKey: [...orderKeys.list(keyText(filters)), "pages"],
    // The paging fields come after the caller's filters, so that those can neither change the page
    // size nor combine an offset with the cursor.
    queryFn: ({ pageParam, signal }) =>
      fetchOrdersList(
        {
          ...filters,
          limit: PAGE_SIZE,
          offset: undefined,
          cursor: pageParam,
          // Counting is slow, and the first page already contains the total.
          includeTotal: !pageParam,
        },
        signal,
      ),
    initialPageParam: undefined as string | undefined,
    // Undefined ends the paging. `hasMore` without a cursor must end it too, since a request
    // without a cursor would fetch the first page again.
    getNextPageParam: ({ hasMore, nextCursor }) => (hasMore && nextCursor) || undefined,
    enabled,
  });
}

export function useOrdersCount(filters?: OrderListFilters, { enabled = true }: Enabled = {}) {
  return useQuery({
    queryKey: [...orderKeys.list(keyText(filters)), "count"],
    queryFn: async ({ signal }) => {
      const query = buildQuery(filters);
      const result = await api.v0.orders.count.get({ query, fetch: { signal } });
      const { count, capped } = readReply(result, GENERIC_ERROR_MESSAGE, readCount).payload;
      return { count, capped: capped === true };
    },
    enabled,
  });
}

/** The number of orders in each of `statuses`. The status filter of the list does not affect these counts. */
export function useOrderStatusCounts(
  filters: OrderListFilters | undefined,
  statuses: readonly OrderStatus[],
  { enabled = true }: Enabled = {},
) {
  // Without the status, the key is the same for each tab, so that switching tabs can reuse the
  // cached counts.
  const { status: _shown, ...others } = filters ?? {};
  // The same set of statuses has to give the same key: SHIPPED, PENDING, SHIPPED becomes
  // "PENDING,SHIPPED". An empty set gives "", which disables the query.
  const counted = [...new Set(statuses)].sort().join(",");
  return useQuery({
    queryKey: [...orderKeys.list(keyText(others)), "status-counts", counted],
    queryFn: async ({ signal }) => {
      const query = { ...buildQuery(others), statuses: counted };
      const result = await api.v0.orders["status-counts"].get({ query, fetch: { signal } });
      return readReply(result, GENERIC_ERROR_MESSAGE, readStatusCounts).payload;
    },
    enabled: enabled && counted !== "",
  });
}

export async function fetchOrder(id: number, signal?: AbortSignal) {
  const result = await api.v0.orders({ id }).get({ fetch: { signal } });
  return readReply(result, GENERIC_ERROR_MESSAGE, formatOrderDetailPayload).payload;
}

/**
 * Refetches the order each time a screen opens it or the user returns to the app. Without a response, the cached order
 * stays on the screen.
 */
export function useOrder(orderId?: number | null) {
  // Hooks must run even without an order. Null and undefined become 0, which switches off both the
  // query and the effect below.
  const id = orderId || 0;
  const query = useQuery({
    queryKey: orderKeys.detail(id),
    queryFn: ({ signal }) => fetchOrder(id, signal),
    enabled: id !== 0,
    refetchOnMount: false,
    refetchOnWindowFocus: "always",
  });
  // Stands in for `refetchOnMount`, which is off: it asks for fresh data once when the screen
  // mounts and again when the id changes.
  useEffect(() => {
    if (id !== 0) refreshQuietly({ queryKey: orderKeys.detail(id) });
  }, [id]);
  return query;
}

export async function fetchOrderReturnInfo(id: number, signal?: AbortSignal) {
  const result = await api.v0.orders({ id })["return-info"].get({ fetch: { signal } });
  return readReply(result, "اطلاعات مرجوعی یافت نشد", formatOrderReturnInfoPayload).payload;
}

export function useOrderReturnInfo(orderId?: number | null) {
  const id = orderId || 0;
  return useQuery({
    queryKey: orderKeys.returnInfo(id),
    queryFn: ({ signal }) => fetchOrderReturnInfo(id, signal),
    enabled: id !== 0,
  });
}

/** The quantity of products that have already been returned from an order. */
export const returnedCount = ({ items }: OrderReturnInfo): number =>
  items.reduce((sum, { returnedQuantity }) => sum + returnedQuantity, 0);

/** The orders that match `text` and whose status allows returns. If `text` is empty, the latest of these orders. */
export function useSearchOrdersForReturn(text: string) {
  // Normalized before it enters the key, so that " #12 " and "12" share one entry.
  const token = normalizeOrderNumber(text).toLowerCase();
  return useQuery({
    queryKey: orderKeys.returnSearch(token),
    queryFn: async ({ signal }) => {
      const query = {
        includeUser: "true",
        includeReturnSummary: "true",
        status: RETURNABLE.join(","),
        searchTokens: token || undefined,
        limit: String(RETURN_SEARCH_LIMIT),
      };
      const result = await api.v0.orders.get({ query, fetch: { signal } });
      return readReply(result, GENERIC_ERROR_MESSAGE, formatOrderListPayload).payload;
    },
    // Repeats the status filter of the request on the cached result, so that an order whose status
    // allows no return stays hidden even if the list contains it. The cache itself keeps the
    // unfiltered list.
    select: (orders) => orders.filter(({ status }) => RETURNABLE.includes(status)),
  });
}
