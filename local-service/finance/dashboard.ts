/*
 * Calculates the cards of the finance dashboard from the books on every request, without storing
 * any figure. The requested period affects only the money collected and the net profit. The other
 * cards describe the position as of today, from the entries, the open items or the cheques.
 * Amounts are summed from entry lines where a balance is needed, and from the remaining part of
 * open items where a due date matters.
 */
import type { ChequeRecord } from "@/domain/accounting/records";
import {
  addDays,
  type IsoDay,
  isoToJalali,
  jalaliMonthBounds,
  startOfWeek,
  todayIso,
} from "@/domain/dates/jalali";
import { can, type Feature } from "../context";
import { ok } from "../reply";
import { type Books, balanceOf, movements, type OpenItem } from "./books";
import { isResultAccount, ledgerAccount } from "./chart";
import { CHEQUE_VIEWS } from "./record-cheque";
import { booksOf } from "./records";

/**
 * Only these types count towards the cash card. Money received in an account of another type is
 * missing there but still counts as collected.
 */
const HELD_MONEY = ["CASHBOX", "BANK", "PETTY_CASH"];

const sum = <T>(items: readonly T[], amount: (item: T) => number) =>
  items.reduce((total, item) => total + amount(item), 0);

/**
 * Any period other than "today" or "week", including none, means the current month of the Jalali
 * calendar.
 */
function firstDayOf(period: string | undefined): IsoDay {
  const today = todayIso();
  if (period === "today") return today;
  return period === "week" ? startOfWeek(today) : jalaliMonthBounds(isoToJalali(today)).from;
}

/** Profit since the given day, inclusive: income minus cost of sales and expenses. */
const resultSince = (books: Books, from: IsoDay) =>
  -balanceOf(
    movements(
      books,
      (line, entry) => entry.effectiveDate >= from && isResultAccount(ledgerAccount(line.accountId)),
    ),
  );

/**
 * Reversed entries are left out together with their mirror images. The status check drops the
 * original, but the mirror is itself POSTED and needs the `reversesId` check. Without it,
 * reversing a payment of 300 would debit the money account by 300 and look like money received.
 */
function collectedSince(books: Books, from: IsoDay) {
  const fromCustomers = ["SaleOrder", "TreasuryVoucher", "ChequeEvent"];
  const received = movements(
    books,
    (line, entry) =>
      entry.effectiveDate >= from &&
      entry.status === "POSTED" &&
      entry.reversesId === null &&
      line.moneyAccountId !== undefined &&
      fromCustomers.includes(entry.sourceType ?? ""),
  );
  // Only debits count, so money paid out in the same period does not lower the figure.
  return sum(received, (line) => line.debit);
}

function cardsOf(books: Books, period: string | undefined) {
  const from = firstDayOf(period);
  const today = todayIso();
  const held = books.accounts.filter(({ type }) => HELD_MONEY.includes(type)).map(({ id }) => id);
  // Returns `value` and `count` under the names that a card uses, because the result is spread
  // straight into it. Partly settled items count with what remains of them.
  const items = (side: OpenItem["side"], isDue: (day: IsoDay) => boolean) => {
    const due = books.openItems.filter((one) => one.side === side && one.remaining > 0 && isDue(one.dueDate));
    return { value: sum(due, ({ remaining }) => remaining), count: due.length };
  };
  const isOverdue = (day: IsoDay) => day < today;
  // An item due today is in this range and not overdue, so no item appears in both cards. The
  // range includes its last day: today and the seven days after it.
  const isSoon = (day: IsoDay) => day >= today && day <= addDays(today, 7);
  // Uses the same filter as the cheque list's `due_week` view, so the card and that list select
  // the same cheques.
  const cheques: ChequeRecord[] = books.cheques.filter(CHEQUE_VIEWS.due_week);
  return [
    {
      key: "cashBalance",
      title: "موجودی نقد و بانک",
      value: balanceOf(movements(books, (line) => held.includes(line.moneyAccountId ?? ""))),
      definition: "جمع ماندهٔ صندوق‌ها، حساب‌های بانکی و تنخواه.",
    },
    {
      key: "collected",
      title: "وصول‌شده",
      value: collectedSince(books, from),
      definition: "پولی که در این بازه از مشتریان به صندوق، بانک یا کارتخوان رسیده است.",
    },
    {
      key: "netProfit",
      title: "سود خالص",
      value: resultSince(books, from),
      definition: "فروش و درآمدهای دیگر، منهای بهای کالای فروش‌رفته و هزینه‌های این بازه.",
    },
    {
      key: "overdueReceivables",
      title: "طلب سررسیدگذشته",
      ...items("RECEIVABLE", isOverdue),
      definition: "طلب‌هایی که روز پرداختشان گذشته و هنوز تسویه نشده‌اند.",
    },
    {
      key: "overduePayables",
      title: "بدهی سررسیدگذشته",
      ...items("PAYABLE", isOverdue),
      definition: "بدهی‌هایی که باید تا امروز پرداخت می‌شدند.",
    },
    {
      key: "payablesDueSoon",
      title: "پرداخت‌های این هفته",
      ...items("PAYABLE", isSoon),
      definition: "بدهی‌هایی که از امروز تا هفت روز دیگر سررسید می‌شوند.",
    },
    {
      key: "chequesThisWeek",
      title: "چک‌های این هفته",
      value: sum(cheques, ({ amount }) => Number(amount)),
      count: cheques.length,
      definition: "چک‌های دریافتی وصول‌نشده که تا هفت روز دیگر سررسید دارند، با سررسیدگذشته‌ها.",
    },
  ];
}

export const financeDashboard: Feature = (app) => {
  app.get(
    "/v0/reports/finance/dashboard",
    can("dashboard.view", "treasury.view", "parties.view", "cheques.view"),
    (c) => ok(c, { cards: cardsOf(booksOf(c.var), c.req.query("period")) }),
  );
};
