/*
 * Reads the rows of the order list and derives what the service may not state outright: whether an
 * order has returns, whether a receipt is pending and through which channel it was sold. The
 * predicates given to `flagOf` decide which records count. `isPendingReceipt` is also used by the
 * reader of a single order, so changing it alters both.
 */
import { list, record } from "@/core/http/shape";
import type { OrderListItem } from "@/domain/orders/records";
import type { OrderChannel } from "@/domain/orders/status";
import {
  asSent,
  currencyOf,
  numberOf,
  orderNumberOf,
  orNull,
  personOf,
  recordsOf,
  type Sent,
} from "./sent-record";
import {
  CONTACT_FIELDS,
  DELIVERY_FIELDS,
  firstDeliveryOf,
  METHOD_FIELDS,
  shipmentsOf,
} from "./shipment-payload";

export const formatOrderListPayload = list((value): OrderListItem => {
  const row = record<Sent>()(value);
  const shipments = shipmentsOf(row);
  const customer = personOf(row.user);
  return {
    ...asSent(row, "id", "status", "createdAt"),
    orderNumber: orderNumberOf(row),
    ...orNull(row, "description"),
    paymentStatus: orNull(row, "paymentStatus").paymentStatus ?? "PENDING",
    total: numberOf(row.total),
    ...currencyOf(row),
    user: customer,
    customer,
    hasReturn: flagOf(row.hasReturn, row.saleReturns, countsAsReturn),
    orderChannel: channelOf(row),
    ...firstDeliveryOf(row, shipments, DELIVERY_FIELDS),
    shipments,
    hasPendingPaymentReceipt: flagOf(row.hasPendingPaymentReceipt, row.paymentReceipts, isPendingReceipt),
  };
});

/**
 * Works by exclusion: a return with an unknown or missing status still counts.
 */
const countsAsReturn = ({ status }: Sent) => status !== "CANCELLED" && status !== "DECLINED";
export const isPendingReceipt = ({ status }: Sent) => status === "PENDING_REVIEW";

/** Returns the service's own flag, else whether one of the records matches. Undefined if the service sent neither. */
function flagOf(flag: unknown, records: unknown, holds: (record: Sent) => boolean): boolean | undefined {
  if (typeof flag === "boolean") return flag;
  return records == null ? undefined : recordsOf(records).some(holds);
}

/**
 * Checks the type, so that an id of 0 counts: an order with `posId: 0` is in person even if it has
 * a shipping city.
 */
const isNumber = (value: unknown) => typeof value === "number";
const isFilled = (value: unknown) => typeof value === "string" && value.trim() !== "";

/** Orders from a till were made in person. Others are online if they have a recipient, address or shipping method. */
function channelOf(order: Sent): OrderChannel {
  if (isNumber(order.posId) || isNumber(order.posSessionId)) return "in_person";
  // The order and its shipments are searched alike. A city of blanks does not count, but a
  // shipping method with the id 4 does.
  const isShipped = [order, ...recordsOf(order.shipments)].some(
    (place) =>
      CONTACT_FIELDS.some((name) => isFilled(place[name])) ||
      METHOD_FIELDS.some((name) => isNumber(place[name])),
  );
  return isShipped ? "online" : "in_person";
}
