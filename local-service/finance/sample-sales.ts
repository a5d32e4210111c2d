import { toPersianNumber } from "@/domain/dates/finance-labels";
import { addDays, daysBetween, tehranDayOf, todayIso } from "@/domain/dates/jalali";
import { type Order, ordersOf } from "../orders/records";
import type { Place } from "../shop";
import { addOpenItem, type Books, credit, debit, post } from "./books";
import { GL } from "./chart";
import { partyOfCustomer } from "./partners";

const SOLD = ["CONFIRMED", "SHIPPED", "COMPLETED"];
/** What the goods cost the shop, of their price without tax. */
const COST_SHARE = 0.66;
const VAT_PERCENT = 10;
/** Card payments reach the bank after two days. */
const DAYS_IN_TRANSIT = 2;
const DAYS_TO_PAY = 15;

/** The accounts that the shop's payment methods lead to. */
const MONEY_OF_METHOD: Record<number, string> = { 1: "cashbox", 2: "card-reader", 3: "bank" };

/** Books the shop's own sales that are not in the books yet, as they stand now. */
export function bookOrders(books: Books, place: Place) {
  if (books.accounts.length === 0) return;
  const booked = new Set(
    books.entries.filter(({ sourceType }) => sourceType === "SaleOrder").map(({ sourceId }) => sourceId),
  );
  const sold = ordersOf(place).filter(({ id, status }) => SOLD.includes(status) && !booked.has(String(id)));
  for (const order of sold.reverse()) bookOrder(books, order);
}

function bookOrder(books: Books, order: Order) {
  const day = tehranDayOf(order.createdAt);
  const isSettled = daysBetween(day, todayIso()) > DAYS_IN_TRANSIT;
  bookSale(books, {
    id: order.id,
    number: order.orderNumber,
    partyId: order.userId ? partyOfCustomer(order.userId) : undefined,
    daysAgo: daysBetween(day, todayIso()),
    total: order.total,
    tax: order.taxAmount,
    payments: order.payments
      .filter(({ direction, paymentMethodId }) => direction === "IN" && MONEY_OF_METHOD[paymentMethodId])
      .map(({ paymentMethodId, amount }) => {
        const account = MONEY_OF_METHOD[paymentMethodId];
        return { accountId: account === "card-reader" && isSettled ? "bank" : account, amount };
      }),
  });
}

interface Sale {
  id: number;
  number: string;
  partyId?: string;
  daysAgo: number;
  total: number;
  /** Contained in the total; by default that of goods at the usual rate. */
  tax?: number;
  payments: { accountId: string; amount: number }[];
  daysToPay?: number;
}

/** A sale with the cost of its goods; what was not paid is the customer's debt. */
export function bookSale(books: Books, sale: Sale) {
  const { total, tax = Math.round((total * VAT_PERCENT) / (100 + VAT_PERCENT)), partyId } = sale;
  const day = addDays(todayIso(), -sale.daysAgo);
  const owed = sale.payments.reduce((rest, { amount }) => rest - amount, total);
  const cost = Math.round((total - tax) * COST_SHARE);
  post(books, {
    effectiveDate: day,
    createdAt: `${day}T09:00:00.000Z`,
    description: `فروش ${toPersianNumber(sale.number)}`,
    sourceType: "SaleOrder",
    sourceId: String(sale.id),
    origin: "SALES_INVOICE",
    lines: [
      ...sale.payments.map(({ accountId, amount }) => {
        const account = books.accounts.find((one) => one.id === accountId);
        if (!account) throw new Error(`no money account ${accountId}`);
        return debit(account.glAccountId, amount, { moneyAccountId: accountId });
      }),
      debit(GL.AR_TRADE, owed, { partyId }),
      credit(GL.SALES, total - tax),
      credit(GL.VAT_ON_SALES, tax),
      debit(GL.COST_OF_SALES, cost),
      credit(GL.INVENTORY, cost),
    ],
  });
  if (owed <= 0 || !partyId) return;
  addOpenItem(books, {
    partyId,
    side: "RECEIVABLE",
    documentId: `order-${sale.id}`,
    documentNo: `فاکتور ${sale.number}`,
    documentDate: day,
    dueDate: addDays(day, sale.daysToPay ?? DAYS_TO_PAY),
    amount: owed,
  });
}
