/*
 * Picks the orders of a place that match a request's query parameters, combining them so that an
 * order must pass every filter that is given. The attention queues and date ranges are small
 * predicates that the final filter calls by name. Days are compared as ISO date strings, whose
 * alphabetical order is also their order in time.
 */
import {
  addDays,
  addJalaliMonths,
  isoToJalali,
  jalaliMonthBounds,
  tehranDayOf,
  todayIso,
} from "@/domain/dates/jalali";
import type { OrderAttentionQueue } from "@/domain/orders/status";
import { matches } from "@/domain/text/search";
import { customersOf } from "../sample/customers";
import type { Place } from "../shop";
import type { Order } from "./records";
import { hasPendingReceipt, hasReturn } from "./view";

const isOnline = (order: Order) => order.posId === null && order.shipments.length > 0;

/**
 * The two queues for accepting and shipping hold online orders only, while `to_collect` also takes
 * in-person sales.
 */
const QUEUES: Record<OrderAttentionQueue, (order: Order) => boolean> = {
  awaiting_acceptance: (order) => isOnline(order) && order.status === "PENDING",
  to_ship: (order) => isOnline(order) && order.status === "CONFIRMED",
  to_collect: (order) =>
    ["CONFIRMED", "SHIPPED", "COMPLETED"].includes(order.status) && order.paymentStatus === "PENDING",
};

function isInRange(day: string, range: string): boolean {
  const today = todayIso();
  // Counts today as one of the days: with today at 2024-05-10, `since(7)` accepts 2024-05-04 to
  // 2024-05-10.
  const since = (days: number) => day > addDays(today, -days) && day <= today;
  // Months are those of the Jalali calendar, with 0 for the current one and -1 for the one before.
  const inMonth = (offset: number) => {
    const { from, to } = jalaliMonthBounds(addJalaliMonths(isoToJalali(today), offset));
    return day >= from && day <= to;
  };
  if (range === "today") return day === today;
  if (range === "yesterday") return day === addDays(today, -1);
  if (range === "last_7_days") return since(7);
  if (range === "last_30_days") return since(30);
  if (range === "this_month") return inMonth(0);
  // A range name not handled above matches any day, so it does not narrow the list.
  return range !== "last_month" || inMonth(-1);
}

/** Returns the orders that match the filters and search of a request, in the same order as in `orders`. */
export function filterOrders(
  place: Place,
  orders: Order[],
  query: Record<string, string | undefined>,
): Order[] {
  // A missing parameter gives undefined, which later means "no filter". Blank parts are dropped,
  // so "PENDING,,SHIPPED" gives two values.
  const chosen = (name: string) => query[name]?.split(",").filter(Boolean);
  const [status, paymentStatus, returnStatus] = ["status", "paymentStatus", "returnStatus"].map(chosen);
  const [channels, ranges, tokens] = [
    chosen("orderChannel"),
    chosen("dateRanges"),
    query.searchTokens?.split("|"),
  ];
  // An absent or empty parameter lets the order pass. "true" asks for the property, and other text
  // asks for its absence.
  const flag = (name: string, value: boolean) => !query[name] || value === (query[name] === "true");
  // Indexed once by id, so that the filter does not search the customer list again for each order.
  const customers = new Map(customersOf(place).map((one) => [one.id, one]));

  return orders.filter((order) => {
    const customer = customers.get(order.userId ?? 0);
    const texts = [order.orderNumber, customer?.firstName, customer?.lastName, customer?.mobile];
    const day = tehranDayOf(order.createdAt);
    // An unknown `attention` name finds no queue and so matches no order. Both `dateFrom` and
    // `dateTo` are inclusive and are cut to their first ten characters, the date part.
    return (
      (!query.userId || order.userId === Number(query.userId)) &&
      (status?.includes(order.status) ?? true) &&
      (paymentStatus?.includes(order.paymentStatus) ?? true) &&
      (!returnStatus || order.saleReturns.some((one) => returnStatus.includes(one.status))) &&
      (channels?.includes(isOnline(order) ? "online" : "in_person") ?? true) &&
      (!query.attention || QUEUES[query.attention as OrderAttentionQueue]?.(order)) &&
      flag("hasReturn", hasReturn(order)) &&
      flag("hasPendingPaymentReceipt", hasPendingReceipt(order)) &&
      (tokens?.every((token) => matches(token, ...texts)) ?? true) &&
      (ranges?.some((range) => isInRange(day, range)) ?? true) &&
      (!query.dateFrom || day >= query.dateFrom.slice(0, 10)) &&
      (!query.dateTo || day <= query.dateTo.slice(0, 10))
    );
  });
}
