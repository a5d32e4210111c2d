/*
 * Tests how the sale's price follows the cart, from store edits to the state that the screen
 * reads. Three tests drive createSalePricing under fake timers with a service that replies on
 * command, so each can fix the order of edits, pauses and replies. Another mounts useSalePricing
 * against the sample service and checks the sums it derives, and the last checks tax labels alone.
 * The tests share the global sell-flow store, which is therefore reset before each one.
 */
import { waitFor } from "@testing-library/react";
import { useAccessStore } from "@/core/access/access-store";
import { queryClient } from "@/core/query-client";
import type { DiscountPreview } from "@/domain/orders/discount-preview";
import { fetchPOSProducts } from "@/records/products/sale-catalogue";
import { MAIN_SHOP } from "../../../local-service/sample/people";
import { mountHook } from "../../../test/mount-hook";
import { startService } from "../../../test/service";
import type { SaleDiscountRequest } from "./pricing";
import { createSalePricing } from "./pricing-session";
import type { CartLine } from "./sale";
import { posProductToCartItem } from "./sale-product";
import { taxLabelOf } from "./sale-totals";
import { useSellFlowStore } from "./store";
import { useSalePricing } from "./use-sale-pricing";

const sale = () => useSellFlowStore.getState();
/**
 * The price equals the one that previewOf quotes, so accepting a quote leaves the cart as it is
 * and causes no further store change.
 */
const line = { variantId: 7, productId: 1, quantity: 1, unitPrice: 100, currencyCode: "TMN" } as CartLine;

/**
 * Quotes 100 for each unit, so a quantity of 2 gives a subtotal and total of 200. The lines repeat
 * the index, variant and quantity of the request because the quote is checked against the cart
 * before it is accepted.
 */
function previewOf({ items }: SaleDiscountRequest): DiscountPreview {
  const lines = items.map(({ variantId, quantity }, index) => {
    const price = { unitPrice: 100, subtotal: 100 * quantity };
    return { index, variantId, quantity, ...price, appliedPriceId: 1, customerGroupId: null };
  });
  const total = lines.reduce((sum, { subtotal }) => sum + subtotal, 0);
  const nothing = {
    itemDiscountTotal: 0,
    orderDiscountTotal: 0,
    shippingDiscountTotal: 0,
    discountTotal: 0,
    taxAmount: 0,
  };
  return { ...nothing, subtotal: total, total, lines };
}

/** Starts pricing as an open screen does. The service replies only when the test tells it to. */
function openPricing() {
  // Requests in the order they were sent. Each keeps the means to settle its own promise, so a
  // test can answer late, fail, or leave a request open.
  const asked: { request: SaleDiscountRequest; answer: () => void; fail: (error: Error) => void }[] = [];
  const pricing = createSalePricing(
    (request) =>
      new Promise((resolve, reject) => {
        asked.push({ request, answer: () => resolve(previewOf(request)), fail: reject });
      }),
  );
  const close = pricing.watch();
  const quantities = () => asked.map(({ request }) => request.items[0].quantity);
  const reply = async (index: number) => {
    asked[index].answer();
    // Advancing by 0 ms runs the promise callbacks that follow the answer without moving the
    // clock, so the returned state already reflects the reply and no pause has elapsed.
    await jest.advanceTimersByTimeAsync(0);
    return pricing.state.getState();
  };
  return { asked, pricing, close, quantities, reply };
}

beforeEach(() => {
  // Passing true replaces the whole state instead of merging, so no cart, customer or draft is
  // carried over from the test before.
  useSellFlowStore.setState(useSellFlowStore.getInitialState(), true);
});

describe("the price of a changing cart", () => {
  beforeEach(() => jest.useFakeTimers());
  afterEach(() => jest.useRealTimers());

  test("quick changes are one request, and only the price of the cart of now counts", async () => {
    const { pricing, quantities, reply } = openPricing();
    sale().addItem(line);
    // 200 ms is shorter than the 250 ms pause, so the second addItem restarts the wait. One
    // request goes out at 450 ms, for the merged quantity of 2.
    await jest.advanceTimersByTimeAsync(200);
    sale().addItem(line);
    await jest.advanceTimersByTimeAsync(250);
    expect(quantities()).toEqual([2]);

    // The quantity goes to 5 and back to 2, so the cart again equals the one in request 0. Its
    // reply is still dropped, because each change has advanced the sequence number, and a second
    // request for 2 is needed.
    sale().setQuantity(7, 5);
    sale().setQuantity(7, 2);
    expect(await reply(0)).toMatchObject({ status: "pending" });
    await jest.advanceTimersByTimeAsync(250);
    expect(quantities()).toEqual([2, 2]);
    expect(await reply(1)).toMatchObject({ status: "ready", quote: { preview: { total: 200 } } });

    // The description is not part of the fingerprint, so this store change starts no timer and the
    // count stays at 2.
    sale().setDescription("هدیه");
    await jest.advanceTimersByTimeAsync(250);
    expect(quantities()).toHaveLength(2);
    // Removing the last line shows "not_required" at once, inside the store listener, with no
    // pause to wait for.
    sale().removeItem(7);
    expect(pricing.state.getState()).toEqual({ status: "not_required" });
  });

  test("a failure is told in words, and asking again helps", async () => {
    const { asked, pricing, close, reply } = openPricing();
    sale().addItem(line);
    const answer = pricing.requestPreview();
    // The request already exists here without advancing the clock, because requestPreview runs
    // synchronously until it awaits the service.
    asked[0].fail(new Error("Bad Gateway"));
    const message = "خطا در بررسی سفارش";
    expect(await answer).toEqual({ ok: false, message });
    expect(pricing.state.getState()).toMatchObject({ status: "error", message });
    const again = pricing.requestPreview();
    expect(await reply(1)).toMatchObject({ status: "ready" });
    expect(await again).toEqual({ ok: true });

    const late = pricing.requestPreview();
    // Closing advances the sequence number, so the reply to the open request is ignored: the state
    // stays "pending" and the caller gets a refusal.
    close();
    expect(await reply(2)).toMatchObject({ status: "pending" });
    expect(await late).toMatchObject({ ok: false });
  });

  test("codes that are not applied are not asked for, and the sale is priced all the same", async () => {
    const { pricing, quantities } = openPricing();
    sale().addItem(line);
    // This request is never answered, so its promise must not be awaited.
    void pricing.requestPreview();
    // "NEW" is not among the sale's codes, so the fingerprints differ and nothing is sent. The
    // call still advances the sequence number, which outdates the first request, so the pause ends
    // in a second one with the sale's own codes.
    expect(await pricing.requestPreview(["NEW"])).toMatchObject({ ok: false });
    expect(quantities()).toHaveLength(1);
    await jest.advanceTimersByTimeAsync(250);
    expect(quantities()).toHaveLength(2);
  });
});

test("the price for a customer's group, the group's name, and the sums of the sale", async () => {
  // Cached replies from elsewhere could otherwise stand in for those of the service started here.
  queryClient.clear();
  await startService().signIn("owner");
  await useAccessStore.getState().refresh(MAIN_SHOP);
  // The sale below takes 2 units, so the product needs enough stock to cover them.
  const product = (await fetchPOSProducts({ branchId: 1 })).find((one) => one.availableQuantity > 2);
  if (!product) throw new Error("the sample shop is sold out");
  const usual = posProductToCartItem(product, "TMN", null);
  const row = { key: "a", typeId: "1", name: "پیک", direction: "ADDITION" as const, mode: "FIXED" as const };
  sale().beginDraftHydration(MAIN_SHOP);
  sale().finishDraftHydration(MAIN_SHOP, {
    branchId: 1,
    customerId: 4,
    items: [{ ...usual, quantity: 2 }],
    adjustments: [{ ...row, value: 60_000 }],
  });
  const pricing = mountHook(useSalePricing);
  // Before the first reply there is no tax rate to show, so the label is the bare word for tax.
  expect(pricing.current).toMatchObject({ isValidating: true, taxLabel: "مالیات", itemCount: 2 });
  await waitFor(() => expect(pricing.current.resolvedLines.get(usual.variantId)?.groupName).toBe("همکاران"));
  // The group of customer 4 pays 10% less. At a usual price of 100,000 a unit costs 90,000, two
  // cost 180,000, and the added 60,000 makes a total of 240,000.
  const unitPrice = Math.round(usual.unitPrice * 0.9);
  expect(pricing.current).toMatchObject({
    subtotal: 2 * unitPrice,
    total: 2 * unitPrice + 60_000,
    adjustments: [{ name: "پیک", amount: 60_000 }],
    settlement: { remainingAmount: 2 * unitPrice + 60_000 },
    taxLabel: "مالیات شامل قیمت (۱۰٪)",
    groupPricedCount: 1,
    pricingDisabledReason: null,
  });
});

// Mixed rates get their own label, an exclusive rate is shown in Persian digits, and without a
// rate the plain word remains even though a preview exists.
test.each([
  [{ hasMixedTaxRates: true }, "مالیات (ترکیبی)"],
  [{ taxRatePercent: 9, taxCalculationMethod: "EXCLUSIVE" as const }, "مالیات (۹٪)"],
  [{}, "مالیات"],
])("%j is shown as %s", (tax, label) => {
  expect(taxLabelOf({ hasPricingPreview: true, ...tax })).toBe(label);
});
