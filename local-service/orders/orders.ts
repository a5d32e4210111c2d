/*
 * Registers the HTTP routes for listing, creating and changing orders, and for their payments,
 * shipments, receipts and returns. Handlers look up the live order object, change it in place and
 * mostly answer with its full view. Checks that can refuse a request throw a `Refusal`, usually
 * before anything is changed. Creating orders, taking payments and requesting returns run inside
 * `once`, keyed by an operation name and the request body.
 */
import type { PermissionKey } from "@/domain/access/permissions";
import { DEPOSIT_SETTLEMENT_REQUIRED } from "@/domain/orders/deposit";
import { type OrderStatus, orderStatusTransitions, returnStatusTransitions } from "@/domain/orders/status";
import { type Ctx, can, type Feature, holds, refusePermission } from "../context";
import { creditOf, lowerDebt } from "../deposits";
import { once } from "../idempotency";
import { makeContract, shortenContract } from "../installments";
import { businessCurrencyOf } from "../money";
import { type Body, bodyOf, ok, Refusal, textOf } from "../reply";
import { drawing } from "../sample/pictures";
import { refuseWhileCollecting } from "../terminals/records";
import { createOrder, paidOf, readPayments, restock, restockRest, settle } from "./create";
import { filterOrders } from "./filters";
import { type Order, ordersOf } from "./records";
import { returnedQuantity, showOrder, showOrderRow, showReturnInfo } from "./view";

/**
 * Page size when the request has no usable `limit`, which includes a limit of 0.
 */
const PAGE = 30;

/**
 * An id that is not a number becomes NaN, which equals no order id, so it ends in the same 404 as
 * an unknown one. The result is the stored object, not a copy, so handlers save a change simply by
 * assigning to it.
 */
function findOrder(c: Ctx): Order {
  const order = ordersOf(c.var).find((one) => one.id === Number(c.req.param("id")));
  if (!order) throw new Refusal("NOT_FOUND", "سفارش پیدا نشد", 404);
  return order;
}

const touch = (order: Order) => {
  order.updatedAt = new Date().toISOString();
};

/**
 * Shared by the list, the count and the status counts, so that the three agree for the same
 * filters.
 */
const listed = (c: Ctx) => filterOrders(c.var, ordersOf(c.var), c.req.query());

export const orders: Feature = (app) => {
  app.get("/v0/orders", can("orders.view"), (c) => {
    const found = listed(c);
    // A cursor is just the offset of the next page as text, and it wins over `offset`. With 70
    // matches and the default page size, the first answer has the cursor "30", the second "60",
    // and the third, with rows 60 to 69, has null.
    const start = Number(c.req.query("cursor") ?? c.req.query("offset")) || 0;
    const end = start + (Number(c.req.query("limit")) || PAGE);
    return c.json({
      success: true,
      payload: found.slice(start, end).map((order) => showOrderRow(c, order)),
      totalCount: found.length,
      totalCountCapped: false,
      hasMore: end < found.length,
      nextCursor: end < found.length ? String(end) : null,
    });
  });

  app.get("/v0/orders/count", can("orders.view"), (c) => ok(c, { count: listed(c).length, capped: false }));

  app.get("/v0/orders/status-counts", can("orders.view"), (c) => {
    const found = listed(c);
    const statuses = (c.req.query("statuses") ?? "").split(",").filter(Boolean);
    // Counts only the statuses asked for, within the orders that pass the other filters. A status
    // without orders is reported as 0.
    const counts = statuses.map((status) => [status, found.filter((one) => one.status === status).length]);
    return ok(c, { counts: Object.fromEntries(counts), capped: [] });
  });

  app.get("/v0/orders/:id", can("orders.view"), (c) => ok(c, showOrder(c, findOrder(c))));
  app.get("/v0/orders/:id/return-info", can("orders.view"), (c) => ok(c, showReturnInfo(c, findOrder(c))));

  app.post("/v0/orders", can("orders.create"), async (c) => {
    const body = await bodyOf(c);
    const order = once(c, "SALE", body, () => {
      // The app may pay part of the sale from the customer's deposits, with a separate request right after this one.
      // The credit check must not count that part as debt.
      const made = createOrder(c, body, { offDebt: creditOf(c.var, Number(body.userId)) });
      // A contract needs a customer, so a sale without one gets none. It is made within the same
      // `once` call as the order, so the two belong to one operation.
      if (body.installment && made.userId) makeContract(c, made, made.userId);
      return made;
    });
    return ok(c, showOrder(c, order), "سفارش ثبت شد", 201);
  });

  app.post("/v0/open-balances/deposit-orders", can("orders.create"), async (c) => {
    // The sale is nested under `order` in this request, and that inner part is what `once`
    // receives as the body.
    const body = (await bodyOf(c)).order as Body;
    const order = once(c, "DEPOSIT", body, () => createOrder(c, body, { isDeposit: true }));
    // Read after creation, so it covers payments sent along with the order. A total of 1000 with
    // 300 paid leaves a `remaining` of 700.
    const paid = paidOf(order);
    const summary = {
      salesOrderId: order.id,
      number: order.orderNumber,
      currency: businessCurrencyOf(c.var).code,
      paid,
      remaining: order.total - paid,
      depositDueDate: order.depositDueDate,
      total: order.total,
      unreserved: [],
    };
    return ok(c, summary, "فروش بیعانه‌ای ثبت شد", 201);
  });

  // The route names three permissions, but the one that counts for a given change is looked up in
  // `RIGHT_FOR` once the wanted status is known. The refusals come before the first assignment, so
  // a refused request leaves the order as it was.
  app.patch("/v0/orders/:id/status", can("orders.process", "orders.shipping", "orders.cancel"), async (c) => {
    const order = findOrder(c);
    const { status: wanted, shipmentId, ...tracking } = await bodyOf(c);
    // An order that is already shipped may have further parcels to ship.
    const isFurtherParcel = order.status === "SHIPPED" && shipmentId !== undefined;
    // Shipping again is not an ordinary transition, so SHIPPED is added to the allowed moves only
    // when the request names a shipment of an order that is already shipped.
    const moves = [...orderStatusTransitions[order.status], ...(isFurtherParcel ? ["SHIPPED" as const] : [])];
    // Taking the value from `moves` instead of the request turns unchecked input into a known
    // `OrderStatus`.
    const status = moves.find((one) => one === wanted);
    if (!status) throw new Refusal("INVALID_TRANSITION", "این تغییر وضعیت ممکن نیست", 409);
    if (!holds(c, RIGHT_FOR[status])) return refusePermission(c);
    // A deposit sale with money paid cannot be cancelled here, because the deposit has to be
    // settled first. The refusal is given the status 200, so a client must recognise it by its
    // code.
    if (status === "CANCELLED" && order.depositDueDate && paidOf(order) > 0)
      throw new Refusal(DEPOSIT_SETTLEMENT_REQUIRED, "اول تکلیف بیعانه این سفارش را روشن کنید", 200);
    if (status === "CANCELLED") refuseWhileCollecting(c, order.id);
    order.status = status;
    if (status === "CANCELLED") restockRest(c, order);
    // Without a matching `shipmentId`, the first shipment is taken. An order without shipments
    // changes its status only.
    const shipment = order.shipments.find((one) => one.id === shipmentId) ?? order.shipments[0];
    if (status === "SHIPPED" && shipment)
      Object.assign(shipment, { shippedAt: new Date().toISOString(), ...tracking });
    touch(order);
    return ok(c, showOrder(c, order), "وضعیت سفارش تغییر کرد");
  });

  app.patch("/v0/orders/:id/payment-status", can("payments.record"), async (c) => {
    const order = findOrder(c);
    const { paymentStatus } = await bodyOf(c);
    if (paymentStatus !== "PAID" && paymentStatus !== "PENDING" && paymentStatus !== "FAILED")
      throw new Refusal("VALIDATION", "وضعیت پرداخت معتبر نیست");
    order.paymentStatus = paymentStatus;
    // Keeps the first payment time: an order set to PAID, back to PENDING and to PAID again still
    // has its original `paidAt`.
    if (paymentStatus === "PAID") order.paidAt ??= new Date().toISOString();
    touch(order);
    return ok(c, showOrder(c, order), "وضعیت پرداخت تغییر کرد");
  });

  app.post("/v0/orders/:id/payments", can("payments.record"), async (c) => {
    const order = findOrder(c);
    const body = await bodyOf(c);
    // The check for a running collection is part of the guarded operation. The callback returns
    // null because the answer is built afterwards from the live order.
    once(c, "PAYMENT", body, () => {
      refuseWhileCollecting(c, order.id);
      // The last argument is derived from the order: order 12 with two payments passes 1202. The
      // new payments must be on the order before `settle` is called, since it is given nothing but
      // the order.
      order.payments.push(...readPayments(c, body.payments, order.id * 100 + order.payments.length));
      settle(order);
      touch(order);
      return null;
    });
    return ok(c, showOrder(c, order), "پرداخت ثبت شد");
  });

  app.patch("/v0/orders/:id/tracking", can("orders.shipping"), async (c) => {
    const order = findOrder(c);
    const { shipmentId, ...tracking } = await bodyOf(c);
    const shipment = order.shipments.find((one) => one.id === shipmentId);
    // Unlike the status route, this one does not fall back on the first shipment, so tracking
    // details cannot land on a parcel that was not named.
    if (!shipment) throw new Refusal("NOT_FOUND", "مرسوله پیدا نشد", 404);
    Object.assign(shipment, tracking);
    return ok(c, showOrder(c, order), "اطلاعات رهگیری ذخیره شد");
  });

  app.get("/v0/orders/:id/payment-receipts/:receiptId/image", can("orders.view"), (c) => {
    // Looks for the receipt within this order only, so a receipt id of another order gives a 404.
    // The picture itself is the same drawing for any receipt.
    const isThere = findOrder(c).paymentReceipts.some((one) => one.id === Number(c.req.param("receiptId")));
    const picture = isThere && drawing("receipt");
    return picture ? c.body(picture, 200, { "content-type": "image/svg+xml" }) : c.notFound();
  });

  app.post(
    "/v0/orders/:id/payment-receipts/:receiptId/review",
    can("payments.review_receipts"),
    async (c) => {
      const order = findOrder(c);
      const { action, reason } = await bodyOf(c);
      const receipt = order.paymentReceipts.find((one) => one.id === Number(c.req.param("receiptId")));
      // A receipt can be decided once only, which keeps a second acceptance from adding its
      // payment again. A receipt id that the order does not have is refused here too.
      if (receipt?.status !== "PENDING_REVIEW")
        throw new Refusal("ALREADY_REVIEWED", "این رسید بررسی شده است", 409);
      const isAccepted = action === "ACCEPT";
      const now = new Date().toISOString();
      Object.assign(receipt, {
        status: isAccepted ? "ACCEPTED" : "REJECTED",
        reviewAdminId: c.var.person.id,
        reviewedAt: now,
        rejectReason: isAccepted ? null : textOf(reason) || null,
      });
      // An accepted receipt becomes an ordinary payment with its own method and amount. A rejected
      // one leaves the payments alone.
      if (isAccepted) {
        const { paymentMethodId, amount } = receipt;
        order.payments.push(
          ...readPayments(c, [{ paymentMethodId, amount }], order.id * 100 + order.payments.length),
        );
        settle(order);
      }
      return ok(c, showOrder(c, order), isAccepted ? "رسید پرداخت تایید شد" : "رسید پرداخت رد شد");
    },
  );

  app.post("/v0/orders/:id/return", can("pos.return", "payments.refund"), async (c) => {
    const order = findOrder(c);
    const body = await bodyOf(c);
    // Items that are not an array count as an empty selection, which is refused below.
    const wanted = Array.isArray(body.items)
      ? (body.items as { saleOrderItemId: number; quantity: number }[])
      : [];
    const request = once(c, "RETURN", body, () => {
      // With 5 sold and 2 already in other returns, 3 are left, so a request for 4 is refused. An
      // item that is not on the order has 0 left, and the negated comparison also catches a
      // missing or non-numeric quantity.
      for (const { saleOrderItemId, quantity } of wanted) {
        const sold = order.items.find((one) => one.id === saleOrderItemId);
        const left = sold ? sold.quantity - returnedQuantity(order, sold.id) : 0;
        if (!(quantity > 0) || quantity > left)
          throw new Refusal("VALIDATION", "تعداد مرجوعی از تعداد فروخته‌شده بیشتر است");
      }
      if (wanted.length === 0) throw new Refusal("VALIDATION", "کالایی برای مرجوعی انتخاب نشده است");
      // Ids are unique across the orders of the shop, not just within one order, because the
      // status route below finds a return by its id alone. The 0 makes the first id 1.
      const id = Math.max(0, ...ordersOf(c.var).flatMap((one) => one.saleReturns.map((made) => made.id))) + 1;
      const made: Order["saleReturns"][number] = {
        id,
        status: "REQUESTED",
        reason: textOf(body.reason) || null,
        notes: textOf(body.description) || null,
        refundAmount: Number(body.refundAmount) || null,
        refundPaymentMethodId: Number(body.refundPaymentMethodId) || null,
        requestedAt: new Date().toISOString(),
        items: wanted.map((line, index) => ({ ...line, id: id * 10 + index })),
      };
      // Only records the request. Stock and money are left until the return reaches RETURNED.
      order.saleReturns.push(made);
      return made;
    });
    return ok(c, request, "درخواست مرجوعی ثبت شد", 201);
  });

  app.patch("/v0/returns/:id/status", can("pos.return", "payments.refund"), async (c) => {
    const { status: wanted, refundAmount, refundPaymentMethodId } = await bodyOf(c);
    const id = Number(c.req.param("id"));
    const order = ordersOf(c.var).find(({ saleReturns }) => saleReturns.some((one) => one.id === id));
    const request = order?.saleReturns.find((one) => one.id === id);
    if (!order || !request) throw new Refusal("NOT_FOUND", "درخواست مرجوعی پیدا نشد", 404);
    // The allowed moves depend on the current status of the return, not on that of the order.
    const status = returnStatusTransitions[request.status].find((one) => one === wanted);
    if (!status) throw new Refusal("INVALID_TRANSITION", "این تغییر وضعیت ممکن نیست", 409);
    request.status = status;
    // A missing, zero or non-numeric value keeps the amount given earlier. The payment method on
    // the next line works the same way.
    request.refundAmount = Number(refundAmount) || request.refundAmount;
    request.refundPaymentMethodId = Number(refundPaymentMethodId) || request.refundPaymentMethodId;
    // The one step that moves goods and money. It must come after the two assignments above,
    // because it reads the final refund amount and method from the request.
    if (status === "RETURNED") {
      restock(c, order, request.items);
      const { refundAmount, refundPaymentMethodId: paymentMethodId } = request;
      // The refund is first set against the instalment contract, and then, if the order has no
      // instalment request, against the customer's debt. What these calls return is the amount
      // paid out, so it can differ from `refundAmount`.
      const rest = shortenContract(c, order, refundAmount ?? 0);
      const amount = order.installmentRequestedAt ? rest : lowerDebt(c, order, rest);
      // Nothing is paid out when no amount remains or no payment method is chosen. The return
      // still goes through.
      const refunds = amount > 0 && paymentMethodId ? [{ amount, paymentMethodId }] : [];
      const paid = readPayments(c, refunds, order.id * 100 + order.payments.length);
      const refund = { direction: "OUT", type: "REFUND", saleReturnId: id } as const;
      // Spread last so that it overrides the direction and type set by `readPayments`. Outgoing
      // payments are subtracted from the paid amount in the return info.
      order.payments.push(...paid.map((one) => ({ ...one, ...refund })));
    }
    return ok(c, request, "وضعیت مرجوعی تغییر کرد");
  });
};

/**
 * The permission needed to move an order into each status. Typing it as a `Record` makes the
 * compiler ask for an entry when a status is added. It is read only while a request is handled, so
 * it may stand below the routes.
 */
const RIGHT_FOR: Record<OrderStatus, PermissionKey> = {
  DRAFT: "orders.process",
  PENDING: "orders.process",
  CONFIRMED: "orders.process",
  SHIPPED: "orders.shipping",
  COMPLETED: "orders.process",
  CANCELLED: "orders.cancel",
};
