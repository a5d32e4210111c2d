/*
 * Checks what a user sees: formatted amounts, the currency chosen for a label, prices in the
 * business currency and the estimated totals of an order. The same toman and dollar records serve
 * as the business currency and as a listed foreign one. Several cases pin down the behaviour when
 * a rate, a code or a price is missing.
 */
import {
  calculateOrderTotals,
  convertCurrencyAmount,
  getEffectiveUnitPrice,
  resolveBaseDiscountPercent,
  showPrice,
} from "./business-currency";
import {
  type CurrencyFormatOptions,
  convertAmountWithoutRate,
  type DisplayCurrency,
  formatCurrencyAmount,
  hasSellablePrice,
  type MajorAmount,
  resolveDisplayCurrency,
} from "./format";

const toman = { code: "TMN", symbol: "تومان", precision: null };
const dollar = { code: "USD", symbol: "$", precision: 2 };

// With no decimals 2.5 rounds up to 3, and a minimum of 2 decimals wins over a smaller maximum. A
// blank symbol gives way to the code. Blank, null and unreadable values show the fallback, but 0
// is a price.
test.each<[MajorAmount, Partial<DisplayCurrency>, CurrencyFormatOptions, string]>([
  [1234567, toman, {}, "۱٬۲۳۴٬۵۶۷\u00A0تومان"],
  [2.5, toman, { withLabel: false }, "۳"],
  ["12.5", dollar, {}, "۱۲٫۵۰\u00A0$"],
  [12.3456, { code: "eur", symbol: " " }, {}, "۱۲٫۳۵\u00A0EUR"],
  [1, toman, { minimumFractionDigits: 2, maximumFractionDigits: 0, withLabel: false }, "۱٫۰۰"],
  ["", toman, {}, "—"],
  ["abc", toman, { fallback: "بدون قیمت" }, "بدون قیمت"],
  [null, toman, {}, "—"],
  [0, toman, {}, "۰\u00A0تومان"],
])("shows %p of %p with %p", (value, currency, options, expected) => {
  expect(formatCurrencyAmount(value, currency, options)).toBe(expected);
});

// The id wins over a conflicting code; an unknown id falls back to the code. With neither, the
// business currency is used, and an unlisted code is kept without symbol or precision.
test.each([
  [{ currencyId: 5, currencyCode: "EUR" }, dollar],
  [{ currencyId: 9, currencyCode: " usd " }, dollar],
  [{ currencyId: 0 }, toman],
  [{ currencyCode: "tmn" }, toman],
  [{ currencyCode: "eur" }, { code: "EUR", symbol: null, precision: null }],
])("%p means %p", (reference, expected) => {
  // The listed record has an id that the expected value lacks, so the resolver must not hand back
  // the record itself.
  const currencies = [{ id: 5, ...dollar }];
  expect(resolveDisplayCurrency({ ...reference, currencies, business: toman })).toEqual(expected);
});

test("only toman and rial change into each other without a rate", () => {
  expect(convertAmountWithoutRate(1234, " tmn ", "IRR")).toBe(12340);
  // -15 rials are -1.5 tomans; the half is rounded away from zero.
  expect(convertAmountWithoutRate(-15, "IRR", "TMN")).toBe(-2);
  expect(convertAmountWithoutRate(15, "IRR", "TMN", { rounding: "exact" })).toBe(1.5);
  expect(convertAmountWithoutRate(1, "USD", "TMN")).toBeNull();
  expect(hasSellablePrice(["USD", "EUR"], "TMN")).toBe(false);
  expect(hasSellablePrice(["USD", "IRR"], "TMN")).toBe(true);
});

test("a price that needs a rate is shown in its own currency", () => {
  // No rates are passed in this test, so tomans can be converted to rials but dollars cannot.
  const business = { businessCurrencyCode: "IRR", businessCurrencySymbol: "ریال", currencies: [dollar] };
  expect(showPrice({ ...business, amount: 1500, fromCurrencyCode: "TMN" })).toBe("۱۵٬۰۰۰\u00A0ریال");
  expect(showPrice({ ...business, amount: 20, fromCurrencyCode: "USD" })).toBe("۲۰\u00A0$");
  expect(showPrice({ ...business, amount: "abc" })).toBe("—");
});

test("a conversion needs an entry for both currencies", () => {
  const amount = { amount: 2, fromCurrencyCode: "USD", toCurrencyCode: "IRR" };
  expect(convertCurrencyAmount({ ...amount, rates: { base: "USD", rates: { USD: 1, IRR: 600_000 } } })).toBe(
    1_200_000,
  );
  // USD is the base but has no entry of its own, so the 2 comes back unconverted.
  expect(convertCurrencyAmount({ ...amount, rates: { base: "USD", rates: { IRR: 600_000 } } })).toBe(2);
});

test("a discount is never more than the price", () => {
  expect([getEffectiveUnitPrice(1000, 12.5), getEffectiveUnitPrice(1000, 150)]).toEqual([875, 0]);
  expect(resolveBaseDiscountPercent({ value: 300, unit: "amount", basePrice: 200 })).toEqual({
    percent: 100,
    capped: true,
  });
});

// Each case starts from a subtotal of 1000. Tax of 9 percent on top with 50 shipping gives 1140;
// 25 percent included leaves the total at 1000, of which 200 is tax. A discount of 150 percent
// stops at the whole subtotal.
test.each([
  [
    { taxRate: 9, shippingCost: 50 },
    { taxAmount: 90, total: 1140 },
  ],
  [
    { taxRate: 25, taxInclusive: true },
    { taxAmount: 200, total: 1000 },
  ],
  [{ orderDiscount: { type: "percent", value: 150 } }, { discountTotal: 1000, total: 0 }],
  [{ orderDiscount: { type: "fixed", value: 300 } }, { discountTotal: 300, total: 700 }],
])("estimates an order of 1000 with %p", (options, expected) => {
  // Two items at 50 tomans are 100 tomans, or 1000 rials. The dollar line has no rate, so it adds
  // to neither the subtotal nor the item count.
  const items = [
    { quantity: 2, unitPrice: 50, currencyCode: "TMN" },
    { quantity: 1, unitPrice: 20, currencyCode: "USD" },
  ];
  expect(calculateOrderTotals({ items, businessCurrencyCode: "IRR", ...options })).toMatchObject({
    itemCount: 2,
    subtotal: 1000,
    unconvertibleLines: 1,
    ...expected,
  });
});
