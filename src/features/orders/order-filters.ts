/*
 * Describes the filters of the order list and turns them into the flat map of strings that the
 * order requests send. Small helpers convert numbers, flags and lists, giving undefined for a
 * value that is not set, and `withoutAbsent` then removes those entries. As a result 0 and false
 * are sent as text, while empty strings and empty lists disappear.
 */
import { normalizeOrderNumber } from "@/domain/orders/order-number";
import { withoutAbsent } from "@/domain/orders/read-fields";
import type {
  OrderAttentionQueue,
  OrderChannel,
  OrderPaymentStatus,
  OrderStatus,
  ReturnStatus,
} from "@/domain/orders/status";

export type OrderListFilters = {
  /** The customer's id. */
  userId?: number;
  status?: readonly OrderStatus[];
  returnStatus?: readonly ReturnStatus[];
  paymentStatus?: readonly OrderPaymentStatus[];
  orderChannel?: readonly OrderChannel[];
  attention?: OrderAttentionQueue;
  hasReturn?: boolean;
  hasPendingPaymentReceipt?: boolean;
  /**
   * Joined with "|" and not with a comma: " #۱۲ " and "34" are normalized and sent as "12|34".
   */
  searchTokens?: readonly string[];
  dateRanges?: readonly string[];
  dateFrom?: string;
  dateTo?: string;
  includeItems?: boolean;
  includeUser?: boolean;
  includePayments?: boolean;
  includeReturnSummary?: boolean;
  limit?: number;
  offset?: number;
  cursor?: string;
  /** False tells the service not to count the matching orders. By default it does. */
  includeTotal?: boolean;
};

/**
 * Tests the type and not the truth, so that an offset of 0 is still sent, as "0".
 */
const number = (value?: number) => (typeof value === "number" ? String(value) : undefined);
/**
 * False is a filter of its own: `hasReturn: false` goes out as "false", while undefined sends
 * nothing.
 */
const flag = (value?: boolean) => (typeof value === "boolean" ? String(value) : undefined);
/**
 * An empty list joins to "", which counts as not set, so `paymentStatus: []` filters nothing.
 */
const list = (values?: readonly string[], separator = ",") => values?.join(separator) || undefined;

/** Converts the filters to the query of the request. Filters that are not set are left out. */
export function buildQuery(filters: OrderListFilters = {}): Record<string, string> {
  const query = {
    userId: number(filters.userId),
    status: list(filters.status),
    returnStatus: list(filters.returnStatus),
    paymentStatus: list(filters.paymentStatus),
    orderChannel: list(filters.orderChannel),
    attention: filters.attention || undefined,
    hasReturn: flag(filters.hasReturn),
    hasPendingPaymentReceipt: flag(filters.hasPendingPaymentReceipt),
    searchTokens: list(filters.searchTokens?.map(normalizeOrderNumber), "|"),
    dateRanges: list(filters.dateRanges),
    dateFrom: filters.dateFrom || undefined,
    dateTo: filters.dateTo || undefined,
    includeItems: flag(filters.includeItems),
    includeUser: flag(filters.includeUser),
    includePayments: flag(filters.includePayments),
    includeReturnSummary: flag(filters.includeReturnSummary),
    limit: number(filters.limit),
    offset: number(filters.offset),
    cursor: filters.cursor || undefined,
    includeTotal: filters.includeTotal === false ? "false" : undefined,
  };
  return withoutAbsent(query) as Record<string, string>;
}
