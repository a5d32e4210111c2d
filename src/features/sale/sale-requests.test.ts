/*
 * Checks the catalogue, discount, credit and quote requests of a sale against a local service, and
 * the functions that turn their replies into stock, prices and warnings. Each test gets a newly
 * started service with the owner signed in. `app.service.next` sets up a refused or malformed
 * reply for a path, so it has to come before the call that should receive it. The table tests need
 * no reply and work on small hand-made records.
 */
import { waitFor } from "@testing-library/react";
import { queryClient } from "@/core/query-client";
import { useCustomerCredit } from "@/features/orders/deposits/api";
import { applyDepositCredit, fetchSaleQuote, isDocumentRefused } from "@/features/orders/sales-documents";
import { readReferenceRatesOverview } from "@/money/reference-rates";
import {
  buildPOSProductsRequestQuery,
  fetchPOSProducts,
  lookupPOSProductByCode,
  resolveBranchScopedProductStock,
  type SaleProduct,
} from "@/records/products/sale-catalogue";
import { ordersOf } from "../../../local-service/orders/records";
import { mountHook } from "../../../test/mount-hook";
import { startService } from "../../../test/service";
import { readDiscountPreview, validateDiscount } from "./discount-request";
import {
  isSellableForSale,
  matchesBarcode,
  posProductToCartItem,
  productBarcodes,
  stockWarning,
} from "./sale-product";

let app: ReturnType<typeof startService>;

beforeEach(async () => {
  // The client is shared by all tests here, so data cached by one could otherwise answer the next.
  queryClient.clear();
  app = startService();
  await app.signIn("owner");
});

test("the catalogue is narrowed to the branch of the sale", async () => {
  // A blank search is left out, the barcode is trimmed, and a limit is added though none was
  // given.
  expect(buildPOSProductsRequestQuery({ branchId: 1, search: "  ", barcode: " 12 ", active: true })).toEqual({
    limit: "200",
    barcode: "12",
    active: "true",
  });
  const [all, here] = await Promise.all([fetchPOSProducts(), fetchPOSProducts({ branchId: 2 })]);
  expect(here).toHaveLength(all.length);
  // Needs a product whose stock is spread over several branches, as only there can the stock of
  // one be less than the total. If there is none, the index is -1 and the next line throws.
  const inTwoBranches = all.findIndex(
    (one) => one.inventory.length > 1 && one.inventory[0].availableQuantity > 0,
  );
  expect(here[inTwoBranches].availableQuantity).toBeLessThan(all[inTwoBranches].availableQuantity);
});

test("a refused catalogue is not an empty one", async () => {
  // The refusal comes with status 200, so the status alone does not reveal it.
  app.service.next("/v0/pos/products", { refuse: { status: 200, message: "کاتالوگ در دسترس نیست" } });
  await expect(fetchPOSProducts()).rejects.toThrow("کاتالوگ در دسترس نیست");
});

test("a code finds its product, with the stock of the branch", async () => {
  const [product] = await fetchPOSProducts({ branchId: 2 });
  const answer = await lookupPOSProductByCode(productBarcodes(product)[0], 2);
  // `product` was read for branch 2, so this compares the branch's stock as well.
  expect(answer).toMatchObject({ status: "found", product });
  expect(await lookupPOSProductByCode("0000")).toEqual({ status: "not-found" });
});

const row = (branchId: number, availableQuantity: number, minStock: number | null = null) => ({
  branchId,
  availableQuantity,
  minStock,
});

// The expected values are the quantity, whether there is stock, and whether it is low, all for
// branch 4. With endless stock, 0 pieces under a limit of 5 are neither missing nor low.
test.each([
  ["other branches do not count", [row(4, 3), row(9, 10)], false, [3, true, false]],
  ["nothing here", [row(9, 10)], false, [0, false, false]],
  ["nothing here, but never out of stock", [row(4, 0, 5)], true, [0, true, false]],
  ["as little as the limit is low", [row(4, 0, 0)], false, [0, false, true]],
  ["an unreadable quantity is none", [row(4, Number.NaN), row(4, 2)], false, [2, true, false]],
])("stock: %s", (_, rows, infinite, expected) => {
  const stock = resolveBranchScopedProductStock(rows, 4, infinite);
  expect([stock.availableQuantity, stock.hasStock, stock.isLowStock]).toEqual(expected);
});

/**
 * One dollar is 98,500 tomans. Passing `{ enabled: false }` as the policy switches the rate off,
 * though its value is still there.
 */
const overview = (policy: object | null = null) =>
  readReferenceRatesOverview({
    businessCurrency: { code: "TMN", precision: 0 },
    currencies: [
      {
        code: "USD",
        precision: 2,
        policy,
        rate: { from: "USD", to: "TMN", value: "98500", observedAt: "2025-12-01T08:00:00Z" },
      },
    ],
  });
/**
 * The `finalPrice` of 5 matches no converted price below, so a unit price of 5 shows that the
 * fallback was used.
 */
const priced = (...prices: [number, string][]) =>
  ({
    id: 12,
    finalPrice: 5,
    prices: prices.map(([effectivePrice, currencyCode], id) => ({ id, effectivePrice, currencyCode })),
  }) as SaleProduct;
const dollars = { price: 10, currencyCode: "USD" };

// After the rates come the expected unit price, reference price and sellability. Ten dollars at
// 98,500 make 985,000. Without a rate the line still gets 5, but the product is not sellable.
test.each([
  ["the cheaper of tomans and rials", priced([200, "TMN"], [1500, "IRR"]), overview(), 150, undefined, true],
  ["tomans before any rate", priced([10, "USD"], [2_000_000, "TMN"]), overview(), 2_000_000, undefined, true],
  ["dollars at the day's rate", priced([10, "USD"]), overview(), 985_000, dollars, true],
  ["dollars without a rate", priced([10, "USD"]), null, 5, undefined, false],
  ["dollars whose rate is off", priced([10, "USD"]), overview({ enabled: false }), 5, undefined, false],
  ["no price rows", priced(), overview(), 5, undefined, true],
])("price: %s", (_, product, rates, unitPrice, referencePrice, isSellable) => {
  const line = posProductToCartItem(product, "TMN", rates);
  expect([line.unitPrice, line.referencePrice]).toEqual([unitPrice, referencePrice]);
  expect(isSellableForSale(product, "TMN", rates)).toBe(isSellable);
});

test.each([
  ["too little", { availableQuantity: 11 }, "موجودی ۱۱"],
  ["none", { availableQuantity: 0 }, "ناموجود"],
  ["never out of stock", { availableQuantity: 0, infiniteInventory: true }, null],
])("30 pieces of a product that only a search finds: %s", (_, stock, warning) => {
  const line = posProductToCartItem({ ...priced(), ...stock }, "TMN", null);
  // With no listed product, the stock that `posProductToCartItem` copied to the line decides: 30
  // pieces exceed 11.
  expect(stockWarning({ ...line, quantity: 30 }, undefined)).toBe(warning);
});

test("a variant answers to each of its codes, and to no empty one", () => {
  const codes = { primaryBarcode: " 622 ", systemBarcode: null, aliasBarcodes: ["", "623"], sku: "Cup-1" };
  // Spaces around a code are ignored on both sides, but case counts. The blank code finds nothing,
  // even though one alias is empty.
  const tried = ["622", " 623", "Cup-1", "cup-1", " "];
  expect(tried.map((code) => matchesBarcode(codes, code))).toEqual([true, true, true, false, false]);
});

test("the service prices a cart", async () => {
  const [{ id, finalPrice }] = await fetchPOSProducts();
  const price = (discountCodes?: string[]) =>
    validateDiscount({ items: [{ variantId: id, quantity: 2 }], discountCodes });
  const preview = await price(["NAROON10"]);
  expect(preview.lines).toMatchObject([{ index: 0, variantId: id, quantity: 2, subtotal: 2 * finalPrice }]);
  expect(preview.discountTotal).toBeGreaterThan(0);
  await expect(price(["NONE"])).rejects.toThrow("کد تخفیف «NONE» معتبر نیست");
  // A reply that cannot be read must fail with a message of its own, not pass as a preview without
  // discounts.
  app.service.next("/v0/discounts/validate", { method: "POST", malformed: true });
  await expect(price()).rejects.toThrow("پیش‌نمایش تخفیف دریافت نشد");
});

test("the numbers of a price preview", () => {
  const totals = { subtotal: "1200", discountTotal: 0, total: "?" };
  const sent = {
    ...totals,
    grandTotal: null,
    taxAmount: null,
    taxRatePercent: -3,
    discounts: [{ type: "CODE" }],
    lines: [{ variantId: "7", appliedPriceId: "15", customerGroupId: 2.5 }, { variantId: 0 }],
  };
  // Numeric strings are read, but "?" becomes NaN. A missing grand total stays null, while a
  // missing tax and a negative rate become 0. The lists must be equally long, so this also proves
  // that the line with variant 0 is dropped.
  expect(readDiscountPreview(sent)).toMatchObject({
    subtotal: 1200,
    total: Number.NaN,
    grandTotal: null,
    taxAmount: 0,
    taxRatePercent: 0,
    discounts: [{ type: "CODE" }],
    lines: [{ index: -1, variantId: 7, quantity: 0, appliedPriceId: 15, customerGroupId: null }],
  });
  expect(() => readDiscountPreview({ ...totals, subtotal: null })).toThrow();
});

test("credit is spent once on a sale", async () => {
  // The order must belong to customer 1, whose balance is read below, and have an invoice to spend
  // the credit on.
  const order = ordersOf(app.service.at("naroon")).find((one) => one.userId === 1 && one.salesInvoiceId);
  const spend = () => applyDepositCredit({ salesInvoiceId: order?.salesInvoiceId ?? "", amount: 150_000 });
  // Both calls report 150,000, but only one may be deducted: a second deduction would leave
  // 1,700,000.
  expect([await spend(), await spend()]).toEqual([150_000, 150_000]);
  const credit = mountHook(() => useCustomerCredit(1));
  await waitFor(() => expect(credit.current.data?.balance).toBe(1_850_000));
});

const quote = { branchId: 1, customerId: null, items: [] };

// Code that spends money must distinguish a certain rejection (`isCertain`) from an unknown outcome.
test.each([
  [{ status: 200, code: "NO_STOCK", message: "موجودی کافی نیست" }, "موجودی کافی نیست", true],
  [{ status: 409, code: "NO_STOCK", message: "موجودی کافی نیست" }, "موجودی کافی نیست", false],
  [{ status: 200, code: "OPEN_BALANCE_CONFLICT", message: "" }, "قیمت‌گذاری اقلام ناموفق بود", false],
])("a sales document refused with %j", async (refuse, message, isCertain) => {
  app.service.next("/v0/sales-invoices/quote", { method: "POST", refuse });
  // Both handlers go to one `then`, so the "accepted" error is not caught by the second and fails
  // the test.
  const error: Error = await fetchSaleQuote(quote).then(
    () => Promise.reject(new Error("accepted")),
    (thrown) => thrown,
  );
  // The same code is certain with status 200 but not with 409, and an open balance conflict is
  // uncertain even with 200. An empty message is replaced by a general one.
  expect([error.message, isDocumentRefused(error)]).toEqual([message, isCertain]);
});
