/*
 * Prices carts for quotes and for recorded orders. Each item is resolved to a variant and a unit
 * price, then `computeSalesTotals` applies discounts and tax to the lines in minor units, and the
 * results are converted back to major units. Input that cannot be priced throws a `Refusal`, so a
 * returned price covers the whole cart.
 */
import { parsePercent, parseQuantity, percentToString } from "@/domain/money/amount";
import { getEffectiveUnitPrice } from "@/domain/money/business-currency";
import { majorToMinor, minorToMajor } from "@/domain/money/currency";
import { computeSalesTotals } from "@/domain/money/sales-totals";
import type { DiscountInput } from "@/domain/money/sales-totals-types";
import { catalogOf, type Price, type Product, type Variant } from "../catalog/records";
import { businessCurrencyOf, toBusinessAmount } from "../money";
import { type Body, Refusal } from "../reply";
import { customersOf, GROUPS } from "../sample/customers";
import type { Place } from "../shop";

/**
 * Also used for the tax rate of invoice lines. As prices include tax, a price of 110 holds 100 net
 * and 10 tax.
 */
export const VAT_PERCENT = 10;

/** The shop's prices already include tax. */
export const TAX_PRICING = "INCLUSIVE";

/** The sample shop's discount codes, each with its discount as a percentage of the sale. */
const DISCOUNT_CODES: Record<string, number> = { NAROON10: 10, YALDA: 15 };

/**
 * `subtotal` is the unit price times the quantity, before cart discounts. `appliedPriceId` is null
 * if the cart set the unit price itself, and `customerGroupId` is null unless a group price was
 * used.
 */
export interface PricedLine {
  product: Product;
  variant: Variant;
  quantity: number;
  unitPrice: number;
  subtotal: number;
  appliedPriceId: number | null;
  customerGroupId: number | null;
}

/**
 * Throws if the variant is gone, so callers that can do without it must catch the refusal. Ids are
 * compared strictly: the text "5" does not find variant 5.
 */
export function findVariant(place: Place, variantId: unknown) {
  for (const product of catalogOf(place).products) {
    const variant = product.variants.find((one) => one.id === variantId);
    if (variant) return { product, variant };
  }
  throw new Refusal("VARIANT_NOT_FOUND", "یکی از کالاهای این فروش دیگر در فروشگاه نیست");
}

/** Returns the variant's lowest active price, discount included, in the shop's currency. Null if it has none. */
export function salePriceOf(place: Place, variant: Variant): { price: Price; amount: number } | null {
  // Drops inactive prices and those that cannot be converted to the shop's currency.
  const prices = variant.prices.flatMap((price) => {
    const due = getEffectiveUnitPrice(price.price, price.discountPercent);
    const amount = price.active ? toBusinessAmount(place, due, price.currencyId) : null;
    return amount === null ? [] : [{ price, amount: Math.round(amount) }];
  });
  // Starting from `prices[0]` makes an empty list give undefined, and so null, where `reduce`
  // without a start value would throw. On a tie, the earlier price wins.
  return prices.reduce((best, one) => (one.amount < best.amount ? one : best), prices[0]) ?? null;
}

function priceLine(place: Place, item: Body, customerId: unknown): PricedLine {
  const { product, variant } = findVariant(place, item.variantId);
  const quantity = Number(item.quantity);
  // Written as a negation so that NaN, from a missing or non-numeric quantity, is refused as well
  // as zero and negative numbers.
  if (!(quantity > 0)) throw new Refusal("VALIDATION", `تعداد «${product.name}» معتبر نیست`);
  const line = { product, variant, quantity };
  // A unit price in the cart replaces the price list and the customer group price, so the variant
  // needs no price of its own in this case.
  if (typeof item.unitPrice === "number") {
    const unitPrice = item.unitPrice;
    return {
      ...line,
      unitPrice,
      subtotal: unitPrice * quantity,
      appliedPriceId: null,
      customerGroupId: null,
    };
  }
  const usual = salePriceOf(place, variant);
  if (!usual) throw new Refusal("PRICE_MISSING", `«${product.name}» قیمت ندارد`);
  // The client may send the id of the price it showed. If another price is now the lowest, the
  // sale stops instead of silently charging a different amount. Without an id, this check is
  // skipped.
  if (typeof item.appliedPriceId === "number" && item.appliedPriceId !== usual.price.id)
    throw new Refusal("PRICE_CHANGED", `قیمت «${product.name}» تغییر کرده است`, 409);
  // Only the customer's first group counts.
  const membership = customersOf(place).find((one) => one.id === customerId)?.customerGroupIds[0];
  // A group at 100 percent or more changes nothing, and the line is then not marked with a group.
  const group = GROUPS.find((one) => one.id === membership && one.pricePercent < 100);
  // A group at 90 percent turns 25005 into 22504.5, which is rounded to 22505.
  const unitPrice = group ? Math.round((usual.amount * group.pricePercent) / 100) : usual.amount;
  return {
    ...line,
    unitPrice,
    subtotal: unitPrice * quantity,
    appliedPriceId: usual.price.id,
    customerGroupId: group?.id ?? null,
  };
}

function discountsOf(cart: Body, minor: (major: number) => bigint): DiscountInput[] {
  const codes = Array.isArray(cart.discountCodes) ? cart.discountCodes.map(String) : [];
  // One unknown code refuses the whole cart; the known ones are not applied on their own.
  const unknown = codes.find((code) => !(code in DISCOUNT_CODES));
  if (unknown) throw new Refusal("DISCOUNT_CODE_INVALID", `کد تخفیف «${unknown}» معتبر نیست`);
  const value = Number(cart.manualDiscountValue) || 0;
  // A manual discount needs both a type and a positive value. A percentage is capped at 100, so
  // 120 counts as 100, while other types are taken as an amount of money.
  const manual: DiscountInput[] =
    value <= 0 || !cart.manualDiscountType
      ? []
      : [
          cart.manualDiscountType === "POS_CUSTOM_PERCENTAGE"
            ? {
                kind: "MANUAL",
                ref: cart.manualDiscountType,
                percent: parsePercent(Math.min(value, 100), { round: true }),
              }
            : { kind: "MANUAL", ref: cart.manualDiscountType, amount: minor(value) },
        ];
  // `ref` carries the code or manual type through the calculation, and `priceCart` reads it back
  // as the `type` of each discount.
  return [
    ...codes.map(
      (code): DiscountInput => ({ kind: "MANUAL", ref: code, percent: parsePercent(DISCOUNT_CODES[code]) }),
    ),
    ...manual,
  ];
}

/** Calculates the current price of a cart, both for quotes and for recorded orders, so that the two are the same. */
export function priceCart(place: Place, cart: Body, customerId: unknown) {
  const items = Array.isArray(cart.items) ? (cart.items as Body[]) : [];
  if (items.length === 0) throw new Refusal("VALIDATION", "هیچ کالایی در این فروش نیست");
  // Comes before the totals, so an unknown variant, a bad quantity or a changed price is refused
  // before discounts are looked at.
  const lines = items.map((item) => priceLine(place, item, customerId));
  const { code: currency, precision } = businessCurrencyOf(place);
  // The calculation runs on whole minor units as bigint, which avoids rounding errors of decimal
  // fractions. `major` converts back for the result.
  const minor = (major: number) => majorToMinor(major, precision, { round: true });
  const major = (amount: bigint) => Number(minorToMajor(amount, precision));
  const taxRate = parsePercent(VAT_PERCENT);

  const totals = computeSalesTotals({
    currency,
    taxPricing: TAX_PRICING,
    lines: lines.map((line) => ({
      quantity: parseQuantity(line.quantity),
      listUnitPrice: minor(line.unitPrice),
      taxRate,
    })),
    discounts: discountsOf(cart, minor),
  });
  // Missing, non-numeric and negative shipping costs become 0. Shipping stays out of
  // `computeSalesTotals`, so cart discounts do not lower it.
  const shippingCost = Math.max(0, Number(cart.shippingCost) || 0);
  const total = major(totals.total);
  // `total` leaves out shipping and `grandTotal` adds it: 180 with shipping of 20 gives 200.
  // `subtotal` is the sum before discounts. The `index` of a tax line is the position of its cart
  // line.
  return {
    lines,
    subtotal: lines.reduce((sum, line) => sum + line.subtotal, 0),
    discountTotal: major(totals.discountTotal),
    taxAmount: major(totals.taxTotal),
    taxRatePercent: Number(percentToString(taxRate)),
    shippingCost,
    total,
    grandTotal: total + shippingCost,
    discounts: totals.discounts.map((row) => ({ type: row.ref, amount: major(row.amount), disabled: false })),
    taxLines: totals.lines.map((line, index) => ({
      index,
      taxAmount: major(line.taxAmount),
      grossAmount: major(line.totalAmount),
      taxRatePercent: VAT_PERCENT,
    })),
  };
}
