/*
 * Quotes sales invoices, shows them, and records exchanges, in which a customer returns goods from
 * one invoice and buys others. An exchange arrives as two or three documents, which `read`
 * decodes; `exchange` checks them against the original invoice and the current prices, then
 * records a new order, the return and the money. Documents hold amounts in minor units and orders
 * hold them in major units, so amounts are converted on the way. Everything that can refuse has to
 * run before the original order is changed.
 */
import { z } from "zod";
import { todayIso } from "@/domain/dates/jalali";
import { type Payment, paymentSchema } from "@/domain/documents/payment";
import { assessReturnBasis } from "@/domain/documents/return-basis";
import { type SalesInvoice, salesInvoiceSchema } from "@/domain/documents/sales-invoice";
import { priceSalesInvoice } from "@/domain/documents/sales-invoice-pricing";
import { newStockDocumentId } from "@/domain/documents/stock-document-id";
import { verifyInvoiceTotals } from "@/domain/documents/verify-sales-invoice";
import { parseQuantity, quantityToString } from "@/domain/money/amount";
import { minorToMajor } from "@/domain/money/currency";
import { type Ctx, can, type Feature } from "./context";
import { keepAsCredit, lowerDebt } from "./deposits";
import { plansOf } from "./installments";
import { businessCurrencyOf } from "./money";
import { createOrder, owedOf, restock } from "./orders/create";
import { invoiceLines, invoiceOf, keepInvoice, partyIdOf } from "./orders/invoices";
import { priceCart, TAX_PRICING } from "./orders/pricing";
import { type Order, ordersOf } from "./orders/records";
import { returnedQuantity } from "./orders/view";
import { paymentMethodsOf } from "./payment-methods";
import { type Body, bodyOf, ok, Refusal } from "./reply";
import { records } from "./shop";

type Money = Order["payments"][number];

/** A rejection with HTTP status 200. With an error status, the app could not be sure that nothing was recorded. */
const refused = (code: string, message: string) => new Refusal(code, message, 200);

function findInvoice(c: Ctx, id: unknown): Order {
  // Orders without an invoice have a null `salesInvoiceId`. Without the null check, a null id
  // would match the first of them.
  const order = ordersOf(c.var).find(
    ({ salesInvoiceId }) => salesInvoiceId !== null && salesInvoiceId === id,
  );
  if (!order) throw new Refusal("NOT_FOUND", "فاکتور فروش پیدا نشد", 404);
  return order;
}

/**
 * Any status but `CANCELLED` shows as `ISSUED`. If there is no document for the order,
 * `returnedByLine` is empty.
 */
function showInvoice(c: Ctx, order: Order) {
  const document = invoiceOf(c.var, order);
  return {
    document,
    party: { id: partyIdOf(order.userId) },
    status: order.status === "CANCELLED" ? "CANCELLED" : "ISSUED",
    openItem: { residual: String(owedOf(order)) },
    returnedByLine: Object.fromEntries(returnedLines(order, document?.lines ?? [])),
    legacyId: order.id,
    installmentPlan: plansOf(c.var).find(({ source }) => source.id === order.id) ?? null,
  };
}

/**
 * Matches document lines with order items by position, so both lists must keep the same order. If
 * one unit of the second item came back, the second pair is that line's id and "1".
 */
const returnedLines = (order: Order, lines: readonly { id: string }[]) =>
  lines.map(({ id }, index): [string, string] => [
    id,
    String(returnedQuantity(order, order.items[index].id)),
  ]);

/**
 * Prices the cart and returns it as a sales document with a new id. The document isn't kept here.
 */
function quote(c: Ctx, body: Body) {
  const { code: currency, precision } = businessCurrencyOf(c.var);
  // A missing, zero or non-numeric id counts as no customer.
  const customerId = Number(body.customerId) || null;
  const lines = priceCart(c.var, { items: body.items }, customerId).lines.map(({ variant, ...line }) => ({
    ...line,
    variantId: variant.id,
  }));
  const issueDate = todayIso();
  const document = priceSalesInvoice({
    id: newStockDocumentId(),
    kind: "SALE",
    branchId: Number(body.branchId),
    channel: "MOBILE",
    partyId: partyIdOf(customerId),
    issueDate,
    currency,
    taxPricing: TAX_PRICING,
    pricing: {},
    lines: invoiceLines(c.var, lines, precision),
  });
  return { document, issueDate };
}

/**
 * Turns a document from its JSON form into the values that the code works with; `z.encode` does
 * the reverse. Only the first problem is reported.
 */
function read<Schema extends z.ZodType>(schema: Schema, document: unknown): z.output<Schema> {
  const { data, error } = z.safeDecode(schema, document as z.input<Schema>);
  if (error) throw refused("DOCUMENT_INVALID", error.issues[0].message);
  return data;
}

type Exchange = { returned: SalesInvoice; sale: SalesInvoice; payment: Payment | null };

/**
 * Checks the return in two ways before anything is recorded: its quantities, together with what
 * came back earlier, and its totals against the original invoice. The first point of attention
 * becomes the code of the refusal.
 */
function checkReturn(origin: Order, originDocument: SalesInvoice, returned: SalesInvoice) {
  const before = returnedLines(origin, originDocument.lines).map(
    ([id, quantity]) => [id, parseQuantity(quantity)] as const,
  );
  const { attention } = assessReturnBasis(returned, originDocument, new Map(before));
  if (attention.length > 0) throw refused(attention[0], "بخشی از این کالاها پیش‌تر برگشته است");
  if (!verifyInvoiceTotals(returned, { origin: originDocument }).ok)
    throw refused("SALES_TOTALS_MISMATCH", "مبلغ برگشت با فاکتور اصلی نمی‌خواند");
}

/** Records a return and the new sale in exchange for it. If either is rejected, nothing is recorded. */
function exchange(c: Ctx, { returned, sale, payment }: Exchange, body: Body): Order {
  const origin = findInvoice(c, returned.originInvoiceId);
  const originDocument = read(salesInvoiceSchema, invoiceOf(c.var, origin));
  checkReturn(origin, originDocument, returned);

  const { precision } = businessCurrencyOf(c.var);
  const major = (amount: bigint) => Number(minorToMajor(amount, precision));
  const items = sale.lines.map(({ variantId, quantity }) => ({
    variantId,
    quantity: Number(quantityToString(quantity)),
  }));
  const saleTotal = major(sale.totals.total);
  // The total in the document comes from the app, so the cart is priced again for the original
  // customer. Any difference refuses the exchange.
  if (priceCart(c.var, { items }, origin.userId).grandTotal !== saleTotal)
    throw refused("PRICE_CHANGED", "قیمت کالاها تغییر کرده است");

  const returnTotal = major(returned.totals.total);
  // The return first pays off what is still owed on the original order, and only the rest goes
  // towards the new sale. With a return of 500, a debt of 200 and a sale of 400, 200 goes to the
  // debt and 300 to the sale, which leaves 100 to pay.
  const toOrigin = Math.min(owedOf(origin), returnTotal);
  const { methods } = paymentMethodsOf(c.var);
  const inCredit = methods.find(({ type }) => type === "CUSTOMER_CREDIT")?.id;
  const credit = { paymentMethodId: inCredit, amount: Math.min(returnTotal - toOrigin, saleTotal) };
  // Payment documents name money accounts, while orders name payment methods, so each account is
  // translated to the method that uses it. Account ids are numbers in the methods and text in the
  // documents.
  const money = (payment?.lines ?? []).map(({ moneyAccountId, amount }) => ({
    paymentMethodId: methods.find(({ moneyAccount }) => String(moneyAccount?.id) === moneyAccountId)?.id,
    amount: major(amount),
  }));
  const moneyIn = payment?.direction === "IN" ? money : [];

  // The filter drops the credit if it is zero, as when the old debt takes up the whole return.
  const request = {
    branchId: sale.branchId,
    userId: origin.userId,
    items,
    payments: [credit, ...moneyIn].filter(({ amount }) => amount > 0),
    creditOverrideReason: body.creditOverrideReason,
  };
  // Runs before the original order is touched, so a refusal here leaves it unchanged. The debt is
  // lowered only afterwards, which is why the amount is passed along as `offDebt`.
  const order = createOrder(c, request, { offDebt: toOrigin });
  order.salesInvoiceId = sale.id;
  takeBack(c, origin, originDocument, returned, returnTotal);
  lowerDebt(c, origin, toOrigin);
  const moneyOut = payment?.direction === "OUT" ? money : [];
  for (const { paymentMethodId = 0, amount } of moneyOut)
    origin.payments.push(refundRow(origin, paymentMethodId, amount));
  // What is left of the return after the old debt, the new sale and the money handed back. A
  // return of 500 with no debt, a sale of 300 and a refund of 50 leaves 150 to keep as credit. A
  // negative result means that the customer had to pay.
  const kept = moneyOut.reduce((left, { amount }) => left - amount, returnTotal - toOrigin - saleTotal);
  if (kept > 0) keepAsCredit(c, origin, kept);
  return order;
}

/**
 * The id counts on from the payments already there: order 12 with one payment gives 1201. Each row
 * must therefore be pushed before the next one is made.
 */
const refundRow = (order: Order, paymentMethodId: number, amount: number): Money => ({
  id: order.id * 100 + order.payments.length,
  paymentMethodId,
  amount,
  createdAt: new Date().toISOString(),
  status: "SUCCEEDED",
  direction: "OUT",
  type: "REFUND",
});

function takeBack(c: Ctx, origin: Order, sold: SalesInvoice, returned: SalesInvoice, refundAmount: number) {
  // Return ids are counted over all orders of the shop. The 0 makes the first id 1 when there are
  // no returns yet.
  const id = Math.max(0, ...ordersOf(c.var).flatMap((one) => one.saleReturns.map((made) => made.id))) + 1;
  // `originLineId` leads to a line of the original document, and that line's position leads to the
  // order item. Item ids build on the return's id: return 7 has items 70, 71 and so on.
  const items = returned.lines.map((line, index) => ({
    id: id * 10 + index,
    saleOrderItemId: origin.items[sold.lines.findIndex((one) => one.id === line.originLineId)].id,
    quantity: Number(quantityToString(line.quantity)),
  }));
  restock(c, origin, items);
  // Recorded as `RETURNED` straight away, because the goods were restocked just before.
  origin.saleReturns.push({
    id,
    status: "RETURNED",
    reason: "تعویض",
    notes: null,
    refundAmount,
    refundPaymentMethodId: null,
    requestedAt: new Date().toISOString(),
    items,
  });
}

/** Recorded exchanges by the id of the return document. A retry with the same documents is not recorded again. */
const exchangesOf = records("exchanges", () => new Map<string, { documents: string; invoiceId: string }>());

export const salesInvoices: Feature = (app) => {
  app.post("/v0/sales-invoices/quote", can("orders.create"), async (c) => ok(c, quote(c, await bodyOf(c))));

  app.post("/v0/sales-invoices/exchange", can("orders.create"), async (c) => {
    // The reason is kept out of `documents`, so a retry that only adds or changes it still counts
    // as the same exchange.
    const { creditOverrideReason, ...documents } = await bodyOf(c);
    const returned = read(salesInvoiceSchema, documents.return);
    const sale = read(salesInvoiceSchema, documents.sale);
    const payment = documents.payment ? read(paymentSchema, documents.payment) : null;
    const text = JSON.stringify(documents);
    // There is no `await` between this lookup and `set` below, so a second request for the same
    // return can't get in between.
    const done = exchangesOf(c.var).get(returned.id);
    if (done && done.documents !== text) throw refused("DOCUMENT_CONFLICT", "این تعویض پیش‌تر ثبت شده است");
    if (!done) {
      try {
        exchange(c, { returned, sale, payment }, { creditOverrideReason });
      } catch (error) {
        // Shared code refuses with statuses such as 404. Here they become 200 with the same code
        // and message, while unexpected errors pass through.
        throw error instanceof Refusal ? refused(error.code, error.message) : error;
      }
      // Kept only once the exchange has succeeded, and in the JSON form that `read` can decode
      // again.
      keepInvoice(c.var, z.encode(salesInvoiceSchema, sale));
      exchangesOf(c.var).set(returned.id, { documents: text, invoiceId: sale.id });
    }
    return ok(c, { return: { invoice: { id: returned.id } }, sale: { invoice: { id: sale.id } } });
  });

  app.get("/v0/sales-invoices/:id", can("orders.view", "orders.create"), (c) =>
    ok(c, showInvoice(c, findInvoice(c, c.req.param("id")))),
  );
};
