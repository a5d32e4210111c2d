import { generateUuidV7 } from "@/domain/uuid";
import { catalogOf, nextId } from "../catalog/records";
import { type Ctx, holds } from "../context";
import { findVariant } from "../inventory/stock";
import { businessCurrencyOf } from "../money";
import { paymentMethodsOf } from "../payment-methods";
import { type Body, Refusal, textOf } from "../reply";
import { customersOf } from "../sample/customers";
import { adjustmentsOf } from "./adjustments";
import { type PricedLine, priceCart } from "./pricing";
import { type Order, ordersOf, type Payment, type Shipment } from "./records";

/** The most that a customer may owe the sample shop, in the shop's currency, unless staff give a reason for more. */
export const CREDIT_LIMIT = 5_000_000;
const TOLERANCE = 0.5;

const listOf = (value: unknown) => (Array.isArray(value) ? (value as Body[]) : []);

/** Returns the branch's stock for each line, except for variants with unlimited stock. Throws if any is too low. */
export function stockFor(lines: PricedLine[], branchId: number) {
  const rows = lines
    .filter((line) => !line.variant.infiniteInventory)
    .map((line) => ({ line, stock: line.variant.stock.find((one) => one.branchId === branchId) }));
  const missing = rows.find(({ line, stock }) => (stock?.quantity ?? 0) < line.quantity);
  if (missing)
    throw new Refusal(
      "INSUFFICIENT_INVENTORY",
      `موجودی «${missing.line.product.name}» در این شعبه کافی نیست`,
      409,
    );
  return rows;
}

type ReturnedLine = { saleOrderItemId: number; quantity: number };

/** Puts returned goods back into the stock of the order's branch. */
export function restock(c: Ctx, { items, branchId }: Order, lines: readonly ReturnedLine[]) {
  for (const { saleOrderItemId, quantity } of lines) {
    const sold = items.find((one) => one.id === saleOrderItemId);
    const variant = sold && findVariant(c.var, sold.variantId)?.variant;
    const stock = variant?.stock.find((one) => one.branchId === branchId);
    if (stock) stock.quantity += quantity;
  }
}

/** Puts the goods of a cancelled order back into stock, except for those already returned. */
export function restockRest(c: Ctx, order: Order) {
  const back = order.saleReturns.filter(({ status }) => status === "RETURNED").flatMap(({ items }) => items);
  restock(c, order, [
    ...order.items.map(({ id, quantity }) => ({ saleOrderItemId: id, quantity })),
    ...back.map(({ saleOrderItemId, quantity }) => ({ saleOrderItemId, quantity: -quantity })),
  ]);
}

export function readPayments(c: Ctx, value: unknown, orderId: number): Payment[] {
  return listOf(value).map((row, index) => {
    const method = paymentMethodsOf(c.var).methods.find(
      (one) => one.id === row.paymentMethodId && one.active,
    );
    const amount = Number(row.amount);
    if (!method) throw new Refusal("PAYMENT_METHOD_NOT_FOUND", "روش پرداخت پیدا نشد");
    if (!(amount > 0)) throw new Refusal("VALIDATION", "مبلغ پرداخت معتبر نیست");
    return {
      id: orderId * 10 + index,
      paymentMethodId: method.id,
      amount,
      createdAt: new Date().toISOString(),
      status: "SUCCEEDED",
      direction: "IN",
      type: "SALE",
      details: row.details,
    };
  });
}

export const paidOf = (order: Pick<Order, "payments">) =>
  order.payments
    .filter((one) => one.status === "SUCCEEDED")
    .reduce((sum, one) => sum + (one.direction === "IN" ? one.amount : -one.amount), 0);

/** What the customer still owes for the order. Zero once paid in full, because a later refund creates no new debt. */
export const owedOf = (order: Order) =>
  order.paymentStatus === "PAID" || order.paymentStatus === "REFUNDED"
    ? 0
    : Math.max(0, order.total - paidOf(order));

function checkCredit(c: Ctx, body: Body, customerId: number | null, debt: number) {
  if (debt <= TOLERANCE) return;
  if (customerId === null) throw new Refusal("CUSTOMER_REQUIRED", "برای فروش نسیه مشتری را انتخاب کنید");
  const owed = ordersOf(c.var)
    .filter((one) => one.userId === customerId && one.status !== "CANCELLED")
    .reduce((sum, one) => sum + owedOf(one), 0);
  const isAllowed = textOf(body.creditOverrideReason) !== "" && holds(c, "parties.manage");
  if (owed + debt > CREDIT_LIMIT && !isAllowed)
    throw new Refusal("CREDIT_LIMIT_EXCEEDED", "سقف اعتبار مشتری پر است.", 409);
}

/**
 * Records a sale at current prices or those set by the cashier. A deposit sale may stay partly unpaid until its due
 * date. The credit check ignores `offDebt`, the part of the customer's debt that credit or returned goods can cover
 * right after the sale.
 */
export function createOrder(c: Ctx, body: Body, { isDeposit = false, offDebt = 0 } = {}): Order {
  const orders = ordersOf(c.var);
  const branchId = Number(body.branchId);
  if (!catalogOf(c.var).branches.some((one) => one.id === branchId))
    throw new Refusal("BRANCH_NOT_FOUND", "شعبه فروش پیدا نشد");
  const userId = Number(body.userId) || null;
  if (userId !== null && !customersOf(c.var).some((one) => one.id === userId && !one.archivedAt))
    throw new Refusal("CUSTOMER_NOT_FOUND", "مشتری پیدا نشد");

  const id = nextId(orders);
  const shipments = listOf(body.shipments).map((one, index): Shipment => {
    const shippingCost = Number(one.shippingCost) || 0;
    return { ...one, id: id * 10 + index, shippingCost };
  });
  const shippingCost = shipments.reduce((sum, one) => sum + one.shippingCost, 0);
  const priced = priceCart(c.var, { ...body, shippingCost }, userId);
  const payments = readPayments(c, body.payments, id);
  const adjustments = adjustmentsOf(c.var, listOf(body.adjustments), priced.grandTotal - priced.taxAmount);
  const total = priced.grandTotal + adjustments.net;
  if (total < 0) throw new Refusal("MONEY_NEGATIVE_TOTAL", "جمع کسورات از مبلغ فاکتور بیشتر است.");
  const debt = total - paidOf({ payments });
  const installment = body.installment as Body | undefined;
  if (!isDeposit && !installment) checkCredit(c, body, userId, debt - offDebt);
  for (const { line, stock } of stockFor(priced.lines, branchId)) if (stock) stock.quantity -= line.quantity;

  const now = new Date().toISOString();
  const isPaid = debt <= TOLERANCE;
  const isSent = shipments.length > 0;
  const order: Order = {
    id,
    orderNumber: String(Math.max(10_000, ...orders.map((one) => Number(one.orderNumber))) + 1),
    status: isSent || isDeposit ? "CONFIRMED" : "COMPLETED",
    paymentStatus: isPaid ? "PAID" : "PENDING",
    createdAt: now,
    updatedAt: now,
    paidAt: isPaid ? now : null,
    description: textOf(body.description) || null,
    customerNote: null,
    localId: textOf(body.localId) || null,
    salesInvoiceId: generateUuidV7(),
    branchId,
    userId,
    posId: isSent ? null : 1,
    currencyId: businessCurrencyOf(c.var).id,
    subtotal: priced.subtotal,
    discountTotal: priced.discountTotal,
    taxAmount: priced.taxAmount,
    shippingCost,
    total,
    items: priced.lines.map(({ variant, quantity, unitPrice, subtotal }, index) => ({
      id: id * 100 + index,
      variantId: variant.id,
      quantity,
      unitPrice,
      subtotal,
    })),
    payments,
    shipments,
    saleReturns: [],
    paymentReceipts: [],
    adjustments: adjustments.rows,
    depositDueDate: isDeposit ? textOf(body.depositDueDate) || null : null,
    installmentTermsId: installment && Number(installment.termsId),
    installmentCount: installment ? Number(installment.installmentCount) : null,
    installmentRequestedAt: installment ? now : null,
    revisionNo: 1,
  };
  orders.unshift(order);
  return order;
}

/** Marks the order as paid if its payments cover the total. */
export function settle(order: Order) {
  if (order.total - paidOf(order) > TOLERANCE) return;
  order.paymentStatus = "PAID";
  order.paidAt ??= new Date().toISOString();
}
