/*
 * Checks how a price is picked from several currencies, how raw figures are parsed, and what the
 * two planning functions decide to send. Most tests are tables in which each row gives the inputs
 * and the expected plan.
 */
import { pickPriceRow, planPriceSave, planPriceWrite, priceFigures } from "./price-plan";

/**
 * The currency id is the length of the code, so "TMN" and "USD" share id 3. The cast allows a null
 * price, which the parsing test needs.
 */
const row = (code: string, active: boolean | null, price: number | null = 1) => ({
  price: price as number,
  discountPercent: null,
  active,
  currency: { id: code.length, code, symbol: code },
});

// The last case shows that codes are compared without spaces or case: "TMN " finds " tmn", and the
// row is returned with its code unchanged.
test.each([
  ["an inactive price in the wanted currency", [row("TMN", false), row("USD", true)], "USD"],
  ["no active price", [row("USD", null), row("TMN", false)], "USD"],
  ["the wanted currency", [row("USD", true), row(" tmn", true)], " tmn"],
])("of a product with %s", (_, rows, shown) => {
  expect(pickPriceRow(rows, "TMN ")?.currency.code).toBe(shown);
});

// `Number("abc")` is NaN and becomes undefined, but `Number(null)` is 0, so a null price counts as
// a price of 0.
test("a price that is no number is none", () => {
  expect(priceFigures({ ...row("TMN", true), price: "abc" })).toMatchObject({ price: undefined });
  expect(priceFigures(row("TMN", true, null))).toMatchObject({ price: 0, discountPercent: 0 });
});

/**
 * The first two cases lie on either side of the tolerance of 0.000001: a difference of 0.0000005
 * is no change, while 0.00001 is.
 */
const held = { price: 100, discountPercent: 0, currencyId: 1 };
test.each([
  [{ ...held, price: 100.0000005 }, held, false, false],
  [{ ...held, price: 100.00001 }, held, true, false],
  [{ ...held, currencyId: 2 }, held, true, true],
  [{ ...held, price: undefined }, held, true, false],
  [{ discountPercent: 0, currencyId: 1 }, undefined, false, false],
  [{ discountPercent: 5, currencyId: 1 }, undefined, true, false],
])("saving %j over %j", (wanted, saved, send, replaceCurrency) => {
  expect(planPriceSave(wanted, saved)).toEqual({ send, replaceCurrency });
});

/**
 * With `discounts`, the typed price of 5 is ignored although 100 is saved, because only the
 * discount may be written.
 */
const discounts = { price: false, discount: true };
const all = { price: true, discount: true };
test.each([
  ["an emptied price", { discountPercent: 0 }, held, all, { error: "قیمت فروش را وارد کنید" }],
  [
    "a discount alone",
    { price: 5, discountPercent: 10 },
    held,
    discounts,
    { write: { discountPercent: 10 } },
  ],
  ["a discount on nothing", { discountPercent: 10 }, undefined, discounts, { error: expect.any(String) }],
  ["a first price", { price: 0 }, undefined, all, { write: { price: 0 } }],
  ["nothing new", held, held, all, {}],
])("writing %s", (_, wanted, saved, access, plan) => {
  expect(planPriceWrite(wanted, saved, access)).toEqual(plan);
});
