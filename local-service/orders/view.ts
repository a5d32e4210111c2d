/*
 * Turns stored orders into the shapes that the API returns, filling in customers, variants,
 * payment methods and currencies by id. Related records that no longer exist become null, so old
 * orders can still be shown. The rules for which returns count and how much was returned also live
 * here, and the filters and the return route use them too.
 */
import type { OrderStatus } from "@/domain/orders/status";
import type { Ctx } from "../context";
import { pictureUrl, variantPictureUrl } from "../files";
import { currencyOf } from "../money";
import { paymentMethodsOf } from "../payment-methods";
import { Refusal } from "../reply";
import { customersOf } from "../sample/customers";
import { invoiceOf } from "./invoices";
import { findVariant } from "./pricing";
import type { Order, OrderItem, SaleReturn } from "./records";

/**
 * Spread into orders, items, payments and returns alike, so that each amount comes with the
 * currency it is in.
 */
function currencyFields(c: Ctx, currencyId: number) {
  const { id, code, symbol } = currencyOf(c.var, currencyId);
  return { currencyId: id, currency: { id, code, symbol } };
}

/**
 * A null id matches no method and gives null, as does a method that has been removed.
 */
function methodOf(c: Ctx, id: number | null) {
  const method = paymentMethodsOf(c.var).methods.find((one) => one.id === id);
  return method ? { id: method.id, name: method.name, type: method.type } : null;
}

/**
 * An empty mobile number is reported as null.
 */
function customerOf(c: Ctx, id: number | null) {
  const customer = customersOf(c.var).find((one) => one.id === id);
  return customer
    ? {
        id: customer.id,
        firstName: customer.firstName,
        lastName: customer.lastName,
        mobile: customer.mobile || null,
      }
    : null;
}

function variantOf(c: Ctx, variantId: number) {
  // `findVariant` throws for a deleted variant. Catching it keeps one missing product from making
  // the whole order unreadable.
  try {
    const { product, variant } = findVariant(c.var, variantId);
    const imageUrl = variantPictureUrl(c, product, variant);
    const { id, sku, primaryBarcode, systemBarcode } = variant;
    return {
      id,
      sku,
      barcode: primaryBarcode ?? systemBarcode,
      product: { id: product.id, name: product.name, imageUrl },
    };
  } catch {
    return null;
  }
}

const showItem = (c: Ctx, order: Order, item: OrderItem) => ({
  ...item,
  purchasePrice: null,
  ...currencyFields(c, order.currencyId),
  variant: variantOf(c, item.variantId),
});

/**
 * Adds to each returned line the variant and unit price of the item it came from. Lines whose item
 * is not on the order are left out.
 */
const showReturn = (c: Ctx, order: Order, request: SaleReturn) => ({
  ...request,
  createdAt: request.requestedAt,
  refundPaymentMethod: methodOf(c, request.refundPaymentMethodId),
  ...currencyFields(c, order.currencyId),
  items: request.items.flatMap((line) => {
    const sold = order.items.find((one) => one.id === line.saleOrderItemId);
    return sold
      ? [
          {
            ...line,
            variantId: sold.variantId,
            saleOrderItem: { unitPrice: sold.unitPrice },
            ...currencyFields(c, order.currencyId),
            variant: variantOf(c, sold.variantId),
          },
        ]
      : [];
  }),
});

/**
 * Cancelled and declined requests do not count, which frees their quantities for a new return.
 * Requests still in progress do count, so the same goods cannot be claimed twice.
 */
const countsAsReturn = (request: SaleReturn) =>
  request.status !== "CANCELLED" && request.status !== "DECLINED";

/**
 * Used by the order list and by its filter, so the flag on a row matches what the filter selects.
 */
export const hasReturn = (order: Order) => order.saleReturns.some(countsAsReturn);
export const hasPendingReceipt = (order: Order) =>
  order.paymentReceipts.some((one) => one.status === "PENDING_REVIEW");

/** A row of the order list. */
export function showOrderRow(c: Ctx, order: Order) {
  // Rows leave out the long nested lists and replace returns and receipts with two flags.
  // Shipments and adjustments stay in the row.
  const {
    items: _items,
    payments: _payments,
    saleReturns: _returns,
    paymentReceipts: _receipts,
    ...row
  } = order;
  return {
    ...row,
    ...currencyFields(c, order.currencyId),
    user: customerOf(c, order.userId),
    hasReturn: hasReturn(order),
    hasPendingPaymentReceipt: hasPendingReceipt(order),
  };
}

/**
 * The order's own `paymentMethod` is that of its first payment, or null without payments. Each
 * payment also shows its own method.
 */
export function showOrder(c: Ctx, order: Order) {
  const money = currencyFields(c, order.currencyId);
  return {
    ...order,
    ...money,
    user: customerOf(c, order.userId),
    paymentMethod: methodOf(c, order.payments[0]?.paymentMethodId ?? null),
    items: order.items.map((item) => showItem(c, order, item)),
    payments: order.payments.map((one) => ({
      ...one,
      ...money,
      paymentMethod: methodOf(c, one.paymentMethodId),
    })),
    saleReturns: order.saleReturns.map((one) => showReturn(c, order, one)),
    paymentReceipts: order.paymentReceipts.map((receipt) => ({
      ...receipt,
      ...money,
      saleOrderId: order.id,
      paymentTransactionId: null,
      source: "STORE_WEBSITE",
      submittedByUserId: order.userId,
      submittedByUser: customerOf(c, order.userId),
      reviewAdmin: null,
      asset: { id: receipt.assetId, url: pictureUrl(c, "receipt") },
      paymentMethod: methodOf(c, receipt.paymentMethodId),
    })),
  };
}

/** The returned quantity of an order line, including return requests in progress. */
export function returnedQuantity(order: Order, itemId: number) {
  // Adds up the line over several returns: 2 in a finished return and 1 in a new request give 3,
  // while a declined request adds nothing.
  return order.saleReturns
    .filter(countsAsReturn)
    .flatMap((request) => request.items)
    .filter((line) => line.saleOrderItemId === itemId)
    .reduce((sum, line) => sum + line.quantity, 0);
}

/**
 * Return info is refused for orders in other statuses, such as those still waiting or cancelled.
 */
const RETURNABLE: readonly OrderStatus[] = ["CONFIRMED", "SHIPPED", "COMPLETED"];

export function showReturnInfo(c: Ctx, order: Order) {
  if (!RETURNABLE.includes(order.status))
    throw new Refusal("NOT_RETURNABLE", "این سفارش در وضعیت قابل مرجوعی نیست", 409);
  const money = currencyFields(c, order.currencyId);
  const { id, orderNumber, createdAt, status, total, revisionNo, subtotal, discountTotal } = order;
  // Starts the sum from the order's discount and adds the deductions. Additions are ignored, since
  // they do not lower what the items cost.
  const deducted = order.adjustments
    .filter(({ direction }) => direction === "DEDUCTION")
    .reduce((sum, { amount }) => sum + amount, discountTotal);
  // The part of the item prices that the customer really paid. With a subtotal of 1000, a discount
  // of 50 and a deduction of 50 it is 0.9, so an item at 200 is refundable at 180. A subtotal of 0
  // gives 1, which avoids dividing by zero.
  const paidShare = subtotal > 0 ? (subtotal - deducted) / subtotal : 1;
  // May create and keep the invoice as a side effect of reading. Its lines are matched to the
  // order items by position, so both lists must stay in the same order. Without an invoice,
  // `lineId` is null.
  const invoice = invoiceOf(c.var, order);
  return {
    id,
    orderNumber,
    createdAt,
    status,
    total,
    revisionNo,
    ...money,
    user: customerOf(c, order.userId),
    paidAmount: order.payments.reduce(
      (sum, one) => sum + (one.direction === "IN" ? one.amount : -one.amount),
      0,
    ),
    items: order.items.map((item, index) => {
      // With 5 sold and 2 returned, 3 can still be returned, the same limit that the return route
      // applies.
      const returned = returnedQuantity(order, item.id);
      return {
        ...item,
        ...money,
        lineId: invoice?.lines[index].id ?? null,
        lineNo: index + 1,
        refundableUnitAmount: Math.round(item.unitPrice * paidShare),
        returnedQuantity: returned,
        returnableQuantity: item.quantity - returned,
        variant: variantOf(c, item.variantId),
      };
    }),
  };
}
