/*
 * Checks the request bodies for new orders and storefront checkouts, and the price summary shown
 * for a sale. Untidy input is cleaned and empty fields are left out, while an order with an
 * invalid branch or no usable item is refused. The summary is tested with the service's preview
 * and without it.
 */
import { buildStorefrontCheckoutPayload } from "../hosted-service/orders/storefront-checkout";
import { buildOrderCreatePayload, type OrderCreateInput } from "./create-payload";
import { buildOrderPricingSummary, calculateProductPriceDiscountTotals } from "./pricing-summary";

/**
 * The smallest order that is accepted. `body` changes single fields of it, so that a failing test
 * points at the changed field.
 */
const cart: OrderCreateInput = { branchId: 1, items: [{ variantId: 7, quantity: 1 }] };
const body = (changes: Partial<OrderCreateInput>) => buildOrderCreatePayload({ ...cart, ...changes });

// The line with quantity 0 and the one without any identifier are dropped. A unit price of 0
// stays, because it is a real price, but 0.7 is no valid id. The codes are split at several
// separators, put in upper case and freed of duplicates.
test("a whole order, with what is empty left out", () => {
  const payload = buildOrderCreatePayload({
    branchId: "3",
    items: [
      { quantity: "2.5", barcode: " 626 " },
      { variantId: 7, quantity: 1, unitPrice: 0, appliedPriceId: 0.7 },
      { variantId: 7, quantity: 0 },
      { quantity: 4 },
    ],
    sourceChannel: "MOBILE",
    userId: 0,
    description: "  ",
    discountCodes: " sale10, SALE10|vip،new ",
    disabledDiscountApplicationKeys: ["a", " a ", ""],
    manualDiscountType: "percent",
    manualDiscountValue: 150,
    autoCreateInventory: false,
    shipping: { shippingCost: 0, shippingCity: " شیراز ", shippingLatitude: -35.7 },
    adjustments: [{ typeId: "t1", value: 0 }, { typeId: "t2", value: "5" }, { value: 5 }],
    payments: [
      { paymentMethodId: 1, amount: 100, details: "  " },
      { paymentMethodId: 2, amount: 5, details: { ref: 9 } },
      { paymentMethodId: 1, amount: 0 },
      { amount: 100 },
      null,
    ],
    // The factor of 10 shows which fields are converted: the payment of 100 is sent as 1000, while
    // the percentage of 150 stays as it is.
    convertAmount: (amount) => amount * 10,
  });
  // Comparing the JSON text also checks the order of the keys, which `toEqual` would ignore.
  expect(JSON.stringify(payload)).toBe(
    JSON.stringify({
      sourceChannel: "MOBILE",
      branchId: 3,
      items: [
        { quantity: 2.5, barcode: "626" },
        { quantity: 1, variantId: 7, unitPrice: 0 },
      ],
      discountCodes: ["SALE10", "VIP", "NEW"],
      discountCode: "SALE10",
      disabledDiscountApplicationKeys: ["a"],
      manualDiscountType: "POS_CUSTOM_PERCENTAGE",
      manualDiscountValue: 150,
      shipments: [{ shippingCity: "شیراز" }],
      adjustments: [{ typeId: "t1", value: 0 }, { typeId: "t2" }],
      payments: [
        { paymentMethodId: 1, amount: 1000 },
        { paymentMethodId: 2, amount: 50, details: { ref: 9 } },
      ],
    }),
  );
  // JSON leaves out undefined values by itself, so this checks separately that the key is absent
  // from the object.
  expect("userId" in payload).toBe(false);
});

test("orders that cannot be sent", () => {
  // The empty item list would be an error too, so this also shows that the branch is checked
  // first.
  for (const branchId of [0, -1, 0.5, "x", null])
    expect(() => body({ branchId, items: [] })).toThrow("شناسه شعبه نامعتبر است");
  expect(() => body({ items: [{ variantId: 7, quantity: 0 }] })).toThrow(
    "حداقل یک قلم معتبر برای ثبت سفارش لازم است",
  );
});

test("an empty list of codes, a free shipment and a discount of nothing send no fields", () => {
  // An empty `discountCodes` is still a given list, so the single `discountCode` beside it is not
  // used in its place.
  const changes = {
    discountCodes: [],
    discountCode: "VIP",
    shipments: [{ shippingCost: 0 }],
    manualDiscount: { type: "fixed", value: 0 },
  };
  expect(body(changes)).toEqual({ branchId: 1, items: [{ variantId: 7, quantity: 1 }] });
});

test("the summary takes the service's totals, else the phone's own", () => {
  // Without a preview the summary reckons 2 × 500 = 1000 and caps the discount of 150% at 100%, so
  // the total is 0 and not negative.
  const sale = {
    items: [{ quantity: 2, unitPrice: 500, currencyCode: "TMN" }],
    businessCurrencyCode: "TMN",
    manualDiscount: { type: "POS_CUSTOM_PERCENTAGE", value: 150 },
  };
  expect(buildOrderPricingSummary(sale)).toMatchObject({
    previewTotals: null,
    effectiveTotals: { subtotal: 1000, discountTotal: 1000, total: 0 },
    manualDiscountAmount: 1000,
    codeDiscountAmount: 0,
  });
  // The order discount of 120 covers manual and code discounts together. With 100 given by hand,
  // 20 is left for the codes.
  const preview = (manualAmount: number) => ({
    subtotal: 1000,
    orderDiscountTotal: 120,
    discountTotal: 120,
    grandTotal: 880,
    discounts: [
      { type: "POS_CUSTOM_FIXED", amount: manualAmount },
      { type: "CODE", amount: 20 },
    ],
  });
  expect(buildOrderPricingSummary({ ...sale, preview: preview(100) })).toMatchObject({
    effectiveTotals: { total: 880 },
    manualDiscountAmount: 100,
    codeDiscountAmount: 20,
  });
  // A manual amount of 130 exceeds the whole discount of 120, so the codes get 0 and not -10,
  // although their own entry still says 20.
  expect(buildOrderPricingSummary({ ...sale, preview: preview(130) }).codeDiscountAmount).toBe(0);
});

// The first line gives 10% of 200 = 20. The second is capped at 100% and gives its full 50, which
// makes 70 of 250. The negative quantity adds nothing to either sum.
test("discounts of the products themselves", () => {
  const lines = [
    { quantity: 2, unitPrice: 100, discountPercent: 10 },
    { quantity: 1, unitPrice: 50, discountPercent: 400 },
    { quantity: -1, unitPrice: 50 },
  ];
  expect(calculateProductPriceDiscountTotals(lines)).toEqual({
    subtotal: 250,
    discountTotal: 70,
    total: 180,
  });
});

test("a storefront checkout", () => {
  const checkout = {
    paymentMethodId: 2,
    items: [{ variantId: 7, quantity: -2 }, { quantity: 3 }],
    priceQuoteRevision: "r1",
    customerNote: "ن".repeat(600),
    shippingMethodId: 4,
    shippingState: "فارس",
    shippingCity: "شیراز",
    shippingAddress: "خیابان زند",
    shippingLatitude: -1,
  };
  // The checkout repairs values that the other builder leaves out: a quantity of -2 becomes 1 and
  // a negative latitude becomes 0. An item without an id is still dropped.
  const payload = buildStorefrontCheckoutPayload(checkout);
  expect(payload).toMatchObject({
    items: [{ variantId: 7, quantity: 1 }],
    shipments: [{ shippingZoneMethodId: 4, shippingLatitude: 0 }],
  });
  expect(payload.customerNote).toHaveLength(500);
  // The blank city is reported although the item list is empty as well, so the address is checked
  // before the items.
  expect(() => buildStorefrontCheckoutPayload({ ...checkout, shippingCity: " ", items: [] })).toThrow(
    "اطلاعات آدرس ارسال کامل نیست",
  );
});
