/*
 * Runs sales paid by installment, from checking which terms suit a cart to collecting the
 * payments. A buyer's request is an order that waits until staff approve or reject it, and
 * approval turns it into a plan through makeContract. Plans are kept in plansOf and changed in
 * place by collected payments and by returned goods. Status, lateness and totals are not stored:
 * showPlan and showInstallment work them out on each read, so they follow the installments'
 * current figures.
 */
import type { InstallmentTerms } from "@/domain/orders/installment";
import { evaluateInstallmentTerms } from "@/domain/orders/installment-terms";
import { catalogOf } from "./catalog/records";
import { type Ctx, can, type Feature } from "./context";
import { settleDeposit } from "./deposits";
import { booksOf } from "./finance/records";
import { bookCharge, bookInstallment, markBooked } from "./finance/sample-sales";
import { once } from "./idempotency";
import { owedOf, paidOf, readPayments, settle } from "./orders/create";
import { type Order, ordersOf, type Payment } from "./orders/records";
import { type Body, bodyOf, ok, Refusal, refuse } from "./reply";
import { customersOf } from "./sample/customers";
import { records } from "./shop";

const TERMS: InstallmentTerms = {
  id: 1,
  name: "سه ماهه بدون سود",
  active: true,
  archivedAt: null,
  channels: ["POS", "PANEL", "MOBILE", "STOREFRONT"],
  eligibleCustomerGroupIds: [],
  minOrderAmount: 500_000,
  maxOrderAmount: null,
  eligibleProductIds: [],
  eligibleCategoryIds: [],
  excludedProductIds: [],
  excludedCategoryIds: [],
  minDownPaymentPercent: 25,
  installmentCounts: [3, 2],
  maxOutstandingPerCustomer: 20_000_000,
  profitType: "NONE",
  profitValue: null,
  intervalUnit: "MONTH",
  intervalValue: 1,
  firstDueAfterDays: 30,
  rounding: 1000,
  requiredGuarantees: [],
};
/**
 * Takes what it does not list from TERMS, such as the 25 percent minimum down payment and the
 * monthly interval, so a change there reaches both.
 */
const TERMS_WITH_PROFIT: InstallmentTerms = {
  ...TERMS,
  id: 2,
  name: "شش ماهه با ضمانت",
  minOrderAmount: 3_000_000,
  installmentCounts: [6],
  profitType: "PERCENT_TOTAL",
  profitValue: 12,
  requiredGuarantees: ["CHEQUE"],
};
const ALL_TERMS = [TERMS, TERMS_WITH_PROFIT];

/**
 * In milliseconds, to match Date.now().
 */
const DAY = 86_400_000;
/**
 * How far a payment may exceed what is due, so that a small rounding difference does not get it
 * refused.
 */
const TOLERANCE = 0.5;
/**
 * A fixed amount, set when a plan is built with some installments already paid. Nothing here
 * raises it as days pass.
 */
const LATE_FEE = 45_000;

interface Plan {
  id: number;
  customerId: number;
  /**
   * The price of the goods without profit; the installments may add up to more than what is left
   * of it after the down payment.
   */
  saleAmount: number;
  downPayment: number;
  source: { type: string; id: number; label: string };
  installments: {
    id: number;
    seq: number;
    dueDate: string;
    amount: number;
    /**
     * The unpaid part of amount. The late fee is not in it.
     */
    remaining: number;
    /** The unpaid part of the late fee. */
    lateFee: number;
  }[];
}

/** Starts with one plan, two months old: its first installment is paid, the second is overdue. */
export const plansOf = records("installment-plans", ({ business }): Plan[] =>
  business.filled === "empty"
    ? []
    : [planFor(TERMS, { id: 1, total: 4_800_000, customerId: 3, daysAgo: 65, paid: 1 })],
);

type Sale = { id: number; total: number; customerId: number; daysAgo?: number; paid?: number; order?: Order };

/** A sale from before the shop had the app. It is not an order, so the app cannot open it. */
const OLDER_SALE = { type: "SalesInvoice", id: 8068, label: "فاکتور 8068" };

/**
 * Builds a plan from an order, or from bare figures for the sample sale. paid is the number of
 * installments already settled, counted from the first.
 */
function planFor(terms: InstallmentTerms, sale: Sale): Plan {
  const { id, total, customerId, daysAgo = 0, paid = 0, order } = sale;
  // For an order, the down payment is what has been paid on it so far, even if that is 0. Without
  // an order it is left undefined and taken from the evaluation's result. Moving today back by
  // daysAgo puts due dates in the past: for a sale 65 days old, a first installment due after 30
  // days was due about 35 days ago.
  const { downPayment, schedulePreview } = evaluateInstallmentTerms({
    terms,
    cart: { total, lines: [] },
    customer: { id: customerId, groupIds: [] },
    channel: "MOBILE",
    downPayment: order && paidOf(order),
    count: order?.installmentCount ?? undefined,
    today: new Date(Date.now() - daysAgo * DAY),
    outstanding: 0,
  });
  // Installment ids join plan and position: plan 2, seq 3 becomes 203. They stay unique while a
  // plan has fewer than 100 installments, and the collect route relies on this. With paid at 1,
  // the first installment has nothing remaining and the second carries the late fee; a new
  // contract has paid at 0 and so no fee.
  return {
    id,
    customerId,
    saleAmount: total,
    downPayment,
    source: order ? { type: "SaleOrder", id: order.id, label: `سفارش ${order.orderNumber}` } : OLDER_SALE,
    installments: (schedulePreview?.installments ?? []).map(({ seq, dueDate, amount }) => ({
      id: id * 100 + seq,
      seq,
      dueDate: new Date(dueDate).toISOString(),
      amount,
      remaining: seq <= paid ? 0 : amount,
      lateFee: paid > 0 && seq === paid + 1 ? LATE_FEE : 0,
    })),
  };
}

const STATUS_LABELS = {
  PAID: "پرداخت‌شده",
  PARTIAL: "بخشی پرداخت‌شده",
  OVERDUE: "سررسید گذشته",
  PENDING: "در انتظار",
};

function showInstallment(one: Plan["installments"][number]) {
  // Counts full days of 24 hours: 36 hours late gives 1, and anything under a day gives 0, which
  // does not yet make the installment overdue.
  const daysLate =
    one.remaining > 0 ? Math.max(0, Math.floor((Date.now() - Date.parse(one.dueDate)) / DAY)) : 0;
  const open = one.remaining < one.amount ? "PARTIAL" : "PENDING";
  // The order of the tests matters: a partly paid installment past its date shows as OVERDUE, not
  // PARTIAL. The late fee plays no part in the status.
  const status = one.remaining === 0 ? "PAID" : daysLate > 0 ? "OVERDUE" : open;
  return { ...one, status, statusLabel: STATUS_LABELS[status], daysLate };
}

function showPlan(c: Ctx, plan: Plan) {
  const customer = customersOf(c.var).find((one) => one.id === plan.customerId);
  const installments = plan.installments.map(showInstallment);
  const totalAmount = plan.installments.reduce((sum, one) => sum + one.amount, 0);
  // Late fees are in neither sum, so a plan becomes SETTLED once its installments are paid. Open
  // fees are listed apart in lateFees.
  const remaining = plan.installments.reduce((sum, one) => sum + one.remaining, 0);
  // Profit is what the installments add up to beyond this part. A sale of 4,000,000 with 1,000,000
  // down and installments of 3,360,000 in total has 3,000,000 financed and a profit of 360,000.
  const financedAmount = plan.saleAmount - plan.downPayment;
  return {
    id: plan.id,
    customerId: plan.customerId,
    number: 200 + plan.id,
    status: remaining > 0 ? "ACTIVE" : "SETTLED",
    statusLabel: remaining > 0 ? "فعال" : "تسویه‌شده",
    party: { displayName: `${customer?.firstName ?? ""} ${customer?.lastName ?? ""}`.trim() },
    saleAmount: plan.saleAmount,
    downPayment: plan.downPayment,
    financedAmount,
    profitAmount: totalAmount - financedAmount,
    totalAmount,
    collected: totalAmount - remaining,
    remaining,
    overdueCount: installments.filter((one) => one.daysLate > 0).length,
    nextDue: installments.find((one) => one.remaining > 0) ?? null,
    source: plan.source,
    installments,
    lateFees: plan.installments
      .filter(({ lateFee }) => lateFee > 0)
      .map(({ id, lateFee }) => ({ installmentId: id, remaining: lateFee })),
  };
}

export const showPlans = (c: Ctx) => plansOf(c.var).map((plan) => showPlan(c, plan));

/**
 * Falls back to the first terms when the order names none or an unknown id.
 */
const termsOf = (order: Order) => ALL_TERMS.find(({ id }) => id === order.installmentTermsId) ?? TERMS;

/**
 * Tries the cart on the terms that the body names, or on both when it names none. Each comes back
 * with its evaluation, whatever the outcome.
 */
function evaluate(c: Ctx, body: Body) {
  const customer = customersOf(c.var).find((one) => one.id === body.customerId);
  const items = Array.isArray(body.items) ? (body.items as { variantId: number }[]) : [];
  const { products } = catalogOf(c.var);
  // Terms can name products and categories, so each variant is traced back to its product. Unknown
  // variants are dropped.
  const lines = items.flatMap(({ variantId }) => {
    const product = products.find((one) => one.variants.some((variant) => variant.id === variantId));
    return product ? { productId: product.id, categoryIds: product.categoryIds } : [];
  });
  // What the customer still owes over all their plans, without late fees. An unknown customer
  // matches no plan, which gives 0.
  const outstanding = plansOf(c.var)
    .filter((one) => one.customerId === customer?.id)
    .flatMap((one) => one.installments)
    .reduce((sum, one) => sum + one.remaining, 0);
  return ALL_TERMS.filter((terms) => !body.termsId || terms.id === body.termsId).map((terms) => ({
    terms,
    evaluation: evaluateInstallmentTerms({
      terms,
      cart: { total: Number(body.total), lines },
      customer: { id: customer?.id ?? null, groupIds: customer?.customerGroupIds ?? [] },
      channel: "MOBILE",
      downPayment: body.downPayment as number | undefined,
      count: body.count as number | undefined,
      outstanding,
    }),
  }));
}

/**
 * An order waits from the request until a decision or a cancellation. Approval and rejection both
 * set installmentDecidedAt, so this one field covers either outcome.
 */
const isWaiting = (order: Order & { installmentDecidedAt?: string }) =>
  order.installmentRequestedAt !== null && !order.installmentDecidedAt && order.status !== "CANCELLED";

/** Creates a sale's installment plan. Called when staff record the sale, or when they approve a buyer's request. */
export function makeContract(c: Ctx, order: Order, customerId: number): number {
  const plans = plansOf(c.var);
  // The 0 covers an empty list, in which the first plan gets id 1.
  const id = Math.max(0, ...plans.map((one) => one.id)) + 1;
  // Takes the order's payments as the down payment, so they must be on the order before this call.
  const plan = planFor(termsOf(order), { id, total: order.total, customerId, order });
  plans.push(plan);
  // Charges just the profit, because the order's own total does not include it.
  bookCharge(booksOf(c.var), customerId, showPlan(c, plan).profitAmount, "سود اقساط");
  const now = new Date().toISOString();
  // Takes the request off the pending list; a second approval then gets null from findRequest and
  // is refused.
  Object.assign(order, { installmentDecidedAt: now, installmentApprovedAt: now });
  return id;
}

/** Deducts the value of returned goods from the unpaid installments, last one first. Returns the part not deducted. */
export function shortenContract(c: Ctx, order: Order, value: number): number {
  // If the order has no plan, nothing is deducted and the whole value comes back.
  const plan = plansOf(c.var).find(({ source }) => source.id === order.id);
  return (plan?.installments ?? []).reduceRight((left, installment) => {
    // With three unpaid installments of 300, a value of 400 clears the third, takes 100 off the
    // second and returns 0. A value of 1000 clears all three and returns 100.
    const cut = Math.min(installment.remaining, left);
    // Both figures drop by the same cut, so the part already collected, which is their difference,
    // stays as it was. A paid installment has a cut of 0.
    installment.remaining -= cut;
    installment.amount -= cut;
    return left - cut;
  }, value);
}

/** Adds installment payments to the order, up to its own total, which includes neither profit nor late fees. */
function payOrder(order: Order, received: readonly Payment[]) {
  for (const payment of received) {
    // What is owed is read again for each payment. If the order owes 500,000 and payments of
    // 300,000 and 400,000 come in, it gets 300,000 and 200,000.
    const amount = Math.min(payment.amount, owedOf(order));
    if (amount > 0) order.payments.push({ ...payment, amount });
  }
  // Both calls come after the loop so that they work on the order with its new payments.
  markBooked(order);
  settle(order);
}

/**
 * Gives null for an unknown id as well as for a request already decided or cancelled, so the
 * routes answer these cases alike.
 */
function findRequest(c: Ctx): Order | null {
  const order = ordersOf(c.var).find((one) => one.id === Number(c.req.param("id")));
  return order && isWaiting(order) ? order : null;
}

/** Sent with HTTP status 200, because the service reports rejections like this one only in the body. */
const DECIDED = ["INSTALLMENT_REQUEST_STATE", "این درخواست دیگر در انتظار تصمیم نیست"] as const;

export const installments: Feature = (app) => {
  app.get("/v0/accounting/setup/status", (c) => ok(c, { isEnabled: c.var.business.filled !== "empty" }));

  app.post("/v0/installments/terms/eligibility", can("orders.create"), async (c) =>
    ok(c, { items: evaluate(c, await bodyOf(c)) }),
  );

  app.get("/v0/installments/terms/:id", can("orders.view", "orders.create"), (c) => {
    const terms = ALL_TERMS.find((one) => one.id === Number(c.req.param("id")));
    return terms ? ok(c, { terms }) : refuse(c, 200, "INSTALLMENT_TERMS_NOT_FOUND", "طرح اقساط پیدا نشد");
  });

  app.get("/v0/installments/sales/pending", can("installments.view", "installments.manage"), (c) => {
    // A missing, zero or non-numeric branchId becomes null, which means all branches.
    const branchId = Number(c.req.query("branchId")) || null;
    const waiting = ordersOf(c.var).filter(
      (one) => isWaiting(one) && (branchId === null || one.branchId === branchId),
    );
    const items = waiting.map((order) => {
      const customer = customersOf(c.var).find((one) => one.id === order.userId);
      // The same figure that planFor takes as the down payment if the request is approved now.
      const downPayment = paidOf(order);
      const { id, name } = termsOf(order);
      return {
        orderId: order.id,
        orderNumber: order.orderNumber,
        customer: customer && { id: customer.id, name: `${customer.firstName} ${customer.lastName}` },
        terms: { id, name },
        installmentCount: order.installmentCount,
        requestedAt: order.installmentRequestedAt,
        guarantees: 0,
        total: order.total,
        downPayment,
        financedAmount: order.total - downPayment,
      };
    });
    return ok(c, { items });
  });

  app.post("/v0/installments/sales/:id/approve", can("installments.manage"), (c) => {
    const order = findRequest(c);
    // A plan belongs to a customer, so an order without a userId is refused as well.
    if (!order?.userId) return refuse(c, 200, ...DECIDED);
    order.status = "CONFIRMED";
    return ok(c, { planId: makeContract(c, order, order.userId) }, "فروش اقساطی تأیید شد");
  });

  app.post("/v0/installments/sales/:id/reject", can("installments.manage"), async (c) => {
    const order = findRequest(c);
    if (!order) return refuse(c, 200, ...DECIDED);
    const body = await bodyOf(c);
    // Runs before the request is marked as decided, so if it throws, the request is still waiting.
    settleDeposit(c, order, body);
    const now = new Date().toISOString();
    Object.assign(order, {
      installmentDecidedAt: now,
      installmentRejectedAt: now,
      installmentRejectReason: body.reason,
    });
    return ok(c, null, "درخواست اقساطی رد شد");
  });

  app.get("/v0/parties/credit-check", can("installments.view", "parties.view"), (c) => {
    const customer = customersOf(c.var).find((one) => one.id === Number(c.req.query("customerId")));
    // The list route below builds the same "party-" id to find a customer's plans, so the two must
    // change together.
    return ok(c, { partyId: customer ? `party-${customer.id}` : null });
  });

  app.get("/v0/installments", can("installments.view"), (c) => {
    const plans = plansOf(c.var).filter((one) => `party-${one.customerId}` === c.req.query("partyId"));
    // Settled plans are left out here, but the route for a single plan still returns them.
    return ok(c, { items: plans.map((one) => showPlan(c, one)).filter((one) => one.remaining > 0) });
  });

  // Has to be registered before the route with :id. Hono tries handlers in the order they were
  // added, so "source" would otherwise be read as an id and end in a 404.
  app.get("/v0/installments/source", can("installments.view"), (c) => {
    const plan = plansOf(c.var).find((one) => one.source.id === Number(c.req.query("sourceId")));
    return ok(c, { existingPlan: plan ? { id: plan.id } : null });
  });

  app.get("/v0/installments/:id", can("installments.view"), (c) => {
    const plan = plansOf(c.var).find((one) => one.id === Number(c.req.param("id")));
    if (!plan) throw new Refusal("NOT_FOUND", "قرارداد اقساطی پیدا نشد", 404);
    return ok(c, { plan: showPlan(c, plan) });
  });

  app.post("/v0/installments/items/:id/collect", can("payments.record"), async (c) => {
    const id = Number(c.req.param("id"));
    // The path holds just the installment's id, so the plan is found through its installments.
    const plan = plansOf(c.var).find((one) => one.installments.some((part) => part.id === id));
    const installment = plan?.installments.find((one) => one.id === id);
    if (!plan || !installment) throw new Refusal("NOT_FOUND", "قسط پیدا نشد", 404);
    const body = await bodyOf(c);
    const payments = Array.isArray(body.payments) ? (body.payments as { amount: number }[]) : [];
    // One collection can be split over several payments; the limit applies to their sum.
    const amount = payments.reduce((sum, one) => sum + one.amount, 0);
    // The check and the changes share one callback, so they run together or not at all. A refused
    // amount returns false before anything is touched.
    const isDone = once(c, "PAYMENT", body, () => {
      const { remaining, lateFee } = installment;
      // Written as !(amount > 0) so that NaN is refused too. With 1,000,000 remaining and a fee of
      // 45,000, at most 1,045,000.5 is accepted.
      if (!(amount > 0) || amount > remaining + lateFee + TOLERANCE) return false;
      installment.remaining = Math.max(0, remaining - amount);
      // The installment is paid first and the fee out of what is left. Paying 1,020,000 on the
      // same figures brings remaining to 0 and takes 20,000 off the fee, which leaves 25,000. Both
      // steps use the values read before the change.
      const fee = Math.min(lateFee, Math.max(0, amount - remaining));
      installment.lateFee = lateFee - fee;
      const books = booksOf(c.var);
      const received = readPayments(c, payments, installment.id);
      bookInstallment(books, c.var, plan.customerId, received, fee);
      // A plan for an older sale finds no order here, so its payment goes to the books and the
      // installment alone.
      const order = ordersOf(c.var).find((one) => one.id === plan.source.id && one.installmentRequestedAt);
      if (order) payOrder(order, received);
      return true;
    });
    return isDone
      ? ok(c, showInstallment(installment), "قسط دریافت شد")
      : refuse(c, 200, "INSTALLMENT_AMOUNT", "مبلغ از مانده قسط بیشتر است");
  });
};
