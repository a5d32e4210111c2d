/*
 * Carries a sale through payment by card terminal. A checkout is opened for a new sale or an
 * existing order and records the total and what has already been collected; card attempts then
 * refer to it by id. Finalizing books the successful attempts as payments on the order, which for
 * a new sale is created at that point. Abandoning closes the checkout if its attempts show that no
 * card can have been charged. Both endings start from "OPEN" and raise the version.
 */
import { terminalRialToCheckoutAmount } from "@/domain/terminals/amounts";
import { isSettledBankState } from "@/domain/terminals/attempt";
import type { TerminalCheckout } from "@/domain/terminals/records";
import { type Ctx, can, type Feature } from "../context";
import { businessCurrencyOf } from "../money";
import { adjustmentsOf } from "../orders/adjustments";
import { createOrder, paidOf, readPayments, stockFor } from "../orders/create";
import { priceCart } from "../orders/pricing";
import { type Order, ordersOf } from "../orders/records";
import { type Body, bodyOf, ok, Refusal, textOf } from "../reply";
import { type CheckoutRecord, executorOf, findCheckout, found, now, terminalsOf } from "./records";

const listOf = (value: unknown) => (Array.isArray(value) ? (value as Body[]) : []);
/**
 * Missing or non-numeric values count as 0: rows with 500, "250" and "x" add up to 750.
 */
const sumOf = (rows: Body[], field: string) => rows.reduce((sum, row) => sum + (Number(row[field]) || 0), 0);

/** What the sale would cost if it were recorded now. */
function previewSale(c: Ctx, intent: Body) {
  // The shipments' costs are added up here and passed to `priceCart` as one figure, which replaces
  // a `shippingCost` in the intent itself.
  const shippingCost = sumOf(listOf(intent.shipments), "shippingCost");
  const priced = priceCart(c.var, { ...intent, shippingCost }, Number(intent.userId) || null);
  // Adjustments are worked out on the total before tax but added to the total with tax. With a
  // grand total of 1100 and tax of 100, the base is 1000, and a net of -50 gives 1050.
  const base = priced.grandTotal - priced.taxAmount;
  return {
    lines: priced.lines,
    total: priced.grandTotal + adjustmentsOf(c.var, listOf(intent.adjustments), base).net,
  };
}

/**
 * Compares without conversion, so an id sent as the text "12" does not find order 12.
 */
const findOrder = (c: Ctx, id: unknown) =>
  found(
    ordersOf(c.var).find((one) => one.id === id),
    "سفارش",
  );

/**
 * Builds the checkout but leaves storing it to the route. Either `sale` or `order` is set and the
 * other is null, which the `??` chains below rely on. A kind other than "NEW_SALE" is treated as
 * an existing order.
 */
function openCheckout(c: Ctx, body: Body): CheckoutRecord {
  const isNewSale = body.kind === "NEW_SALE";
  const saleIntent = isNewSale ? (body.saleIntent as Body) : null;
  const order = isNewSale ? null : findOrder(c, body.existingOrderId);
  const sale = saleIntent && previewSale(c, saleIntent);
  // Check the stock now, before a card is charged for products that are sold out.
  if (sale) stockFor(sale.lines, Number(body.branchId));
  const manualPayments = listOf(saleIntent?.payments);
  const currency = businessCurrencyOf(c.var);
  // A new sale has no order to hold payments yet, so the manual payments sent with it count as
  // collected.
  const collected = order ? paidOf(order) : sumOf(manualPayments, "amount");
  return {
    id: `checkout-${terminalsOf(c.var).checkouts.length + 1}`,
    idempotencyKey: textOf(body.idempotencyKey),
    saleIntent,
    businessId: c.var.business.id,
    adminId: c.var.person.id,
    cashierId: null,
    kind: isNewSale ? "NEW_SALE" : "EXISTING_ORDER",
    state: "OPEN",
    channel: textOf(body.channel),
    branchId: Number(body.branchId),
    posId: null,
    posSessionId: null,
    existingOrderId: order?.id ?? null,
    resultingOrderId: null,
    localSaleId: textOf(body.localSaleId) || null,
    salePreview: {
      customerId: Number(saleIntent?.userId) || order?.userId || null,
      items: (sale?.lines ?? order?.items ?? []).map((line) => ({
        variantId: "variant" in line ? line.variant.id : line.variantId,
        quantity: line.quantity,
        unitPrice: line.unitPrice,
        appliedPriceId: null,
      })),
      manualPayments: manualPayments.map((row) => ({
        paymentMethodId: Number(row.paymentMethodId),
        amount: Number(row.amount),
        currencyId: currency.id,
      })),
    },
    currencyCode: currency.code as TerminalCheckout["currencyCode"],
    currencyId: currency.id,
    totalAmount: String(sale?.total ?? order?.total ?? 0),
    initialCollectedAmount: String(collected),
    version: 1,
    createdAt: now(),
  };
}

const attemptsOf = (c: Ctx, { id }: CheckoutRecord) =>
  terminalsOf(c.var).attempts.filter((one) => one.checkoutId === id);

/**
 * Records the successful card payments on the checkout's order. A new sale becomes an order first. Must run only once
 * for each checkout, or the payments count twice.
 */
function finalize(c: Ctx, checkout: CheckoutRecord): Order {
  const attempts = attemptsOf(c, checkout);
  // Booking now would leave out a payment whose success becomes known later, so one unsettled
  // attempt holds back the whole checkout.
  if (attempts.some((one) => !isSettledBankState(one.bankState)))
    throw new Refusal("TERMINAL_PAYMENT_UNRESOLVED", "نتیجه یکی از پرداخت‌های کارتخوان روشن نیست", 409);
  if (attempts.some((one) => one.isPostingPaused))
    throw new Refusal("TERMINAL_POSTING_PAUSED", "بازگشت وجه این فروش آغاز شده است", 409);
  const paid = attempts.filter((one) => one.bankState === "SUCCEEDED");
  // The terminal works in rials, so amounts are converted to the checkout's currency before they
  // are booked. The bank's reference number goes along as the payment's details.
  const payments = paid.map((one) => ({
    paymentMethodId: one.revision.paymentMethodId,
    amount: terminalRialToCheckoutAmount(Number(one.rialAmount), checkout.currencyCode),
    details: one.receipt?.rrn,
  }));
  // Card payments go after the manual ones. The matching of payments to attempts below depends on
  // this order.
  const order = checkout.saleIntent
    ? createOrder(c, {
        ...checkout.saleIntent,
        localId: checkout.localSaleId,
        payments: [...listOf(checkout.saleIntent.payments), ...payments],
      })
    : findOrder(c, checkout.existingOrderId);
  if (!checkout.saleIntent) {
    // The last argument is worked out before the push: order 12 with 2 payments gives 1202.
    order.payments.push(...readPayments(c, payments, order.id * 100 + order.payments.length));
    // A part payment leaves the status alone: with a total of 1000, 700 paid changes nothing,
    // while 1000 or more sets "PAID".
    if (paidOf(order) >= order.total) order.paymentStatus = "PAID";
  }
  // The card payments are the last ones on the order, in the same sequence as `paid`, so they pair
  // up by index. With 3 payments on the order and 2 by card, these are positions 1 and 2. With no
  // card payments the loop does not run.
  const booked = order.payments.slice(-payments.length);
  for (const [index, attempt] of paid.entries()) {
    attempt.postingState = "POSTED";
    if (attempt.receipt) attempt.receipt.paymentTransactionId = booked[index].id;
  }
  // Done last, so if creating the order throws, the checkout is still "OPEN" and can be finalized
  // again.
  Object.assign(checkout, { state: "FINALIZED", resultingOrderId: order.id, version: checkout.version + 1 });
  return order;
}

/** Abandons a checkout. Throws if it has been finalized, or if a card was or might be charged for it. */
function abandon(c: Ctx, checkout: CheckoutRecord) {
  if (checkout.state === "ABANDONED") return;
  const attempts = attemptsOf(c, checkout);
  // In these three states no charge can have gone through. "ARMED" and "UNKNOWN" block because the
  // card might have been charged, and "SUCCEEDED" because it was.
  const isFree = attempts.every(({ bankState }) => ["PREPARED", "DECLINED", "CANCELLED"].includes(bankState));
  if (checkout.state !== "OPEN" || !isFree)
    throw new Refusal("TERMINAL_CHECKOUT_NOT_FREE", "ابتدا نتیجه پرداخت قبلی را بررسی کنید", 409);
  // Arming requires "PREPARED", so cancelling these attempts keeps the phone from starting a
  // payment for a closed checkout.
  for (const attempt of attempts) if (attempt.bankState === "PREPARED") attempt.bankState = "CANCELLED";
  Object.assign(checkout, { state: "ABANDONED", version: checkout.version + 1 });
}

export const checkouts: Feature = (app) => {
  app.use("/v0/terminal-checkouts/*", can("payments.terminals.use"));

  app.post("/v0/terminal-checkouts", can("payments.terminals.use"), async (c) => {
    executorOf(c);
    const { checkouts, cancelledKeys } = terminalsOf(c.var);
    const body = await bodyOf(c);
    // A retry with the same key gets the checkout it opened before, without a second preview or
    // stock check.
    const known = checkouts.find((one) => one.idempotencyKey === body.idempotencyKey);
    if (known) return ok(c, known);
    if (cancelledKeys.has(textOf(body.idempotencyKey)))
      throw new Refusal("TERMINAL_CHECKOUT_CANCELLED", "این پرداخت لغو شده است", 409);
    const checkout = openCheckout(c, body);
    checkouts.push(checkout);
    return ok(c, checkout, undefined, 201);
  });

  app.post("/v0/terminal-checkouts/cancel-creation", async (c) => {
    executorOf(c);
    const { checkouts, cancelledKeys } = terminalsOf(c.var);
    const key = textOf((await bodyOf(c)).idempotencyKey);
    const checkout = checkouts.find((one) => one.idempotencyKey === key) ?? null;
    // The key is remembered in case the creation request arrives later, which is then refused.
    // Preparing an attempt checks the same set of keys. A checkout that already exists is returned
    // unchanged and has to be abandoned separately.
    if (!checkout) cancelledKeys.add(key);
    return ok(c, { cancelled: !checkout, checkout });
  });

  app.get("/v0/terminal-checkouts/:id", (c) => ok(c, findCheckout(c, c.req.param("id"))));

  app.post("/v0/terminal-checkouts/:id/abandon", async (c) => {
    executorOf(c);
    const checkout = findCheckout(c, c.req.param("id"));
    const { expectedVersion } = await bodyOf(c);
    // An abandoned checkout skips the version check, because abandoning raised the version from,
    // say, 1 to 2 and a retry would still send 1.
    if (checkout.state !== "ABANDONED" && expectedVersion !== checkout.version)
      throw new Refusal("VERSION_CONFLICT", "این پرداخت در جای دیگری تغییر کرده است", 409);
    abandon(c, checkout);
    return ok(c, checkout);
  });

  app.post("/v0/terminal-checkouts/:id/finalize", (c) => {
    executorOf(c);
    const checkout = findCheckout(c, c.req.param("id"));
    // A repeated request gets the same order id without reaching `finalize`, which would book the
    // payments again.
    if (checkout.state === "FINALIZED") return ok(c, { id: checkout.resultingOrderId });
    if (checkout.state !== "OPEN")
      throw new Refusal("TERMINAL_CHECKOUT_CLOSED", "این پرداخت بسته شده است", 409);
    return ok(c, { id: finalize(c, checkout).id }, "سفارش ثبت شد");
  });
};
