/*
 * Checks the path of a price as pure data: a cart becomes a snapshot, the snapshot a request and a
 * fingerprint, and the service's preview a quote that supplies the items of the order. One shared
 * cart and a matching preview serve as the valid case, and the tests change a detail at a time to
 * see what is ignored, what counts and what is refused. The last tests cover late replies and
 * telling a price change from other refusals.
 */
import { ApiError } from "@/core/http/reply";
import type { DiscountPreview, PreviewLine } from "@/domain/orders/discount-preview";
import { isSalePriceChangedFailure } from "@/features/orders/price-changed";
import {
  buildSaleDiscountRequest,
  buildSalePricingFingerprint,
  buildSalePricingSnapshot,
  type SalePricingInput,
} from "./pricing";
import { buildSaleSubmissionItems, validateSalePricingQuote } from "./pricing-quote";
import {
  applySalePricingError,
  applySalePricingSuccess,
  effectiveSalePricingState,
  startSalePricing,
} from "./pricing-state";

/**
 * An in-person cart with values that must not reach the service: the untyped price 999, a discount
 * value without a type, and shipping details. The codes mix case, separators and duplicates, and
 * come down to ABC and DEF.
 */
const cart: SalePricingInput = {
  orderChannel: "in_person",
  customerId: 5,
  items: [
    { productId: 1, variantId: 11, quantity: 3, unitPrice: 999 },
    { productId: 2, variantId: 22, quantity: 1, unitPrice: 400, priceEdited: true },
  ],
  discountCodes: ["def", "abc, ABC|def"],
  manualDiscountType: "",
  manualDiscountValue: 10,
  shippingCost: 50,
  shippingState: " فارس ",
  shippingPostalCode: "",
};
const fingerprintOf = (changes: Partial<SalePricingInput>) =>
  buildSalePricingFingerprint(buildSalePricingSnapshot({ ...cart, ...changes }));

test("the service is told the typed prices alone, and only what applies to the sale", () => {
  const items = [
    { variantId: 11, quantity: 3 },
    { variantId: 22, quantity: 1, unitPrice: 400 },
  ];
  expect(buildSaleDiscountRequest(buildSalePricingSnapshot(cart))).toEqual({
    channel: "MOBILE",
    customerId: 5,
    discountCodes: ["ABC", "DEF"],
    items,
  });
  // Online, the shipping cost and the trimmed state are sent, while the empty postal code is left
  // out. The customer id 2.5 is not a whole number, so it is dropped, and the discount value now
  // counts because its type is known.
  const online = {
    ...cart,
    orderChannel: "online",
    customerId: 2.5,
    discountCodes: [],
    manualDiscountType: "POS_CUSTOM_FIXED",
  };
  expect(buildSaleDiscountRequest(buildSalePricingSnapshot(online))).toEqual({
    channel: "MOBILE",
    manualDiscountType: "POS_CUSTOM_FIXED",
    manualDiscountValue: 10,
    shippingCost: 50,
    shippingState: "فارس",
    items,
  });
});

test("only what changes the price changes the fingerprint", () => {
  const fingerprint = fingerprintOf({});
  // The same codes in another order and case normalize to the same list, and an in-person sale has
  // its shipping blanked, so 50 and 0 are equal here.
  expect(fingerprintOf({ discountCodes: ["DEF", "abc"], shippingCost: 0, shippingState: "" })).toBe(
    fingerprint,
  );
  expect(fingerprintOf({ orderChannel: "online" })).not.toBe(fingerprint);
  // The customer can decide the price through a customer group, so removing the customer must
  // outdate the price.
  expect(fingerprintOf({ customerId: null })).not.toBe(fingerprint);
});

/**
 * The subtotal differs from 3 × 250 = 750 by a tiny fraction, as floating-point sums may, and must
 * still pass. The 750.01 used further down must not.
 */
const auto: PreviewLine = {
  index: 0,
  variantId: 11,
  quantity: 3,
  unitPrice: 250,
  subtotal: 750.0000004,
  appliedPriceId: 91,
  customerGroupId: 3,
};
/**
 * A typed price comes back unchanged and without a price row, since no stored price was applied.
 */
const manual: PreviewLine = {
  index: 1,
  variantId: 22,
  quantity: 1,
  unitPrice: 400,
  subtotal: 400,
  appliedPriceId: null,
  customerGroupId: null,
};
/**
 * The lines are in reverse order on purpose: they are matched to the cart by index, not by
 * position. Their sum, 750 + 400, gives the subtotal of 1150.
 */
const preview: DiscountPreview = {
  subtotal: 1150,
  itemDiscountTotal: 0,
  orderDiscountTotal: 0,
  shippingDiscountTotal: 0,
  discountTotal: 0,
  taxAmount: 0,
  total: 1150,
  grandTotal: null,
  lines: [manual, auto],
};
const snapshot = buildSalePricingSnapshot(cart);
const fingerprint = buildSalePricingFingerprint(snapshot);
const check = (changes: Partial<DiscountPreview>) =>
  validateSalePricingQuote({ snapshot, fingerprint, preview: { ...preview, ...changes } });

test("an answer to this cart becomes the items of the order", () => {
  const answer = check({});
  if (!answer.ok) throw new Error(answer.message);
  // The items follow the order of the cart, not of the reply. A line priced by the service names
  // the price row that was applied, and a typed line gives its amount instead.
  expect(buildSaleSubmissionItems(answer.quote)).toEqual([
    { productId: 1, variantId: 11, quantity: 3, appliedPriceId: 91 },
    { productId: 2, variantId: 22, quantity: 1, unitPrice: 400 },
  ]);
});

// Each case spoils the valid preview in one place, and the exact message shows which check caught
// it. Some cases break a later rule as well: with quantity 2 the subtotal of 750 is also wrong,
// but the mismatch with the cart must be reported first.
test.each<[string, Partial<DiscountPreview>, string]>([
  ["a total that is no number", { total: Number.NaN }, "مبلغ پیش‌نمایش قیمت‌گذاری نامعتبر است"],
  ["a missing line", { lines: [auto] }, "پاسخ قیمت‌گذاری برای همه اقلام کامل نیست"],
  [
    "a line told twice",
    { lines: [auto, { ...manual, index: 0 }] },
    "ردیف‌های پاسخ قیمت‌گذاری تکراری یا نامعتبر است",
  ],
  [
    "another quantity",
    { lines: [{ ...auto, quantity: 2 }, manual] },
    "پاسخ قیمت‌گذاری با اقلام فعلی سفارش یکسان نیست",
  ],
  [
    "a free line",
    { lines: [{ ...auto, unitPrice: 0 }, manual] },
    "قیمت یکی از کالاها ۰ است؛ «سبد» را ببینید",
  ],
  [
    "a wrong sum",
    { lines: [{ ...auto, subtotal: 750.01 }, manual] },
    "جمع یکی از اقلام قیمت‌گذاری با قیمت واحد یکسان نیست",
  ],
  [
    "no price row",
    { lines: [{ ...auto, appliedPriceId: null }, manual] },
    "مرجع قیمت یکی از اقلام دریافت نشد",
  ],
  [
    "a price row for a typed price",
    { lines: [auto, { ...manual, appliedPriceId: 7 }] },
    "قیمت دستی تاییدشده با مبلغ واردشده یکسان نیست",
  ],
  ["a subtotal of other lines", { subtotal: 1100 }, "جمع اقلام پیش‌نمایش قیمت‌گذاری با ردیف‌ها یکسان نیست"],
])("an answer is refused for %s", (_, changes, message) => {
  expect(check(changes)).toEqual({ ok: false, message });
});

test("a late answer changes nothing, and an older price never shows", () => {
  const answer = check({});
  if (!answer.ok) throw new Error(answer.message);
  const { quote } = answer;
  const state = startSalePricing(fingerprint);
  const response = { state, responseFingerprint: fingerprint, currentFingerprint: fingerprint };
  const ready = applySalePricingSuccess({ ...response, quote });
  expect(ready.status).toBe("ready");
  // toBe demands the same object, so a reply for an outdated cart leaves the state untouched, not
  // merely equal.
  expect(applySalePricingSuccess({ ...response, currentFingerprint: "other", quote })).toBe(state);
  // The price is already "ready", so an error that arrives afterwards must not replace it.
  expect(applySalePricingError({ ...response, state: ready, message: "نشد" })).toBe(ready);
  // Another fingerprint means the cart has changed, so the old quote gives way to "pending" for
  // the new cart.
  expect(effectiveSalePricingState(ready, "other", true)).toEqual({
    status: "pending",
    fingerprint: "other",
  });
  expect(effectiveSalePricingState(ready, fingerprint, false)).toEqual({ status: "not_required" });
});

const refusal = (message: string, code: string | null = null) => new ApiError(message, "refused", 409, code);

test.each([
  [refusal("نشد", "PRICE_PIN_INACTIVE"), true],
  [refusal("قیمت انتخاب\u200cشده برای این کالا یافت نشد"), true],
  [refusal("قیمت انتخابشده دیگر فعال نیست"), true],
  [refusal("موجودی کافی نیست", "NO_STOCK"), false],
])("a price change is told from other failures: %s", (failure, isPriceChange) => {
  expect(isSalePriceChangedFailure(failure)).toBe(isPriceChange);
});
