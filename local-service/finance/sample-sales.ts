import { toPersianNumber } from "@/domain/dates/finance-labels";
import { addDays, daysBetween, tehranDayOf, todayIso } from "@/domain/dates/jalali";
import { depositsOf, type Movement } from "../deposits";
import { type Order, ordersOf, type Payment } from "../orders/records";
import { olderSalesOf } from "../sample/older-sales";
import type { Place } from "../shop";
import { addOpenItem, type Books, credit, debit, post, settle } from "./books";
import { GL } from "./chart";
import { partnersOf, partyOfCustomer } from "./partners";
import { recordVoucher } from "./record-voucher";

const SOLD = ["CONFIRMED", "SHIPPED", "COMPLETED"];
/** The purchase cost of goods, as a share of their selling price without tax. */
const COST_SHARE = 0.66;
const VAT_PERCENT = 10;
/** Card payments reach the bank after two days. */
const DAYS_IN_TRANSIT = 2;
const DAYS_TO_PAY = 15;

/** The money accounts of payment methods, by the method's id. The payment gateway and customer credit have none. */
const MONEY_OF_METHOD: Record<number, string> = { 1: "cashbox", 2: "card-reader", 3: "bank" };

const METHOD_CODES: Record<number, string> = { 1: "CASH", 2: "CARD_TERMINAL", 3: "BANK_TRANSFER" };

/** Payments, returns, cancelled orders, deposit movements and cancelled deposits that need no further posting. */
const booked = new WeakSet<object>();

/** Returns whether the object was not yet marked as booked, and marks it. */
const isNew = (one: object) => !booked.has(one) && Boolean(booked.add(one));

/** Marks the order's payments and completed returns as booked, so that `bookChanges` does not post them. */
export function markBooked({ payments, saleReturns }: Order) {
  for (const one of [...payments, ...saleReturns.filter(({ status }) => status === "RETURNED")])
    booked.add(one);
}

/** Posts new sales to the books, and new payments, returns and cancellations of sales that are already there. */
export function bookOrders(books: Books, place: Place) {
  if (books.accounts.length === 0) return;
  const known = new Set(
    books.entries.filter(({ sourceType }) => sourceType === "SaleOrder").map(({ sourceId }) => sourceId),
  );
  const sold = ordersOf(place).filter(({ id, status }) => SOLD.includes(status) && !known.has(String(id)));
  for (const order of sold.reverse()) bookOrder(books, order);
  for (const order of [...ordersOf(place), ...olderSalesOf(place)]) {
    const isSold = known.has(String(order.id));
    // An order cancelled before it became a sale may still have payments to post.
    if (isSold || order.status === "CANCELLED") bookChanges(books, place, order, isSold);
  }
}

function bookChanges(books: Books, place: Place, order: Order, isSold: boolean) {
  const { userId, orderNumber, payments, saleReturns, total, depositForfeitedAmount = 0 } = order;
  const number = toPersianNumber(orderNumber);
  for (const made of saleReturns.filter(({ status }) => status === "RETURNED").filter(isNew))
    bookReturn(books, order, made.refundAmount ?? 0, `برگشت از فروش ${number}`);
  if (order.status === "CANCELLED" && isNew(order)) {
    const returned = saleReturns.filter(({ status }) => status === "RETURNED");
    const rest = returned.reduce((left, { refundAmount }) => left - (refundAmount ?? 0), total);
    if (isSold) bookReturn(books, order, rest, `لغو فروش ${number}`);
    if (depositForfeitedAmount > 0)
      post(books, {
        effectiveDate: todayIso(),
        description: `بیعانهٔ ضبط‌شدهٔ ${number}`,
        lines: [
          debit(GL.AR_TRADE, depositForfeitedAmount, {
            partyId: userId ? partyOfCustomer(userId) : undefined,
          }),
          credit(GL.OTHER_INCOME, depositForfeitedAmount),
        ],
      });
  }
  for (const payment of payments.filter(isNew)) bookMoney(books, place, userId, payment, `فاکتور ${number}`);
}

/** Posts customers' deposits. The shop owes them this money until it is spent, refunded or forfeited. */
export function bookDeposits(books: Books, place: Place) {
  if (books.accounts.length === 0) return;
  for (const deposit of depositsOf(place)) {
    const { id, customerId, movements, cancelReason } = deposit;
    const isVoided = cancelReason !== null && isNew(deposit);
    const undone = isVoided ? movements.map((one) => ({ ...one, kind: "REFUNDED" as const })) : [];
    for (const movement of [...movements.filter(isNew), ...undone])
      bookDeposit(books, partyOfCustomer(customerId), movement, toPersianNumber(1000 + id));
  }
}

function bookDeposit(books: Books, partyId: string, movement: Movement, number: string) {
  const { kind, amount, paymentMethodId, at } = movement;
  const account = books.accounts.find((one) => one.id === MONEY_OF_METHOD[paymentMethodId ?? 0]);
  // Except for forfeits, a missing payment method means that the money is posted with an order's payments.
  if (paymentMethodId === undefined && kind !== "FORFEITED") return;
  const [to, from] = kind === "RECEIVED" ? [debit, credit] : [credit, debit];
  const owed = to(GL.AR_TRADE, amount, { partyId });
  const money = account && to(account.glAccountId, amount, { moneyAccountId: account.id });
  post(books, {
    effectiveDate: tehranDayOf(at),
    description: `بیعانهٔ ${number}`,
    lines: [
      kind === "FORFEITED" ? to(GL.OTHER_INCOME, amount) : (money ?? owed),
      from(GL.CUSTOMER_DEPOSITS, amount),
    ],
  });
  if (kind === "APPLIED") settle(books, partyId, "RECEIVABLE", amount);
}

/** Posts a customer's payment or refund. Skips payment methods without a money account, such as customer credit. */
function bookMoney(
  books: Books,
  place: Place,
  customerId: number | null,
  { direction, paymentMethodId, amount, createdAt }: Payment,
  purpose: string,
) {
  const partner = customerId
    ? partnersOf(place).find(({ id }) => id === partyOfCustomer(customerId))
    : undefined;
  const financialAccountId = MONEY_OF_METHOD[paymentMethodId];
  if (!financialAccountId) return;
  const isReceipt = direction === "IN";
  const voucher = recordVoucher(books, {
    direction: isReceipt ? "RECEIPT" : "PAYMENT",
    partner,
    counterAccountId: partner ? undefined : GL.AR_TRADE,
    lines: [{ method: METHOD_CODES[paymentMethodId], financialAccountId, amount }],
    autoAllocate: isReceipt,
    description: `${isReceipt ? "دریافت" : "بازپرداخت"} ${purpose}`,
    day: tehranDayOf(createdAt),
    createdAt,
  });
  // A refund settles a past sale. It must not count as an advance towards a later invoice.
  if (!isReceipt) Object.assign(voucher, { allocated: amount, unallocated: 0 });
}

/** Posts what a customer owes for an installment sale on top of the price: profit or a late fee. */
export function bookCharge(books: Books, customerId: number, amount: number, documentNo: string) {
  if (amount <= 0) return;
  const partyId = partyOfCustomer(customerId);
  const day = todayIso();
  const lines = [debit(GL.AR_TRADE, amount, { partyId }), credit(GL.OTHER_INCOME, amount)];
  const { id } = post(books, { effectiveDate: day, description: documentNo, lines });
  const dates = { documentDate: day, dueDate: addDays(day, DAYS_TO_PAY) };
  addOpenItem(books, { partyId, side: "RECEIVABLE", documentId: id, documentNo, ...dates, amount });
}

/** Posts the payments of an installment. A late fee is added to the customer's debt only here, when it is paid. */
export function bookInstallment(
  books: Books,
  place: Place,
  customerId: number,
  payments: readonly Payment[],
  fee: number,
) {
  bookCharge(books, customerId, fee, "جریمهٔ دیرکرد قسط");
  for (const payment of payments) bookMoney(books, place, customerId, payment, "قسط");
}

/** Reverses the sale of returned goods or of a cancelled order, which also lowers the customer's debt. */
function bookReturn(books: Books, order: Order, amount: number, description: string) {
  if (amount === 0) return;
  const partyId = order.userId ? partyOfCustomer(order.userId) : undefined;
  const tax = Math.round((amount * order.taxAmount) / (order.total || 1));
  const cost = Math.round((amount - tax) * COST_SHARE);
  post(books, {
    effectiveDate: todayIso(),
    description,
    sourceType: "SaleReturn",
    sourceId: String(order.id),
    origin: "SALES_INVOICE",
    lines: [
      debit(GL.SALES, amount - tax),
      debit(GL.VAT_ON_SALES, tax),
      credit(GL.AR_TRADE, amount, { partyId }),
      debit(GL.INVENTORY, cost),
      credit(GL.COST_OF_SALES, cost),
    ],
  });
  if (partyId) settle(books, partyId, "RECEIVABLE", amount);
}

function bookOrder(books: Books, order: Order) {
  markBooked(order);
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
  /** Included in `total`. By default calculated from it at the usual VAT rate. */
  tax?: number;
  payments: { accountId: string; amount: number }[];
  daysToPay?: number;
}

/** Posts a sale and the cost of its goods. The unpaid part becomes the customer's debt. */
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
