/*
 * Gathers what customers still owe into one list of rows and takes payments against it. Sales come
 * from `openSales` and are split into deposit orders and credit invoices, while instalment debt
 * comes from `showPlans`. Both payment routes look the sale up again among the open ones, then let
 * `book` add the money, inside `once`. Completing a deposit order with money still owed turns it
 * into a credit invoice, with its due date kept in `creditDaysOf`.
 */
import { addDays, todayIso } from "@/domain/dates/jalali";
import type { OpenBalanceKind, OpenBalanceRow } from "@/domain/orders/open-balance";
import { matches } from "@/domain/text/search";
import { type Ctx, can, type Feature, holds } from "./context";
import { once } from "./idempotency";
import { showPlans } from "./installments";
import { businessCurrencyOf } from "./money";
import { CREDIT_LIMIT, owedOf, paidOf, readPayments, settle } from "./orders/create";
import { lineNameOf } from "./orders/invoices";
import { type Order, ordersOf } from "./orders/records";
import { type Body, bodyOf, ok, Refusal, textOf } from "./reply";
import { customersOf } from "./sample/customers";
import { olderSalesOf } from "./sample/older-sales";
import { records } from "./shop";

/**
 * A remainder of up to half a currency unit counts as paid.
 */
const TOLERANCE = 0.5;
/**
 * Fixes the keys of the totals by kind, so a kind without rows still reports zeros.
 */
const KINDS: OpenBalanceKind[] = ["DEPOSIT_ORDER", "CREDIT_INVOICE", "INSTALLMENT"];

/**
 * Due dates of credit sales by order id. The starting dates are relative to today, so one is four
 * days past and the other twelve days ahead.
 */
const creditDaysOf = records(
  "credit-days",
  () =>
    new Map([
      [8097, addDays(todayIso(), -4)],
      [8121, addDays(todayIso(), 12)],
    ]),
);

/**
 * Sales with an instalment request are left out because instalment debt is listed from the plans.
 */
const openSales = (c: Ctx) =>
  [...ordersOf(c.var), ...olderSalesOf(c.var)].filter(
    (one) => one.status !== "CANCELLED" && one.installmentRequestedAt === null,
  );

const isDeposit = (order: Order) => order.depositDueDate !== null && order.status === "CONFIRMED";
/**
 * Deposit orders must be excluded explicitly: `createOrder` gives them an invoice id too, so they
 * could otherwise pass the remaining tests.
 */
const isOnCredit = (order: Order) =>
  !isDeposit(order) && order.userId !== null && order.salesInvoiceId !== null && owedOf(order) > TOLERANCE;

function partyOf(c: Ctx, customerId: number | null) {
  const customer = customersOf(c.var).find((one) => one.id === customerId);
  return customer
    ? { customerId: customer.id, name: `${customer.firstName} ${customer.lastName}`, mobile: customer.mobile }
    : null;
}

function showSale(c: Ctx, order: Order): OpenBalanceRow {
  const kind = isDeposit(order) ? "DEPOSIT_ORDER" : "CREDIT_INVOICE";
  const id = kind === "DEPOSIT_ORDER" ? order.id : (order.salesInvoiceId ?? order.id);
  // A deposit date comes first, then a credit date. With neither, the row has no due date and is
  // not overdue; a date equal to today is not overdue either.
  const dueDate = order.depositDueDate ?? creditDaysOf(c.var).get(order.id) ?? null;
  const lines = order.items.map(({ variantId, quantity }) => ({
    variantId,
    description: lineNameOf(c.var, variantId),
    quantity: String(quantity),
  }));
  // `includes` compares object identity, which tells current orders from older sales even if their
  // ids are equal.
  const isHere = ordersOf(c.var).includes(order);
  const salesOrderId = isHere ? order.id : `older-${order.id}`;
  return {
    key: `${kind}:${id}`,
    kind,
    id,
    number: order.orderNumber,
    party: partyOf(c, order.userId),
    branchId: order.branchId,
    currency: businessCurrencyOf(c.var).code,
    total: order.total,
    paid: paidOf(order),
    remaining: owedOf(order),
    date: order.createdAt,
    dueDate,
    isOverdue: dueDate !== null && dueDate < todayIso(),
    ...(kind === "DEPOSIT_ORDER"
      ? { depositOrder: { completeAt: isHere ? "ANYWHERE" : "TILL", salesOrderId, lines } }
      : { creditInvoice: { invoiceId: id } }),
  };
}

/**
 * Plans with nothing remaining are dropped. These rows have no branch, so filtering by branch
 * removes them. Without a next due part, the amounts fall back to 0.
 */
const showInstallments = (c: Ctx): OpenBalanceRow[] =>
  showPlans(c)
    .filter((plan) => plan.remaining > 0)
    .map((plan) => ({
      key: `INSTALLMENT:${plan.id}`,
      kind: "INSTALLMENT",
      id: plan.id,
      number: plan.number,
      party: partyOf(c, plan.customerId),
      branchId: null,
      currency: businessCurrencyOf(c.var).code,
      total: plan.totalAmount,
      paid: plan.collected,
      remaining: plan.remaining,
      dueDate: plan.nextDue?.dueDate ?? null,
      isOverdue: plan.overdueCount > 0,
      installment: {
        planId: plan.id,
        nextSeq: plan.nextDue?.seq ?? null,
        nextAmount: plan.nextDue?.remaining ?? 0,
        nextLateFee: plan.nextDue?.lateFee ?? 0,
        overdueCount: plan.overdueCount,
      },
    }));

function totalsOf(rows: OpenBalanceRow[]) {
  return {
    count: rows.length,
    remaining: rows.reduce((sum, row) => sum + row.remaining, 0),
    overdueCount: rows.filter((row) => row.isOverdue).length,
  };
}

/** Adds the payments to the order, up to what is still owed, and returns the amount added. */
function book(c: Ctx, order: Order, body: Body): number {
  // Runs down as payments are read. With 100 owed, payments of 70 and 50 are booked as 70 and 30,
  // and the result is 100.
  let left = owedOf(order);
  // `readPayments` multiplies this seed by ten and adds the row index. Order 8097 with one earlier
  // payment gives 809701, so the new ids start at 8097010.
  const wanted = readPayments(c, body.rows, order.id * 100 + order.payments.length);
  const booked = wanted.map((payment) => {
    const amount = Math.min(payment.amount, left);
    left -= amount;
    return { ...payment, amount };
  });
  // Payments cut down to zero are not stored. The push must come before `settle`, which adds up
  // the stored payments.
  order.payments.push(...booked.filter(({ amount }) => amount > 0));
  settle(order);
  return booked.reduce((sum, { amount }) => sum + amount, 0);
}

function findSale(c: Ctx, fits: (order: Order) => boolean): Order {
  const order = openSales(c).find(fits);
  if (!order) throw new Refusal("OPEN_BALANCE_NOT_FOUND", "این سند دیگر باز نیست", 200);
  return order;
}

function complete(c: Ctx, body: Body) {
  const order = findSale(c, (one) => isDeposit(one) && one.id === Number(c.req.param("id")));
  // Reads the payments only to check and add them up; the seed 0 doesn't matter because `book`
  // reads them again with real ids.
  const sent = readPayments(c, body.rows, 0).reduce((sum, { amount }) => sum + amount, 0);
  // With 800000 owed and 500000 sent, 300000 is left, which needs the CREDIT terms. Above the
  // credit limit, a written reason is needed too.
  const rest = owedOf(order) - sent;
  if (rest > TOLERANCE && body.settlementTerms !== "CREDIT")
    throw new Refusal("OPEN_BALANCE_NOT_SETTLED", "مانده سفارش کامل پرداخت نشده است", 200);
  if (rest > CREDIT_LIMIT && !textOf(body.creditOverrideReason))
    throw new Refusal("CREDIT_LIMIT_EXCEEDED", "سقف اعتبار مشتری پر است.", 200);
  // The order changes only from here on, after the checks have passed.
  const received = book(c, order, body);
  const dueDate = textOf(body.dueDate);
  if (dueDate) creditDaysOf(c.var).set(order.id, dueDate);
  // Clearing the deposit date stops the order from counting as a deposit. If it has a customer and
  // money is still owed, it is listed as a credit invoice.
  Object.assign(order, { status: "COMPLETED", salesInvoiceId: body.invoiceId, depositDueDate: null });
  return { invoiceId: body.invoiceId, received };
}

export const openBalances: Feature = (app) => {
  app.get("/v0/open-balances", can("orders.view"), (c) => {
    const { kind, overdueOnly, search, customerId, branchId, limit } = c.req.query();
    const sales = openSales(c).filter((one) => isDeposit(one) || isOnCredit(one));
    // Without this permission the instalment rows are left out, and the request still succeeds.
    const installments = holds(c, "installments.view") ? showInstallments(c) : [];
    const found = [...sales.map((one) => showSale(c, one)), ...installments]
      .filter((row) => !overdueOnly || row.isOverdue)
      .filter((row) => !customerId || row.party?.customerId === Number(customerId))
      .filter((row) => !branchId || row.branchId === Number(branchId))
      .filter((row) =>
        matches(
          search,
          row.party?.name,
          partyOf(c, row.party?.customerId ?? null)?.mobile,
          String(row.number),
        ),
      );
    const rows = found.filter((row) => !kind || kind.split(",").includes(row.kind));
    // Counted before the kind filter, so choosing one kind doesn't set the figures of the others
    // to zero. The main totals do follow the filter.
    const byKind = KINDS.map((one) => [one, totalsOf(found.filter((row) => row.kind === one))]);
    const totals = { ...totalsOf(rows), byKind: Object.fromEntries(byKind) };
    // A missing or zero limit becomes `undefined`, which makes `slice` return all the rows.
    return ok(c, { items: rows.slice(0, Number(limit) || undefined), totals });
  });

  app.post("/v0/open-balances/deposit-orders/:id/complete", can("orders.create"), async (c) => {
    const body = await bodyOf(c);
    return ok(
      c,
      once(c, "PAYMENT", body, () => complete(c, body)),
      "سفارش تحویل شد",
    );
  });

  app.post("/v0/open-balances/invoices/:id/collect", can("payments.record"), async (c) => {
    const body = await bodyOf(c);
    const received = once(c, "PAYMENT", body, () => {
      const id = c.req.param("id");
      return book(
        c,
        findSale(c, (one) => one.salesInvoiceId === id),
        body,
      );
    });
    return ok(c, { received }, "دریافت ثبت شد");
  });
};
