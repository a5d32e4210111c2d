/*
 * Answers the online-order routes: lists and shows orders, moves them through acceptance, shipping
 * and cancellation, and records the money tied to them. Most handlers find an order in
 * `onlineOrdersOf`, test the request against `actionsOf`, change that order object in place and
 * return it through `show`, which works out the allowed actions again. Money held for an order
 * sits in its advances until an invoice uses it or a cancellation divides it. Courier cash is also
 * posted to the books, so the order and the books must change together.
 */
import { todayIso } from "@/domain/dates/jalali";
import {
  MOVE_TEXT,
  moveIssuesInvoice,
  type OnlineOrderMove,
  onlineOrderState,
} from "@/domain/orders/online-order";
import type { OnlineOrderActions, OnlineOrderDetail } from "@/domain/orders/online-order-records";
import { matches } from "@/domain/text/search";
import { type Ctx, can, type Feature } from "./context";
import { credit, debit, moneyBalance, post } from "./finance/books";
import { GL } from "./finance/chart";
import { booksOf } from "./finance/records";
import { findVariant } from "./inventory/stock";
import { CREDIT_LIMIT } from "./orders/create";
import { type Body, bodyOf, ok, Refusal, refuse, textOf } from "./reply";
import { MAIN_BRANCH } from "./sample/branches";
import { advance, onlineOrdersOf } from "./sample/online-orders";
import { drawing } from "./sample/pictures";
import { records } from "./shop";

/**
 * Page size when the query has no limit, or one that is zero or not a number.
 */
const PAGE = 30;
/**
 * Orders keep money as text, so a cleared amount is written as a string, not as the number 0.
 */
const NOTHING = "0";

const hasOpenProof = (order: OnlineOrderDetail) =>
  order.proofs.some((one) => one.status === "PENDING_REVIEW");

/**
 * Works out from the order's current state what may be done next. The result serves both as flags
 * for the client and as the guard inside the handlers, so a change here also changes what the
 * server accepts. For example, an INVOICED order in PREPARING can be shipped, picked up or
 * cancelled, but not accepted.
 */
function actionsOf(order: OnlineOrderDetail): OnlineOrderActions {
  const { status, fulfilment, installment, invoice } = order;
  const isOpen = status === "PLACED" || status === "ACCEPTED" || status === "INVOICED";
  // An undecided instalment request blocks plain acceptance. Once `rejectedAt` is set, a PLACED
  // order can be accepted like any other.
  const isWaiting = installment !== null && status === "PLACED" && installment.rejectedAt === null;
  // True while the goods have not left. Shipping or pick-up makes it false, which also ends the
  // chance to cancel or reserve again.
  const isHere = isOpen && (fulfilment === "NONE" || fulfilment === "PREPARING");
  return {
    accept: status === "PLACED" && !isWaiting,
    prepare: status === "ACCEPTED" && fulfilment === "NONE",
    ship: status !== "PLACED" && isHere,
    pickUp: status !== "PLACED" && isHere,
    deliver: fulfilment === "SHIPPED",
    reissueInvoice: status === "ACCEPTED" && !isHere,
    reserveAgain: isHere && order.lines.some((one) => one.reservation?.status === "RELEASED"),
    verifyPayment: order.gatewayAttempts.some((one) => one.status === "UNKNOWN"),
    reviewProofs: hasOpenProof(order),
    courierCollection: order.cashOnDelivery && Number(invoice?.due ?? 0) > 0,
    approveInstallment: isWaiting,
    rejectInstallment: isWaiting,
    cancel: isHere,
  };
}

/**
 * Spreads into a new object, so the computed actions replace any on the order without being
 * written back to it.
 */
const show = (order: OnlineOrderDetail): OnlineOrderDetail => ({ ...order, actions: actionsOf(order) });

/**
 * Flattens nested records into the fields of a list row. The spread comes first so that the flat
 * values win. `pendingProofs` is 1 or 0, not a count, and an order without instalments keeps null
 * there.
 */
const showRow = (order: OnlineOrderDetail) => ({
  ...order,
  customerName: order.party?.displayName ?? null,
  shippingMethod: order.shippingMethod?.name ?? null,
  paymentMethod: order.paymentMethod?.name ?? null,
  installment: order.installment && { rejected: order.installment.rejectedAt !== null },
  pendingProofs: hasOpenProof(order) ? 1 : 0,
  advancesReceived: order.advancesHeld,
});

/**
 * Throws when the id is unknown, so callers can use the result without a null check. They receive
 * the listed object itself and change it directly.
 */
function findOrder(c: Ctx): OnlineOrderDetail {
  const order = onlineOrdersOf(c.var).find((one) => one.id === c.req.param("id"));
  if (!order) throw new Refusal("NOT_FOUND", "سفارش پیدا نشد", 404);
  return order;
}

/**
 * A missing or empty filter lets every value through. Otherwise the text is a comma-separated
 * list: "PLACED,ACCEPTED" admits either status, with exact matching and no trimming of spaces.
 */
const listed = (text: string | undefined, value: string) => !text || text.split(",").includes(value);

/**
 * An order must pass all the filters. Each `payment` line only restricts when its own value was
 * asked for, so an unknown `payment` value filters nothing out.
 */
function isWanted(order: OnlineOrderDetail, filters: Record<string, string | undefined>) {
  const { search, status, fulfilment, channel, payment } = filters;
  return (
    matches(search, order.number ?? "", order.party?.displayName ?? "", order.party?.mobile ?? "") &&
    listed(status, order.status) &&
    listed(fulfilment, order.fulfilment) &&
    listed(channel, order.channel) &&
    (payment !== "PROOF_PENDING" || hasOpenProof(order)) &&
    (payment !== "INSTALLMENT" || order.installment !== null) &&
    (payment !== "NO_INSTALLMENT" || order.installment === null)
  );
}

/**
 * Maps the last part of the URL to a move and to the fields that the move sets. The key is the URL
 * spelling ("pick-up"), while `move` is the name used by the rules ("pickUp").
 */
const MOVES: Record<string, { move: OnlineOrderMove; becomes: Partial<OnlineOrderDetail> }> = {
  accept: { move: "accept", becomes: { status: "ACCEPTED" } },
  prepare: { move: "prepare", becomes: { fulfilment: "PREPARING" } },
  ship: { move: "ship", becomes: { fulfilment: "SHIPPED" } },
  deliver: { move: "deliver", becomes: { fulfilment: "DELIVERED" } },
  "pick-up": { move: "pickUp", becomes: { fulfilment: "PICKED_UP" } },
  "reissue-invoice": { move: "reissue", becomes: {} },
};

/** Reserves the order's products (deducts them from the stock) or releases them (adds them back to the stock). */
function setReservation(c: Ctx, order: OnlineOrderDetail, status: "ACTIVE" | "RELEASED") {
  for (const line of order.lines) {
    const wasActive = line.reservation?.status === "ACTIVE";
    // Skips lines already in the wanted state, so repeating a call doesn't change the stock twice.
    // A line without a reservation counts as not active, so releasing it adds nothing to the
    // stock.
    if (wasActive === (status === "ACTIVE")) continue;
    const stock = findVariant(c.var, Number(line.id))?.variant.stock.find(
      ({ branchId }) => branchId === MAIN_BRANCH,
    );
    // A line of 3 lowers the stock by 3 when reserved and raises it by 3 when released. If the
    // main branch has no stock record, only the reservation status changes.
    if (stock) stock.quantity += wasActive ? Number(line.quantity) : -Number(line.quantity);
    line.reservation = { status };
  }
}

/** Issues the invoice and pays it from the order's advances. The rest becomes debt, which requires `onCredit`. */
function issueInvoice(order: OnlineOrderDetail, body: Body, onCredit: boolean) {
  // With a total of 900000 and 300000 held, 600000 is due. Advances above the total give 0, not a
  // negative debt. Both checks below run before anything on the order changes.
  const due = Math.max(0, Number(order.total) - Number(order.advancesHeld));
  if (due > 0 && !onCredit) throw new Refusal("ORDER_UNPAID", "این سفارش هنوز کامل پرداخت نشده است", 200);
  if (due > CREDIT_LIMIT && !textOf(body.creditOverrideReason))
    throw new Refusal("CREDIT_LIMIT_EXCEEDED", "سقف اعتبار مشتری پر است.", 200);
  // The new values are built before they are assigned, so `applied` receives the old `held` amount
  // before that is cleared.
  for (const one of order.advances) Object.assign(one, { applied: one.held, held: NOTHING });
  // The invoice number follows from the order number (4210 gives 1210), so issuing again for the
  // same order gives the same number.
  const invoice = { number: Number(order.number) - 3000, due: String(due), payments: [] };
  Object.assign(order, { status: "INVOICED", invoice, advancesHeld: NOTHING });
}

/**
 * Takes cash against the invoice: lowers what is due, posts the entry and adds the payment, whose
 * id lets a retry be recognised.
 */
function collect(c: Ctx, order: OnlineOrderDetail, { paymentId, moneyAccountId, amount }: Body) {
  const { invoice } = order;
  const books = booksOf(c.var);
  const account = books.accounts.find((one) => one.id === moneyAccountId);
  const taken = Number(amount);
  // If the payment is already recorded, this is a retry after a lost response.
  if (invoice?.payments.some((one) => one.id === paymentId)) return;
  // Written as `!(taken > 0)` because a missing or unreadable amount becomes NaN, which `taken <=
  // 0` would let through.
  if (!invoice || !account || !(taken > 0) || taken > Number(invoice.due))
    throw new Refusal("COLLECTION_INVALID", "مبلغ وصول بیشتر از ماندهٔ فاکتور است", 200);
  invoice.due = String(Number(invoice.due) - taken);
  // Both lines carry the same amount, which keeps the entry balanced.
  post(books, {
    effectiveDate: todayIso(),
    description: `وصول سفارش ${order.number}`,
    lines: [debit(account.glAccountId, taken, { moneyAccountId: account.id }), credit(GL.SALES, taken)],
  });
  invoice.payments.push({
    id: String(paymentId),
    number: 3300 + invoice.payments.length,
    paymentDate: todayIso(),
    status: "POSTED",
    total: String(taken),
    methods: ["CASH"],
  });
}

/** Records where a cancelled order's money goes. Throws unless all is refunded, kept as credit or forfeited. */
function settleMoney(order: OnlineOrderDetail, body: Body) {
  // Reads a missing entry as 0, which the loop over the gateway attempts relies on for attempts
  // without a refund.
  const amountOf = (value: unknown) => Number((value as Body | undefined)?.amount ?? 0);
  // Pools gateway refunds and other refunds into one list. A value that is not an array counts as
  // no refunds.
  const back = [body.gatewayRefunds, body.refunds].flatMap((one) => (Array.isArray(one) ? one : []));
  const refunded = back.reduce((sum: number, one) => sum + amountOf(one), 0);
  const toCredit = Number(body.toCredit ?? 0);
  const forfeited = Number(body.forfeit ?? 0);
  // The parts must match the held money exactly. With 500000 held, 300000 refunded, 150000 kept as
  // credit and 50000 forfeited passes, while leaving out the forfeit is refused.
  if (refunded + toCredit + forfeited !== Number(order.advancesHeld))
    throw new Refusal("MONEY_UNASSIGNED", "تکلیف همهٔ پول سفارش مشخص نیست", 200);
  for (const one of order.advances) {
    Object.assign(one, {
      refunded: String(refunded),
      forfeited: String(forfeited),
      held: String(toCredit),
    });
  }
  for (const attempt of order.gatewayAttempts) {
    const given = back.find(({ attemptId }) => attemptId === attempt.id);
    attempt.refundable = String(Number(attempt.refundable) - amountOf(given));
  }
  // Only the part kept as credit is still held after the cancellation.
  order.advancesHeld = String(toCredit);
}

/** The idempotency keys of the courier settlements recorded so far. */
const settlementsOf = records("courier-settlements", () => new Set<unknown>());

/**
 * Routes are tried in the order they are registered, so fixed paths must stay above patterns that
 * would also match them.
 */
export const onlineOrders: Feature = (app) => {
  app.get("/v0/online-orders", can("orders.view"), (c) => {
    const { limit, offset, ...filters } = c.req.query();
    const start = Number(offset) || 0;
    const found = onlineOrdersOf(c.var).filter((one) => isWanted(one, filters));
    // `total` counts all matches before the page is cut out, so the client can work out how many
    // pages there are.
    return ok(c, {
      items: found.slice(start, start + (Number(limit) || PAGE)).map(showRow),
      total: found.length,
    });
  });

  // Must stay above the `:id` route, which would otherwise look for an order with the id
  // "summary".
  app.get("/v0/online-orders/summary", can("orders.view"), (c) => {
    const orders = onlineOrdersOf(c.var).map(show);
    const count = (holds: (order: OnlineOrderDetail) => unknown) => orders.filter(holds).length;
    return ok(c, {
      total: orders.length,
      toAccept: count((one) => one.actions.accept),
      toShip: count((one) => one.actions.ship),
      pendingProofs: count(hasOpenProof),
      installmentRequests: count((one) => one.actions.approveInstallment),
    });
  });

  app.get("/v0/online-orders/:id", can("orders.view"), (c) => ok(c, show(findOrder(c))));

  app.post("/v0/online-orders/courier-settlements", can("treasury.record"), async (c) => {
    const { fromAccountId, toAccountId, amount, idempotencyKey } = await bodyOf(c);
    // A repeated key gets the same success answer without a second entry in the books.
    if (settlementsOf(c.var).has(idempotencyKey)) return ok(c, null, "تحویل پول پیک ثبت شد");
    const books = booksOf(c.var);
    const from = books.accounts.find((one) => one.id === fromAccountId);
    const to = books.accounts.find((one) => one.id === toAccountId);
    const sum = Number(amount);
    // Tests the raw `amount`, so it must arrive as a whole JSON number; the string "5000" is
    // refused. The courier's account must also cover it.
    if (!from || !to || !Number.isInteger(amount) || sum > moneyBalance(books, from.id))
      return refuse(c, 200, "BALANCE_TOO_LOW", "این مبلغ بیشتر از ماندهٔ حساب پیک است");
    post(books, {
      effectiveDate: todayIso(),
      description: "تحویل پول پیک",
      lines: [
        debit(to.glAccountId, sum, { moneyAccountId: to.id }),
        credit(from.glAccountId, sum, { moneyAccountId: from.id }),
      ],
    });
    // Stored only after posting, so a refused attempt can be sent again with the same key.
    settlementsOf(c.var).add(idempotencyKey);
    return ok(c, null, "تحویل پول پیک ثبت شد");
  });

  app.post("/v0/online-orders/:id/cancel", can("orders.cancel"), async (c) => {
    const order = findOrder(c);
    if (!actionsOf(order).cancel) return refuse(c, 200, "ORDER_STATE", "این سفارش دیگر لغو نمی‌شود");
    const body = await bodyOf(c);
    // Runs before the other changes because it throws when money is left unassigned. The order
    // then keeps its status and its reserved stock.
    settleMoney(order, body);
    if (order.installment) order.installment.rejectedAt = new Date().toISOString();
    setReservation(c, order, "RELEASED");
    return ok(
      c,
      show(Object.assign(order, { status: "CANCELLED", cancelReason: textOf(body.reason) })),
      "سفارش لغو شد",
    );
  });

  app.post("/v0/online-orders/:id/reserve", can("orders.process"), (c) => {
    const order = findOrder(c);
    setReservation(c, order, "ACTIVE");
    return ok(c, show(order));
  });

  app.post("/v0/online-orders/:id/verify-payment", can("orders.process", "orders.followups"), (c) => {
    const order = findOrder(c);
    const attempt = order.gatewayAttempts.find((one) => one.status === "UNKNOWN");
    // Settles one unknown attempt per call. When there is none, the order is returned unchanged.
    if (attempt) {
      Object.assign(attempt, { status: "SUCCEEDED", reference: "3714099102", refundable: attempt.amount });
      const paid = advance(1299, Number(attempt.amount), todayIso());
      Object.assign(order, { status: "PLACED", advancesHeld: attempt.amount, advances: [paid] });
    }
    return ok(c, { ...show(order), gatewayPayment: { canVerify: false } });
  });

  app.post("/v0/online-orders/:id/courier-collection", can("payments.record"), async (c) => {
    const order = findOrder(c);
    collect(c, order, await bodyOf(c));
    return ok(c, show(order), "وصول پیک ثبت شد");
  });

  // Stays below the cancel, reserve, verify and collection routes. `:step` would match those paths
  // too and answer that the step was not found, since `MOVES` has no entry for them.
  app.post("/v0/online-orders/:id/:step", can("orders.process", "orders.shipping"), async (c) => {
    const order = findOrder(c);
    const step = MOVES[c.req.param("step")];
    if (!step) throw new Refusal("NOT_FOUND", "این کار پیدا نشد", 404);
    const { move, becomes } = step;
    const { action } = MOVE_TEXT[move];
    // The flag for "reissue" has a different name, `reissueInvoice`; the other moves share their
    // name with their flag.
    if (!actionsOf(order)[move === "reissue" ? "reissueInvoice" : move])
      return refuse(
        c,
        200,
        "ORDER_STATE",
        `«${action}» برای سفارش «${onlineOrderState(order).label}» ممکن نیست`,
      );
    const body = await bodyOf(c);
    // Only a cash-on-delivery order may be invoiced with money still due, because the courier can
    // collect the rest.
    if (moveIssuesInvoice(move, order.invoiceTiming, order.status))
      issueInvoice(order, body, order.cashOnDelivery);
    // Follows the invoice step, so an order refused as unpaid doesn't take goods out of stock.
    if (move === "accept") setReservation(c, order, "ACTIVE");
    // Cash can be handed in with the move itself. This must follow `issueInvoice`, because
    // `collect` refuses an order without an invoice.
    if (body.collection) collect(c, order, body.collection as Body);
    return ok(c, show(Object.assign(order, becomes)), `${action} انجام شد`);
  });

  app.post("/v0/installments/sales-orders/:id/approve", can("installments.manage"), async (c) => {
    const order = findOrder(c);
    if (!actionsOf(order).approveInstallment)
      return refuse(c, 200, "ORDER_STATE", "دربارهٔ این درخواست پیش‌تر تصمیم گرفته شده است");
    const body = await bodyOf(c);
    if (!Array.isArray(body.guarantees))
      return refuse(c, 200, "GUARANTEE_REQUIRED", "ضمانت‌های این طرح کامل نیست");
    // Debt is allowed here, but the credit limit still applies. The order becomes INVOICED, so a
    // second approval is refused by the check above.
    issueInvoice(order, body, true);
    return ok(c, show(order), "فروش اقساطی تأیید شد");
  });

  app.get("/v0/payment-proofs/:id/image", can("payments.review_receipts"), (c) => {
    const picture = drawing("receipt");
    return picture ? c.body(picture, 200, { "content-type": "image/svg+xml" }) : c.notFound();
  });

  app.post("/v0/payment-proofs/:id/review", can("payments.review_receipts"), async (c) => {
    const id = c.req.param("id");
    // The request names only the proof, but accepting it changes the order's money, so the order
    // that owns it must be found too.
    const order = onlineOrdersOf(c.var).find(({ proofs }) => proofs.some((one) => one.id === id));
    const proof = order?.proofs.find((one) => one.id === id);
    // Covers an unknown id as well as a decided proof, so the same proof cannot add its money
    // twice.
    if (!order || proof?.status !== "PENDING_REVIEW")
      return refuse(c, 200, "PROOF_REVIEWED", "این رسید پیش‌تر بررسی شده است");
    const { action, reason } = await bodyOf(c);
    // Any action other than "ACCEPT" rejects the proof.
    proof.status = action === "ACCEPT" ? "ACCEPTED" : "REJECTED";
    proof.reviewNote = textOf(reason) || null;
    if (proof.status === "ACCEPTED") {
      order.advances.push(advance(1298, Number(proof.amount), todayIso(), "BANK_TRANSFER"));
      // Keeps the held sum in step with the new advance. The amounts are text, so without `Number`
      // "200000" and "300000" would be joined instead of giving 500000.
      order.advancesHeld = String(Number(order.advancesHeld) + Number(proof.amount));
    }
    return ok(c, proof);
  });
};
