/*
 * Builds the books of a sample shop, with dates relative to today so that the mix of overdue, due
 * and future items stays the same. `sampleBooks` runs the steps in a fixed order, as later ones
 * build on earlier ones: money accounts come first, cheques pay invoices from `sellOnCredit`, and
 * the approvals look up a recorded rent. The steps share the `books` object they change, and most
 * record through the clerk, which fills in partner and dates.
 */
import { addDays, type IsoDay, todayIso } from "@/domain/dates/jalali";
import { ordersOf } from "../orders/records";
import { olderSalesOf } from "../sample/older-sales";
import type { Place } from "../shop";
import { type Books, emptyBooks } from "./books";
import { GL } from "./chart";
import { type Partner, partnersOf, partyOfCustomer } from "./partners";
import { moveCheque } from "./record-cheque";
import { type ExpenseInput, recordExpense } from "./record-expense";
import { recordPurchase } from "./record-purchase";
import { recordTransfer } from "./record-transfer";
import { recordVoucher, type VoucherInput } from "./record-voucher";
import { openAccounts } from "./sample-accounts";
import { askForApproval } from "./sample-approvals";
import { bookOrders, bookSale, markBooked } from "./sample-sales";

/**
 * These ids must exist among the shop's partners, otherwise `partner` throws and no sample books
 * are made.
 */
const CASPIAN = "csupplier0001";
const LAHIJAN_TEA = "csupplier0002";
const ARNIKA_COFFEE = "csupplier0003";
const TAVAKOLI_NUTS = "csupplier0005";
const BAHARESTAN_CAFE = partyOfCustomer(4);
const IVAN_RESTAURANT = partyOfCustomer(13);
const BUILDING_COMPANY = partyOfCustomer(19);
const HOUSHANG_PARSA = partyOfCustomer(25);
const CONFECTIONERY = partyOfCustomer(35);

/** Sample books of about three months, created by the same functions that record new documents. */
export function sampleBooks(place: Place): Books {
  // An empty shop gets its books back before any money account is added. `bookOrders` and
  // `bookDeposits` post nothing while the books have no accounts.
  const books = emptyBooks();
  if (place.business.filled === "empty") return books;
  const clerk = clerkOf(books, partnersOf(place));
  openAccounts(books);
  // Payments of cancelled sample orders were refunded in full, so the books leave them out.
  for (const order of ordersOf(place)) if (order.status === "CANCELLED") markBooked(order);
  // Has to come after the marking above, since `bookOrders` also posts unmarked payments of
  // cancelled orders.
  bookOrders(books, place);
  sellOnCredit(books);
  // Later calls of `bookOrders` look at the older sales too. Marking them keeps payments that
  // `sellOnCredit` has already included from being posted a second time under the same order id.
  olderSalesOf(place).forEach(markBooked);
  buyGoods(books, clerk);
  takeCheques(books, clerk);
  payRunningCosts(clerk);
  moveMoney(books, clerk);
  askForApproval(books, clerk, CASPIAN);
  return books;
}

export type Clerk = ReturnType<typeof clerkOf>;

const inDays = (days: number): IsoDay => addDays(todayIso(), days);
const daysAgo = (days: number): IsoDay => inDays(-days);

/** Returns functions that find a partner by id or record a document dated a given number of days ago. */
function clerkOf(books: Books, partners: readonly Partner[]) {
  // Throws instead of returning undefined, so that a mistyped id does not lead to a document
  // without a partner.
  const partner = (id: string) => {
    const found = partners.find((one) => one.id === id);
    if (!found) throw new Error(`no partner ${id}`);
    return found;
  };
  const at = (days: number, clock: string) => ({
    day: daysAgo(days),
    createdAt: `${daysAgo(days)}T${clock}:00.000Z`,
  });
  // Fixes the direction first and returns the function that records. `rest` is spread last, so a
  // caller can replace a default or add a field such as `status`.
  const voucher =
    (direction: VoucherInput["direction"]) =>
    (partyId: string, days: number, lines: VoucherInput["lines"], rest: Partial<VoucherInput> = {}) =>
      recordVoucher(books, { direction, partner: partner(partyId), lines, ...at(days, "10:30"), ...rest });
  return {
    partner,
    receive: voucher("RECEIPT"),
    pay: voucher("PAYMENT"),
    // Amounts are positive for income as well; `kind` in `rest` marks the difference. The dates
    // are worked out at the time of the call, which matters for approval callbacks that run later.
    spend: (
      accountId: string,
      amount: number,
      days: number,
      description: string,
      rest: Partial<ExpenseInput>,
    ) => recordExpense(books, { accountId, amount, description, ...at(days, "08:15"), ...rest }),
  };
}

const byBank = (amount: number, reference?: string) => [
  { method: "BANK_TRANSFER", financialAccountId: "bank", amount, reference },
];

function sellOnCredit(books: Books) {
  // `days` is the age of the sale and `daysToPay` counts from the sale, not from today. Sale 8097
  // is 34 days old with 30 days to pay, so it is 4 days overdue, and 126,300,000 - 40,000,000 =
  // 86,300,000 is still owed. No tax is passed, so `bookSale` takes it out of the total.
  const sell = (id: number, partyId: string, total: number, paid: number, days: number, daysToPay: number) =>
    bookSale(books, {
      id,
      number: String(id),
      partyId,
      daysAgo: days,
      total,
      payments: [{ accountId: "bank", amount: paid }],
      daysToPay,
    });
  sell(8068, partyOfCustomer(3), 4_800_000, 2_400_000, 65, 60);
  sell(8097, BUILDING_COMPANY, 126_300_000, 40_000_000, 34, 30);
  sell(8102, IVAN_RESTAURANT, 22_500_000, 0, 26, 30);
  sell(8105, BAHARESTAN_CAFE, 15_800_000, 0, 24, 30);
  sell(8109, HOUSHANG_PARSA, 12_000_000, 0, 41, 10);
  sell(8114, partyOfCustomer(40), 48_750_000, 15_000_000, 17, 14);
  sell(8121, CONFECTIONERY, 12_880_000, 1_000_000, 9, 21);
}

function buyGoods(books: Books, { partner, pay }: Clerk) {
  // 20 × 1,450,000 + 80 × 167,500 = 42,400,000. The part payment below leaves 15,300,000, which is
  // 5 days overdue.
  recordPurchase(books, {
    supplier: partner(CASPIAN),
    lines: [
      { productName: "قابلمه چدن ۲۴ سانتی", quantity: 20, unitCost: 1_450_000 },
      { productName: "کاسه سرامیکی لب‌طلایی", quantity: 80, unitCost: 167_500 },
    ],
    day: daysAgo(40),
    dueDate: daysAgo(5),
    supplierInvoiceNo: "۱۲۷۴",
  });
  pay(CASPIAN, 20, byBank(27_100_000, "140388127"), { description: "علی‌الحساب فاکتور ظروف" });

  // 15 × 950,000 = 14,250,000, of which 6,250,000 stays open after the cash payment and is due in
  // 4 days.
  recordPurchase(books, {
    supplier: partner(TAVAKOLI_NUTS),
    lines: [{ productName: "پسته اکبری", quantity: 15, unitCost: 950_000 }],
    day: daysAgo(12),
    dueDate: inDays(4),
  });
  pay(TAVAKOLI_NUTS, 6, [{ method: "CASH", financialAccountId: "cashbox", amount: 8_000_000 }]);

  // 30 × 900,000 = 27,000,000, and 10 percent tax makes 29,700,000. The cheque below has to be for
  // this amount to cover the invoice in full.
  recordPurchase(books, {
    supplier: partner(ARNIKA_COFFEE),
    lines: [{ productName: "قهوه اسپرسو یک کیلویی", quantity: 30, unitCost: 900_000, taxRate: 10 }],
    day: daysAgo(18),
    dueDate: daysAgo(17),
  });
  const issuedCheque = {
    number: "384401",
    sayadId: "4381900000384401",
    dueDate: inDays(3),
    bankName: "بانک ملی",
  };
  pay(ARNIKA_COFFEE, 17, [
    { method: "CHEQUE", financialAccountId: "bank", amount: 29_700_000, issuedCheque },
  ]);
}

function takeCheques(books: Books, { receive }: Clerk) {
  // `days` counts back to the receipt, while `due` counts forward from today, so a negative `due`
  // lies in the past.
  const take = (
    partyId: string,
    days: number,
    amount: number,
    number: string,
    due: number,
    bankName: string,
  ) => {
    receive(partyId, days, [
      {
        method: "CHEQUE",
        amount,
        cheque: { number, sayadId: `6150400000${number}`, dueDate: inDays(due), bankName },
      },
    ]);
    // Relies on the voucher adding its cheque at the end of the list. `moveCheque` needs this very
    // record.
    return books.cheques[books.cheques.length - 1];
  };
  take(IVAN_RESTAURANT, 21, 22_500_000, "772310", 2, "بانک پاسارگاد");
  take(BAHARESTAN_CAFE, 19, 15_800_000, "118842", 5, "بانک ملت");
  // Covers part of sale 8121: of the 11,880,000 owed, 2,480,000 remains. The cheque fell due
  // yesterday, the day it is deposited.
  const deposited = take(CONFECTIONERY, 8, 9_400_000, "550127", -1, "بانک صادرات");
  moveCheque(books, deposited, { toStatus: "DEPOSITED", accountId: "bank", date: daysAgo(1) });
  const bounced = take(HOUSHANG_PARSA, 36, 12_000_000, "903318", -11, "بانک تجارت");
  // One day after the due date, which was 11 days ago.
  moveCheque(books, bounced, { toStatus: "BOUNCED", reason: "کسری موجودی", date: daysAgo(10) });
}

function payRunningCosts({ partner, spend }: Clerk) {
  const fromBank = { paidFromAccountId: "bank" };
  const fromPettyCash = { paidFromAccountId: "petty-cash" };
  // Runs from the oldest month to the latest, so the rent of 2 days ago is recorded last.
  // `askForApproval` searches for the rent from the end of the list.
  for (const days of [62, 32, 2]) {
    spend(GL.RENT, 14_000_000, days, "اجارهٔ مغازه", fromBank);
    spend(GL.WAGES, 11_500_000, days, "حقوق فروشنده", fromBank);
  }
  spend(GL.UTILITIES, 1_280_000, 14, "قبض برق و گاز", fromBank);
  spend(GL.INTERNET, 390_000, 11, "اینترنت فروشگاه", fromPettyCash);
  // Names a partner instead of a paying account. The open amount is part of the payment requested
  // in `askForApproval`.
  spend(GL.DELIVERY, 3_100_000, 7, "کرایهٔ حمل ظروف تا مغازه", { partner: partner(CASPIAN) });
  spend(GL.PACKAGING, 2_150_000, 5, "پاکت و جعبهٔ پستی", fromPettyCash);
  spend(GL.DELIVERY, 460_000, 1, "پیک سفارش‌های سه‌شنبه", fromPettyCash);
  spend(GL.OTHER_INCOME, 850_000, 4, "فروش کارتن و ضایعات", { kind: "INCOME", paidFromAccountId: "cashbox" });
}

function moveMoney(books: Books, { receive, pay }: Clerk) {
  recordTransfer(books, {
    fromAccountId: "bank",
    toAccountId: "petty-cash",
    amount: 3_000_000,
    feeAmount: 1_200,
    day: daysAgo(13),
  });
  recordTransfer(books, {
    fromAccountId: "cashbox",
    toAccountId: "bank",
    amount: 6_000_000,
    day: daysAgo(3),
    description: "واریز نقد هفته به بانک",
  });
  receive(BUILDING_COMPANY, 1, byBank(12_500_000, "902281173"), { description: "قسط اول خرید اداری" });
  pay(LAHIJAN_TEA, 0, byBank(5_400_000), { status: "DRAFT", description: "پیش‌پرداخت چای بهاره" });
}
