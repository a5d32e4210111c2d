/*
 * Runs the voucher, expense, purchase and invoice planners on small form states and made-up
 * replies, and compares the plans they return. Each planner takes the current state, a reply and
 * options; the tests then look at `next`, `filled`, `kept`, `review` and `notes`. Options from
 * `review` go through the matching `apply…Pick` function on top of `next`, as they would after a
 * user's choice. The replies are in IRR and the forms mostly in TMN, so expected amounts are a
 * tenth of those in the fields.
 */
import { EMPTY_CHEQUE_FORM, EMPTY_ISSUED_CHEQUE_FORM } from "../vouchers/cheque-entry";
import { daysAgoFromIso, planSummary, toFormAmount } from "./plan";
import { type ExpenseMagicState, planExpenseMagic } from "./plan-expense";
import { applyInvoicePick, type InvoiceMagicState, planInvoiceMagic } from "./plan-invoice";
import { applyPurchasePick, type PurchaseMagicState, planPurchaseMagic } from "./plan-purchase";
import { applyVoucherPick, planVoucherMagic, type VoucherMagicState } from "./plan-voucher";
import type { ExpenseFields, FormMagicMatch, PurchaseFields, SalesFields, VoucherFields } from "./reply";

/**
 * Fixed, so that the expected day counts don't depend on the clock: 2026-03-18 is 3 days ago.
 */
const today = "2026-03-21";
const source = { currencyCode: "IRR" };
const reply = <Fields>(fields: Fields) => ({ fields, source, checks: [] });
/**
 * A match that needs no decision. The label doubles as the words read, so one argument sets both.
 */
const exact = <Value>(value: Value, label = "نام"): FormMagicMatch<Value> => ({
  status: "EXACT",
  value,
  label,
  raw: label,
});
/**
 * With `partyId` null this is somebody whom a form that stores party ids can't take, which the
 * tests use to see such people left out.
 */
const person = (partyId: string | null, customerId: number | null = null) => ({
  partyId,
  customerId,
  name: "رضایی",
  mobile: "0912",
});

// The code is trimmed and upper-cased before comparison, so "irr " works. Conversion rounds half
// up: 15 IRR is 1.5 TMN and gives 2, while 4 IRR is 0.4, rounds to 0 and gives null. Equal
// currencies are merely rounded, even ones that can't be converted, so 7.5 USD gives 8.
test.each([
  [1500, "irr ", "TMN", 150],
  [15, "IRR", "TMN", 2],
  [4, "IRR", "TMN", null],
  [20, "TMN", "IRR", 200],
  [20, "USD", "TMN", null],
  [7.5, "USD", "USD", 8],
  [-5, "TMN", "TMN", null],
])("%s %s on a form in %s is %s", (amount, from, to, expected) => {
  expect(toFormAmount(amount, from, to)).toBe(expected);
});

test("days count back from today", () => {
  // Tomorrow gives -1 and not null. The last two days are invalid for different reasons: wrong
  // separators, and a month that doesn't exist.
  expect(
    ["2026-03-20", today, "2026-03-22", "2026/03/20", "2026-13-40"].map((day) => daysAgoFromIso(day, today)),
  ).toEqual([1, 0, -1, null, null]);
});

/**
 * The untouched form. Tests spread their own values over it, so a field they don't mention counts
 * as not filled in by the user.
 */
const voucher: VoucherMagicState = {
  direction: "RECEIPT",
  partyless: false,
  party: null,
  amount: 0,
  method: "CASH",
  chosenAccountId: null,
  cheque: EMPTY_CHEQUE_FORM,
  issued: EMPTY_ISSUED_CHEQUE_FORM,
  daysAgo: 0,
  note: "",
};
const planVoucher = (state: Partial<VoucherMagicState>, fields: Partial<VoucherFields>) =>
  planVoucherMagic({ ...voucher, ...state }, reply({ lines: [], ...fields }), {
    directionFixed: false,
    initialMethod: "CASH",
    currencyCode: "TMN",
    // The allowed accounts depend on the method: "bank" and "savings" for a transfer, "box" for
    // the others.
    accountIdsFor: (method) => new Set(method === "BANK_TRANSFER" ? ["bank", "savings"] : ["box"]),
    today,
  });

test("a voucher takes what is sure and leaves what the user wrote", () => {
  // Three lines for a form that holds one: the first fills the form, the other two can only be
  // mentioned in a note.
  const fields: Partial<VoucherFields> = {
    direction: "PAYMENT",
    party: exact(person("p1")),
    lines: [
      { method: "BANK_TRANSFER", amount: 30_000, account: exact("bank"), reference: " 77 " },
      { method: "OTHER" },
      { method: "CASH" },
    ],
    effectiveDate: "2026-03-18",
    description: " بابت اجاره ",
  };
  const plan = planVoucher({}, fields);
  // 30,000 IRR becomes 3000 TMN. The trimmed reference has no field of its own here, so it is
  // joined to the trimmed description.
  expect(plan.next).toEqual({
    ...voucher,
    direction: "PAYMENT",
    party: { id: "p1", displayName: "رضایی" },
    method: "BANK_TRANSFER",
    amount: 3000,
    chosenAccountId: "bank",
    daysAgo: 3,
    note: "بابت اجاره — شمارهٔ پیگیری 77",
  });
  expect(plan.notes[0]).toContain("۲ ردیف دیگر هم خوانده شد (سایر، نقد)");
  expect(planSummary(plan)).toBe("۷ فیلد پر شد");

  // Each of these values differs from the untouched form and so counts as the user's. `partyless`
  // is an answer too: it keeps the party that was read from being filled in.
  const taken = { partyless: true, amount: 5, chosenAccountId: "box", daysAgo: 1, note: "من" };
  const kept = planVoucher(taken, fields);
  expect(kept.next).toEqual({ ...voucher, ...taken, direction: "PAYMENT" });
  // The method is kept as well, although it still equals `initialMethod`. Only the direction
  // changes.
  expect(kept.kept).toEqual(["طرف‌حساب", "روش پرداخت", "مبلغ", "حساب", "تاریخ", "شرح"]);
});

test("what a voucher cannot be sure of waits for the user", () => {
  // "elsewhere" is not among the accounts for a transfer, so it must not be offered.
  const candidates = ["bank", "elsewhere", "savings"].map((value) => ({ value, label: value }));
  const plan = planVoucher(
    { method: "BANK_TRANSFER" },
    {
      party: {
        status: "CANDIDATES",
        raw: "رضایی",
        candidates: [person("p1"), person(null), person("p2")].map((value) => ({ value, label: value.name })),
      },
      lines: [{ account: { status: "CANDIDATES", raw: "بانک", candidates } }],
    },
  );
  // The person without a `partyId` and the account "elsewhere" are gone from the options; the
  // order of the rest is unchanged.
  expect(plan.review.map(({ key, options }) => [key, options.map(({ id }) => id)])).toEqual([
    ["party", ["p1", "p2"]],
    ["account", ["bank", "savings"]],
  ]);
  expect(plan.review[0].message).toBe("«رضایی»: ۳ شخص با این نام. یکی را انتخاب کنید.");
  const [party, account] = plan.review.map(({ options }) => options[1].value);
  // The second pick builds on the state from the first, so neither may drop the other's change.
  // `partyless` is set beforehand to show that picking a party turns it off.
  const picked = applyVoucherPick(applyVoucherPick({ ...plan.next, partyless: true }, party), account);
  expect(picked).toMatchObject({ partyless: false, party: { id: "p2" }, chosenAccountId: "savings" });
});

test("a read cheque fills the gaps of the cheque that the form asks for", () => {
  // The account is an exact match, yet with a cheque on a receipt it is neither chosen nor put up
  // for review.
  const line = {
    method: "CHEQUE" as const,
    account: exact("box"),
    cheque: { number: "12", bankName: "ملت" },
  };
  // Gaps are filled field by field: the bank name that the user typed stays, and the missing
  // number is taken from the reply.
  const received = planVoucher({ cheque: { ...EMPTY_CHEQUE_FORM, bankName: "ملی" } }, { lines: [line] });
  expect(received.next).toMatchObject({ chosenAccountId: null, cheque: { number: "12", bankName: "ملی" } });
  expect(received.review).toEqual([]);
  // On a payment the same cheque goes to `issued`. Taking the number 12 clears `leafId`, so the
  // leaf picked earlier no longer stands beside a different number.
  const issued = planVoucher(
    { direction: "PAYMENT", issued: { ...EMPTY_ISSUED_CHEQUE_FORM, leafId: "l7" } },
    { lines: [line] },
  );
  expect(issued.next.issued).toMatchObject({ number: "12", leafId: null });
});

const expense: ExpenseMagicState = {
  amount: 0,
  description: "",
  expenseAccount: null,
  mode: "paid",
  chosenPaidFromId: null,
  party: null,
  daysAgo: 0,
};
const planExpense = (fields: ExpenseFields, currencyCode = "TMN") =>
  planExpenseMagic(expense, reply(fields), { currencyCode, paidFromIds: new Set(["box"]), today });

test("an expense with a person and no payment is owed", () => {
  // A party without `paidFrom` switches the mode to "credit". The date lies after today, so
  // `daysAgo` stays 0 instead of turning negative.
  const owed = planExpense({
    kind: "INCOME",
    amount: 100,
    party: exact(person("p1")),
    effectiveDate: "2026-04-01",
  });
  expect(owed.next).toEqual({
    ...expense,
    amount: 10,
    mode: "credit",
    party: { id: "p1", displayName: "رضایی" },
  });
  expect(owed.notes).toHaveLength(3);
  // The same party with a known paying account leaves the mode at "paid".
  const paid = planExpense({
    party: exact(person("p1")),
    paidFrom: exact("box"),
    account: exact("rent", "اجاره"),
  });
  expect(paid.next).toMatchObject({
    mode: "paid",
    chosenPaidFromId: "box",
    expenseAccount: { id: "rent", name: "اجاره" },
  });
  // IRR can't be converted to USD, and "bank" is not in `paidFromIds`, so both wait for review.
  // The person has no `partyId`, so the party stays empty and the mode doesn't change.
  const unsure = planExpense(
    { amount: 100, party: exact(person(null)), paidFrom: exact("bank", "بانک") },
    "USD",
  );
  expect(unsure.next).toEqual(expense);
  expect(unsure.review.map(({ key }) => key)).toEqual(["amount", "paidFrom"]);
});

const purchase: PurchaseMagicState = {
  supplierPartyId: null,
  items: [],
  discountTotal: 0,
  shippingTotal: 0,
  supplierInvoiceNo: "",
  description: "",
  daysAgo: 0,
};
/**
 * The quantity 0.1 is chosen for the sum below: 0.1 + 0.2 in floating point is
 * 0.30000000000000004, but the form must show 0.3.
 */
const bought = { name: "چای", quantity: 0.1, unitPrice: 50, discount: null, variantId: 7 };

test("a purchase gathers the same goods at the same price", () => {
  const fields: PurchaseFields = {
    supplier: exact(person("s1")),
    lines: [
      bought,
      { ...bought, quantity: 0.2 },
      { ...bought, unitPrice: null },
      { ...bought, kind: "SERVICE", name: "حمل", discount: 900 },
      { ...bought, variantId: null, discount: 100, candidates: [{ variantId: 8, name: "چای سبز" }] },
    ],
    discount: 50,
    shipping: 40,
  };
  const plan = planPurchaseMagic(purchase, reply(fields), { currencyCode: "TMN", today });
  // The first two lines share variant and price and become one item. The line without a price
  // stays apart, with an empty price for the user to fill in.
  expect(plan.next.items.map(({ value, unitPrice }) => [value, unitPrice])).toEqual([
    ["0.3", "5"],
    ["0.1", ""],
  ]);
  // The discount is 50 for the invoice plus 100 from the last line, 150 IRR or 15 TMN. The 900 on
  // the service line is left out, as that line doesn't become an item.
  expect(plan.next).toMatchObject({ supplierPartyId: "s1", discountTotal: 15, shippingTotal: 4 });
  // The label counts the lines that were read, 3, and not the 2 items they were gathered into.
  expect(plan.filled).toEqual(["تأمین‌کننده", "۳ کالا", "تخفیف (همراه تخفیف ردیف‌ها)", "هزینهٔ حمل"]);
  expect(plan.notes).toHaveLength(2);
  // The line without a variant becomes an item once its candidate is picked; it brings along the
  // quantity and the converted price that were read.
  const picked = applyPurchasePick(plan.next, plan.review[0].options[0].value);
  expect(picked.items[2]).toMatchObject({
    variantId: 8,
    productName: "چای سبز",
    value: "0.1",
    unitPrice: "5",
  });
  // Planning on top of the earlier result: variant 7 is already in the form and is named in the
  // note, while variant 9 is new and is not.
  const lines = [bought, { ...bought, name: "قند", variantId: 9 }];
  const again = planPurchaseMagic(plan.next, reply({ lines }), { currencyCode: "TMN", today });
  expect(again.notes).toEqual(["«چای» از پیش در فرم بود و دوباره اضافه شد؛ تعداد را ببینید."]);
});

test("an invoice takes lines that no product fits, and asks about them", () => {
  // The buyer's name is a single space, which counts as empty and may be replaced.
  const invoice: InvoiceMagicState = {
    buyer: { customerId: null, name: " ", mobile: "" },
    lines: [],
    chosenPaymentType: null,
    discount: { type: null, value: 0 },
  };
  const line = { kind: "GOODS", name: "عسل", quantity: 0.1, unitPrice: 100, variantId: 7, note: "" };
  const fields: SalesFields = {
    customer: { status: "NONE", raw: "خانم احمدی" },
    lines: [
      line,
      { ...line, quantity: 0.2 },
      { ...line, unitPrice: null },
      {
        ...line,
        variantId: null,
        unitPrice: null,
        candidates: [{ variantId: 9, name: "عسل کنار", price: 70 }],
      },
      { ...line, variantId: null, unitPrice: 0 },
    ],
    terms: "CREDIT",
  };
  // A counter gives each row a predictable key that no other row has.
  let key = 0;
  const options = {
    currencyCode: "TMN",
    defaultTaxRatePercent: 9,
    catalogPrice: () => 60,
    nextKey: () => `k${++key}`,
  };
  const plan = planInvoiceMagic(invoice, reply(fields), options);
  expect(plan.next.buyer.name).toBe("خانم احمدی");
  // Five lines give four rows: the first two merge into 0.3 at 10, and the third takes the catalog
  // price of 60. Lines without a variant become rows as well, at price 0.
  expect(plan.next.lines.map(({ quantity, unitPrice }) => [quantity, unitPrice])).toEqual([
    [0.3, 10],
    [0.1, 60],
    [0.1, 0],
    [0.1, 0],
  ]);
  expect(plan.filled).toEqual(["نام خریدار", "۵ ردیف", "نسیه"]);
  expect(plan.notes[1]).toBe("۱ ردیف قیمت ندارد؛ قیمت را وارد کنید.");
  // The pick changes the waiting row in place. Its price of 70 is taken as it is, because
  // candidate prices are already in the form's currency.
  const picked = applyInvoicePick(plan.next, plan.review[0].options[0].value);
  expect(picked.lines[2]).toMatchObject({ variantId: 9, name: "عسل کنار", unitPrice: 70 });
  // The second line has no variant, which shows that repeats are also noticed for rows without
  // one.
  const dictated = [line, { ...line, variantId: null, name: "نصب" }];
  const { next } = planInvoiceMagic(invoice, reply({ lines: dictated }), options);
  const longer = [...dictated, { ...line, variantId: 8, name: "چای" }];
  const again = planInvoiceMagic(next, reply({ lines: longer }), options);
  expect(again.notes).toEqual(["«عسل»، «نصب» از پیش در فرم بود و دوباره اضافه شد؛ تعداد را ببینید."]);
});
