/*
 * Tests how typed purchase values become a request, which errors block it, and how freight is
 * treated when the goods cost nothing. `written` supplies a valid purchase, and each test
 * overrides only what it is about. Branch and time are passed in, so the results do not depend on
 * the clock.
 */
import { buildPurchaseInput, calculatePurchase, EMPTY_PURCHASE, type PurchaseValues } from "./purchase-form";

const item = (variantId: number, value: string, unitPrice: string) => ({
  variantId,
  value,
  unitPrice,
  productName: "",
  variantTitle: "",
});
/**
 * The default lines mix Persian and Latin digits and repeat one variant. They must stay two lines,
 * and 12.5 must be rounded to 13, which makes the goods worth 1200 × 13 = 15,600.
 */
const written = (values: Partial<PurchaseValues> = {}): PurchaseValues => ({
  ...EMPTY_PURCHASE,
  supplierPartyId: "caspian",
  items: [item(10, "۱٬۲۰۰", "12.5"), item(10, "0.5", "0")],
  ...values,
});
const HERE = { branchId: 1, asksForBranch: true, receivesNow: true };
/**
 * This is 00:30 on the next day in Tehran, so a date taken from UTC would be one day off.
 */
const NOW = new Date("2026-03-10T21:00:00Z");

test("a purchase carries only what has a meaning on it", () => {
  // Each of these settings has no effect without tax, shipping or real text, so none may appear in
  // the request.
  const plain = written({ vatRecoverable: false, landedCostPolicy: "EXPENSE", description: "  " });
  const lines = [
    { variantId: 10, quantity: 1200, unitCost: 13 },
    { variantId: 10, quantity: 0.5, unitCost: 0 },
  ];
  expect(buildPurchaseInput(plain, HERE, NOW)).toEqual({
    ok: true,
    input: { supplierPartyId: "caspian", branchId: 1, receiveNow: true, lines },
  });
  const full = {
    ...plain,
    taxRate: 10,
    discountTotal: 600,
    shippingTotal: 50,
    supplierInvoiceNo: " A-7 ",
    daysAgo: 1,
  };
  expect(buildPurchaseInput(full, { ...HERE, receivesNow: false }, NOW)).toMatchObject({
    input: {
      receiveNow: false,
      lines: lines.map((line) => ({ ...line, taxRate: 10 })),
      discountTotal: 600,
      shippingTotal: 50,
      landedCostPolicy: "EXPENSE",
      vatRecoverable: false,
      supplierInvoiceNo: "A-7",
      // In Tehran, `NOW` is already 11 March.
      effectiveDate: "2026-03-10",
    },
  });
});

const UNREADABLE = "تعداد و قیمت خرید هر کالا را وارد کنید.";

// Each row gives a name, changed values, changed circumstances and the expected errors. The
// discount of 20,000 is too large because the goods come to only 15,600.
test.each<[string, Partial<PurchaseValues>, Partial<typeof HERE>, object]>([
  ["nothing written", EMPTY_PURCHASE, {}, { supplier: /انتخاب/, lines: /دست‌کم یک کالا/ }],
  ["several branches", {}, { branchId: null as never }, { branch: /شعبه/ }],
  ["no price", { items: [item(1, "2", "")] }, {}, { lines: UNREADABLE }],
  ["no number", { items: [item(1, "دو", "5")] }, {}, { lines: UNREADABLE }],
  ["too fine a quantity", { items: [item(1, "0.0005", "5")] }, {}, { lines: /^ردیف ۱/ }],
  ["too large a discount", { discountTotal: 20_000 }, {}, { lines: /بیشتر است/ }],
])("is not sent with %s", (_, values, circumstances, expected) => {
  const matching = Object.fromEntries(
    Object.entries(expected).map(([field, text]) => [field, expect.stringMatching(text)]),
  );
  // `toEqual` ignores undefined properties, so fields without an error may be present as
  // undefined, but an unexpected error text fails the test.
  const built = buildPurchaseInput(written(values), { ...HERE, ...circumstances }, NOW);
  expect(built).toEqual({ ok: false, errors: matching });
});

test("freight that no goods can carry may be a cost of the period", () => {
  // Three items at price 0 give no amounts over which to spread the 90, and `CAPITALIZE` is the
  // default policy. As an expense, the 90 alone makes up the total.
  const free = written({ items: [item(1, "3", "0")], shippingTotal: 90 });
  expect(calculatePurchase(free).error).toMatch(/حمل/);
  expect(calculatePurchase({ ...free, landedCostPolicy: "EXPENSE" }).totals?.grandTotal).toBe(90n);
});
