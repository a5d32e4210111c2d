import { amount, list, record } from "@/core/http/shape";
import type { OrderReturnInfo, OrderReturnInfoLine } from "@/domain/orders/records";
import {
  asSent,
  currencyOf,
  numberOf,
  numbersOf,
  orderNumberOf,
  orNull,
  personOf,
  revisionOf,
  type Sent,
  variantNamesOf,
} from "./sent-record";

/** Reads what can still be returned from an order. Throws if the list of lines or a line's price is missing. */
export function formatOrderReturnInfoPayload(value: unknown): OrderReturnInfo {
  const info = record<Sent>()(value);
  return {
    ...asSent(info, "id", "createdAt", "status"),
    orderNumber: orderNumberOf(info),
    ...numbersOf(info, "total", "paidAmount"),
    ...currencyOf(info),
    customer: personOf(info.user),
    revisionNo: revisionOf(info),
    items: readLines(info.items),
  };
}

const readLines = list((value): OrderReturnInfoLine => {
  const line = record<Sent>()(value);
  return {
    ...asSent(line, "id", "variantId"),
    ...orNull(line, "lineId", "lineNo"),
    quantity: numberOf(line.quantity) ?? 0,
    // Must be a valid amount, because the refund is calculated from it if `refundableUnitAmount` is missing.
    unitPrice: amount(line.unitPrice),
    subtotal: numberOf(line.subtotal),
    refundableUnitAmount: numberOf(line.refundableUnitAmount),
    returnedQuantity: numberOf(line.returnedQuantity) ?? 0,
    returnableQuantity: numberOf(line.returnableQuantity) ?? 0,
    ...currencyOf(line),
    variant: variantNamesOf(line.variant),
  };
});
