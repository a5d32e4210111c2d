/*
 * Builds the chart of accounts from a flat table in which the code alone places each account in
 * the tree. The length of a code gives its level and its leading digits give its parent. `CHART`
 * and `GL` get their ids from the same function, so an id used for posting matches the one in the
 * chart. Other modules post with the ids in `GL` and look up an account's details by id when they
 * read entries.
 */
import type { AccountLevel } from "@/domain/accounting/records";

/**
 * The side on which the account's balance normally stands. It is set for each account and not
 * inherited: 3102 is a debit account under the credit heading 31.
 */
type Nature = "DEBIT" | "CREDIT";

export interface LedgerAccount {
  id: string;
  code: string;
  name: string;
  level: AccountLevel;
  nature: Nature;
  parentId: string | null;
}

/** The chart of accounts. Entries are posted only to accounts with a four-digit code. */
const HEADINGS: [code: string, name: string, nature: Nature][] = [
  ["1", "دارایی‌ها", "DEBIT"],
  ["11", "موجودی نقد و بانک", "DEBIT"],
  ["1101", "صندوق", "DEBIT"],
  ["1102", "بانک‌ها", "DEBIT"],
  ["1103", "تنخواه‌گردان", "DEBIT"],
  ["1104", "وجوه در راه", "DEBIT"],
  ["12", "حساب‌ها و اسناد دریافتنی", "DEBIT"],
  ["1201", "حساب‌های دریافتنی تجاری", "DEBIT"],
  ["1202", "چک‌های دریافتی نزد صندوق", "DEBIT"],
  ["1203", "چک‌های در جریان وصول", "DEBIT"],
  ["1204", "چک‌های برگشتی", "DEBIT"],
  ["13", "موجودی کالا", "DEBIT"],
  ["1301", "کالای آماده فروش", "DEBIT"],
  ["14", "پیش‌پرداخت‌ها و مالیات", "DEBIT"],
  ["1401", "مالیات بر ارزش افزودهٔ خرید", "DEBIT"],
  ["2", "بدهی‌ها", "CREDIT"],
  ["21", "حساب‌ها و اسناد پرداختنی", "CREDIT"],
  ["2101", "حساب‌های پرداختنی تجاری", "CREDIT"],
  ["2102", "چک‌های پرداختنی", "CREDIT"],
  ["2103", "بیعانهٔ مشتریان", "CREDIT"],
  ["22", "مالیات پرداختنی", "CREDIT"],
  ["2201", "مالیات بر ارزش افزودهٔ فروش", "CREDIT"],
  ["3", "حقوق مالکان", "CREDIT"],
  ["31", "سرمایه", "CREDIT"],
  ["3101", "سرمایهٔ مالک", "CREDIT"],
  ["3102", "برداشت مالک", "DEBIT"],
  ["4", "درآمدها", "CREDIT"],
  ["41", "فروش", "CREDIT"],
  ["4101", "فروش کالا", "CREDIT"],
  ["42", "درآمدهای دیگر", "CREDIT"],
  ["4201", "درآمد متفرقه", "CREDIT"],
  ["5", "بهای تمام‌شده", "DEBIT"],
  ["51", "بهای کالای فروش‌رفته", "DEBIT"],
  ["5101", "بهای کالای فروش‌رفته", "DEBIT"],
  ["6", "هزینه‌ها", "DEBIT"],
  ["61", "هزینه‌های فروشگاه", "DEBIT"],
  ["6101", "اجاره", "DEBIT"],
  ["6102", "حقوق و دستمزد", "DEBIT"],
  ["6103", "آب، برق و گاز", "DEBIT"],
  ["6104", "اینترنت و تلفن", "DEBIT"],
  ["6105", "حمل و پیک", "DEBIT"],
  ["6106", "تعمیر و نگهداری", "DEBIT"],
  ["6107", "بسته‌بندی", "DEBIT"],
  ["6108", "تبلیغات", "DEBIT"],
  ["6109", "کارمزد بانک", "DEBIT"],
  ["6199", "هزینهٔ متفرقه", "DEBIT"],
];

/**
 * Keyed by the number of digits in the code. A code with three digits would get no level, and the
 * type would not reveal it.
 */
const LEVELS: Record<number, AccountLevel> = { 1: "GROUP", 2: "GENERAL", 4: "SUBSIDIARY" };

const idOf = (code: string) => `gl-${code}`;

/**
 * The parent's code is cut from the account's own: "1101" belongs to "11", "11" belongs to "1",
 * and "1" has no parent. Nothing checks that the parent is in the table, so add a heading before
 * the accounts under it.
 */
export const CHART: readonly LedgerAccount[] = HEADINGS.map(([code, name, nature]) => ({
  id: idOf(code),
  code,
  name,
  level: LEVELS[code.length],
  nature,
  parentId: code.length === 1 ? null : idOf(code.slice(0, code.length === 4 ? 2 : 1)),
}));

/** The ids of the accounts that the local service itself uses, some of them only for sample entries. */
export const GL = {
  CASH: idOf("1101"),
  BANK: idOf("1102"),
  PETTY_CASH: idOf("1103"),
  CLEARING: idOf("1104"),
  AR_TRADE: idOf("1201"),
  NOTES_RECEIVABLE: idOf("1202"),
  NOTES_IN_COLLECTION: idOf("1203"),
  BOUNCED_CHEQUES: idOf("1204"),
  INVENTORY: idOf("1301"),
  VAT_ON_PURCHASES: idOf("1401"),
  AP_TRADE: idOf("2101"),
  NOTES_PAYABLE: idOf("2102"),
  CUSTOMER_DEPOSITS: idOf("2103"),
  VAT_ON_SALES: idOf("2201"),
  OWNER_CAPITAL: idOf("3101"),
  OWNER_DRAWINGS: idOf("3102"),
  SALES: idOf("4101"),
  OTHER_INCOME: idOf("4201"),
  COST_OF_SALES: idOf("5101"),
  RENT: idOf("6101"),
  WAGES: idOf("6102"),
  UTILITIES: idOf("6103"),
  INTERNET: idOf("6104"),
  DELIVERY: idOf("6105"),
  REPAIRS: idOf("6106"),
  PACKAGING: idOf("6107"),
  BANK_FEES: idOf("6109"),
  OTHER_EXPENSE: idOf("6199"),
};

/**
 * Throws for an unknown id instead of returning undefined. Ids in `GL` are not checked against the
 * table when they are made, so a code that is absent from it comes to light only here, when
 * something looks the account up.
 */
export function ledgerAccount(id: string): LedgerAccount {
  const account = CHART.find((one) => one.id === id);
  if (!account) throw new Error(`no account ${id} in the chart`);
  return account;
}

/** Whether the account counts towards the year's profit or loss: income, cost of sales and expenses. */
export const isResultAccount = ({ code }: LedgerAccount) => ["4", "5", "6"].includes(code[0]);
