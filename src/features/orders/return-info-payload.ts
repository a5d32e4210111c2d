import type { OrderReturnInfo } from "@/domain/orders/records";
import {
  asSent,
  currencyOf,
  numberOf,
  numbersOf,
  orNull,
  personOf,
  recordsOf,
  revisionOf,
  type Sent,
  variantNamesOf,
} from "./sent-record";

export const NO_RETURN_INFO = "اطلاعات مرجوعی یافت نشد";

/** What can still be returned of an order. A reply without its lines tells nothing, and is refused. */
export function formatOrderReturnInfoPayload(info: Sent): OrderReturnInfo {
  if (!Array.isArray(info.items)) throw new Error(NO_RETURN_INFO);
  return {
    ...asSent(info, "id", "orderNumber", "createdAt", "status"),
    ...numbersOf(info, "total", "paidAmount"),
    ...currencyOf(info),
    customer: personOf(info.user),
    revisionNo: revisionOf(info),
    items: recordsOf(info.items).map((line) => ({
      ...asSent(line, "id", "variantId"),
      ...orNull(line, "lineId", "lineNo"),
      quantity: numberOf(line.quantity) ?? 0,
      unitPrice: numberOf(line.unitPrice) ?? 0,
      subtotal: numberOf(line.subtotal) ?? 0,
      refundableUnitAmount: numberOf(line.refundableUnitAmount),
      returnedQuantity: numberOf(line.returnedQuantity) ?? 0,
      returnableQuantity: numberOf(line.returnableQuantity) ?? 0,
      ...currencyOf(line),
      variant: variantNamesOf(line.variant),
    })),
  };
}
