/*
 * Keeps the money that customers leave with the shop as receipts, and lists, receives, spends,
 * refunds, forfeits and cancels it over HTTP. No balance is stored: `remainingOf` works it out
 * from the movements, so a receipt is used up by appending to it through `move`. Orders share this
 * money. Receiving, applying and cancelling can add rows to an order's payments as well as
 * movements to a receipt, and both sides have to change together. New receipts go to the front of
 * the list, and spending relies on that order to reach the oldest first.
 */
import { orderDepositHoldings } from "@/domain/orders/deposit";
import { type Ctx, can, type Feature } from "./context";
import { once } from "./idempotency";
import { owedOf, readPayments, restockRest, settle } from "./orders/create";
import { type Order, ordersOf } from "./orders/records";
import { showOrder } from "./orders/view";
import { paymentMethodsOf } from "./payment-methods";
import { type Body, bodyOf, ok, Refusal, refuse, textOf } from "./reply";
import { customersOf } from "./sample/customers";
import { type Place, records } from "./shop";
import { refuseWhileCollecting } from "./terminals/records";

/**
 * One entry in a receipt's history. The kind, not the sign of `amount`, decides whether it adds to
 * the remainder or lowers it.
 */
export interface Movement {
  id: number;
  kind: "RECEIVED" | "APPLIED" | "REFUNDED" | "FORFEITED" | "ADJUSTED";
  amount: number;
  at: string;
  methodName?: string;
  /** Missing for `FORFEITED`, and if the money is posted to the books as an order's payment, not as a deposit. */
  paymentMethodId?: number;
  /**
   * Set on `APPLIED` entries. `id` is the order's id when the money was received for an order, but
   * the sales invoice's id, if there is one, when credit was applied later.
   */
  order?: { id: number | string; orderNumber: string };
}

/** Money that a customer has left with the shop. `movements` lists how it was received and then used. */
interface Deposit {
  id: number;
  customerId: number;
  note: string | null;
  /**
   * Null means that the receipt is active. Any text, whatever it says, marks it as cancelled.
   */
  cancelReason: string | null;
  createdAt: string;
  movements: Movement[];
}

const DAY = 86_400_000;
const PAGE = 30;

/**
 * Builds a receipt with a single `RECEIVED` entry whose id is the receipt's id times 100, so
 * receipt 3 starts at 300 and `move` continues with 301.
 */
function sampleDeposit(id: number, customerId: number, amount: number, daysAgo: number): Deposit {
  const at = new Date(Date.now() - daysAgo * DAY).toISOString();
  const method = { paymentMethodId: 2, methodName: "کارتخوان" };
  const received: Movement = { id: id * 100, kind: "RECEIVED", amount, at, ...method };
  return { id, customerId, note: null, cancelReason: null, createdAt: at, movements: [received] };
}

/**
 * Listed newest first (1, 6 and 20 days old), the order that `receive` keeps up and the apply
 * route reverses.
 */
export const depositsOf = records("deposits", ({ business }) =>
  business.filled === "empty"
    ? []
    : [sampleDeposit(3, 1, 2_000_000, 1), sampleDeposit(2, 4, 850_000, 6), sampleDeposit(1, 7, 300_000, 20)],
);

/**
 * Adds up the movements of the given kinds; 0 if there are none.
 */
const sumOf = ({ movements }: Deposit, ...kinds: Movement["kind"][]) =>
  movements.filter((one) => kinds.includes(one.kind)).reduce((sum, one) => sum + one.amount, 0);
/**
 * What the customer can still use. With 2,000,000 received, 500,000 applied and 300,000 refunded,
 * 1,200,000 is left. A cancelled receipt counts as 0 although its movements stay in place.
 */
const remainingOf = (deposit: Deposit) =>
  deposit.cancelReason === null
    ? sumOf(deposit, "RECEIVED") - sumOf(deposit, "APPLIED", "REFUNDED", "FORFEITED", "ADJUSTED")
    : 0;

/** The customer's credit: what is left of all their deposits. */
export const creditOf = (place: Place, customerId: number) =>
  depositsOf(place)
    .filter((one) => one.customerId === customerId)
    .reduce((sum, one) => sum + remainingOf(one), 0);

/**
 * Builds the reply for one receipt. The totals per kind are summed afresh on each call, so they
 * agree with the movements sent beside them.
 */
function show(c: Ctx, deposit: Deposit) {
  const customer = customersOf(c.var).find((one) => one.id === deposit.customerId);
  const { id, cancelReason, note, createdAt, movements } = deposit;
  return {
    id,
    depositNumber: 1000 + id,
    customer: customer && {
      firstName: customer.firstName,
      lastName: customer.lastName,
      mobile: customer.mobile || null,
    },
    amount: sumOf(deposit, "RECEIVED"),
    remaining: remainingOf(deposit),
    applied: sumOf(deposit, "APPLIED"),
    refunded: sumOf(deposit, "REFUNDED"),
    forfeited: sumOf(deposit, "FORFEITED"),
    adjusted: sumOf(deposit, "ADJUSTED"),
    status: cancelReason === null ? "ACTIVE" : "CANCELLED",
    cancelReason,
    note,
    createdAt,
    movements,
  };
}

/**
 * Finds the receipt named in the path. An id that is not a number becomes NaN, which equals
 * nothing, so it ends in the same 404 as an unknown one.
 */
function findDeposit(c: Ctx): Deposit {
  const deposit = depositsOf(c.var).find((one) => one.id === Number(c.req.param("id")));
  if (!deposit) throw new Refusal("NOT_FOUND", "رسید بیعانه پیدا نشد", 404);
  return deposit;
}

/**
 * Appends to the history and is the way every later change reaches a receipt. The id comes from
 * the current length, so entries must not be removed, or an id would be given out twice.
 */
function move(deposit: Deposit, movement: Omit<Movement, "id" | "at">) {
  const id = deposit.id * 100 + deposit.movements.length;
  deposit.movements.push({ id, at: new Date().toISOString(), ...movement });
}

/**
 * Creates a receipt with one `RECEIVED` entry for each payment. If the request names an order, an
 * equal `APPLIED` entry follows each of them, so the receipt ends with nothing left and the money
 * counts as the order's payment.
 */
function receive(c: Ctx, body: Body): Deposit {
  const payments = Array.isArray(body.payments) ? (body.payments as Body[]) : [];
  const deposits = depositsOf(c.var);
  // The 0 covers an empty list, where the first id becomes 1. With receipts 3, 2 and 1 the next is
  // 4.
  const id = Math.max(0, ...deposits.map((one) => one.id)) + 1;
  // Only the base fields are taken from the sample. Its zero entry is replaced by an empty list,
  // which the loop below fills.
  const deposit: Deposit = {
    ...sampleDeposit(id, Number(body.customerId), 0, 0),
    note: textOf(body.note) || null,
    movements: [],
  };
  // Without `salesOrderId` the number is NaN and no order matches, so the money stays available as
  // credit.
  const order = ordersOf(c.var).find((one) => one.id === Number(body.salesOrderId));
  for (const { paymentMethodId, amount } of payments) {
    const method = paymentMethodsOf(c.var).methods.find((one) => one.id === paymentMethodId);
    // The method's id is left out when an order takes the money, because the order gets its own
    // payment row for it below.
    const own = { methodName: method?.name, paymentMethodId: order ? undefined : method?.id };
    move(deposit, { kind: "RECEIVED", amount: Number(amount), ...own });
    if (!order) continue;
    const { id: orderId, orderNumber } = order;
    move(deposit, { kind: "APPLIED", amount: Number(amount), order: { id: orderId, orderNumber } });
  }
  // Without an order, the optional chain also skips the arguments, so `order.id` is not read.
  // Order 12 with two payments passes 1202 as the number for the new rows.
  order?.payments.push(...readPayments(c, payments, order.id * 100 + order.payments.length));
  // Added at the front to keep the newest receipt first.
  deposits.unshift(deposit);
  return deposit;
}

/**
 * The id of the payment method that stands for customer credit, or undefined if the shop has none.
 */
const creditMethodOf = (c: Ctx) =>
  paymentMethodsOf(c.var).methods.find(({ type }) => type === "CUSTOMER_CREDIT")?.id;

/**
 * Deducts the value of returned goods from what is still owed for their order. Returns the part of the value that
 * exceeds this debt, which belongs to the customer.
 */
export function lowerDebt(c: Ctx, order: Order, value: number): number {
  // If 300 is owed and goods worth 500 come back, 300 becomes a payment row and 200 is returned to
  // the caller.
  const amount = Math.min(owedOf(order), value);
  const rows = amount > 0 ? [{ paymentMethodId: creditMethodOf(c), amount }] : [];
  order.payments.push(...readPayments(c, rows, order.id * 100 + order.payments.length));
  // Comes after the push so that it works on payments that include the new row.
  settle(order);
  return value - amount;
}

/**
 * Cancels an order: its goods go back into stock, and the customer gets back the credit spent on it. The money paid for
 * it is refunded, turned into credit or kept by the shop, as the request says.
 */
export function settleDeposit(c: Ctx, order: Order, body: Body) {
  // Tested before anything changes, because a second cancellation would restock the goods and give
  // out the money again.
  if (order.status === "CANCELLED")
    throw new Refusal("INVALID_TRANSITION", "این سفارش پیش‌تر لغو شده است", 409);
  // Credit spent on the order is read first, before the outgoing rows below join its payments.
  const { credit: spent } = orderDepositHoldings(showOrder(c, order).payments);
  const toCredit = Number(body.toCredit) || 0;
  const inCredit = creditMethodOf(c);
  // Money turned into credit leaves the order just as a refund does, with customer credit as its
  // payment method.
  const out = [
    ...(Array.isArray(body.refunds) ? body.refunds : []),
    ...(toCredit > 0 ? [{ paymentMethodId: inCredit, amount: toCredit }] : []),
  ];
  // Read while the order is still unchanged, so an exception here does not leave it half
  // cancelled.
  const given = readPayments(c, out, order.id * 100 + order.payments.length);
  order.status = "CANCELLED";
  restockRest(c, order);
  order.payments.push(...given.map((one) => ({ ...one, direction: "OUT" as const, type: "DEPOSIT_REFUND" })));
  // A missing amount becomes NaN, which fails this comparison, so nothing is recorded as kept.
  if (Number(body.forfeit) > 0) {
    order.depositForfeitedAmount = Number(body.forfeit);
    order.depositForfeitReason = textOf(body.reason);
  }
  // Both parts go into one new receipt: 200 turned into credit and 300 of earlier credit give a
  // receipt of 500. The receipts that the 300 first came from are not changed.
  if (toCredit + spent > 0) keepAsCredit(c, order, toCredit + spent);
}

/** Turns money from an order into credit of its customer. No-op if the order has no customer. */
export function keepAsCredit(c: Ctx, { userId: customerId, orderNumber }: Order, amount: number) {
  if (customerId === null) return;
  // No order is named in the body passed on, so `receive` adds no `APPLIED` entry and the whole
  // amount can be spent.
  const payments = [{ paymentMethodId: creditMethodOf(c), amount }];
  receive(c, { customerId, payments, note: `از سفارش ${orderNumber}` });
}

/** Sent with HTTP status 200, because the hosted service reports rejections like this one only in the body. */
const TOO_MUCH = ["DEPOSIT_BALANCE_EXCEEDED", "مبلغ از مانده رسید بیعانه بیشتر است"] as const;

export const deposits: Feature = (app) => {
  app.get("/v0/customer-deposits", can("orders.view"), (c) => {
    const { page, pageSize, customerId, status, withBalanceOnly } = c.req.query();
    // Each filter is skipped when its parameter is missing. Any status other than `ACTIVE` selects
    // the cancelled receipts.
    const found = depositsOf(c.var)
      .filter((one) => !customerId || one.customerId === Number(customerId))
      .filter((one) => !status || (one.cancelReason === null) === (status === "ACTIVE"))
      .filter((one) => !withBalanceOnly || remainingOf(one) > 0);
    const size = Number(pageSize) || PAGE;
    // Pages count from 1: page 2 with 30 per page starts at index 30.
    const start = ((Number(page) || 1) - 1) * size;
    // Both totals cover all receipts that matched, not just the page sent.
    return ok(c, {
      items: found.slice(start, start + size).map((one) => show(c, one)),
      total: found.length,
      totalRemaining: found.reduce((sum, one) => sum + remainingOf(one), 0),
    });
  });

  app.get("/v0/customer-deposits/credit/:customerId", can("orders.view", "orders.create"), (c) => {
    const customerId = Number(c.req.param("customerId"));
    // Cancelled and used-up receipts have no remainder and are left out.
    const held = depositsOf(c.var).filter((one) => one.customerId === customerId && remainingOf(one) > 0);
    const balance = held.reduce((sum, one) => sum + remainingOf(one), 0);
    return ok(c, { balance, deposits: held.map((one) => show(c, one)) });
  });

  app.post("/v0/customer-deposits", can("payments.record"), async (c) => {
    const body = await bodyOf(c);
    return ok(
      c,
      show(
        c,
        once(c, "PAYMENT", body, () => receive(c, body)),
      ),
      "رسید بیعانه ثبت شد",
      201,
    );
  });

  /** Spends the customer's credit on a recorded sale, starting with the oldest deposit. */
  app.post("/v0/customer-deposits/apply", can("orders.create"), async (c) => {
    const body = await bodyOf(c);
    // Looked up by the invoice's id, unlike the other routes here, which use the order's.
    const order = ordersOf(c.var).find((one) => one.salesInvoiceId === body.salesInvoiceId);
    if (!order) return refuse(c, 200, "INVOICE_NOT_FOUND", "فاکتور این پرداخت پیدا نشد");
    // `filter` makes a new array, so reversing it below leaves the stored order alone. An order
    // without a customer matches no receipt, which makes the balance 0.
    const held = depositsOf(c.var).filter((one) => one.customerId === order.userId);
    const balance = held.reduce((sum, one) => sum + remainingOf(one), 0);
    const parts = once(c, "PAYMENT", body, () => {
      let left = Number(body.amount);
      // Refused as a whole before anything is written. Null leads to the rejection at the end of
      // the route.
      if (left > balance) return null;
      const spent = readPayments(
        c,
        [{ paymentMethodId: creditMethodOf(c), amount: left }],
        order.id * 100 + order.payments.length,
      );
      order.payments.push(...spent.map((one) => ({ ...one, type: "DEPOSIT_APPLY" })));
      settle(order);
      // Reversed to start with the oldest. Spending 500,000 from receipts of 300,000 and 850,000
      // takes 300,000 from the older and 200,000 from the newer.
      return held.reverse().flatMap((deposit) => {
        const amount = Math.min(left, remainingOf(deposit));
        // Skips receipts with nothing left, and all the remaining ones once `left` has reached 0.
        // The empty array adds no part to the reply.
        if (amount <= 0) return [];
        left -= amount;
        move(deposit, {
          kind: "APPLIED",
          amount,
          paymentMethodId: creditMethodOf(c),
          order: { id: order.salesInvoiceId ?? order.id, orderNumber: order.orderNumber },
        });
        return { depositId: deposit.id, amount };
      });
    });
    return parts ? ok(c, { parts }) : refuse(c, 200, ...TOO_MUCH);
  });

  app.post("/v0/customer-deposits/:id/refund", can("payments.refund"), async (c) => {
    const deposit = findDeposit(c);
    const body = await bodyOf(c);
    const amount = Number(body.amount);
    const isDone = once(c, "PAYMENT", body, () => {
      // Written as a negated comparison so that NaN, from a missing or unreadable amount, is
      // rejected too.
      if (!(amount > 0) || amount > remainingOf(deposit)) return false;
      const method = paymentMethodsOf(c.var).methods.find((one) => one.id === body.paymentMethodId);
      move(deposit, { kind: "REFUNDED", amount, methodName: method?.name, paymentMethodId: method?.id });
      return true;
    });
    return isDone ? ok(c, show(c, deposit), "بیعانه برگردانده شد") : refuse(c, 200, ...TOO_MUCH);
  });

  app.post("/v0/customer-deposits/:id/forfeit", can("orders.cancel"), async (c) => {
    const deposit = findDeposit(c);
    const amount = Number((await bodyOf(c)).amount);
    if (!(amount > 0) || amount > remainingOf(deposit)) return refuse(c, 200, ...TOO_MUCH);
    // No payment method is given, since no money changes hands.
    move(deposit, { kind: "FORFEITED", amount });
    return ok(c, show(c, deposit), "بیعانه ضبط شد");
  });

  app.post("/v0/customer-deposits/:id/cancel", can("orders.cancel"), async (c) => {
    const deposit = findDeposit(c);
    // Only an untouched receipt can be cancelled. Once money has been applied, refunded or
    // forfeited, setting the remainder to 0 would no longer match what happened to it.
    if (deposit.movements.some((one) => one.kind !== "RECEIVED"))
      return refuse(c, 200, "DEPOSIT_IN_USE", "از این رسید برداشت شده است و باطل نمی‌شود");
    deposit.cancelReason = textOf((await bodyOf(c)).reason) || "ثبت اشتباه";
    return ok(c, show(c, deposit), "رسید بیعانه باطل شد");
  });

  // This path has one segment more than the receipt's own cancel route, so the two cannot match
  // the same request.
  app.post("/v0/customer-deposits/orders/:id/cancel", can("orders.cancel"), async (c) => {
    const order = ordersOf(c.var).find((one) => one.id === Number(c.req.param("id")));
    if (!order) throw new Refusal("NOT_FOUND", "سفارش پیدا نشد", 404);
    const body = await bodyOf(c);
    once(c, "PAYMENT", body, () => {
      // Runs before `settleDeposit`, so a refusal thrown here leaves the order as it was.
      refuseWhileCollecting(c, order.id);
      settleDeposit(c, order, body);
      return null;
    });
    return ok(c, { id: order.id, status: order.status }, "سفارش لغو شد");
  });
};
