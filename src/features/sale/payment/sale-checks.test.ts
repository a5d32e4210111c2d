/*
 * Tests `saleProblem` and `debtOf` with tables of small changes to a valid input. In the first
 * table each row is merged over `good`, and the title of the reported problem is compared, or null
 * if the sale may be sent. The second starts from a fully paid sale with a due date and takes away
 * one condition per row.
 */
import type { CartLine, SaleExchange, SalePayment } from "../sale";
import { type CheckedSale, saleProblem } from "./sale-checks";
import { debtOf } from "./sale-debt";

const line = { variantId: 1, name: "چای", quantity: 1, unitPrice: 5, priceEdited: false } as CartLine;
const payment = { paymentMethodId: 1, amount: 5 } as SalePayment;
/**
 * Final prices by variant id, with the one product of `line`. An empty map therefore means that
 * this product has no final price.
 */
const priced = (unitPrice: number) =>
  new Map([[1, { unitPrice }]]) as CheckedSale["pricing"]["resolvedLines"];
const pricing: CheckedSale["pricing"] = {
  pricingState: { status: "ready" } as CheckedSale["pricing"]["pricingState"],
  resolvedLines: priced(5),
  adjustments: [],
  total: 5,
};
/**
 * The total stays 5 whatever the adjustment is, so the row with a deduction of 6 has to set its
 * total of -1 itself.
 */
const adjusted = (mode: "FIXED" | "PERCENT", value: number) => ({
  ...pricing,
  adjustments: [{ name: "پیک", mode, value } as CheckedSale["pricing"]["adjustments"][number]],
});
/**
 * The merge is shallow: a row that changes something nested must supply the whole object, hence
 * the spreads.
 */
const good: CheckedSale = {
  branchState: "ready",
  hasActiveBranch: true,
  items: [line],
  payments: [payment],
  exchange: null,
  depositDueDate: null,
  pricing,
  isWalkInCredit: false,
  deposit: null,
  installment: { active: false, problem: null, request: null },
};
const waiting = { ...pricing, pricingState: { status: "pending", fingerprint: "" } as const };
const installments = {
  active: true,
  problem: null,
  request: { termsId: 1, installmentCount: 3, guarantees: [] },
};

// Some rows break two rules to pin down the order: failed branches win over an empty cart, and a
// missing typed price wins over pending prices.
test.each<[Partial<CheckedSale>, string | null]>([
  [{}, null],
  [{ branchState: "error", items: [] }, "دریافت شعبه‌ها ناموفق بود"],
  [{ hasActiveBranch: false }, "شعبه آماده نیست"],
  [{ items: [{ ...line, quantity: 0 }] }, "سفارش خالی است"],
  [{ items: [{ ...line, priceEdited: true, unitPrice: 0 }], pricing: waiting }, "قیمت وارد نشده"],
  [{ pricing: waiting }, "در حال محاسبه قیمت نهایی"],
  [{ pricing: { ...pricing, resolvedLines: new Map() } }, "قیمت نهایی نامعتبر است"],
  [{ payments: [{ ...payment, amount: Number.NaN }] }, "پرداخت نامعتبر"],
  [{ pricing: adjusted("PERCENT", 100) }, null],
  [{ pricing: adjusted("PERCENT", 100.5) }, "درصد «پیک» درست نیست"],
  [{ pricing: adjusted("FIXED", 0) }, "مبلغ «پیک» درست نیست"],
  [{ pricing: { ...adjusted("FIXED", 6), total: -1 } }, "جمع کسورات از مبلغ فروش بیشتر است"],
  [
    { payments: [{ ...payment, fromCredit: true }], installment: installments },
    "اعتبار مشتری در فروش اقساطی خرج نمی‌شود",
  ],
  [{ isWalkInCredit: true }, "فروش نسیه بدون مشتری ثبت نمی‌شود"],
  [{ deposit: { problem: null } }, "فروش بیعانه‌ای آماده نیست"],
  [{ deposit: { problem: null }, depositDueDate: "2030-01-01" }, null],
  [{ installment: { ...installments, request: null } }, "فروش اقساطی آماده نیست"],
  [{ installment: installments }, null],
])("%#: %j", (changes, title) => {
  expect(saleProblem({ ...good, ...changes })?.text1 ?? null).toBe(title);
});

test.each<[string, Partial<Parameters<typeof debtOf>[0]>, boolean]>([
  ["on their day", {}, true],
  ["at once", { depositDueDate: null }, false],
  ["to a guest", { customerId: null }, false],
  ["by post", { orderChannel: "online" }, false],
  ["in installments", { isInstallment: true }, false],
  ["in an exchange", { exchange: {} as SaleExchange }, false],
])("goods that are paid in full and handed over %s", (_, changes, isHeld) => {
  // With 5 paid and 0 remaining nothing is open, so both flags can only come from the paid-ahead
  // case and must be equal.
  const { hasOpenTerms, canBeDeposit } = debtOf({
    customerId: 1,
    exchange: null,
    orderChannel: "in_person",
    depositDueDate: "2030-01-01",
    settlement: { paidAmount: 5, remainingAmount: 0 },
    isInstallment: false,
    ...changes,
  });
  expect([hasOpenTerms, canBeDeposit]).toEqual([isHeld, isHeld]);
});
