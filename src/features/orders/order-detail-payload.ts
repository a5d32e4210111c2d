/*
 * Turns the untyped reply for a single order into an `OrderDetail`. The shipments, payments and
 * receipts are read first, because several fields of the result fall back on them or are derived
 * from them; the other nested records then go to a reader for their kind. The strict checks throw
 * on a missing list or amount that matters for money, while optional fields become null, undefined
 * or a default.
 */
import { asRecord } from "@/core/errors";
import { amount, list, record } from "@/core/http/shape";
import { toFiniteNumber } from "@/domain/orders/finite-number";
import type {
  OrderAdjustment,
  OrderDetail,
  OrderDetailItem,
  OrderItemTransaction,
  OrderPayment,
  OrderPaymentReceipt,
  OrderReturnRequest,
  OrderReturnRequestLine,
} from "@/domain/orders/records";
import { isPendingReceipt } from "./order-list-payload";
import {
  asSent,
  currencyOf,
  instantOf,
  methodOf,
  numberOf,
  numbersOf,
  orderNumberOf,
  orNull,
  personOf,
  recordsOf,
  revisionOf,
  type Sent,
  variantNamesOf,
} from "./sent-record";
import { DELIVERY_FIELDS, firstDeliveryOf, PLACE_FIELDS, shipmentsOf } from "./shipment-payload";

/**
 * Reads one order with everything that belongs to it. The service may omit empty lists, but if the order must have
 * payments, a missing list of payments or items is an error. Otherwise a paid order could look unpaid or empty.
 */
export function formatOrderDetailPayload(value: unknown): OrderDetail {
  const order = record<Sent>()(value);
  // The cost of the first shipment wins. The order's own `shippingCost` counts only if there is no
  // shipment or the first one has no cost.
  const shipments = shipmentsOf(order);
  // Decides what a missing or null list means below: [] lets the `list` readers pass, undefined
  // makes them throw. An order marked PAID with a total of 5 fails without payments, while a
  // PENDING one without a deposit date reads as having none.
  const none = isUnpaid(order) ? [] : undefined;
  const payments = readPayments(order.payments ?? none);
  // An empty list and a missing one differ in the result: with [] `paymentReceipts` is undefined
  // but `hasPendingPaymentReceipt` is false, with no list both are undefined.
  const receipts = recordsOf(order.paymentReceipts);
  const customer = personOf(order.user);
  // Kept in a variable so that the `typeof` check below can narrow it. A reason of blanks trims to
  // an empty string and so becomes null.
  const { revisionReason } = order;
  return {
    ...asSent(order, "id", "status", "paymentStatus", "createdAt", "updatedAt", "branchId"),
    orderNumber: orderNumberOf(order),
    ...orNull(order, "description", "customerNote", "localId", "salesInvoiceId", "paidAt"),
    customerId: orNull(order, "userId").userId,
    ...numbersOf(order, "subtotal", "discountTotal", "taxAmount", "total"),
    shippingCost: shipments[0]?.shippingCost ?? numberOf(order.shippingCost),
    ...currencyOf(order),
    ...firstDeliveryOf(order, shipments, [...DELIVERY_FIELDS, ...PLACE_FIELDS]),
    paymentMethod: methodOf(order.paymentMethod) ?? payments[0]?.paymentMethod ?? null,
    user: customer,
    customer,
    items: readItems(order.items ?? none),
    payments,
    adjustments: recordsOf(order.adjustments).flatMap((one) => readAdjustment(one) ?? []),
    depositDueDate: instantOf(order.depositDueDate),
    depositForfeitedAmount: numberOf(order.depositForfeitedAmount) ?? 0,
    ...orNull(order, "depositForfeitedAt", "depositForfeitReason", "installmentTermsId", "installmentCount"),
    installmentRequestedAt: instantOf(order.installmentRequestedAt),
    installmentApprovedAt: instantOf(order.installmentApprovedAt),
    installmentRejectedAt: instantOf(order.installmentRejectedAt),
    ...orNull(order, "installmentRejectReason"),
    revisionNo: revisionOf(order),
    revisionReason: (typeof revisionReason === "string" && revisionReason.trim()) || null,
    returnRequests: order.saleReturns == null ? undefined : recordsOf(order.saleReturns).map(readReturn),
    shipments,
    paymentReceipts: receipts.length > 0 ? receipts.map(readReceipt) : undefined,
    hasPendingPaymentReceipt: order.paymentReceipts == null ? undefined : receipts.some(isPendingReceipt),
  };
}

/**
 * Whether the order may have no payments yet. A deposit order starts with a payment; an order with a total of 0 never
 * needs one.
 */
function isUnpaid({ paymentStatus, depositDueDate, total }: Sent): boolean {
  const isOpen = paymentStatus === "PENDING" || paymentStatus === "FAILED";
  // The total is tested apart from the status, so an order marked PAID with a total of "0" may
  // also lack its payments. A missing total is not 0 and excuses nothing.
  return (isOpen && depositDueDate == null) || numberOf(total) === 0;
}

const readItems = list((value): OrderDetailItem => {
  const item = record<Sent>()(value);
  const variant = asRecord(item.variant);
  const product = asRecord(variant?.product);
  // If the service did not send the transactions, they stay undefined, so that "unknown" remains
  // distinct from an empty list.
  const { inventoryTransactions } = item;
  return {
    ...asSent(item, "id"),
    quantity: numberOf(item.quantity) ?? 0,
    ...numbersOf(item, "unitPrice", "subtotal"),
    purchasePrice: numberOf(item.purchasePrice ?? item.unitCost),
    ...currencyOf(item),
    variant: variant
      ? {
          ...asSent(variant, "id"),
          ...orNull(variant, "sku", "barcode"),
          product: product ? { ...asSent(product, "id", "name"), ...orNull(product, "imageUrl") } : null,
        }
      : null,
    inventoryTransactions:
      inventoryTransactions == null ? undefined : recordsOf(inventoryTransactions).map(readTransaction),
  };
});

/**
 * Inventory, branch and lot may each be absent and then become null. The branch is reached through
 * the inventory, so a transaction without an inventory has no branch either.
 */
function readTransaction(transaction: Sent): OrderItemTransaction {
  const inventory = asRecord(transaction.inventory);
  const branch = asRecord(inventory?.branch);
  const lot = asRecord(transaction.lot);
  return {
    ...asSent(transaction, "id", "type", "createdAt"),
    quantity: numberOf(transaction.quantity) ?? 0,
    ...numbersOf(transaction, "unitCost", "totalCost"),
    ...currencyOf(transaction),
    inventory: inventory
      ? { ...asSent(inventory, "id"), branch: branch ? asSent(branch, "id", "name") : null }
      : null,
    lot: lot
      ? {
          ...asSent(lot, "id"),
          ...orNull(lot, "expiryDate", "receivedAt"),
          unitCost: numberOf(lot.unitCost),
          ...currencyOf(lot),
        }
      : null,
  };
}

/**
 * The amount goes through the strict `amount` and not `numberOf`: one payment with an amount of
 * null makes the whole order unreadable, instead of quietly lowering what was paid. A payment
 * without a status or direction counts as succeeded and incoming.
 */
const readPayments = list((value): OrderPayment => {
  const payment = record<Sent>()(value);
  return {
    ...asSent(payment, "id", "createdAt"),
    paymentMethod: methodOf(payment.paymentMethod),
    amount: amount(payment.amount),
    ...currencyOf(payment),
    status: orNull(payment, "status").status ?? "SUCCEEDED",
    direction: orNull(payment, "direction").direction ?? "IN",
    ...orNull(payment, "type", "saleReturnId", "paymentMethodTypeSnapshot"),
  };
});

/**
 * Returns null for an adjustment that cannot be counted; the `flatMap` of the caller then drops
 * it.
 */
function readAdjustment(adjustment: Sent): OrderAdjustment | null {
  const { direction } = adjustment;
  // NaN as the fallback tells an unreadable amount from a real 0: null counts as 0 and is kept,
  // while "ده" gives NaN and drops the adjustment.
  const amount = toFiniteNumber(adjustment.amount, Number.NaN);
  if (Number.isNaN(amount) || (direction !== "ADDITION" && direction !== "DEDUCTION")) return null;
  return { ...asSent(adjustment, "id", "name"), direction, amount };
}

function readReturn(request: Sent): OrderReturnRequest {
  return {
    ...asSent(request, "id", "status", "createdAt"),
    ...orNull(request, "reason", "notes", "requestedAt"),
    refundAmount: numberOf(request.refundAmount),
    refundPaymentMethod: methodOf(request.refundPaymentMethod),
    ...currencyOf(request),
    items: recordsOf(request.items).map(readReturnLine),
  };
}

function readReturnLine(line: Sent): OrderReturnRequestLine {
  const quantity = numberOf(line.quantity) ?? 0;
  // The price comes from the sold line and not from the return: a quantity of "2" at "150" gives a
  // subtotal of 300. Without a price the subtotal is undefined and not 0, so that an unknown value
  // does not pass for nothing to refund.
  const unitPrice = numberOf(asRecord(line.saleOrderItem)?.unitPrice);
  return {
    ...asSent(line, "id", "variantId"),
    ...orNull(line, "saleOrderItemId"),
    quantity,
    unitPrice,
    subtotal: unitPrice === undefined ? undefined : quantity * unitPrice,
    ...currencyOf(line),
    variant: variantNamesOf(line.variant),
  };
}

function readReceipt(receipt: Sent): OrderPaymentReceipt {
  return {
    ...asSent(receipt, "id", "saleOrderId", "paymentMethodId", "assetId", "source", "status", "submittedAt"),
    ...orNull(receipt, "paymentTransactionId", "submittedByUserId", "reviewAdminId", "reviewAdmin"),
    ...orNull(receipt, "reviewedAt", "rejectReason", "asset"),
    ...numbersOf(receipt, "amount"),
    ...currencyOf(receipt),
    submittedByUser: personOf(receipt.submittedByUser),
    paymentMethod: methodOf(receipt.paymentMethod),
  };
}
