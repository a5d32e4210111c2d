/*
 * Checks the rules behind the finance forms as plain functions, with nothing rendered and no
 * service running: how form values become request input or field errors, how a default account or
 * till shift is picked, when a balance warning appears, and how choices that no longer fit are
 * dropped. The builders take the fixed `NOW`, so the days they work out do not depend on when the
 * tests run. Voucher cases are rows of changes laid over one valid form, and `withErrors` and
 * `withInput` wrap what a builder is expected to return.
 */
import type { MoneyAccount } from "@/domain/accounting/records";
import { buildExpenseInput } from "../expenses/expense-form";
import { resolveTransferShift, tillShiftLabel } from "../transfers/till-shift-choice";
import { buildTransferInput } from "../transfers/transfer-form";
import { resolveTransferTo, transferBalanceWarning } from "../transfers/transfer-rules";
import { EMPTY_CHEQUE_FORM, EMPTY_ISSUED_CHEQUE_FORM } from "../vouchers/cheque-entry";
import { buildVoucherInput, type VoucherForm } from "../vouchers/voucher-form";
import { excessOf, methodFromParam, settleAmountFor } from "../vouchers/voucher-options";
import { counterOf, emptyVoucher, withMagicState } from "../vouchers/voucher-values";
import { resolveAccountId } from "./account-choice";
import { buildPayExpenseInput } from "./expense-payment";

// Past midnight in Tehran, the evening before in UTC.
const NOW = new Date("2026-03-20T21:00:00Z");
/**
 * One day back from `NOW` is 2026-03-19T21:00Z, which is 00:30 on March 20 in Tehran. Code that
 * took the day from UTC would give March 19 and fail.
 */
const YESTERDAY = "2026-03-20";

/**
 * A valid cash receipt of 500 from a party, dated today. Each row below lists only what differs
 * from it, so an expected error is due to that difference.
 */
const cash: VoucherForm = {
  direction: "RECEIPT",
  partyless: false,
  partyId: "p1",
  counter: null,
  amount: 500,
  method: "CASH",
  financialAccountId: "box",
  daysAgo: 0,
};
/**
 * The number mixes Persian digits with extra spaces and is expected as "12 34". The blank bank
 * name is expected to be left out of the request.
 */
const cheque = { ...EMPTY_CHEQUE_FORM, number: " ۱۲  ۳۴ ", dueDate: "2026-05-01", bankName: "  " };
const issued = { ...EMPTY_ISSUED_CHEQUE_FORM, dueDate: "2026-05-01" };
/**
 * The rows add `paymentCheque`, which says whether an own cheque is issued or a received one is
 * passed on.
 */
const payment: VoucherForm = { ...cash, direction: "PAYMENT", method: "CHEQUE", financialAccountId: "bank" };

/**
 * `toEqual` compares the whole `errors` object, so a case also fails if an extra field gets a
 * message.
 */
const withErrors = (errors: object) => ({ ok: false, errors });
const withInput = (input: object) => ({ ok: true, input });

// Each row is a name, the changes and the expected result. The first note is a space and 1200
// letters: it is trimmed before it is cut, so 1000 letters remain, whereas cutting first would
// leave 999. A blank note and today's date are omitted. `autoAllocate` is true with a party and
// false without one, and a `partyless` form drops the `partyId` it still holds. A cheque can be
// passed on only whole, so 500 against a cheque of 501 is an error.
test.each<[string, Partial<VoucherForm>, object]>([
  [
    "money",
    { daysAgo: 1, note: ` ${"ن".repeat(1200)}` },
    withInput({
      direction: "RECEIPT",
      partyId: "p1",
      lines: [{ method: "CASH", financialAccountId: "box", amount: 500 }],
      autoAllocate: true,
      description: "ن".repeat(1000),
      effectiveDate: YESTERDAY,
    }),
  ],
  [
    "money without a party",
    { partyless: true, counter: { kind: "ROLE", role: "OWNER_CAPITAL" }, note: " " },
    withInput({
      direction: "RECEIPT",
      counterRole: "OWNER_CAPITAL",
      lines: [{ method: "CASH", financialAccountId: "box", amount: 500 }],
      autoAllocate: false,
    }),
  ],
  [
    "a received cheque",
    { method: "CHEQUE", financialAccountId: null, cheque: { ...cheque, sayadId: "۱۲۳۴-۵۶۷۸-۱۲۳۴-۵۶۷۸" } },
    withInput({
      direction: "RECEIPT",
      partyId: "p1",
      lines: [
        {
          method: "CHEQUE",
          amount: 500,
          cheque: { number: "12 34", dueDate: "2026-05-01", sayadId: "1234567812345678" },
        },
      ],
      autoAllocate: true,
    }),
  ],
  [
    "an own cheque, whose leaf wins over a typed number",
    {
      ...payment,
      paymentCheque: { mode: "OWN", endorsed: null, issued: { ...issued, leafId: "l7", number: "9" } },
    },
    withInput({
      direction: "PAYMENT",
      partyId: "p1",
      lines: [
        {
          method: "CHEQUE",
          amount: 500,
          financialAccountId: "bank",
          issuedCheque: { chequeLeafId: "l7", dueDate: "2026-05-01" },
        },
      ],
      autoAllocate: true,
    }),
  ],
  [
    "a cheque passed on",
    {
      ...payment,
      financialAccountId: null,
      paymentCheque: { mode: "ENDORSE", endorsed: { id: "c1", amount: 500 }, issued },
    },
    withInput({
      direction: "PAYMENT",
      partyId: "p1",
      lines: [{ method: "CHEQUE", amount: 500, endorsedChequeId: "c1" }],
      autoAllocate: true,
    }),
  ],
  [
    "a cheque passed on in part",
    { ...payment, paymentCheque: { mode: "ENDORSE", endorsed: { id: "c1", amount: 501 }, issued } },
    withErrors({ amount: "مبلغ خرج چک باید برابر مبلغ همان چک باشد." }),
  ],
  [
    "an empty form",
    { partyId: null, amount: 0, financialAccountId: null },
    withErrors({
      party: "مشخص کنید پول را از چه کسی گرفته‌اید.",
      amount: "مبلغ را وارد کنید.",
      account: "پول به کدام حساب رسید؟",
    }),
  ],
  [
    "a cheque without a party",
    { partyless: true, method: "CHEQUE", amount: 12.5 },
    withErrors({
      counter: "مشخص کنید این پول بابت چیست.",
      amount: "مبلغ باید عدد صحیح باشد.",
      account: "چک فقط در دریافت از یک شخص یا پرداخت به یک شخص ثبت می‌شود.",
    }),
  ],
  [
    "an own cheque without anything",
    {
      ...payment,
      financialAccountId: null,
      paymentCheque: { mode: "OWN", endorsed: null, issued: { ...EMPTY_ISSUED_CHEQUE_FORM, sayadId: "123" } },
    },
    withErrors({
      account: "چک از کدام حساب بانکی است؟",
      chequeNumber: "برگ دسته‌چک را انتخاب یا شمارهٔ چک را وارد کنید.",
      chequeDueDate: "سررسید چک را انتخاب کنید.",
      chequeSayad: "شناسهٔ صیاد باید دقیقاً ۱۶ رقم باشد.",
    }),
  ],
])("a voucher for %s", (_, changes, result) => {
  // The spread is shallow, so a row that changes `cheque` or `paymentCheque` has to give the whole
  // object. `toEqual` treats a key set to undefined like a missing one, but not a key set to null.
  expect(buildVoucherInput({ ...cash, ...changes }, NOW)).toEqual(result);
});

// The form holds both a paying account and a party; `onCredit` decides which of the two is sent.
test("an expense is paid from an account or owed to a party, never both", () => {
  const form = {
    amount: 700,
    accountId: "rent",
    onCredit: false,
    paidFromAccountId: "box",
    partyId: "p1",
    daysAgo: 0,
  };
  const expense = { kind: "EXPENSE", accountId: "rent", amount: 700 };
  expect(buildExpenseInput(form, NOW)).toEqual(withInput({ ...expense, paidFromAccountId: "box" }));
  expect(buildExpenseInput({ ...form, onCredit: true }, NOW)).toEqual(
    withInput({ ...expense, partyId: "p1" }),
  );
  // The amount of 700 is valid, so only the two missing choices are reported, both at once.
  expect(buildExpenseInput({ ...form, onCredit: true, partyId: null, accountId: null }, NOW)).toEqual(
    withErrors({
      account: "نوع هزینه را انتخاب کنید.",
      party: "برای هزینهٔ نسیه، طلبکار را انتخاب کنید.",
    }),
  );
});

test("a payment of an expense stays within what is owed", () => {
  // What is owed comes as a string and the amount as a number. The limit is inclusive: 900 of 900
  // is accepted and 901 is not.
  const pay = (amount: number, account: { id: string; type: MoneyAccount["type"] } | null) =>
    buildPayExpenseInput({ amount, remaining: "900", account, daysAgo: 1 }, NOW);
  expect(pay(900, { id: "bank", type: "BANK" })).toEqual(
    withInput({ method: "BANK_TRANSFER", financialAccountId: "bank", amount: 900, effectiveDate: YESTERDAY }),
  );
  expect(pay(901, { id: "x", type: "TERMINAL_CLEARING" })).toEqual(
    withErrors({
      amount: "مبلغ از ماندهٔ این هزینه بیشتر است.",
      account: "از این حساب نمی‌شود پرداخت کرد.",
    }),
  );
  // NaN counts as no amount at all. `toMatchObject` looks only at the amount's message, whatever
  // is said about the missing account.
  expect(pay(Number.NaN, null)).toMatchObject({ ok: false, errors: { amount: "مبلغ را وارد کنید." } });
});

/**
 * The name equals the id, which is why the balance warnings below quote «box».
 */
const account = (id: string, type: MoneyAccount["type"], more: Partial<MoneyAccount> = {}): MoneyAccount => ({
  id,
  name: id,
  type,
  isActive: true,
  ...more,
});

test("an account is chosen for the user only when there is no doubt", () => {
  const box = account("box", "CASHBOX");
  const bank = account("bank", "BANK");
  expect(resolveAccountId([box, bank], "bank", "CASHBOX")).toBe("bank");
  // An id that is not in the list falls back to the only cashbox. With two cashboxes, as in the
  // next case, nothing is picked and the user has to choose.
  expect(resolveAccountId([box, bank], "gone", "CASHBOX")).toBe("box");
  expect(resolveAccountId([box, account("box2", "CASHBOX"), bank], null, "CASHBOX")).toBeNull();
  expect(resolveAccountId([bank], null)).toBe("bank");

  const accounts = [
    box,
    bank,
    account("way", "TERMINAL_CLEARING"),
    account("old", "BANK", { isActive: false }),
  ];
  // `box` is the source, `way` is a clearing account and `old` is inactive, so `bank` is the only
  // target left. Asking for `old` does not change that.
  expect(resolveTransferTo(accounts, "box", null)).toBe("bank");
  expect(resolveTransferTo(accounts, "box", "old")).toBe("bank");
  expect(resolveTransferTo(accounts, null, null)).toBeNull();
});

test("a transfer that touches a till's drawer names its shift", () => {
  const form = {
    fromAccountId: "box",
    toAccountId: "bank",
    amount: 600,
    feeAmount: 0,
    daysAgo: 0,
    note: "",
    drawer: true,
  };
  const transfer = { fromAccountId: "box", toAccountId: "bank", amount: 600 };
  // Null is an answer, that the cash falls between two shifts, and is sent as such. An undefined
  // `shiftId` means that the question is still open, which the last case reports as an error. The
  // zero fee and the empty note are omitted.
  expect(buildTransferInput({ ...form, shiftId: null }, NOW)).toEqual(
    withInput({ ...transfer, shiftId: null }),
  );
  // Without a drawer the shift is dropped, even though the form still holds one.
  expect(buildTransferInput({ ...form, drawer: false, shiftId: "s1", feeAmount: 50 }, NOW)).toEqual(
    withInput({ ...transfer, feeAmount: 50 }),
  );
  expect(buildTransferInput({ ...form, toAccountId: "box", feeAmount: 1.5 }, NOW)).toEqual(
    withErrors({
      to: "حساب مبدأ و مقصد نمی‌تواند یکی باشد.",
      fee: "کارمزد باید عدد صحیح و نامنفی باشد.",
      shift: "مشخص کنید این وجه مال کدام شیفت است، یا «بین دو شیفت» را بزنید.",
    }),
  );

  const shift = {
    shiftId: "s1",
    posId: "3",
    posName: "",
    cashierName: "",
    openedAt: NOW.toISOString(),
    openedDay: "",
  };
  expect(resolveTransferShift([shift], "s1", "2026-03-21")).toBe("s1");
  // The shift opened at 00:30 on March 21 in Tehran, so it does not fit a transfer dated March 20
  // and the choice lapses.
  expect(resolveTransferShift([shift], "s1", YESTERDAY)).toBeUndefined();
  expect(resolveTransferShift(null, "NONE", YESTERDAY)).toBeNull();
  // Empty names fall back to the till's number in Persian digits and to the general word for a
  // cashier.
  expect(tillShiftLabel(shift)).toBe("صندوق ۳ · صندوقدار · باز از ۱ فروردین، ۰۰:۳۰");
});

// The fee counts too: 900 - 600 - 50 leaves 250 and no warning, while 900 - 900 - 50 gives -50. An
// account already below zero gets its own text, and an unknown balance gives no warning.
test.each([
  ["900", 600, 50, null],
  ["900", 900, 50, "موجودی «box» با این انتقال منفی می‌شود."],
  ["-20", 10, 0, "موجودی «box» از قبل منفی است و منفی‌تر می‌شود."],
  [undefined, 10, 0, null],
])("from a balance of %s, %s and a fee of %s", (balance, amount, fee, warning) => {
  expect(transferBalanceWarning(account("box", "CASHBOX", { balance }), amount, fee)).toBe(warning);
});

test("what a link asks for and what settles an account", () => {
  // The lookup is case-sensitive, and "toString" must not match the method that plain objects
  // inherit.
  expect(["CARD", "cash", "toString", undefined].map(methodFromParam)).toEqual([
    "CARD_TERMINAL",
    null,
    null,
    null,
  ]);
  // A receipt settles a positive balance and a payment a negative one, in whole units, so 123.9
  // becomes 123. In the wrong direction there is nothing to settle, hence the 0 below.
  expect([settleAmountFor("RECEIPT", "123.9"), settleAmountFor("PAYMENT", -250)]).toEqual([123, 250]);
  expect(settleAmountFor("RECEIPT", -250)).toBe(0);
  // The excess is not measured from the truncated 123, which would make 124 exceed it by 1. For
  // 600 against 150 it is 450.
  expect([excessOf("RECEIPT", "123.9", 124), excessOf("RECEIPT", "150", 600)]).toEqual([0, 450]);
  expect([excessOf("PAYMENT", -250, 300), excessOf("PAYMENT", 250, 300)]).toEqual([50, 0]);
});

test("choices that no longer fit do not count", () => {
  const receipt = { ...emptyVoucher("RECEIPT", "CASH"), counterChoice: "OWNER_CAPITAL" as const };
  expect(counterOf(receipt)).toEqual({ kind: "ROLE", role: "OWNER_CAPITAL" });
  // The choice is still in the form's values but does not fit a payment, so it is read as none.
  expect(counterOf({ ...receipt, direction: "PAYMENT" })).toBeNull();

  const withLeaf = { ...emptyVoucher("PAYMENT", "CHEQUE"), chosenAccountId: "bank", leafChoice: "l7" };
  const state = { ...withLeaf, party: null };
  // The chosen leaf depends on the account: a new amount keeps it, another account clears it, and
  // typing a cheque number turns the choice into `MANUAL`.
  expect(withMagicState(withLeaf, { ...state, amount: 5 })).toMatchObject({ leafChoice: "l7", amount: 5 });
  expect(withMagicState(withLeaf, { ...state, chosenAccountId: "other" }).leafChoice).toBeNull();
  const numbered = { ...state, issued: { ...EMPTY_ISSUED_CHEQUE_FORM, number: "55" } };
  expect(withMagicState(withLeaf, numbered).leafChoice).toBe("MANUAL");
});
