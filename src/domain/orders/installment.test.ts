/*
 * Exercises the installment rules from guarantee entry to the final check before saving. The early
 * tests call the small helpers directly. The later ones go through `evaluate`, which runs
 * `evaluateInstallmentTerms` on a fixed cart and on the permissive `terms` below, so that a case
 * needs to state only what it changes.
 */
import {
  eligibilityLines,
  type InstallmentTerms,
  installmentCollectAmount,
  installmentOrderState,
  installmentSubmitProblem,
  isInstallmentCollectable,
  orderInstallmentStatus,
  resolveInstallmentCount,
  resolveInstallmentsAvailable,
} from "./installment";
import { GUARANTOR_IS_BUYER, guaranteeDraftProblem, guaranteeInputs } from "./installment-guarantees";
import { evaluateInstallmentTerms, installmentMinDownPayment } from "./installment-terms";

// The buyer is customer 5 in each row, which is why guarantor 5 is refused and 6 is accepted. The
// first id mixes Persian digits, spaces and a dash but still counts 16 digits.
test.each([
  ["CHEQUE", { sayadId: "۱۲۳۴ ۵۶۷۸-۹۰۱۲ ۳۴۵۶" }, null],
  ["CHEQUE", { sayadId: "123456789012345" }, "شناسهٔ صیاد ۱۶ رقم است."],
  ["CHEQUE", { sayadId: "abc" }, "شناسهٔ صیاد چک ضمانت را وارد کنید."],
  ["PROMISSORY_NOTE", undefined, "شمارهٔ سفته را وارد کنید."],
  ["GUARANTOR", {}, "ضامن را از میان مشتریان انتخاب کنید."],
  ["GUARANTOR", { guarantorCustomerId: 5 }, GUARANTOR_IS_BUYER],
  ["GUARANTOR", { guarantorCustomerId: 6 }, null],
  ["OTHER", { note: " " }, "توضیح ضمانت را بنویسید."],
] as const)("a guarantee %s of %j", (type, entry, problem) => {
  expect(guaranteeDraftProblem(type, entry, 5)).toBe(problem);
});

test("a request carries the complete guarantees alone", () => {
  // The cheque is complete, but its negative amount and blank note must disappear. The guarantor
  // loses the amount of 100, and the empty `OTHER` is dropped as a whole.
  const entries = {
    CHEQUE: { sayadId: "۱۲۳۴۵۶۷۸۹۰۱۲۳۴۵۶", amount: -5, note: " " },
    GUARANTOR: { guarantorCustomerId: 6, amount: 100 },
    OTHER: {},
  };
  expect(guaranteeInputs(["CHEQUE", "GUARANTOR", "OTHER"], entries, 5)).toEqual([
    { type: "CHEQUE", sayadId: "1234567890123456" },
    { type: "GUARANTOR", guarantorCustomerId: 6 },
  ]);
});

test("installments of an order", () => {
  // An order with both dates counts as approved, even though it was also rejected. It can be
  // handed over and is not owed, although 10 remains unpaid.
  const both = { installmentApprovedAt: "2024-01-02", installmentRejectedAt: "2024-01-01" };
  expect(installmentOrderState(both)).toBe("APPROVED");
  expect(orderInstallmentStatus(both, { isSettled: false, remaining: 10 })).toEqual({
    state: "APPROVED",
    settledForFulfilment: true,
    owed: false,
  });
  expect(orderInstallmentStatus(null, { isSettled: false, remaining: 10 })).toEqual({
    state: "NONE",
    settledForFulfilment: false,
    owed: true,
  });
});

test("a failed accounting check still offers installments, a refusal never", () => {
  const available = (accountingEnabled: boolean | null, accountingFailed: boolean) =>
    resolveInstallmentsAvailable({ accountingEnabled, accountingFailed });
  // The third case is a failed check with no answer, which still offers installments. In the last,
  // nothing has failed but no answer exists either, so they are not offered.
  expect([
    available(true, false),
    available(false, true),
    available(null, true),
    available(null, false),
  ]).toEqual([true, false, true, false]);
});

test("what is asked, offered and collected", () => {
  const items = [
    { variantId: 1, quantity: 1 },
    { variantId: 2, quantity: 0 },
    { variantId: 1, quantity: 2 },
  ];
  // Each line is rounded before the lines are added: 100.4 gives 100 and 200.8 gives 201, together
  // 301. Variant 2 is absent because its quantity is 0.
  expect(eligibilityLines(items, () => 100.4)).toEqual([{ variantId: 1, amount: 301 }]);
  // 12 is offered and stays; 9 is not, so the first count, 6, replaces it.
  expect([12, 9].map((count) => resolveInstallmentCount({ installmentCounts: [6, 12] }, count))).toEqual([
    12, 6,
  ]);
  // A remainder of exactly 0.5 is within the tolerance and counts as paid.
  expect(isInstallmentCollectable({ status: "DUE", remaining: 0.5 })).toBe(false);
  const fees = [
    { installmentId: 1, remaining: 50 },
    { installmentId: 1, remaining: -10 },
    { installmentId: 2, remaining: 30 },
  ];
  // 100.4 plus the fee of 50 is rounded to 150. The fee of -10 counts as 0, and the fee of
  // installment 2 is ignored.
  expect(installmentCollectAmount({ id: 1, remaining: 100.4 }, fees)).toBe(150);
});

/**
 * Sets no order limits, product lists or debt cap, so a sale through `MOBILE` passes. `rounding`
 * and `minDownPaymentAmount` are left out to cover their defaults.
 */
const terms: InstallmentTerms = {
  id: 1,
  name: "طلایی",
  active: true,
  archivedAt: null,
  channels: ["MOBILE"],
  eligibleCustomerGroupIds: [],
  minOrderAmount: null,
  maxOrderAmount: null,
  eligibleProductIds: [],
  eligibleCategoryIds: [],
  excludedProductIds: [],
  excludedCategoryIds: [],
  minDownPaymentPercent: 10,
  installmentCounts: [6, 12],
  maxOutstandingPerCustomer: null,
  profitType: "NONE",
  profitValue: null,
  intervalUnit: "MONTH",
  intervalValue: 1,
  firstDueAfterDays: 30,
  requiredGuarantees: ["CHEQUE"],
};
/**
 * The same product fills two lines, which lets a test check that it is counted once. `today` is
 * fixed so that due dates do not depend on the clock, and `input` is spread last so that it can
 * replace any default.
 */
const evaluate = (changes: Partial<InstallmentTerms>, input = {}) =>
  evaluateInstallmentTerms({
    terms: { ...terms, ...changes },
    cart: {
      total: 1_200_000,
      lines: [
        { productId: 1, categoryIds: [7] },
        { productId: 1, categoryIds: [7] },
      ],
    },
    customer: { id: 5, groupIds: [3] },
    channel: "MOBILE",
    today: "2024-01-01",
    outstanding: 0,
    ...input,
  });

test("terms that allow a sale", () => {
  // The schedule is taken out of the comparison and checked only for its number of installments.
  const { schedulePreview, ...verdict } = evaluate({});
  expect(verdict).toEqual({
    eligible: true,
    reasons: [],
    codes: [],
    minDownPayment: 120_000,
    downPayment: 120_000,
    count: 6,
    financedAmount: 1_080_000,
    firstDueDate: "2024-01-31T00:00:00.000Z",
    ineligibleProductIds: [],
    requiredGuarantees: ["CHEQUE"],
  });
  expect(schedulePreview?.installments).toHaveLength(6);
});

// The joined codes are compared as a whole, so an unexpected extra refusal fails a case too. "all
// paid" relies on the minimum of 5,000,000 being cut to the sale of 1,200,000, and "too little
// paid" on a null down payment meaning 0 against a minimum of 120,000.
test.each([
  [
    "every reason, in order",
    { active: false, channels: [] },
    { customer: { id: null, groupIds: [] } },
    "TERMS_INACTIVE CHANNEL CUSTOMER_REQUIRED",
  ],
  ["another group", { eligibleCustomerGroupIds: [9] }, {}, "CUSTOMER_GROUP"],
  ["too small", { minOrderAmount: 2_000_000 }, {}, "ORDER_BELOW_MIN"],
  ["excluded though listed", { eligibleProductIds: [1], excludedCategoryIds: [7] }, {}, "PRODUCTS"],
  ["too little paid", {}, { downPayment: null }, "DOWN_PAYMENT_LOW"],
  ["all paid", { minDownPaymentAmount: 5_000_000 }, {}, "DOWN_PAYMENT_FULL"],
  ["a count that is not offered", {}, { count: 5 }, "COUNT"],
  ["too much debt", { maxOutstandingPerCustomer: 1_500_000 }, { outstanding: 500_000 }, "OUTSTANDING_CAP"],
  ["no schedule", { rounding: 1_000_000 }, {}, "SCHEDULE"],
] as const)("terms refuse: %s", (_, changes, input, codes) => {
  expect(evaluate(changes, input).codes.join(" ")).toBe(codes);
});

test("reasons speak Persian, and a product counts once", () => {
  // Both changes refuse the sale, and the reasons must follow the order of the checks: the order
  // limit before the products.
  const { reasons, ineligibleProductIds } = evaluate({ excludedProductIds: [1], maxOrderAmount: 1_000_000 });
  expect(ineligibleProductIds).toEqual([1]);
  expect(reasons).toEqual([
    "مبلغ سفارش (۱٬۲۰۰٬۰۰۰) بیشتر از سقف این طرح (۱٬۰۰۰٬۰۰۰) است.",
    "۱ کالا از این سبد مشمول طرح «طلایی» نیست.",
  ]);
});

// The rows cover rounding up from 100.5, a fixed amount above the percentage, a fixed amount above
// the sale, and terms without a minimum.
test.each([
  [{ minDownPaymentPercent: 10 }, 1005, 101],
  [{ minDownPaymentPercent: 10, minDownPaymentAmount: 150 }, 1005, 150],
  [{ minDownPaymentAmount: 5000 }, 3000, 3000],
  [{}, 1000, 0],
])("the least down payment of %j on %i is %i", (asked, sale, least) => {
  expect(installmentMinDownPayment(asked, sale)).toBe(least);
});

test("what keeps a sale from being recorded in installments", () => {
  const row = { terms, evaluation: evaluate({}) };
  const refused = { terms, evaluation: evaluate({ active: false }) };
  const problem = (changes: object) =>
    installmentSubmitProblem({ customerId: 5, loading: false, row, guarantees: {}, ...changes });
  // Two obstacles apply at once here, and the missing customer must be named before the loading
  // state.
  expect(problem({ customerId: null, loading: true })).toBe("برای فروش اقساطی مشتری را انتخاب کنید");
  expect(problem({ row: null, loading: true })).toBe("در حال بررسی شرایط اقساط");
  expect(problem({ row: refused })).toBe("طرح اقساط «طلایی» فعال نیست.");
  expect(problem({})).toBe("شناسهٔ صیاد چک ضمانت را وارد کنید.");
  expect(problem({ guarantees: { CHEQUE: { sayadId: "1234567890123456" } } })).toBeNull();
});
