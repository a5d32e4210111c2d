/*
 * Gives the sample books their money accounts and one opening entry, dated 90 days before today.
 * The entry debits the opening assets and credits their sum to the owner's capital, so it
 * balances. It has to run before sales are posted: `bookSale` throws for an unknown money account,
 * and `bookOrders` does nothing while there are none.
 */
import { addDays, todayIso } from "@/domain/dates/jalali";
import { type Books, credit, debit, type MoneyAccountRecord, post } from "./books";
import { GL } from "./chart";

/**
 * The oldest credit sale in the sample books is 65 days old, so it falls after the opening entry.
 */
const DAYS_IN_BOOKS = 90;

/**
 * Some accounts share a ledger account, such as "bank" and "savings". Their balances can be told
 * apart only by the `moneyAccountId` of the lines.
 */
const ACCOUNTS: MoneyAccountRecord[] = [
  {
    id: "cashbox",
    name: "صندوق پیروزی",
    type: "CASHBOX",
    typeLabel: "صندوق",
    glAccountId: GL.CASH,
    posIds: ["1"],
  },
  {
    id: "bank",
    name: "حساب جاری",
    type: "BANK",
    typeLabel: "بانک",
    glAccountId: GL.BANK,
    bankName: "بانک ملی",
    accountNumber: "0108472210003",
  },
  {
    id: "savings",
    name: "پس‌انداز مالیات",
    type: "BANK",
    typeLabel: "بانک",
    glAccountId: GL.BANK,
    bankName: "بانک رسالت",
    accountNumber: "10.8841207.1",
  },
  {
    id: "petty-cash",
    name: "تنخواه فروشگاه",
    type: "PETTY_CASH",
    typeLabel: "تنخواه",
    glAccountId: GL.PETTY_CASH,
  },
  {
    id: "card-reader",
    name: "حساب کارتخوان",
    type: "TERMINAL_CLEARING",
    typeLabel: "در راه کارتخوان",
    glAccountId: GL.CLEARING,
  },
  {
    id: "courier",
    name: "پیک شهری",
    type: "CARRIER_CLEARING",
    typeLabel: "در راه پیک",
    glAccountId: GL.CLEARING,
  },
];

/** Adds the money accounts and posts the shop's opening balances. */
export function openAccounts(books: Books) {
  // Copies the records, so setting `isActive` leaves the shared constant unchanged.
  books.accounts.push(...ACCOUNTS.map((account) => ({ ...account, isActive: true })));
  const opening = (id: string, amount: number) => {
    const account = ACCOUNTS.find((one) => one.id === id);
    return debit(account?.glAccountId ?? GL.CASH, amount, { moneyAccountId: id });
  };
  const assets = [
    opening("cashbox", 4_200_000),
    opening("bank", 96_500_000),
    opening("savings", 31_000_000),
    opening("petty-cash", 1_500_000),
    opening("courier", 1_850_000),
    debit(GL.INVENTORY, 412_000_000),
  ];
  const firstDay = addDays(todayIso(), -DAYS_IN_BOOKS);
  // The six debits add up to 547,050,000.
  const capital = assets.reduce((sum, line) => sum + line.debit, 0);
  post(books, {
    effectiveDate: firstDay,
    createdAt: `${firstDay}T06:00:00.000Z`,
    description: "مانده‌های اول دوره",
    type: "OPENING",
    origin: "OPENING",
    sourceType: "OpeningBalance",
    lines: [...assets, credit(GL.OWNER_CAPITAL, capital)],
  });
}
